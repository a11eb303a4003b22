// The entry of the scripts: the client's way from the launch into the game, and back into it after a break.
// Native code calls Start and CurrentState by name.

// Up to Entering, native code lets the game server be silent for any time.
enum ClientState { Idle, LoadingTables, LoggingIn, Connecting, Entering, Playing }

namespace ClientStateManager {

const float retrySeconds = 2;

ClientState state = ClientState::Idle;
bool started;
TimerHandle retry;

// At the end of the launch, and again at the end of each AppLaunch.Reload.
void Start() {
    Log::Info(started ? "The content is checked; the game goes on." : "The scripts have started.");
    ClientConfig::biIsReloading = false;
    if (started) {
        UiSetup::ShowTexts();
        // Also when the link has broken meanwhile: there is a notice for that.
        if (Show::IsComplete()) PreLoadView::UnLoad();
        return;
    }

    started = true;
    UIManager::instance().loadingComponent().versionLabel.SetText("v" + Application::version);
    UiSetup::Run();
    Connection::Init();
    ApplicationFacade::instance().RegisterProxy(GiftProxy());
    ApplicationFacade::instance().RegisterProxy(ChatProxy());
    GameMain::OnUpdateEvent.Add(Update);
    Bundles::ReadList();
}

int CurrentState() { return state; }

// The loading screen follows.
void Enter(ClientState next) {
    state = next;
    PreLoadView::SetProgressTip("LoadingState_" + int(next));
    PreLoadView::TweenProgressTo(0.5f + 0.5f * int(next) / int(ClientState::Playing));
}

// Once a frame.
void Update() {
    if (state == ClientState::LoadingTables && ClientConfig::metaParseFinished) Account::LogIn();
    NetFacade::instance().Update();
}

// Reports a failure, and takes the step again a little later.
void RetryLater(const string&in failure, Action@ step) {
    Log::Warning(failure + "\nTrying again in " + retrySeconds + " s.");
    OutputLogger::Log(failure);  // for the player's log files
    PreLoadView::SetProgressText(failure);
    state = ClientState::Idle;
    Timer::Schedule(retry, retrySeconds, step, 1, 0);
}

}

namespace AppMain {

// Called by name, before any service stops.
void OnApplicationQuit() {
    ClientStateManager::retry.Cancel();
    ClientStateManager::state = ClientState::Idle;
    UiSetup::End();
    NetFacade::instance().CloseConnection();
    Log::Info("The scripts say goodbye.");
}

}
