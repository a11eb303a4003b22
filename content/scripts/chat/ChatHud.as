// The chat's bar and banners over a main screen, and what its views leave to scripts: cards, the private window, the
// search, the window's title, floating tips, and where a link leads.
namespace ChatHud {

const int linkZoom = 4;
const float tipSeconds = 2;

SceneObject@ hud;
ChatRightNewPage@ page;  // of the window, once there is one
ChatNewFriendView@ card;
ChatSearchPlayer@ search;
PrivateChatNewPanel@ privateWindow;
int64 conversationBehind;  // the one that the private window covers
float keyboardHeight;
TimerHandle tipTimer;

// Made when it is first shown.
void Show(bool shown) {
    if (hud is null && shown) Open();
    if (hud is null) return;
    hud.SetActive(shown);
    if (shown) Bar().Show();  // it hears nothing while it is hidden
}

void CloseWindows() {
    ClosePrivate();
    if (card !is null) card.sceneObject.SetActive(false);
    if (search !is null) search.sceneObject.SetActive(false);
    ChatFrame@ window = ChatFrame::instance;
    if (window is null) return;
    if (window.isOpening) window.OnOpenUI();  // until then it can't be closed
    window.CloseUI();
}

// The window would keep what somebody has begun to type, and the lines to which he has scrolled.
void Forget() {
    CloseWindows();
    if (ChatFrame::instance !is null) World::DestroyNow(ChatFrame::instance.sceneObject);
    @page = null;
}

void Open() {
    @hud = Copy("Chat/Hud", null);
    UIManager::AddUIChild(hud, true);
    EnergyPleas::Install();

    Listen(MsgDef::MSG_BROADCAST_MESSAGE, function(message) { Part(hud, "banners").Get<ChatBroadcastGroup>().Show(); });
    Listen(MsgDef::MSG_LOG_UIMSG, function(message) { Say(message.data.ToText()); });
    Listen(MsgDef::CHAT_NET_STATUSERROR, function(message) { Say(message.data.ToText()); });
    ApplicationFacade::instance().RegisterObserver("ShowNotice", hud, SayOverWindow);
    ApplicationFacade::instance().RegisterObserver("ShowChatFriendOperation", hud, function(note) { ShowCard(PlayerOf(note)); });
    ApplicationFacade::instance().RegisterObserver("ShowPrivateChatFrame", hud, function(note) { ShowPrivate(PlayerOf(note)); });
    ApplicationFacade::instance().RegisterObserver("ChatLeft", hud, function(note) { Forget(); });
    WidgetEvents::onAnyClick.Add(FollowLink);
    GameMain::OnUpdateEvent.Add(FollowWindow);
}

ChatBar@ Bar() { return Part(hud, "bar").Get<ChatBar>(); }
SceneObject@ Part(SceneObject@ root, const string&in path) { return root.transform.Find(path).sceneObject; }
WidgetListener@ Touches(Component@ root, const string&in path) { return WidgetListener::Get(Part(root.sceneObject, path)); }
void Listen(const string&in name, MessageHandler@ handler) { Dispatcher::Channel(name).onMessage.Add(handler); }

ChatPlayerVO@ PlayerOf(Notification@ note) { return cast<ChatPlayerVO>(note.body); }

SceneObject@ loaded;

SceneObject@ Copy(const string&in name, Transform@ parent) {
    ChatRes::Load(name, function(source) { @loaded = source; });
    return World::Copy(loaded, parent);
}

SceneObject@ Pop(const string&in name) { return Copy(name, ChatUIController::Instance.chatUiRoot()); }

bool IsWindowOpen() { return ChatFrame::instance !is null && ChatFrame::instance.IsOpen(); }

// The main screen shows notices too, but a window hides that.
void SayOverWindow(Notification@ notice) {
    if (privateWindow !is null || IsWindowOpen()) Say(string(notice.body));
}

void Say(const string&in text) {
    Part(hud, "tip/text").Get<Label>().SetText(text);
    Part(hud, "tip").SetActive(true);
    Timer::Schedule(tipTimer, tipSeconds, function() { Part(hud, "tip").SetActive(false); }, 1, 0);
}

void FollowLink(SceneObject@ clicked) {
    Label@ label = clicked is null ? null : clicked.Get<Label>();
    if (label is null || label.symbols is null) return;
    const LinkedPlace@ place = MapLinks::Read(label.LinkAt(WidgetEvents::lastWorldPoint));
    if (place is null) return;
    ClosePrivate();
    Utils::OpenUrl(label);
    WorldMap::JumpTo(Vector2Int(place.x, place.y), linkZoom);
    Log::Info("Chat: the map shows " + place.x + ":" + place.y + ".");
}

// ---- The window, which the bar makes at its first tap

void FollowWindow() {
    if (ChatFrame::instance is null) return;
    if (page is null) {
        @page = ChatFrame::instance.chatPanel.rightPage;
        Touches(page, "title/back").onClick.Add(function(button) { GoBack(); });
        Touches(page, "card/close").onClick.Add(function(button) { ShowPartners(); });
        Touches(page, "friends/top/find").onClick.Add(function(button) { ShowSearch(); });
        FollowKeyboard(page.chatView);
    }
    const bool personal = page.currentType == ChatType::PERSONAL;
    const bool talks = page.title.state == ChatTitleState::PRIVATE_CHAT;
    ChatTypeVO@ partner = talks ? ChatCache::instance().GetChatTypeById(ChatManager::instance().CurrentTypeId) : null;
    page.title.lblTitle.SetText(partner is null ? Language::GetContent("chat.type.title") : partner.userName);
    page.title.btnShowFriends.sceneObject.SetActive(personal && !talks);
    page.title.btnShowPrivate.sceneObject.SetActive(talks || page.chatFriends.isOpen);
}

// The phone calls one of the bars, whichever is open.
void FollowKeyboard(ChatNewView@ view) {
    view.bottomView.onKeyBoardShowHandler.Add(function(height) {
        keyboardHeight = height * UiUtils::root().ActiveHeight() / GameDef::DesignScreenHeight;
        MoveBars(true);
    });
    view.bottomView.onKeyBoardHideHandler.Add(function() { MoveBars(false); });
}

void MoveBars(bool up) {
    if (IsWindowOpen()) MoveBar(page.chatView, up);
    if (privateWindow !is null) MoveBar(privateWindow.rightPage.chatView, up);
}

void MoveBar(ChatNewView@ view, bool up) {
    view.SetBottomViewHeight(ChatNewView::ORG_BOTTOM_HEIGHT + keyboardHeight, ChatNewView::ORG_LIST_HEIGHT + keyboardHeight, up, 0.2f);
}

void GoBack() {
    page.chatFriends.Close();
    ShowPartners();
}

void ShowPartners() {
    page.SetTitle(ChatTitleState::PRIVATE_TYPE);
    page.SetChatView(ChatType::PERSONAL);
}

// ---- What lies over it

void ShowCard(ChatPlayerVO@ player) {
    if (card is null) {
        @card = Pop("Chat/Card").Get<ChatNewFriendView>();
        card.sceneObject.Get<Panel>().depth = 9300;
        Touches(card, "close").onClick.Add(function(button) { card.sceneObject.SetActive(false); });
        card.sendMessageHandler.Add(function(partner) {
            card.sceneObject.SetActive(false);
            ShowPrivate(partner);
        });
    }
    card.sceneObject.SetActive(true);
    card.SetData(player);
}

void ShowPrivate(ChatPlayerVO@ player) {
    ClosePrivate();
    conversationBehind = ChatManager::instance().CurrentTypeId;
    @privateWindow = Pop("Chat/PrivateFrame").Get<PrivateChatNewPanel>();
    Touches(privateWindow, "title/close").onClick.Add(function(button) { ClosePrivate(); });
    Part(privateWindow.sceneObject, "title/text").Get<Label>().SetText(player.name);
    FollowKeyboard(privateWindow.rightPage.chatView);
    privateWindow.Show(player);
}

void ClosePrivate() {
    if (privateWindow is null) return;
    privateWindow.Hide();
    ChatManager::instance().CurrentTypeId = conversationBehind;
    World::Destroy(privateWindow.sceneObject);
    @privateWindow = null;
    if (page !is null && IsWindowOpen()) page.SetChatView(page.currentType);
}

void ShowSearch() {
    if (search is null) @search = Pop("Chat/Search").Get<ChatSearchPlayer>();
    search.sceneObject.SetActive(true);
    search.OnShow(List());
}

}
