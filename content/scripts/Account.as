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
    if (reply["ret"] != 0) throw(reply["msg"]);

    ClientConfig::userId = reply["userId"];
    ClientConfig::loginToken = reply["loginToken"];
    ClientConfig::serverId = reply["serverId"];
    ClientConfig::serverBaseTime = reply["timestamp"];
    ClientConfig::lastSyncOffset = RealTimer::elapsedMilliseconds();
    ChatManager::CHAT_PORT = reply["chatPort"];
    List@ address = string(reply["gameServer"]).split("|");
    NetFacade::SERVER_ADDRESS = address[0];
    NetFacade::SERVER_PORT = address[1];
}

}
