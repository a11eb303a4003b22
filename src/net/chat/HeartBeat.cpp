/*
 * Counts the beats that got no reply: Update adds one for each it sends, Recv and InitTime set the
 * count back to zero, and TimeOut acts once it has passed the limit.
 */
#include "net/chat/HeartBeat.h"

#include "foundation/events/CallIfSet.h"
#include "foundation/threading/timers/RealTimer.h"
#include "net/chat/ItemSpecMsg.h"
#include "net/chat/NetClient.h"
#include "net/chat/ProtoDef.h"

namespace game::GameBase {

constexpr int64_t timeCD = 5;
constexpr int limitTimes = 2;

HeartBeat::HeartBeat(NetClient& net) : _net(net), _message(MakeRef<Emberfall::Protocol::Structure::ItemSpecMsg>()) {
    InitTime();
}

void HeartBeat::InitTime() {
    _delayTimes = 0;
    _updateTime = RealTimer::WholeSeconds();
}

void HeartBeat::Update() {
    const int64_t now = RealTimer::WholeSeconds();
    if (now - _updateTime < timeCD) return;
    _updateTime = now;
    // Tested before the count grows: with no reply at all, beats go out after 5, 10 and 15 s, and
    // the timeout comes at 20 s.
    if (_delayTimes > limitTimes) return TimeOut();
    ++_delayTimes;
    Send();
}

void HeartBeat::Send() {
    _net.Send(ProtoDef::HEARTBEAT, _message);
}

bool HeartBeat::NeedLagTips() const {
    return _net.id == 0 && _delayTimes >= limitTimes;
}

void HeartBeat::TimeOut() {
    if (_net.id == 0) return CallIfSet(_net.onHeartBeatTimeOut);
    CallIfSet(_net.onError, "HearBeat Time Out ~~~~!!! server disconnected", false, -1.0f);
    _net.Disconnect();
}

}  // namespace game::GameBase
