#pragma once

#include "net/chat/MessageBase.h"

namespace game::GameBase {

class NetClient;

// Keeps a chat link alive with a request every 5 s, and declares it dead when three in a row have met with silence.
// Main thread only.
class HeartBeat {
public:
    explicit HeartBeat(NetClient& net);

    void InitTime();
    void Update();
    void Send();

    // Any reply is a sign of life.
    void Recv() { _delayTimes = 0; }

    // Two beats are unanswered. Only for a client with id 0.
    bool NeedLagTips() const;

private:
    void TimeOut();

    NetClient& _net;
    const Ref<Chat::MessageBase> _message;
    int64_t _updateTime = 0;  // whole seconds of RealTimer
    int _delayTimes = 0;      // beats since the last reply
};

}  // namespace game::GameBase
