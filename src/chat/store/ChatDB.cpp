#include "chat/store/ChatDB.h"

#include "chat/records/ChatPlayerData.h"
#include "chat/records/ChatVO.h"
#include "config/time/TimeUtils.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"

#include <fmt/format.h>

#include <filesystem>

namespace game {
namespace {

const std::string summaryColumns[] = {"id", "type", "typeid", "trans_msg", "read_at", "var_1", "var_2"};
const std::string summaryTypes[] = {"integer", "integer", "integer", "text", "integer", "text", "text"};

std::filesystem::path ServerFolder(int serverId) {
    return std::filesystem::path(engine::Application::dataFolder) / fmt::format("server_{}", serverId);
}

// A connection for one operation.
class OpenFile {
public:
    explicit OpenFile(Ref<DbAccess> database) : _database(std::move(database)) {}
    ~OpenFile() { _database->CloseSqlConnection(); }
    DbAccess* operator->() const { return _database.Get(); }

private:
    const Ref<DbAccess> _database;
};

// By what SQLite finds in the file itself: a failure may also come from a lock, or from a mistake in a statement.
bool IsDamaged(const std::string& path) try {
    const OpenFile file(DbAccess::GetInstance(path, DBType::CHAT));
    file->BeginTransaction()->Rollback();  // one wrong byte in its header, and a file takes no change any more
    const Ref<DbReader> finding = file->ExecuteQuery("PRAGMA integrity_check(1)");
    if (!finding->Read() || finding->GetValue(0) != Value("ok")) return true;

    const Ref<DbReader> columns =
        file->ExecuteQuery(fmt::format("SELECT name FROM pragma_table_info('{}')", ChatDB::chatSummaryTableName));
    const auto isNext = [&](const std::string& name) { return columns->Read() && columns->GetValue(0) == Value(name); };
    return !std::ranges::all_of(summaryColumns, isNext);
} catch (const DbError& failure) {
    return failure.fileIsDamaged;
}

}  // namespace

std::string ChatDB::GetDirPath() {
    const ChatPlayerData& player = ChatPlayerData::Current();
    return ServerFolder(player.ServerId) / fmt::format("user_{}", player.GameUid) / "";
}

std::string ChatDB::CurrentPath() {
    return fmt::format("{}{}{}", GetDirPath(), dbVersion, dbName);
}

std::string ChatDB::DBKey() {
    const ChatPlayerData& player = ChatPlayerData::Current();
    return fmt::format("{}_{}_{}_id_", dbVersion, player.ServerId, player.GameUid);
}

void ChatDB::InitDB() {
    SetDbPath();
    CreateDirectory();
    CreateDataTables();
    if (!IsDamaged(_dbPath)) return;

    engine::Log::Error(fmt::format("The chat's translations are lost: {} is damaged", _dbPath));
    std::error_code failure;  // then the next start tries again
    if (std::filesystem::remove(_dbPath, failure)) CreateDataTables();
}

void ChatDB::CreateDirectory() {
    DbAccess::Clear(DBType::CHAT);  // it may be open on another player's file
    _dbPath = fmt::format("{}{}{}", _dbDirPath, dbVersion, dbName);
    std::error_code failure;  // the opening reports it
    std::filesystem::create_directories(_dbDirPath, failure);
}

void ChatDB::CreateChatSummaryTable() {
    const OpenFile file(DbAccess::GetInstance(_dbPath, DBType::CHAT));
    if (!file->IsOpen() || !file->CreateTable(chatSummaryTableName, summaryColumns, summaryTypes)) return;
    file->ExecuteNonQuery(fmt::format("CREATE UNIQUE INDEX IF NOT EXISTS index_on_{0}_id_and_chat_type ON {0} (id) ",
                                      chatSummaryTableName));
}

Ref<DbAccess> ChatDB::DB() {
    std::error_code failure;
    if (_dbPath != CurrentPath() || !std::filesystem::exists(_dbPath, failure)) InitDB();
    return DbAccess::GetInstance(_dbPath, DBType::CHAT);
}

std::map<int64_t, std::string> ChatDB::GetChatTransIds() try {
    std::map<int64_t, std::string> translations;
    const Ref<DbReader> rows =
        OpenFile(DB())->ExecuteQuery("SELECT id,trans_msg FROM chatsummary WHERE trans_msg != ''");
    while (rows->Read()) {
        const Value id = rows->GetValue(0);
        if (id.If<int64_t>()) translations.try_emplace(id.As<int64_t>(), rows->GetValue(1).ToText());
    }
    return translations;
} catch (const DbError& failure) {
    engine::Log::Error(fmt::format("The chat's translations can't be read from {}: {}", _dbPath, failure.what()));
    return {};
}

bool ChatDB::UpdateChatById(const ChatVO& line, const std::string& translation) {
    const OpenFile file(DB());
    const DbParameters parameters = {{"@id", line.id}, {"@trans_msg", translation}};
    if (!file->ExecuteScalar("SELECT id FROM chatsummary WHERE id = @id", parameters).IsNone()) {
        return file->ExecuteNonQuery("UPDATE chatsummary SET trans_msg = @trans_msg WHERE id = @id", parameters);
    }
    const Value row[] = {line.id, line.type, line.typeid_, translation, line.read_at, "", ""};
    return file->InsertIntoSpecific(chatSummaryTableName, summaryColumns, row);
}

bool ChatDB::ReadChatType(int64_t typeId) {
    return OpenFile(DB())->ExecuteNonQuery("UPDATE chatsummary SET read_at = @read_at WHERE typeid = @typeid",
                                           {{"@read_at", TimeUtils::ServerTime()}, {"@typeid", typeId}});
}

void ChatDB::CleanDB() {
    DbAccess::Clear(DBType::CHAT);
    std::filesystem::remove(CurrentPath());
}

void ChatDB::CleanAllDB(int serverId) {
    DbAccess::Clear(DBType::CHAT);
    std::filesystem::remove_all(ServerFolder(serverId));
}

}  // namespace game
