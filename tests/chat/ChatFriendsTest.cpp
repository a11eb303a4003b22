#include "ChatFixture.h"

#include "chat/records/ChatPlayerData.h"
#include "net/chat/ProtoDef.h"

namespace game {
namespace {

using namespace testing;
using namespace Protocol;
using loopback::ChatRoom;

class ChatFriendsTest : public ChatServerTest {
protected:
    // The lists that hold him, but for the alliance's.
    static std::vector<ChatPlayerType> ListsOf(int64_t uid) {
        using enum ChatPlayerType;
        std::vector lists = {NEW_FRIEND, MY_FRIEND, BLACK_FRIEND, REQUEST_FRIEND};
        std::erase_if(lists, [&](ChatPlayerType list) { return !Cache().IsFriendRelation(uid, list); });
        return lists;
    }
};

TEST_F(ChatFriendsTest, FriendsAreFoundAskedAcceptedAndLost) {
    using enum ChatPlayerType;
    LogIn();
    BobLogsIn();
    const auto& results = Hear("CHAT_SEARCH_RESULT");
    Chat().SearchFriends("bob");
    Settle();
    ASSERT_EQ(std::pair(results.size(), Chat().GetSearchPlayerCount()), std::pair(size_t(1), 1));
    EXPECT_EQ(*Chat().searchPlayers[0]->Id, bob);

    const auto bobAsks = [&] { BobSends(ProtoDef::CHAT_ADD_FRIEND, AddFriendsReq::Make(ann)); };
    const auto block = [](bool on) { return [on] { Chat().BlockFriend(*Chat().GetChatPlayerById(bob), on); }; };
    const std::pair<std::function<void()>, std::vector<ChatPlayerType>> steps[] = {
        {[] { Chat().AddFriend(bob); }, {REQUEST_FRIEND}},
        {[&] { BobSends(ProtoDef::CHAT_ACCEPT_FRIEND, AcceptReq::Make(ann, true)); }, {MY_FRIEND}},
        {[&] { BobSends(ProtoDef::CHAT_DELETE_FRIEND, DeleteFriendReq::Make(ann)); }, {}},
        {bobAsks, {NEW_FRIEND}},
        {[] { Chat().AcceptFriend(bob, false); }, {}},
        {bobAsks, {NEW_FRIEND}},
        {[] { Chat().DeleteFriend(bob); }, {}},
        {bobAsks, {NEW_FRIEND}},
        {[] { Chat().AcceptFriend(bob, true); }, {MY_FRIEND}},
        {block(true), {BLACK_FRIEND}},
        {bobAsks, {BLACK_FRIEND}},
        {block(false), {}},
    };
    const auto& changes = Hear("MSG_FRIEND_APPEND");
    for (int number = 0; const auto& [step, lists] : steps) {
        step();
        Settle();
        EXPECT_EQ(ListsOf(bob), lists) << "step " << number;
        ++number;
    }
    EXPECT_EQ(changes.size(), std::size(steps) - 1);
}

TEST_F(ChatFriendsTest, ABlockThatIsRefusedOrTakenBackAtOnceDoesNotStay) {
    LogIn();
    const Ref<ChatPlayerVO> mira = Chat().GetChatPlayerById(ChatRoom::Mira);
    const auto blockBriefly = [&] {
        Chat().BlockFriend(*mira, true);
        Chat().BlockFriend(*mira, false);
        Settle();
        Push(ProtoDef::CHAT_BLOCK_FRIEND, MakeRef<TrumpetResp>());  // nobody has asked for it
    };
    server.AnswerNext(ProtoDef::CHAT_BLOCK_FRIEND, ChatRoom::NotAllowed);
    blockBriefly();
    EXPECT_THAT(ListsOf(ChatRoom::Mira), ElementsAre(ChatPlayerType::MY_FRIEND));
    blockBriefly();
    EXPECT_THAT(ListsOf(ChatRoom::Mira), IsEmpty());
}

TEST_F(ChatFriendsTest, AFreshListRenewsRecordsInPlaceAndTheCountIsWatched) {
    LogIn();
    BobLogsIn();
    EXPECT_TRUE(Chat().hasSend());
    engine::Dispatcher::SendNow("MSGP_1714");
    Chat().ReqChatFriendsList();
    Settle();
    EXPECT_FALSE(Chat().hasSend());
    const Ref<ChatPlayerVO> record = Chat().GetChatPlayerById(bob);
    record->isExtend = true;

    BobSends(ProtoDef::CHAT_CHANGE_PLAYER, ChangeNameReq::Make("Robert"));
    ChatPlayerData::Instance()->Name = "Anna";
    engine::Dispatcher::SendNow("MSGP_250");
    Chat().AddFriend(ChatRoom::Odo);
    Settle();
    EXPECT_EQ(*LastRequest<ChangeNameReq>(ProtoDef::CHAT_CHANGE_PLAYER).Name, "Anna");
    EXPECT_EQ(std::pair(record->name, record->GetHeight()), std::pair(std::string("Robert"), 90));
    EXPECT_THAT(ListsOf(ChatRoom::Odo), ElementsAre(ChatPlayerType::MY_FRIEND));
    EXPECT_TRUE(Chat().hasSend());
}

TEST_F(ChatFriendsTest, AnAlliancesNewInvitationReplacesItsOld) {
    BecomePlayer(ann, "Ann", 0);
    LogIn();
    EXPECT_THAT(TextsOf(ChatKey::invitations),
                ElementsAre("Tove invites to Ash Riders", "Mira invites to Oak Wardens"));
    EXPECT_EQ(Newest(ChatKey::invitations).messageSummary(), "From Tove");

    BobLogsIn(2);
    Newest(ChatKey::invitations).set_ItemHeight(100);
    const auto& appended = Hear("MSG_APPEND");
    const auto alliance = ChatAllianceInfo::Make(2, "[url=**********]x[/url]", "A&B", "\"{1}\" & \\", INT64_MAX,
                                                 "[b]Bob", 3, 50, 5'000'000'000);
    BobSends(ProtoDef::CHAT_ALLIANCE_INVITE, SendMessage2PlayerAllianceReq::Make(ann, nullptr, alliance));
    EXPECT_THAT(TextsOf(ChatKey::invitations),
                ElementsAre("Bob invites to \"{1}\" & \\", "Mira invites to Oak Wardens"));
    EXPECT_EQ(loopback::Encoded(*Newest(ChatKey::invitations).allianceInfo()), loopback::Encoded(*alliance));
    EXPECT_EQ(appended.size(), 1u);
    EXPECT_EQ(Newest(ChatKey::invitations).ItemHeight(), 0) << "it must be measured anew";

    for (const int64_t other : {7, 8}) {  // in the same second
        const auto info = Info(0, bob, Newest(ChatKey::invitations).id);
        info->FromAllianceId = other;
        const auto its = ChatAllianceInfo::Make(other, "", "", std::to_string(other), bob, "Bob", 3, 50, 5);
        Push(ProtoDef::PUSH_ALLIANCE_INVITE, SendMessage2PlayerAllianceResp::Make(info, its));
    }
    EXPECT_EQ(Chat().GetAllianceInviteCount(), 4);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

}  // namespace
}  // namespace game
