#pragma once

#include "net/game/codec/Packets.h"

namespace game::Communication {

// The frames that wait for the send thread, back to back: all that are there go out in one write, and steady traffic
// allocates nothing. Any thread.
class RequestQueue {
public:
    struct Entry {
        int code;
        int orderId;
        int64_t time;
        size_t size;
    };

    void Push(const IRequestPacket& packet) {
        const std::lock_guard lock(_mutex);
        _frames.insert(_frames.end(), packet.frame.begin(), packet.frame.end());
        _entries.push_back({packet.code, packet.orderId, packet.time, packet.frame.size()});
    }

    // Replaces what the two hold, and keeps their room for the next frames.
    void TakeAll(Bytes& frames, std::vector<Entry>& entries) {
        frames.clear();
        entries.clear();
        const std::lock_guard lock(_mutex);
        frames.swap(_frames);
        entries.swap(_entries);
    }

    void Clear() {
        const std::lock_guard lock(_mutex);
        _frames.clear();
        _entries.clear();
    }

private:
    std::mutex _mutex;  // guards the two below
    Bytes _frames;
    std::vector<Entry> _entries;
};

}  // namespace game::Communication
