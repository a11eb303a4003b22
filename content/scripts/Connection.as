// The link to the game server. After a break it resumes the session: the server sends again what we haven't handled,
// and we what it hasn't executed, so that nothing is lost and nothing happens twice.
namespace Connection {

const string entered = "Connection.Entered";  // a notification: a new session has begun

bool resumes;

void Init() {
    NetFacade@ net = NetFacade::instance();
    net.SetProtocolFactory(MessageFactory());
    net.RegistMessageHandler("EnterReply", EnterHandler());
    net.connectStateChangeEvent.Add(OnStateChanged);
    net.set_heartBeatAction(function() { SendUnordered(Ping()); });
}

// For a new session.
void Open() {
    resumes = false;
    Connect();
}

void Connect() {
    ClientStateManager::state = ClientState::Connecting;
    NetFacade::instance().TryConnect(false, !resumes);
}

// For what isn't worth sending again.
void SendUnordered(IGameProtocol@ message) {
    NetFacade::instance().SendMessageWithExtraParam(message, true, false);
}

void OnStateChanged(Communication::EClientConnectState change) {
    switch (change) {
        case Communication::EClientConnectState::ConnectStateConnected: Enter(); break;
        case Communication::EClientConnectState::ConnectStateFailed:
        case Communication::EClientConnectState::ConnectStateBreak: OnLost(); break;
    }
}

void Enter() {
    ClientStateManager::state = ClientState::Entering;
    EnterRequest request;
    request.loginToken = ClientConfig::loginToken;
    request.resumes = resumes;
    request.lastSequence = NetFacade::instance().ProcessedServerSeq();
    SendUnordered(request);
}

void OnLost() {
    if (ClientStateManager::state == ClientState::Playing) {
        Log::Info("The link has broken; reconnecting.");
        resumes = true;
        Connect();
    } else if (ClientStateManager::state != ClientState::Idle) {
        ClientStateManager::RetryLater("The game server can't be reached.", Connect);
    }
}

class EnterHandler : Base::Communication::ICommunicationMessageHandler {
    void HandleMessage(IGameProtocol@ message, int64 responseTime) override {
        EnterReply@ reply = cast<EnterReply>(message);
        if (!reply.accepted || (resumes && !NetFacade::instance().SendMessageReconnect(reply.lastOrderId))) {
            NetFacade::instance().CloseConnection();
            ClientStateManager::RetryLater("The session is over.", Account::LogIn);
            return;
        }

        ClientStateManager::state = ClientState::Playing;
        Log::Info(resumes ? "The session is resumed." : "Entered the game.");
        if (resumes) CheckContent();
        else ApplicationFacade::instance().SendNotification(entered);
    }
}

// There may be new tables or texts by now.
void CheckContent() {
    if (ClientConfig::biIsReloading) return;
    ClientConfig::biIsReloading = true;
    AppLaunch::Instance().Reload();
}

}
