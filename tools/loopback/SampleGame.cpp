/*
 * Plays a small game server: GameServer hands each frame to Handle, which answers it under one
 * lock. A login token stands for the session; Enter sets or checks it, and without one only
 * entering and pings are answered. Gifts go out through Push, so that a client who resumes can
 * have missed ones sent again by ResendAfter.
 */
#include "loopback/SampleGame.h"

#include "loopback/world/Fields.h"

#include <utility>

namespace loopback {
namespace {

enum Code : uint16_t { EnterRequest = 1, EnterReply, GiftRequest, GiftReply, Ping };

struct Entry {
    std::string loginToken;
    bool resumes = false;
    uint16_t lastSequence = 0;
};

// Nothing for a body that can't be read.
std::optional<Entry> ReadEntry(engine::ByteSpan body) try {
    Entry entry;
    for (engine::ByteReader reader(body); !reader.AtEnd();) {
        // The low three bits of a key are dropped and the rest is the field's number: key 10 gives
        // 1, key 16 gives 2.
        switch (reader.Read7Bit<uint64_t>() >> 3) {
            case 1: entry.loginToken = reader.ReadText(); break;
            case 2: entry.resumes = reader.Read7Bit<uint64_t>() != 0; break;
            case 3: entry.lastSequence = reader.Read7Bit<uint64_t>(); break;
            default: return std::nullopt;
        }
    }
    return entry;
} catch (const engine::DataError&) {
    return std::nullopt;
}

}  // namespace

SampleGame::SampleGame()
    : _server([this](GameServer&, const GameFrame& request) { Handle(request); },
              {.unorderedCodes = {EnterRequest, Ping, SampleWorld::WorldRequest, SampleWorld::ViewportRequest,
                                  SampleWorld::WorldTick, SampleMarches::MarchesRequest}}) {}

void SampleGame::CutLinkAtNextRequest() {
    const std::lock_guard lock(_mutex);
    _cutsLink = true;
}

void SampleGame::ForgetSession() {
    const std::lock_guard lock(_mutex);
    _loginToken.clear();
    _server.Frames().Drop();
}

int SampleGame::GiftsGiven() const {
    const std::lock_guard lock(_mutex);
    return _gifts;
}

void SampleGame::Handle(const GameFrame& request) {
    // Enter and GiveGift rely on this lock and must not take it again, as the mutex is not
    // recursive.
    const std::lock_guard lock(_mutex);
    if (request.code == EnterRequest) Enter(request.body);
    if (request.code == GiftRequest && !_loginToken.empty()) GiveGift();
    if (request.code == Ping) _server.Send({GameFrame{Ping}.Encode()});
    if (_loginToken.empty()) return;
    if (const std::optional<GameFrame> answer = _world.Handle(request)) _server.Send({answer->Encode()});
    if (const std::optional<GameFrame> list = _marches.Handle(request, _world)) _server.Send({list->Encode()});
}

void SampleGame::Enter(engine::ByteSpan body) {
    const std::optional<Entry> entry = ReadEntry(body);
    // A new login may bring any token that isn't empty, but resuming needs the current one. After
    // ForgetSession there is none, so resuming fails.
    const bool accepted = entry && !entry->loginToken.empty() && (!entry->resumes || entry->loginToken == _loginToken);
    const bool playsElsewhere = entry && !accepted && !_loginToken.empty();
    if (accepted && !entry->resumes) {
        _loginToken = entry->loginToken;
        // Comes before the reply is built, so that LastOrderId already speaks of the new session.
        _server.ResetSession();
    }
    const GameFrame reply{
        EnterReply,
        FieldWriter().Number(1, accepted).Number(2, _server.LastOrderId()).Number(3, playsElsewhere).Take()};
    _server.Send({reply.Encode()});
    // Follows the reply, so the client learns that it is accepted before the missed frames arrive.
    if (accepted && entry->resumes) _server.ResendAfter(entry->lastSequence);
}

void SampleGame::GiveGift() {
    // The exchange makes the cut happen once. The gift is still counted and pushed after it.
    if (std::exchange(_cutsLink, false)) _server.Frames().Drop();
    _server.Push(GiftReply, FieldWriter().Number(1, giftItemId).Number(2, ++_gifts).Take());
}

}  // namespace loopback
