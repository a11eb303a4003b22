#include "ChatFixture.h"

#include "chat/logic/ChatFacade.h"
#include "chat/store/ChatDB.h"
#include "engine/text/Text.h"
#include "net/chat/ProtoDef.h"

namespace game {
namespace {

using namespace testing;
using namespace std::literals;

constexpr const char* annsFile = "server_1/user_409601/v02_chat.sqdb";

class ChatDatabaseTest : public ChatServerTest {
protected:
    static Ref<ChatVO> LineWithId(int64_t id, int64_t key = 1) { return ChatVO::Make(*Info(1, bob, id), key); }

    static std::vector<std::string> Column(DbAccess& database, std::string_view query) {
        std::vector<std::string> cells;
        for (const Ref<DbReader> rows = database.ExecuteQuery(query); rows->Read();)
            cells.push_back(rows->GetValue(0).ToText());
        return cells;
    }
};

TEST_F(ChatDatabaseTest, ATranslationIsTheLinesAfterARestartAndOnlyForItsPlayer) {
    constexpr int64_t id = 5'000'000'000;
    const std::string translation = "'); DROP TABLE chatsummary; -- \"@id\" 100% {0}\n\0&"s;
    ChatFacade::instance().InitChatContext();
    EXPECT_TRUE(Chat().UpdateChatById(*LineWithId(id), "first"));
    EXPECT_TRUE(Chat().UpdateChatById(*LineWithId(id, 2), translation));
    EXPECT_TRUE(Chat().UpdateChatById(*LineWithId(7, 2), ""));
    EXPECT_TRUE(ChatDB::instance().ReadChatType(2));

    Restart();
    ChatFacade::instance().InitChatContext();
    EXPECT_EQ(LineWithId(id)->Trans_msg(), translation);
    EXPECT_EQ(Cache().chatTransIds.size(), 1u);
    const Ref<DbAccess> file = DbAccess::Make(dataFolder / annsFile);
    EXPECT_THAT(Column(*file, "SELECT typeid || ' ' || (read_at > 0) FROM chatsummary ORDER BY id"),
                ElementsAre("2 1", "1 0"));
    EXPECT_THAT(Column(*file, "SELECT trim(sql) FROM sqlite_master"),
                ElementsAre("CREATE TABLE chatsummary (id integer, type integer, typeid integer, trans_msg text, "
                            "read_at integer, var_1 text, var_2 text)",
                            "CREATE UNIQUE INDEX index_on_chatsummary_id_and_chat_type ON chatsummary (id)"));

    BecomePlayer(bob);
    EXPECT_TRUE(Chat().UpdateChatById(*LineWithId(8), "his"));
    EXPECT_EQ(LineWithId(id)->Trans_msg(), "");
    EXPECT_EQ(LineWithId(8)->Trans_msg(), "his");
    BecomePlayer(ann);
    EXPECT_EQ(LineWithId(8)->Trans_msg(), "");
    EXPECT_THAT(log.Lines(), IsEmpty());

    ChatDB::CleanAllDB(1);
    EXPECT_FALSE(exists(dataFolder / "server_1"));
}

TEST_F(ChatDatabaseTest, ADamagedOrForeignFileIsReplacedAtTheNextStart) {
    ChatFacade::instance().InitChatContext();
    ASSERT_TRUE(Chat().UpdateChatById(*LineWithId(7), "kept"));
    EXPECT_THROW(ChatDB::instance().DB()->ExecuteQuery("SELECT a FROM mistake"), DbError);
    const std::string good = dataFolder.Read(annsFile);
    constexpr size_t pageSize = 4096, writeVersionByte = 18, formatByte = 47;
    ASSERT_EQ(good.size(), 3 * pageSize);  // the schema, the table and its index
    std::string newerFormat = good, readOnly = good;
    newerFormat[formatByte] = 9;
    readOnly[writeVersionByte] = 3;

    for (const std::string& bytes : {std::string(5000, 'x'), good.substr(0, 2 * pageSize) + std::string(pageSize, '\0'),
                                     engine::ReplaceAll(good, "trans_msg", "trans_mrg"), newerFormat, readOnly, good}) {
        dataFolder.Write(annsFile, bytes);
        Restart();
        ChatFacade::instance().InitChatContext();
        EXPECT_EQ(LineWithId(7)->Trans_msg(), bytes == good ? "kept" : "");
        EXPECT_TRUE(Chat().UpdateChatById(*LineWithId(8), "new"));
        EXPECT_EQ(ChatDB::instance().GetChatTransIds()[8], "new");
    }
    ChatDB::instance().CleanDB();
    EXPECT_THAT(ChatDB::instance().GetChatTransIds(), IsEmpty());
}

// Any use of the database would bring the file back.
TEST_F(ChatDatabaseTest, ReceivingSendingAndPagingLeaveItAlone) {
    ChatFacade::instance().InitChatContext();
    ASSERT_TRUE(remove(dataFolder / annsFile));
    LogIn();
    Say(ChatKey::world, "hello");
    Chat().ReqChatListByType(ChatType::WORLD);
    Settle();
    Chat().ReadChatType(ChatKey::world, true);
    for (const Ref<engine::List> lines = LinesOf(ChatKey::world); const Value& line : lines->items) {
        EXPECT_FALSE(LineOf(line).HasTranslation());
    }
    EXPECT_FALSE(exists(dataFolder / annsFile));
}

TEST_F(ChatDatabaseTest, NamesAreQuotedAndFailuresReported) {
    const std::string table = "t`; DROP TABLE x; --";
    const std::string columns[] = {"select", "a \"b\""};
    const std::string types[] = {"integer unique", "text"};
    const Ref<DbAccess> database = DbAccess::Make(dataFolder / "test.db");
    const auto rows = [&] { return Column(*database, "SELECT \"select\" || \"a \"\"b\"\"\" FROM \"" + table + "\""); };
    using Row = std::vector<Value>;

    EXPECT_THROW(database->CreateTable(table, columns, std::span(types, 1)), DbError);
    EXPECT_THROW(database->InsertIntoSpecific(table, columns, Row{1}), DbError);
    EXPECT_EQ(database->InsertIntoSpecific(table, columns, Row{1, "a"}), 0);
    EXPECT_EQ(database->CreateTable(table, columns, types), 1);
    EXPECT_EQ(database->InsertIntoSpecific(table, columns, Row{1, "a"}), 1);
    EXPECT_EQ(database->InsertIntoSpecific(table, columns, Row{1, "b"}), 0);
    EXPECT_EQ(database->ReplaceSpecific(table, columns, Row{1, "c"}), 1);

    const DbStatement two = DbAccess::GetInsertSql(table, columns, Row{2, "d"});
    EXPECT_FALSE(database->ExecuteSqlTrans(std::vector{two.sql, two.sql}, std::vector{two.parameters, two.parameters}));
    EXPECT_THAT(rows(), ElementsAre("1c"));
    EXPECT_TRUE(database->ExecuteSqlTrans(std::vector{two.sql}, std::vector(1, two.parameters)));
    EXPECT_EQ(database->UpdateIntoSpecific(table, std::span(columns).last(1), Row{"'"}, ""), 1);
    EXPECT_THAT(rows(), ElementsAre("1'", "2'"));
    EXPECT_EQ(database->DeleteIntoSpecific(table, columns, Row{1, "'"}, ""), 1);
    EXPECT_THAT(rows(), ElementsAre("2'"));

    EXPECT_TRUE(database->ExecuteScalar("SELECT @missing").IsNone());
    EXPECT_THROW(database->ExecuteQuery("SELECT 1;\0 SELECT 2"sv), DbError);
}

TEST_F(ChatDatabaseTest, AFailedOpeningIsNotKeptAndAPathIsNoUri) {
    EXPECT_FALSE(DbAccess::GetInstance(dataFolder / "no/such/folder", "key")->IsOpen());
    EXPECT_THAT(log.Lines(), ElementsAre(StartsWith("OpenDB::DbAccess Exception: ")));

    current_path(dataFolder.Path());
    EXPECT_EQ(DbAccess::GetInstance("file:a?mode=memory", "key")->ExecuteNonQuery("CREATE TABLE t (a)"), 1);
    EXPECT_TRUE(exists(dataFolder / "file:a?mode=memory"));
    current_path(dataFolder.Path().parent_path());
}

}  // namespace
}  // namespace game
