#pragma once

#include "chat/store/DbAccess.h"
#include "collections/Singleton.h"

namespace game {

class ChatVO;

// The translations that a player has obtained, in a file of his own; docs/chat.md has its place and its table. It is
// only a cache: a failure is logged and the chat goes on, and InitDB replaces a damaged file. The file is open only
// during an operation.
class ChatDB : public Object, public Singleton<ChatDB> {
public:
    static constexpr std::string_view dbVersion = "v02_";
    static constexpr std::string_view dbName = "chat.sqdb";
    static constexpr std::string_view chatSummaryTableName = "chatsummary";

    static ChatDB& instance() { return Instance(); }

    // For the current ChatPlayerData: the three steps below, and once more for a damaged file.
    void InitDB();
    void SetDbPath() { _dbDirPath = GetDirPath(); }
    void CreateDirectory();
    void CreateDataTables() { CreateChatSummaryTable(); }
    void CreateChatSummaryTable();

    static std::string GetDirPath();  // ends with a separator
    static std::string DBKey();       // a prefix for keys of this player
    const std::string& dbDirPath() const { return _dbDirPath; }
    const std::string& dbPath() const { return _dbPath; }

    // Always the current player's: after a change of account it runs InitDB first.
    Ref<DbAccess> DB();

    std::map<int64_t, std::string> GetChatTransIds();

    // Whether it is stored. Lines of one second share their row.
    bool UpdateChatById(const ChatVO& line, const std::string& translation);
    bool ReadChatType(int64_t typeId);

    void CleanDB();
    static void CleanAllDB(int serverId);  // of all its players

private:
    friend Singleton;
    ChatDB() = default;

    static std::string CurrentPath();

    std::string _dbDirPath;
    std::string _dbPath;

    BOOST_DESCRIBE_CLASS(ChatDB, (),
                         (dbVersion, dbName, chatSummaryTableName, instance, InitDB, SetDbPath, CreateDirectory,
                          CreateDataTables, CreateChatSummaryTable, GetDirPath, DBKey, dbDirPath, dbPath, DB,
                          GetChatTransIds, UpdateChatById, ReadChatType, CleanDB, CleanAllDB),
                         (), ())
};

}  // namespace game
