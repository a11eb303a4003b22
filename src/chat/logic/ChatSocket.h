#pragma once

#include "foundation/components/CM_Singleton.h"
#include "net/chat/NetClient.h"

namespace game {

// Keeps the link to the chat server up and the player logged in, and puts each packet on the dispatcher as "MSG_CHAT_"
// with its command. It tells how the link fares by CHAT_CONNECTING, CHAT_CONNECT_SUCCESS and CHAT_CONNECT_ERROR.
class ChatSocket : public BaseGameSingleton<ChatSocket> {
public:
    // The waiting indicators of the chat's bar and window.
    static constexpr int CHAT_BAR = 99999;
    static constexpr int CHAT_KEY = 99990;
    static constexpr std::string_view CHAT_BAR_STRING = "99999";
    static constexpr std::string_view CHAT_KEY_STRING = "99990";

    // Seconds between two logins, and between two attempts while the link is down.
    static constexpr int REQUEST_TIMEOUT = 15;

    // During an attempt it only takes the address, for the next. On a standing link it reports success at once.
    void Connect(std::string ip, int port);

    // False as soon as the server has closed the link.
    bool NetConnectState() const { return client && client->ConnectState() && !IsBroken(); }

    // From CHAT_CONNECTING until CHAT_CONNECT_SUCCESS, or an error of the link.
    bool IsConnecting() const { return _connecting; }

    // A login is sent at once. All else waits until the player is logged in, when SendWaiting is called: before that
    // the server would refuse it. What waits for one player is never sent in another's name. Requests from before the
    // first attempt to connect are dropped.
    void Send(int command, Ref<Chat::MessageBase> request, GameBase::SocketClient::OnceCallback onReply = {});
    void SendWaiting();

    // Only while the request waits for the link or the login: this client doesn't follow what it has sent.
    bool ContainCMD(int command) const;

    // Each frame.
    void OnHeartbeatUpdate();

    void ClearData() override {}

    Ref<GameBase::NetClient> client;  // null before the first attempt, then the same for the whole run
    double _lastCheckLogin = 0;       // in Clock::UnscaledNow, so that a paused game stays connected

private:
    using Request = GameBase::SocketClient::Request;

    void OnStarted() override;
    void OnDestroyed() override;

    void ConnectChatServer();
    void MakeClient();
    void ConnectSuccess();
    void OnError(const std::string& text);
    void OnChatNetError();
    bool IsBroken() const { return client->state() == GameBase::EClientConnectState::ConnectStateBreak; }
    void CheckSocket();
    void CheckIndicator();

    static constexpr float delayStep = 5;
    static constexpr float longestDelay = 60;

    std::string _ip;
    int _port = 0;
    bool _connecting = false;
    float _connectDelay = delayStep;
    double _lastCheck = 0;
    std::optional<double> _lastReport;  // that the link is down
    std::vector<Request> _waiting;      // for the login
    int64_t _player = 0;                // whose they are
    std::vector<Subscription> _subscriptions;

    BOOST_DESCRIBE_CLASS(ChatSocket, (BaseGameSingleton<ChatSocket>),
                         (CHAT_BAR, CHAT_KEY, CHAT_BAR_STRING, CHAT_KEY_STRING, REQUEST_TIMEOUT, Connect,
                          NetConnectState, ContainCMD, OnHeartbeatUpdate, client, _lastCheckLogin),
                         (), ())
};

}  // namespace game
