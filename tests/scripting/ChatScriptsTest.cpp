#include "ScriptingTest.h"

#include "net/chat/ChatPackets.h"

namespace game {
namespace {

using ChatScriptsTest = ScriptingTest;

TEST_F(ChatScriptsTest, ScriptsBuildMessagesAndShareTheCachesLines) {
    Compile(R"(
        List@ Pleas() {
            ChatVO plea;
            plea.send_time = 9;
            @plea.helpEnergyVO = MiniHelpEnergyVO();
            return List = {plea};
        }
        void Run() {
            ChatPlayerData::Init(1, 4097, 1, "Ann", "1", "OAK", "token", "1.0", "pt");
            Emberfall::Protocol::Structure::ChatInfo info;
            info.Type = 2;
            info.Message = "[FF0000]hi";
            info.ResetType();
            Check(info.MessageSpecified() && !info.TypeSpecified() && info.Type == 2 && !info.Isset("fromUid"));
            Check(Emberfall::Protocol::Structure::SendMessage2WorldReq(3, info).ChatInfo is info);

            ChatCache@ cache = ChatCache::instance();
            cache.InitCache();
            cache.AppendChatList(2, List = {ChatVO(info, 2)}, true);
            @ChatCache::GetAllianceHelpList = Pleas;
            List@ all = cache.GetChatListByType(2, ChatAllianceShowType::All);
            ChatVO@ line = all[1];
            Check(all.Count() == 2 && line.Src_msg() == "hi" && line.typeid == 2);

            cache.GetChatListByType(2, ChatAllianceShowType::Nomal).Clear();
            Check(cache.GetChatVOByUid(0) is null);

            List@ conversations = ChatManager::instance().GetChatTypeList();
            ChatPlayerVO partner;
            partner.id = 77;
            partner.icos.Add("3");
            cache.AppendTempChatType(partner);
            ChatTypeVO@ added = conversations[2];
            Check(added.userIco == "3" && LocalDataManager::GetCurInt("absent") == 0);
        })");
    EXPECT_EQ(FailureOf("Run"), "");
}

TEST_F(ChatScriptsTest, ScriptsReadPacketsAndBindValues) {
    Compile(R"(
        int64 UidIn(const Value&in data) {
            GameBase::Packet@ packet = data;
            Emberfall::Protocol::Structure::AddFriendsResp reply;
            GameBase::NetObjDecoder::DeSerialize(packet.data, reply);
            return reply.Uid;
        }
        string Stored(const string&in path) {
            DbAccess database(path);
            database.CreateTable("t", List = {"id", "text"}, List = {"integer", "text"});
            database.InsertIntoSpecific("t", List = {"id", "text"}, List = {1, "it's"});
            List id = {"@id", 1};
            return database.ExecuteScalar("SELECT text FROM t WHERE id = @id", List = {id}).ToText();
        })");
    const GameBase::Packet packet{.data = {std::byte(0x08), std::byte(77)}};
    EXPECT_EQ(Call("UidIn", {engine::ToValue(packet)}), Value(int64_t(77)));
    EXPECT_EQ(Call("Stored", {(dataFolder / "test.db").string()}), Value("it's"));
}

}  // namespace
}  // namespace game
