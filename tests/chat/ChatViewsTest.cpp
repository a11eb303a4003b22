// The sample's templates, driven by touches and keys, against the local server.

#include "chat/ChatTypes.h"
#include "chat/logic/ChatFacade.h"
#include "chat/logic/ChatManager.h"
#include "chat/logic/ChatSocket.h"
#include "chat/logic/MsgDef.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/store/BroadCastManager.h"
#include "chat/views/common/ChatGameUtils.h"
#include "chat/views/common/Emoji.h"
#include "chat/views/common/NetWaitBtn.h"
#include "chat/views/common/Utils.h"
#include "chat/views/hud/ChatBar.h"
#include "chat/views/hud/ChatBroadcast.h"
#include "chat/views/lines/ChatItemRender.h"
#include "chat/views/people/ChatSearchPlayer.h"
#include "chat/views/window/ChatFrame.h"
#include "chat/views/window/ChatNewPanel.h"
#include "chat/views/window/ChatTitles.h"
#include "config/ClientConfig.h"
#include "config/tables/settings/Settings.h"
#include "config/time/TimeUtils.h"
#include "engine/device/Deployment.h"
#include "engine/device/Prefs.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/threading/ThreadPool.h"
#include "foundation/threading/timers/RealTimer.h"
#include "loopback/chat/SampleChat.h"
#include "net/chat/ProtoDef.h"
#include "platform/android/AndroidStandIn.h"
#include "support/Pictures.h"
#include "support/Tables.h"
#include "support/UiTest.h"
#include "ui/root/UIManager.h"
#include "ui/widgets/Indicator.h"

namespace game {
namespace {

using loopback::ChatRoom;
using testing::HasSubstr;

class ChatViewsTest : public support::UiTest {
protected:
    static constexpr int64_t ann = 100 << 12 | 1;

    ChatViewsTest() {
        AddChatTypes();
        InstallAndroidStandIn();
        RealTimer::Reset();
        const auto now = std::chrono::system_clock::now() + std::chrono::minutes(30);  // ahead of the server
        ClientConfig::serverBaseTime = now.time_since_epoch() / std::chrono::milliseconds(1);
        Settings::Current().match3Energyhopemax = 5;
        support::SetTexts("3matchbutton_energy_helped = Helped");
        engine::Deployment::Set(ChatManager::hostSetting, "127.0.0.1");
        ChatManager::CHAT_PORT = server.Port();
        ChatPlayerData::Init(1, ann, 1, "Ann", "1", "OAK", "token", "1.2", "pt");
        bar = ShowTemplate("Chat/Hud").FirstBelow<ChatBar>();
    }
    ~ChatViewsTest() override {
        EndEngine();
        ThreadPool::Close();
    }

    void LogIn() {
        ChatFacade::instance().InitChatContext();
        ChatFacade::instance().ConnectToChatServer();
        ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
        Settle();
    }
    void Settle() {
        for (int round = 0; round < 3; ++round) {
            const auto answered = std::make_shared<bool>();
            ChatSocket::instance().client->Send(ProtoDef::CHAT_REPORT, nullptr,
                                                [answered](bool, const auto&) { *answered = true; });
            ASSERT_TRUE(StepUntil([&] { return *answered; }));
        }
        StepFrames(4);
    }
    void OpenTab(int index) {
        if (!Chat().isConnect) LogIn();
        bar->OnOpenChat();
        StepSeconds(0.2f);
        Touch(Window().chatTab->GetTabByIndex(index));
    }
    void Touch(const Component* part) {
        const auto corners = part->sceneObject->Get<engine::Widget>()->WorldCorners();
        TouchAt((corners[0] + corners[2]) / 2);
    }
    void TouchAt(Vector3 world) {
        player.Tap(UIManager::instance()->uiCamera->ToScreen(world).XY());
        Settle();
    }
    void Say(std::string_view text) {
        Touch(View().bottomView->txtInput);
        player.Type(text);
        Touch(View().bottomView->btnSend);
    }

    // A line of Mira's, newer than all before.
    static Ref<ChatVO> NewLine(int64_t channel, std::string text) {
        Protocol::ChatInfo info;
        info.Type = static_cast<int>(channel);
        info.FromUid = ChatRoom::Mira;
        info.FromName = "Mira";
        info.FromAllianceId = 1;
        info.Time = LineOf(Chat().GetChatListByType(channel, ChatAllianceShowType::All)->items.front()).id + 10;
        info.Message = std::move(text);
        info.Source = "en";
        return ChatVO::Make(info, channel);
    }
    void Arrives(const Ref<ChatVO>& line, std::string_view message = MsgDef::MSG_APPEND) {
        ChatCache::instance().AppendChatList(line->typeid_, engine::List({line}), false);
        ChatManager::Announce(message);
        StepFrames(4);
    }

    static ChatManager& Chat() { return ChatManager::instance(); }
    static ChatNewPanel& Window() { return *ChatFrame::instance->chatPanel; }
    static ChatRightNewPage& Page() { return *Window().rightPage; }
    static ChatNewView& View() { return *Page().chatView; }
    static TalkReuseTableListComponent& Rows() { return *View().chatTableList; }
    template <class T>
    static T* InLowestRow(std::string_view path) {
        return Weak(Rows().GetHeadRenderer()->viewObject()->transform->Find(path))->sceneObject->Get<T>();
    }
    static bool ShowsNewest() { return Rows().IsTotallyInView(Rows().GetData(0)); }
    void ScrollBack(int views) {
        for (int turn = 0; turn < 3 * views; ++turn) {
            Rows().scrollView->Scroll(1);
            Step();
        }
    }

    loopback::SampleChat server{loopback::SampleChat::Manner::Quiet};
    Weak<ChatBar> bar;
};

TEST_F(ChatViewsTest, TheBarWaitsForTheLoginThenPreviewsAndOpensTheWindow) {
    bar->Show();
    bar->OnOpenChat();
    EXPECT_TRUE(Indicator::Instance().GetIndicator(ChatSocket::CHAT_BAR));
    EXPECT_FALSE(ChatFrame::instance);

    LogIn();
    EXPECT_FALSE(Indicator::Instance().GetIndicator(ChatSocket::CHAT_BAR));
    EXPECT_EQ(bar->currentType, ChatType::ALLIANCE);

    const Vector2 middle = PixelOf(*bar->sceneObject);
    player.Drag(middle - Vector2{300, 0}, middle + Vector2{300, 0});
    StepSeconds(1.5f);
    EXPECT_EQ(Chat().CurrentChatBarType(), ChatType::WORLD);
    Arrives(NewLine(ChatKey::world, "news"));
    EXPECT_THAT(dynamic_cast<ChatBarItem&>(*bar->listView->CellForRowAtIndexPath(0)).lblList[2]->Text(),
                HasSubstr("Mira: news"));

    Touch(bar);
    StepSeconds(0.2f);
    ASSERT_TRUE(ChatFrame::instance && ChatFrame::instance->IsOpen());
    EXPECT_EQ(Window().currentTab, 0);
    EXPECT_TRUE(Window().chatTab->tabList[2]->redPoint->ActiveSelf());

    ChatManager::Announce(MsgDef::MSG_OPENUI);
    StepSeconds(0.2f);
    EXPECT_FALSE(Window().sceneObject->ActiveSelf());
    EXPECT_EQ(Chat().CurrentTypeId, 0);

    Chat().SendMessageToUser(ChatRoom::Mira, "Mira", "1");
    EXPECT_EQ(Window().currentTab, 2);
}

TEST_F(ChatViewsTest, ATypedLineLosesItsMarkupKeepsItsEmojiAndIsSentOnce) {
    OpenTab(0);
    ChatNewBottom& input = *View().bottomView;
    Say("   ");
    input.OnClear();
    input.OpenEmoji();
    input.OpenEmoji();
    EXPECT_FALSE(input.chatEmoji->sceneObject->ActiveSelf());
    input.OpenEmoji();
    input.chatEmoji->listView->Focus(2, 0, true, true);
    Step();
    const auto icons = dynamic_cast<ChatEmojiItem&>(*input.chatEmoji->listView->CellForRowAtIndexPath(2)).emojiList;
    ASSERT_EQ(icons.size(), 18u);
    Touch(icons.back());
    Say("[b]{0}%s&\"[/b]\n\n\n!");

    EXPECT_THAT(InLowestRow<engine::Label>("line/self/body/text")->Text(), HasSubstr("[#065]{0}%s&\"!"));
    Protocol::SendMessage2WorldReq sent;
    GameBase::NetObjDecoder::DeSerialize(server.RequestsFor(1701).at(0), sent);
    EXPECT_EQ(*sent.ChatInfo->Message, "[#065]{0}%s&\"!");
    EXPECT_TRUE(ShowsNewest());

    Touch(input.txtInput);
    const int before = input.inputBg->height;
    player.Type(std::string(120, 'w'));
    StepFrames(2);
    EXPECT_GT(input.inputBg->height, before);
    EXPECT_GE(Rows().scrollView->GetPanel()->WorldCorners()[0].y, input.inputBg->WorldCorners()[1].y);
    EXPECT_TRUE(ShowsNewest());
    input.OnClear();

    Say("again");
    Say("again");
    EXPECT_EQ(input.txtInput->GetValue(), "");
    EXPECT_EQ(server.RequestsFor(1701).size(), 2u);
}

TEST_F(ChatViewsTest, AReaderFarBackGetsATipUnlessTheLineIsHisOwn) {
    OpenTab(0);
    for (int i = 0; i < 12; ++i) {
        Rows().scrollView->sceneObject->SetActive(i % 2 == 1);
        Arrives(NewLine(ChatKey::world, "while he watches"));
    }
    EXPECT_TRUE(ShowsNewest());

    ScrollBack(1);
    const Value lowest = Rows().GetHeadRenderer()->data();
    Arrives(NewLine(ChatKey::alliance, "elsewhere"));
    EXPECT_FALSE(View().btnTip->sceneObject->ActiveSelf());
    Arrives(NewLine(ChatKey::world, "one"));
    Arrives(NewLine(ChatKey::world, "two"));
    EXPECT_EQ(View().lblTip->Text(), "2");
    EXPECT_EQ(Rows().GetHeadRenderer()->data(), lowest);

    Touch(View().btnTip);
    EXPECT_TRUE(ShowsNewest());
    EXPECT_EQ(LineOf(Rows().GetData(0)).Src_msg(), "two");

    ScrollBack(2);
    const Ref<ChatVO> own = NewLine(ChatKey::world, "mine");
    own->from_id = ann;
    Arrives(own);
    EXPECT_TRUE(ShowsNewest());
}

TEST_F(ChatViewsTest, AgesGoOnWhileTheyShowAndAfterwards) {
    support::SetTexts("common.ago.justnow = now\ncommon.ago.minutes = {0} min");
    OpenTab(0);
    const Ref<ChatVO> line = NewLine(ChatKey::world, "news");
    line->send_time = TimeUtils::ServerTime();
    Arrives(line);
    const engine::Label& age = *InLowestRow<engine::Label>("line/other/body/time");
    EXPECT_EQ(age.Text(), "now");
    Step(62);
    EXPECT_EQ(age.Text(), "1 min");

    ChatFrame::instance->CloseUI();
    StepSeconds(0.2f);
    Step(60);
    bar->OnOpenChat();
    Step();
    EXPECT_EQ(age.Text(), "2 min");
}

TEST_F(ChatViewsTest, ScrollingBackLoadsThePastToItsBeginning) {
    OpenTab(1);
    for (int round = 0; round < 22; ++round) {
        ScrollBack(1);
        Settle();
    }
    EXPECT_EQ(std::ssize(View().chatList->items), ChatRoom::seededAllianceLines);
    EXPECT_TRUE(Rows().IsTotallyInView(View().chatList->items.back()));

    const size_t requests = server.RequestsFor(ProtoDef::CHAT_GET_ALLIANCE_LIST).size();
    View().OnClickLoadMoreHandler();
    Settle();
    EXPECT_EQ(server.RequestsFor(ProtoDef::CHAT_GET_ALLIANCE_LIST).size(), requests);
}

TEST_F(ChatViewsTest, ALongPastIsReadBackLineByLine) {
    OpenTab(0);
    constexpr int count = 300;
    for (int i = 0; i < count; ++i) ChatCache::instance().AppendChatList(1, engine::List({NewLine(1, "line")}), false);
    ChatManager::Announce(MsgDef::MSG_APPEND);
    StepFrames(4);
    EXPECT_TRUE(ShowsNewest());

    ScrollBack(2);
    for (int i = 0; i < count; ++i)
        ChatCache::instance().AppendChatList(1, engine::List({NewLine(1, "unseen")}), false);
    ChatManager::Announce(MsgDef::MSG_APPEND);
    EXPECT_EQ(View().lblTip->Text(), "300");

    const Ref<engine::List> all = Chat().GetChatListByType(1, ChatAllianceShowType::All);
    const auto placeOf = [&](const IItemRenderer* row) {
        return std::ranges::find(all->items, row->data()) - all->items.begin();
    };
    for (int turn = 0; placeOf(Rows().GetTailRenderer()) < 2 * count; ++turn) {
        ASSERT_LT(turn, 2000);
        const auto oldest = placeOf(Rows().GetTailRenderer());
        Rows().scrollView->Scroll(1);
        Step();
        const auto rows = Rows().GetRendererIEnumlator();
        ASSERT_LE(placeOf(rows.front().Get()), oldest) << "some were skipped";
        for (size_t i = 1; i < rows.size(); ++i) ASSERT_EQ(placeOf(rows[i].Get()), placeOf(rows[i - 1].Get()) + 1);
    }
}

TEST_F(ChatViewsTest, AHeadAsksForTheCardAndALinkClosesTheWindow) {
    OpenTab(0);
    Arrives(NewLine(ChatKey::world, "345:678 is the place"));
    Value asked;
    ApplicationFacade::instance().RegisterObserver(showChatFriendOperation, this,
                                                   [&](auto& note) { asked = note.body; });
    Touch(InLowestRow<GeneralPhoto>("line/other/head"));
    EXPECT_EQ(asked.As<Ref<ChatPlayerVO>>()->type, ChatPlayerType::MY_FRIEND);

    const engine::Label& text = *InLowestRow<engine::Label>("line/other/body/text");
    EXPECT_EQ(InLowestRow<engine::Widget>("line/other/body")->height, text.height + 122);
    TouchAt(text.transform->ToWorld({300, -20, 0}));
    EXPECT_FALSE(Utils::OpenUrl(text));
    TouchAt(text.transform->ToWorld({40, -20, 0}));
    EXPECT_TRUE(Utils::OpenUrl(text));
    EXPECT_TRUE(ChatFrame::instance->isClosing);
}

TEST_F(ChatViewsTest, APleaForEnergyIsHelpedAndThenMakesRoom) {
    OpenTab(1);
    const Ref<ChatVO> plea = NewLine(ChatKey::alliance, "");
    plea->helpEnergyVO = MakeRef<MiniHelpEnergyVO>();
    plea->helpEnergyVO->UuId = "plea";
    plea->helpEnergyVO->progress = 3;
    plea->helpEnergyVO->isShow = true;
    Arrives(plea);
    EXPECT_EQ(InLowestRow<engine::Label>("plea/other/body/bar/count")->Text(), "3/5");

    std::vector<std::string> helped;
    const Subscription helps =
        ChatHelpEnergyItemRender::CgHelpToAllies.Add([&](int64_t, const std::string& id, Vector3) {
            helped.push_back(id);
            plea->helpEnergyVO->isHelp = true;
            ChatItemRender::NeedRefresh.Raise(plea.Get());
        });
    for (int tap = 0; tap < 2; ++tap) Touch(InLowestRow<engine::Button>("plea/other/help"));
    EXPECT_THAT(helped, testing::ElementsAre("plea"));

    const SceneObject& above = *Rows().GetItemRendererAt(1)->viewObject();
    const float before = PixelOf(above).y;
    plea->helpEnergyVO->isShow = false;
    ChatItemRender::NeedRefresh.Raise(plea.Get());
    EXPECT_LT(PixelOf(above).y, before - 150);
}

TEST_F(ChatViewsTest, ARequestIsAcceptedFromTheListAndTheNewFriendAnswers) {
    OpenTab(2);
    Touch(Page().title->btnShowFriends);
    ChatFriends& friends = *Page().chatFriends;
    ChatPlayerVO& hidden = *Chat().GetChatPlayerById(ChatRoom::Mira);
    hidden.isClickSelect = true;
    friends.txtInput->SetValue("Tove");
    friends.OnSearchFriendList();
    const auto tove = std::ranges::find(friends.chatPlayerList, ChatRoom::Tove, &ChatPlayerVO::id);
    const int row = int(tove - friends.chatPlayerList.begin());
    for (const int index : {row - 1, row})
        Touch(dynamic_cast<Component*>(friends.listView->CellForRowAtIndexPath(index)));

    ChatNewFriendView& card = *Page().chatFriendView;
    ASSERT_TRUE(card.vo);
    EXPECT_FALSE(hidden.isClickSelect);
    EXPECT_TRUE(card.btnClearApply->sceneObject->ActiveSelf());
    EXPECT_THAT(card.lblPower->Text(), HasSubstr(" : 1")) << "as his lines say";
    Touch(card.btnCommon);
    EXPECT_TRUE(Chat().IsFriendWithMe(ChatRoom::Tove));
    EXPECT_TRUE(card.btnDelete->sceneObject->ActiveSelf());

    server.AnswerNext(1706, 17004);
    Touch(card.sprToggle);
    EXPECT_EQ(server.RequestsFor(1706).size(), 1u);
    EXPECT_FALSE(card.isOn) << "the block was refused";

    card.OnChat();
    Settle();
    EXPECT_EQ(Rows().GetActiveRenderCount(), 0);
    Say("Welcome");
    EXPECT_EQ(LineOf(Rows().GetHeadRenderer()->data()).from_id, ChatRoom::Tove);

    Page().SetTitle(ChatTitleState::PRIVATE_TYPE);
    Page().SetChatView(ChatType::PERSONAL);
    Step();
    Value asked;
    ApplicationFacade::instance().RegisterObserver(showPrivateChatFrame, this, [&](auto& note) { asked = note.body; });
    Touch(Page().chatPrivateView->tableList->GetItemRendererAt(1)->viewObject()->transform);
    EXPECT_EQ(asked.As<Ref<ChatPlayerVO>>()->id, ChatRoom::Mira);
}

TEST_F(ChatViewsTest, TheSearchButtonWaitsForItsReplyAndAFoundPlayerIsAdded) {
    LogIn();
    ChatSearchPlayer& search = *ShowTemplate("Chat/Search").Get<ChatSearchPlayer>();
    NetWaitBtn& waiting = *search.btnSearch->sceneObject->Get<NetWaitBtn>();
    search.OnShow({});
    EXPECT_FALSE(waiting.WaitingGa);

    ChatSocket::instance().client->socketClient->set_CanSendMessage(false);
    StepSeconds(0.1f);
    search.txtInput->SetValue("Odo");
    search.OnSearchPlayer();
    waiting.StartWaitCMDListening();
    const SceneObject& spinner = *waiting.WaitingGa->transform->Find("waiting")->sceneObject;
    StepSeconds(0.9f);
    EXPECT_FALSE(spinner.ActiveSelf());
    StepSeconds(0.2f);
    EXPECT_TRUE(spinner.ActiveSelf());

    ChatSocket::instance().client->socketClient->set_CanSendMessage(true);
    Settle();
    EXPECT_FALSE(waiting.WaitingGa);
    Touch(search.sceneObject->FirstBelow<ChatSearchItem>()->btnAdd);
    EXPECT_TRUE(Chat().IsFriendWithMe(ChatRoom::Odo)) << "the seeded players accept at once";
    Chat().BlockFriend(*Chat().GetChatPlayerById(ChatRoom::Odo), true);
    Settle();
    Touch(search.sceneObject->FirstBelow<ChatSearchItem>()->btnAdd);
    EXPECT_FALSE(Chat().IsFriendWithMe(ChatRoom::Odo));

    Chat().SearchFriends("nobody");
    Settle();
    EXPECT_TRUE(search.noChat->ActiveSelf());
    EXPECT_FALSE(search.sceneObject->FirstBelow<ChatSearchItem>());
}

TEST_F(ChatViewsTest, WithoutAnAllianceItsTabHasInvitationsWhichCanBeReported) {
    ChatPlayerData::Instance()->AllianceId = 0;
    OpenTab(0);
    EXPECT_EQ(Window().chatTab->tabList[1]->redNumber->lblNumber->Text(), "2");
    Touch(Window().chatTab->GetTabByIndex(1));
    const KListView& list = *Page().chatAllianceView->listView;
    ASSERT_EQ(list.NumItems(), 2);

    auto& row = dynamic_cast<ChatOtherNewItem&>(*list.CellForRowAtIndexPath(0));
    EXPECT_EQ(row.chatVO->ItemHeight(), row.lblSrcContent->height + 40 + 146);
    row.ShowToolTip();
    Step();
    EXPECT_FALSE(list.dragPanel->Enabled());
    const size_t before = server.RequestsFor(ProtoDef::CHAT_REPORT).size();
    Touch(row.Tooltip->btnReport);
    EXPECT_TRUE(list.dragPanel->Enabled());
    Protocol::ChatReportReq report;
    GameBase::NetObjDecoder::DeSerialize(server.RequestsFor(ProtoDef::CHAT_REPORT).at(before), report);
    EXPECT_EQ(int64_t{report.Uid}, row.chatVO->from_id);
}

TEST_F(ChatViewsTest, BannersKeepTheTwoNewestForAMinuteOfRealTime) {
    LogIn();
    ChatBroadcastGroup& group = Part<ChatBroadcastGroup>("it/banners");
    for (const std::string& text : {std::string("one"), std::string("two"), std::string(200, 'x')}) {
        StepSeconds(10, 0.25f);
        ObjectAt("it").SetActive(text.size() == 3);  // the last one comes while another view hides them
        BroadCastManager::instance().AddBroadCast(*NewLine(ChatKey::world, text));
        group.Show();
    }
    ObjectAt("it").SetActive(true);
    EXPECT_EQ(group.slot0->chatVO->Src_msg(), "two");
    const Weak<ChatBroadcast> newest = group.slot1;
    const Transform& text = *newest->horseLight->lblMessage->transform;
    EXPECT_EQ(text.LocalPosition().x, float(825 - newest->lblTitle->width) / 2);
    StepSeconds(5, 0.25f);
    EXPECT_LT(text.LocalPosition().x, 0);

    group.slot0->OnClose();
    EXPECT_EQ(newest->transform->LocalPosition().y, 0);
    engine::Clock::scale = 0;
    StepSeconds(54, 0.25f);
    EXPECT_TRUE(newest->IsShow());
    StepSeconds(2, 0.25f);
    EXPECT_FALSE(newest->IsShow());
}

TEST_F(ChatViewsTest, TheBroadcastsPanelClosesAndThenHandsOverItsPrice) {
    Show(R"({"name": "panel", "components": [{"type": "ChatBroadCastPanel", "lblGold": "panel/gold", "price": 500}],
             "children": [{"name": "gold", "components": [{"type": "Label"}]}]})");
    ChatBroadCastPanel& panel = Part<ChatBroadCastPanel>("panel");
    Value paid;
    const Value parameters[] = {engine::Callback([&](std::span<const Value> arguments) {
        paid = panel.sceneObject->ActiveSelf() ? Value() : arguments[0];
        return Value();
    })};
    panel.OnShow(parameters);
    EXPECT_EQ(panel.lblGold->Text(), "500");
    panel.BuyAndUse();
    EXPECT_EQ(paid, Value(500));
}

TEST_F(ChatViewsTest, ATitleBarAndItsMenuCountTheRequestsOfFriends) {
    LogIn();
    Show(
        R"({"name": "bar", "components": [{"type": "ChatTitle", "redPoint": "bar/requests", "lblChatTitle": "bar/title",
                                            "btnChatMenu": "bar/menu", "btnLeftBack": "bar/back"}],
             "children": [{"name": "requests", "template": "UI/Controls/Badge"},
                          {"name": "title", "components": [{"type": "Label"}]},
                          {"name": "menu", "components": [{"type": "Button"}]},
                          {"name": "back", "components": [{"type": "Button"}]}]},
            {"name": "menu", "active": false, "components": [{"type": "ChatMenu", "redPoint": "menu/requests"}],
             "children": [{"name": "requests", "template": "UI/Controls/Badge"}]})");
    ChatTitle& title = Part<ChatTitle>("bar");
    ChatMenu& menu = Part<ChatMenu>("menu");
    const auto shown = [&](std::string_view path) { return ObjectAt(path).ActiveSelf(); };
    EXPECT_TRUE(shown("bar/menu") && !shown("bar/back"));
    title.SwitchFriendsType();
    EXPECT_TRUE(!shown("bar/menu") && shown("bar/back"));

    const auto conversation = MakeRef<ChatTypeVO>();
    conversation->type = ChatType::PERSONAL;
    conversation->userName = "Mira";
    title.UpdateChatTitle(*conversation);
    EXPECT_EQ(title.lblChatTitle->Text(), "Mira");

    title.Init();
    menu.Show();
    EXPECT_EQ(title.redPoint->lblNumber->Text() + menu.redPoint->lblNumber->Text(), "11");
    Chat().AcceptFriend(ChatRoom::Tove, true);
    Settle();
    EXPECT_FALSE(shown("bar/requests") || shown("menu/requests"));
}

TEST_F(ChatViewsTest, EmojiAreFoundWhereTheyStandUnlessTheFilterRefuses) {
    auto& emoji = *ShowTemplate("Chat/Line").Get<AtlasEmojiProvider>();
    EXPECT_EQ(emoji.GetAllEmojis().size(), 66u);
    EXPECT_TRUE(emoji.HasEmojis("a [[#003]"));
    EXPECT_FALSE(emoji.HasEmojis("a [#3] #003]"));

    for (const auto& [offset, length, found] : {std::tuple{2, 6, true}, {2, 5, false}, {1, 7, false}, {-1, 9, false}})
        EXPECT_EQ(emoji.MatchEmoji("é [#003]", offset, length).has_value(), found) << offset << ' ' << length;
    EXPECT_EQ(emoji.MatchEmoji("é [#003]", 2)->spriteName, "#003");
    emoji.emojiFilter = [](const auto&, const EmojiSymbol& symbol) { return symbol.sequence != "[#003]"; };
    EXPECT_FALSE(emoji.MatchEmoji("é [#003]", 2));
}

TEST_F(ChatViewsTest, TheKeyboardsHeightArrivesInRealProportionAndLiftsTheBar) {
    OpenTab(0);
    float height = 0;
    const Subscription shows = View().bottomView->onKeyBoardShowHandler.Add([&](float units) { height = units; });
    engine::World::Call("ChatBottomView", "KeyboardShow", "960");
    EXPECT_EQ(height, 375);

    const engine::Panel& list = *Rows().scrollView->GetPanel();
    const float resting = list.WorldCorners()[0].y;
    for (const bool up : {true, false}) {
        View().SetBottomViewHeight(-213, -206, up, 0.2f);
        StepSeconds(0.3f);
        EXPECT_EQ(View().bottomView->transform->LocalPosition().y, up ? -213 : -613);
        EXPECT_GE(list.WorldCorners()[0].y, View().bottomView->inputBg->WorldCorners()[1].y);
        EXPECT_EQ(list.WorldCorners()[0].y == resting, !up);
        EXPECT_TRUE(ShowsNewest());
    }
}

TEST_F(ChatViewsTest, TheWindowWaitsWhileTheLinkIsCutAndThenGoesOn) {
    OpenTab(0);
    ScrollBack(4);
    Settle();
    const Value lowest = Rows().GetHeadRenderer()->data();
    server.Frames().SetDoor(loopback::FrameServer::Door::Refusing);
    server.Frames().Drop();
    ASSERT_TRUE(StepUntil([] { return Indicator::Instance().GetIndicator(ChatSocket::CHAT_KEY) != nullptr; }, 0.5));

    server.Frames().SetDoor(loopback::FrameServer::Door::Open);
    bool tries = false;  // the clock runs only up to the next attempt
    const Subscription attempts = engine::Dispatcher::Add(MsgDef::CHAT_CONNECTING, [&](const auto&) { tries = true; });
    ASSERT_TRUE(StepUntil([&] { return tries || ChatSocket::instance().NetConnectState(); }, 0.5));
    ASSERT_TRUE(StepUntil([] { return Chat().isConnect; }));
    Settle();
    View().OnClickLoadMoreHandler();
    Settle();
    EXPECT_EQ(Rows().GetHeadRenderer()->data(), lowest) << "he still reads there";
    Say("back again");
    EXPECT_FALSE(Indicator::Instance().GetIndicator(ChatSocket::CHAT_KEY));
    EXPECT_EQ(LineOf(Rows().GetHeadRenderer()->data()).Src_msg(), "back again");
    Arrives(NewLine(ChatKey::world, "missed"), MsgDef::MSG_ON_CHAT_LOGIN_SUCCESS);
    EXPECT_EQ(LineOf(Rows().GetHeadRenderer()->data()).Src_msg(), "missed");
}

TEST_F(ChatViewsTest, ARowOffersItsTranslationInATallerBubble) {
    LogIn();
    Show(
        R"({"name": "row", "components": [{"type": "ChatOtherNewItem", "lblTitle": "row/own/title", "src_bg": "row/own",
            "lblSrcContent": "row/own/text", "trans_bg": "row/translated", "lblTransContent": "row/translated/text"}],
        "children": [{"name": "own", "template": "Chat/Bubble"}, {"name": "translated", "template": "Chat/Bubble"}]})");
    auto& row = Part<ChatOtherNewItem>("row");
    const Ref<ChatVO> line = NewLine(ChatKey::world, "Hallo");
    row.SetData(*line);
    row.OnClickTrans();
    EXPECT_TRUE(line->IsTranslating());

    line->set_Trans_msg("Hello");
    row.OnClickTrans();
    EXPECT_FALSE(row.trans_bg->sceneObject->ActiveSelf()) << "it still waits";
    const float plain = row.GetItemHeight(*line);
    line->set_IsTranslating(false);
    row.OnClickTrans();
    EXPECT_FALSE(row.src_bg->sceneObject->ActiveSelf());
    EXPECT_EQ(row.trans_bg->height, row.lblTransContent->height + 162);
    EXPECT_EQ(row.GetItemHeight(*line), plain + 40);
}

TEST_F(ChatViewsTest, TheLoadingRowAsksOnceWhenItComesIntoView) {
    Show(R"({"name": "view", "components": [{"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 400, 400]}],
        "children": [{"name": "row", "position": [0, 900, 0], "components": [{"type": "Widget"},
            {"type": "KListViewItemMoreLoading", "panel": "view", "icoLoad": "view/row", "loading": "view/row"}]}]})");
    auto& row = Part<KListViewItemMoreLoading>("view/row");
    int asked = 0;
    const Subscription asks = row.clickItemHandler.Add([&] { ++asked; });
    StepFrames(5);
    EXPECT_EQ(asked, 0);
    row.SetLoadingPositionX(0);
    StepFrames(5);
    EXPECT_EQ(asked, 1);
    row.set_state(KListViewItemMoreLoading::State::Normal);
    StepFrames(5);
    EXPECT_EQ(asked, 2);
}

TEST_F(ChatViewsTest, ThePlainBarSendsOnReturnAndClearsARepeatToo) {
    LogIn();
    Chat().CurrentTypeId = ChatKey::world;
    auto& input =
        *Show(
             R"({"name": "field", "template": "Chat/Field"}, {"name": "picker", "template": "Chat/Picker", "active": false},
        {"name": "bar", "components": [{"type": "ChatBottomView", "txtInput": "field", "chatEmoji": "picker"}]})")
             .FirstBelow<ChatBottomView>();
    for (const auto& [typed, left] : {std::pair{" ", " "}, {"hi", ""}, {"hi", ""}}) {
        input.txtInput->SetValue(typed);
        player.Press(engine::Key::Return);
        EXPECT_EQ(input.txtInput->GetValue(), left);
    }
    Settle();
    EXPECT_EQ(server.RequestsFor(1701).size(), 1u);
}

TEST_F(ChatViewsTest, APeersPortraitStaysInItsFolder) {
    GeneralPhoto& photo = *ShowTemplate("Chat/Photo").Get<GeneralPhoto>();
    for (const auto& [picture, shown] :
         {std::pair{"2", "2"}, {"", "2"}, {"../Hero/x", "ui_wanjia_touxiang"}, {"3", "3"}}) {
        photo.Init(picture);
        EXPECT_EQ(photo.Icon->splitAlpha->name, shown);
    }
}

TEST_F(ChatViewsTest, TheOwnPortraitIsOneTextureAndADamagedCopyMakesWayForTheUpload) {
    GeneralPhoto& photo = *ShowTemplate("Chat/Photo").Get<GeneralPhoto>();
    const auto show = [&](const std::string& copy) {
        engine::Prefs::SetText("CUSTOM_HEAD_PATH_URL", "3");
        engine::Prefs::SetText("CUSTOM_HEAD_PATH", dataFolder.Write("own.png", copy).string());
        photo.Init("2");
        photo.Init("3");
        return photo.Icon->texture;
    };
    const auto own = show(support::Png(8, 8));
    EXPECT_EQ(show(support::Png(8, 8)), own);
    EXPECT_EQ(show(support::Png(4, 4)), own);
    EXPECT_EQ(own->Width(), 4);
    for (const char* damaged : {"\x89PNG", ""}) {
        EXPECT_EQ(show(damaged), nullptr);
        EXPECT_EQ(photo.Icon->splitAlpha->name, "3");
    }
}

TEST_F(ChatViewsTest, GameUtilsFindMergeAndSplit) {
    using Pylon::Chat::GameUtils;
    Transform* root =
        Show(R"({"name": "b"}, {"name": "A", "children": [{"name": "x", "children": [{"name": "B"}]}]})").transform;
    EXPECT_EQ(GameUtils::GetTransformChildByName(root, "a/b"), root->Find("A/x/B"));
    EXPECT_EQ(GameUtils::GetTransformChildByName(root->Find("A"), "a", /*direct=*/true), nullptr);
    EXPECT_EQ(GameUtils::GetTransformChildByName(root, ""), nullptr);
    EXPECT_EQ(GameUtils::GetLayerMask(33), 2);
    EXPECT_THAT(GameUtils::GetRandomString(6, true, false, false, false), testing::MatchesRegex("[0-9]{6}"));

    using Counts = std::map<int, int>;
    EXPECT_EQ(
        GameUtils::MergeDictionary({engine::ToValue(Counts{{1, 2}}), {}, engine::ToValue(Counts{{1, 3}, {4, 5}})}),
        (Counts{{1, 5}, {4, 5}}));
    EXPECT_EQ(GameUtils::MergeList({engine::ToValue(std::vector{3, 1}), engine::ToValue(std::vector<int64_t>{1, 2})}),
              (std::vector{3, 1, 2}));
    EXPECT_EQ(GameUtils::SplitString("1:2,1:3", ',', ':'), (Counts{{1, 3}}));
    EXPECT_ANY_THROW(GameUtils::SplitString("1:2,3", ',', ':'));
}

}  // namespace
}  // namespace game
