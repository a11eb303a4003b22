// The account service trades the platform's token for a login token and the address of a game server.
namespace Account {

void LogIn() {
    ClientStateManager::Enter(ClientState::LoggingIn);
    PlatformFacade::instance().loginNew(OnResult);
}

void OnResult(const string&in json) {
    if (ClientStateManager::state != ClientState::LoggingIn) return;  // it came too late
    try {
        Accept(Json::Parse(json));
    } catch {
        ClientStateManager::RetryLater(Language::GetContent("launch_no_login", getExceptionInfo()), Connection::TryAgain);
        return;
    }
    Log::Info("Logged in as player " + ClientConfig::userId + ".");
    Connection::Connect();
}

// Throws for a refusal, and for a reply that lacks something.
void Accept(Map@ result) {
    // The error quotes what has come of the reply, and that may hold a token.
    Map@ reply;
    try {
        @reply = Json::Parse(result["rawData"]);
    } catch {}  // nothing, or the sign-in page of a network
    if (reply is null) throw("the account service doesn't answer");
    if (reply["ret"] != 0) {
        RenewToken();
        throw(reply["msg"]);
    }

    refusals = 0;
    const string user = reply["userId"];
    if (user != ClientConfig::userId) Connection::resumes = false;  // the session is another account's
    ClientConfig::userId = user;
    ClientConfig::loginToken = reply["loginToken"];
    ClientConfig::serverId = reply["serverId"];
    SetClock(reply["timestamp"]);
    ChatManager::CHAT_PORT = reply["chatPort"];
    List@ address = string(reply["gameServer"]).split("|");
    NetFacade::SERVER_PORT = address[1];  // first, since it throws where the service knows no server yet
    NetFacade::SERVER_ADDRESS = address[0];
}

bool isOnTime;

// An answer may have been long under way. Where none comes, the platform gives the last one again, also that of an
// earlier run.
void SetClock(int64 now) {
    const string told = "" + now;
    const bool isKept = Prefs::GetText("Account.Time") == told;
    Prefs::SetText("Account.Time", told);
    if (isOnTime ? now < ClientConfig::serverTime() : isKept) return;
    isOnTime = true;
    ClientConfig::serverBaseTime = now;
    ClientConfig::lastSyncOffset = RealTimer::elapsedMilliseconds();
}

int refusals;  // since the last login

// The SDK's token may have expired while the phone slept. The next try takes what the SDK has told by then. Every five
// minutes is enough: it may ask the player for his password.
void RenewToken() {
    if (refusals++ % 150 == 0) SDKManager::Instance().SendData("SDKLogin", List());
}

}
