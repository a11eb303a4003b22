#pragma once

#include "engine/scene/routines/Routine.h"
#include "net/link/ConnectData.h"

namespace game::Communication {

// Connects to a game server and to its proxy at once and keeps one of them. The proxy is preferred: a direct
// connection is held back until the window has passed, even after the proxy has failed. Dropping the race ends it.
// Main thread only.
class ConnectRace : public Object {
public:
    static constexpr int64_t maxTime = 60000;  // the window, in milliseconds from the start

    static int ProxyPort(int serverId);

    // `decided` is called once, with the winner or with the attempt that failed last. Throws as net::ConnectData does.
    ConnectRace(const std::string& directIp, int directPort, const std::string& proxyIp, int proxyPort,
                std::function<void(net::ConnectData&)> decided);

private:
    static constexpr int maxConnectCount = 2;

    void Run(net::ConnectData& attempt, const std::string& ip, int port, void (ConnectRace::*completed)());
    void DirectCompleted();
    void ProxyCompleted();
    static engine::Routine AwaitEndOfWindow(Weak<ConnectRace> race);
    void Choose(net::ConnectData& attempt, std::string_view event, std::initializer_list<Value> parameters = {});
    void Discard(net::ConnectData& attempt, std::string_view event);
    int64_t Elapsed() const;

    const Ref<net::ConnectData> _direct = MakeRef<net::ConnectData>();
    const Ref<net::ConnectData> _proxy = MakeRef<net::ConnectData>();
    const std::function<void(net::ConnectData&)> _decided;
    const int64_t _startTime;
    int _connectReturnCount = 0;
    bool _directConnectSucc = false;
    bool _over = false;
};

}  // namespace game::Communication
