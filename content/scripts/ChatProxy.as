// Starts the chat once the player is in the game, greets the world, and logs what is said there.
class ChatProxy : Base::BaseProxy {
    ChatProxy() { super("ChatProxy"); }

    void OnRegister() override {
        ApplicationFacade::instance().RegisterObserver(Connection::entered, this, NotificationHandler(this.OnEntered));
        Listen(MsgDef::MSG_ON_CHAT_LOGIN_SUCCESS, MessageHandler(this.OnLoggedIn));
        Listen(MsgDef::MSG_APPEND, MessageHandler(this.OnLines));
        Listen(MsgDef::CHAT_NET_STATUSERROR, function(refusal) {
            const string text = "Chat: " + refusal.data.ToText();
            Log::Warning(text);
            OutputLogger::Log(text);  // for the player's log files
        });

        // The logic expects the answer to a report from the game's side.
        Listen(MsgDef::MSG_CHAT_RECEIVE_PROTOCOL + ProtoDef::CHAT_REPORT, function(reply) {
            Dispatcher::SendNow(MsgDef::MSG_RECEIVE_PROTOCOL + ProtoDef::CHAT_REPORT, reply.data);
        });

        const array<string> words = {"idiot", "noob", "stupid"};
        for (uint i = 0; i < words.length(); i++) WordFilter::Instance().AddWord(words[i]);
    }

    private void Listen(const string&in name, MessageHandler@ handler) {
        Dispatcher::Channel(name).onMessage.Add(handler);
    }

    // The sample has no profiles: all follows from the account's number. From 2000 on, players have no alliance.
    private void OnEntered(Notification@) {
        const int64 number = parseInt(ClientConfig::userId);
        const bool allied = number < 2000;
        ChatPlayerData::Init(ClientConfig::serverId, number << 12 | ClientConfig::serverId, allied ? 1 : 0,
                             "Player " + number, "" + (number % 5 + 7), allied ? "OAK" : "", ClientConfig::loginToken,
                             Application::version, ClientConfig::userId);
        ChatPlayerData::Instance().Power = 10 * number;
        const string now = ChatPlayerData::Instance().GameUid + " at " + ChatManager::CHAT_PORT;
        if (!place.isEmpty() && place != now) LeaveChat();
        place = now;
        ChatFacade::instance().InitChatContext();
        ChatFacade::instance().ConnectToChatServer();
    }

    // Nothing of an account stays for the next one.
    private void LeaveChat() {
        ChatManager::instance().ClearData();
        if (ChatSocket::instance().client !is null) ChatSocket::instance().client.Disconnect();
        ApplicationFacade::instance().SendNotification("ChatLeft");
    }

    private void OnLoggedIn(const Message@) {
        Log::Info("Chat: logged in as " + ChatPlayerData::Instance().Name + ".");
        if (greeted) return;
        greeted = true;
        ChatManager@ chat = ChatManager::instance();
        const int64 current = chat.CurrentTypeId;
        chat.CurrentTypeId = ChatType::WORLD;
        chat.SendMessage("Hello, everybody!", false);
        chat.CurrentTypeId = current;
    }

    private void OnLines(const Message@) {
        ChatTypeVO@ world = ChatCache::instance().GetChatTypeById(ChatType::WORLD);
        if (world is null || world.lastChat() is null || world.lastChat() is logged) return;
        @logged = world.lastChat();
        Log::Info("Chat: " + logged.messageSummaryWithName());
    }

    private string place;  // who is in the chat, and where
    private bool greeted;
    private ChatVO@ logged;
}
