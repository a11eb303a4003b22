#pragma once

#include "loopback/world/SampleMarches.h"

namespace loopback {

// The game server of the sample scripts in content/scripts: it lets in one player, with any login token, and gives him
// a gift for each request, and a world map. Of his devices, the last that logged in plays. Messages.as has the layout
// of the messages. Any thread.
class SampleGame {
public:
    static constexpr int giftItemId = 10101001;

    SampleGame();

    uint16_t Port() const { return _server.Port(); }

    // The next request for a gift is executed, but the link is cut before its answer.
    void CutLinkAtNextRequest();

    // As after a restart: the player can't resume, and must log in again.
    void ForgetSession();

    int GiftsGiven() const;

private:
    void Handle(const GameFrame& request);
    void Enter(engine::ByteSpan body);
    void GiveGift();

    mutable std::mutex _mutex;  // guards the five below
    std::string _loginToken;    // of the session; empty without one
    bool _cutsLink = false;
    int _gifts = 0;
    SampleWorld _world;
    SampleMarches _marches;

    GameServer _server;  // last, so that its thread ends first
};

}  // namespace loopback
