#include "ScriptingTest.h"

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
            Check(Emberfall::Protocol::Structure::SendMessage2WorldReq::Make(3, info).ChatInfo is info);

            ChatCache@ cache = ChatCache::instance();
            cache.InitCache();
            cache.AppendChatList(2, List = {ChatVO::Make(info, 2)}, true);
            @ChatCache::GetAllianceHelpList = Pleas;
            List@ all = cache.GetChatListByType(2, ChatAllianceShowType::All);
            ChatVO@ line = all[1];
            Check(all.Count() == 2 && line.Src_msg() == "hi" && line.typeid_ == 2);

            cache.GetChatListByType(2, ChatAllianceShowType::Nomal).Clear();
            Check(cache.GetChatVOByUid(0) is null);
        })");
    EXPECT_EQ(FailureOf("Run"), "");
}

}  // namespace
}  // namespace game
