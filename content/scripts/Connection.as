// The link to the game server. After a break it resumes the session: the server sends again what we haven't handled,
// and we what it hasn't executed, so that nothing is lost and nothing happens twice.
namespace Connection {

const string entered = "Connection.Entered";  // a notification: a new session has begun
const float noticeSeconds = 1;                // of a break, before the player hears of it
const float entrySeconds = 10;                // for the server's answer to an entry
const int triesInPlace = 3;                   // to resume, before the account service is asked where the server is

bool resumes;
int tries;
string place;  // of the server that has the session
TimerHandle notice, patience;

void Init() {
    NetFacade@ net = NetFacade::instance();
    net.SetProtocolFactory(MessageFactory());
    net.RegistMessageHandler("EnterReply", EnterHandler());
    net.connectStateChangeEvent.Add(OnStateChanged);
    net.set_heartBeatAction(function() { SendUnordered(Ping()); });
    @UpdateFacadeRoutine::Instance().OnPause = OnPause;
}

// The server's silence while the game was away doesn't count.
void OnPause(bool paused) {
    if (!paused) NetFacade::instance().ResetHeartTimeoutFromApplicationPause();
}

// After a login. A session lives where it began; elsewhere there is a new one.
void Open() {
    const string named = NetFacade::SERVER_ADDRESS + "|" + NetFacade::SERVER_PORT;
    resumes = resumes && named == place;
    place = named;
    Connect();
}

void Connect() {
    ClientStateManager::Enter(ClientState::Connecting);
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
    ClientStateManager::Enter(ClientState::Entering);
    EnterRequest request;
    request.loginToken = ClientConfig::loginToken;
    request.resumes = resumes;
    request.lastSequence = NetFacade::instance().ProcessedServerSeq();
    SendUnordered(request);
    Timer::Schedule(patience, entrySeconds, OnSilence, 1, 0);
}

void OnSilence() {
    if (ClientStateManager::state != ClientState::Entering) return;
    NetFacade::instance().CloseConnection();
    OnLost();
}

void OnLost() {
    if (ClientStateManager::state == ClientState::Playing) {
        Log::Info("The link has broken; reconnecting.");
        Timer::Schedule(notice, noticeSeconds, function() { Notice::Show("No connection to the server"); }, 1, 0);
        resumes = true;
        tries = 0;
        Connect();
    } else if (ClientStateManager::state != ClientState::Idle) {
        ClientStateManager::RetryLater("The game server can't be reached.", TryAgain);
    }
}

// The account service may know a better address by now.
void TryAgain() {
    if (resumes && ++tries % triesInPlace != 0) Connect();
    else Account::LogIn();
}

class EnterHandler : Base::Communication::ICommunicationMessageHandler {
    void HandleMessage(IGameProtocol@ message, int64 responseTime) override {
        if (ClientStateManager::state != ClientState::Entering) return;  // a second answer would send all orders again
        EnterReply@ reply = cast<EnterReply>(message);
        if (!reply.accepted || (resumes && !NetFacade::instance().SendMessageReconnect(reply.lastOrderId))) {
            NetFacade::instance().CloseConnection();
            resumes = false;
            ClientStateManager::RetryLater("The session is over.", Account::LogIn);
            return;
        }

        ClientStateManager::Enter(ClientState::Playing);
        notice.Cancel();
        Notice::Hide();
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
