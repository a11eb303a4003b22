#pragma once

#include "loopback/ChatServer.h"
#include "loopback/chat/ChatRoom.h"

#include <deque>

namespace loopback {

// A chat server with a ChatRoom behind it, for any number of clients. Any thread.
class SampleChat {
public:
    enum class Manner {
        Quiet,      // the seeded players only answer
        Talkative,  // they also speak up now and then, and the server broadcasts
    };

    explicit SampleChat(Manner manner = Manner::Talkative);

    uint16_t Port() const { return _server.Port(); }

    // For cut links and refused connects.
    FrameServer& Frames() { return _server.frames; }

    // The next such request is not executed, and gets this reply.
    void AnswerNext(int command, int status, engine::Bytes body = {});

    // To a player who is logged in.
    void Push(int64_t uid, int command, engine::ByteSpan body, int status = 0);

    // The bodies of all such requests so far.
    std::vector<engine::Bytes> RequestsFor(int command) const;

private:
    Reply Serve(const ChatRequest& request);

    mutable std::mutex _mutex;  // guards all but the server
    const Manner _manner;
    ChatRoom _room;
    std::chrono::steady_clock::time_point _lastTalk = std::chrono::steady_clock::now();
    std::map<int, std::deque<engine::Bytes>> _preparedReplies;
    std::map<int, std::vector<engine::Bytes>> _requests;

    ChatServer _server;  // last, so that its thread ends first
};

}  // namespace loopback
