// The link to the game server. After a break it resumes the session: the server sends again what we haven't handled,
// and we what it hasn't executed, so that nothing is lost and nothing happens twice.
namespace Connection {

const string entered = "Connection.Entered";  // a notification: a new session has begun
const float noticeSeconds = 1;                // of a break, before the player hears of it
const float readingSeconds = 5;               // of a notice that nothing else ends
const float patienceSeconds = 15;             // with each step of the way back
const int triesInPlace = 3;                   // to resume, before the account service is asked where the server is

string token;  // of the session; empty before the first
bool resumes;
int tries;
double brokeAt = -100;  // in Clock::RealNow, which goes on while the phone sleeps
TimerHandle notice, patience;

void Init() {
    NetFacade@ net = NetFacade::instance();
    net.SetProtocolFactory(MessageFactory());
    net.RegistMessageHandler("EnterReply", EnterHandler());
    net.connectStateChangeEvent.Add(OnStateChanged);
    net.set_heartBeatAction(function() { if (ClientStateManager::state == ClientState::Playing) SendUnordered(Ping()); });
    @UpdateFacadeRoutine::Instance().OnPause = OnPause;
}

// The server's silence while the game was away doesn't count.
void OnPause(bool paused) {
    if (!paused) NetFacade::instance().ResetHeartTimeoutFromApplicationPause();
}

void Connect() {
    ClientStateManager::Enter(ClientState::Connecting);
    LimitStep();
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
    LimitStep();
    EnterRequest request;
    request.loginToken = resumes ? token : ClientConfig::loginToken;
    request.resumes = resumes;
    request.lastSequence = NetFacade::instance().ProcessedServerSeq();
    SendUnordered(request);
}

void LimitStep() {
    Timer::Schedule(patience, patienceSeconds, function() {
        NetFacade::instance().CloseConnection();
        OnLost();
    }, 1, 0);
}

void OnLost() {
    patience.Cancel();
    if (ClientStateManager::state == ClientState::Playing) {
        Log::Info("The link has broken; reconnecting.");
        Timer::Schedule(notice, noticeSeconds, function() { Notice::Show("notice_no_link"); }, 1, 0);
        resumes = true;
        // A server that lets the player in and closes the link again would be asked hundreds of times a minute.
        const bool breaksAgain = Clock::RealNow() < brokeAt + 2 * ClientStateManager::retrySeconds;
        brokeAt = Clock::RealNow();
        if (breaksAgain) {
            ClientStateManager::RetryLater(Language::GetContent("launch_no_server"), TryAgain);
            return;
        }
        tries = 0;
        Connect();
    } else if (ClientStateManager::state != ClientState::Idle) {
        ClientStateManager::RetryLater(Language::GetContent("launch_no_server"), TryAgain);
    }
}

// The account service may know a better address by now. If it doesn't answer, the server may still be back in its place.
void TryAgain() {
    if (resumes && ++tries % triesInPlace != 0) {
        Connect();
        return;
    }
    if (resumes) LimitStep();
    Account::LogIn();
}

class EnterHandler : Base::Communication::ICommunicationMessageHandler {
    void HandleMessage(IGameProtocol@ message, int64 responseTime) override {
        if (ClientStateManager::state != ClientState::Entering) return;  // it has come twice
        patience.Cancel();
        EnterReply@ reply = cast<EnterReply>(message);
        if (reply.playsElsewhere) {
            GiveWay();
            return;
        }
        if (!reply.accepted || (resumes && !NetFacade::instance().SendMessageReconnect(reply.lastOrderId))) {
            NetFacade::instance().CloseConnection();
            resumes = false;
            ClientStateManager::RetryLater(Language::GetContent("launch_session_over"), Account::LogIn);
            return;
        }

        ClientStateManager::Enter(ClientState::Playing);
        notice.Cancel();
        Notice::Hide();
        if (resumes) OnResumed();
        else OnEntered();
    }
}

// Two devices that both came back would throw each other out for ever.
void GiveWay() {
    ClientStateManager::state = ClientState::Idle;
    NetFacade::instance().CloseConnection();
    notice.Cancel();
    Notice::Show("notice_elsewhere");
    Log::Info("Another device plays this account.");

    // The chat too: at its next login it would take the place of the device that plays.
    ChatSocket@ chat = ChatSocket::instance();
    if (chat.client !is null) chat.client.Disconnect();
    World::Destroy(chat);
}

void OnEntered() {
    Log::Info("Entered the game.");
    if (!token.isEmpty()) {  // the server has forgotten the session before
        Notice::Show("notice_orders_lost");
        Timer::Schedule(notice, readingSeconds, function() { Notice::Hide(); }, 1, 0);
        CheckContent();
    }
    token = ClientConfig::loginToken;
    ApplicationFacade::instance().SendNotification(entered);
}

void OnResumed() {
    Log::Info("The session is resumed.");
    CheckContent();
}

// There may be a new release by now.
void CheckContent() {
    if (ClientConfig::biIsReloading) return;
    ClientConfig::biIsReloading = true;
    AppLaunch::Instance().Reload();
}

}
