// The chat's window over the world map. All that `--page` shows can be reached by hand too, but for the waiting button.
namespace Views::chat {

namespace Options {
    // world, alliance, private, emoji, tip, card, talk, friends, search, waiting, bar; for `--player 2001` also tooltip
    string page = "world";
}

const float holdSeconds = 10;  // below the time after which the link counts as dead

TimerHandle later;

// Over the city or the world, whichever is open, once the player is logged in.
void Open() {
    if (!Views::city::isOpen && !Views::map::isOpen) Views::map::Open();
    GameMain::OnUpdateEvent.Remove(AwaitLogin);
    GameMain::OnUpdateEvent.Add(AwaitLogin);
}

// Also when it still waits for the login.
void Close() {
    GameMain::OnUpdateEvent.Remove(AwaitLogin);
    ChatHud::CloseWindows();
}

void AwaitLogin() {
    if (ChatHud::hud is null || !ChatManager::instance().isConnect) return;
    GameMain::OnUpdateEvent.Remove(AwaitLogin);
    if (Options::page == "bar") {
        Broadcast();
        return;
    }
    ChatHud::Bar().OnOpenChat();
    ChatHud::FollowWindow();
    const array<string> onAllianceTab = {"alliance", "tooltip"}, onPrivateTab = {"private", "talk", "friends", "search", "waiting"};
    ChatFrame::instance.chatPanel.chatTab.SetTab(onAllianceTab.find(Options::page) >= 0 ? 1 : onPrivateTab.find(Options::page) >= 0 ? 2 : 0);
    Timer::Schedule(later, 0.2f, function() { ShowPage(Options::page); }, 1, 0);
}

void Broadcast() {
    ChatManager@ chat = ChatManager::instance();
    chat.CurrentTypeId = ChatType::WORLD;
    chat.SendMessage("The gates are open! [#054]", true);
    chat.SendMessage("This line is too long for its banner, so it runs through it three times.", true);
    chat.CurrentTypeId = 0;
}

void ShowPage(const string&in name) {
    ChatRightNewPage@ page = ChatHud::page;
    if (name == "emoji") {
        page.chatView.bottomView.txtInput.SetValue("The field grows with what is typed into it, line by line ");
        page.chatView.bottomView.ClickEmoji("#031");
        page.chatView.bottomView.OpenEmoji();
    }
    if (name == "tip") ReadBack(page.chatView);
    if (name == "card") page.chatView.OnClickUserInfoHandler(Stranger());
    if (name == "talk") page.chatPrivateView.tableList.GetHeadRenderer().viewObject().Send("OnClick");
    if (name == "friends") ShowFriends(page);
    if (name == "search" || name == "waiting") Search(name == "waiting");
    if (name == "tooltip") page.chatAllianceView.listView.sceneObject.FirstBelow<ChatOtherNewItem>().ShowToolTip();
}

// Until somebody speaks up.
void ReadBack(ChatNewView@ view) {
    for (int i = 0; i < 4; ++i) view.chatTableList.scrollView.Scroll(1);
}

ChatVO@ Stranger() {
    const List@ lines = ChatManager::instance().GetChatListByType(ChatType::WORLD, ChatAllianceShowType::All);
    ChatVO@ line;
    for (int i = 0; i < lines.Count(); ++i) {
        @line = cast<ChatVO>(lines[i]);
        if (!line.IsSelf() && !line.IsSystem() && !ChatManager::instance().IsFriendWithMe(line.from_id)) break;
    }
    return line;
}

void ShowFriends(ChatRightNewPage@ page) {
    const List@ records = ChatManager::instance().GetChatPlayerList();
    for (int i = 0; i < records.Count(); ++i) cast<ChatPlayerVO>(records[i]).isExtend = true;
    page.OnShowFriends();
}

// A button waits only while its request is queued, so for that the link is held back.
void Search(bool waits) {
    ChatHud::ShowSearch();
    if (waits) {
        ChatSocket::instance().client.socketClient.set_CanSendMessage(false);
        Timer::Schedule(later, holdSeconds, function() { ChatSocket::instance().client.socketClient.set_CanSendMessage(true); }, 1, 0);
    }
    ChatHud::search.txtInput.SetValue("r");
    ChatHud::search.OnSearchPlayer();
    ChatHud::search.btnSearch.sceneObject.Get<NetWaitBtn>().StartWaitCMDListening();
}

}
