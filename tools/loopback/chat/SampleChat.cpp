/*
 * Stands between the chat server and its room. Serve notes each request except a heartbeat, then
 * gives the reply prepared for that command, or else lets the room execute it and sends the frames
 * that the room has collected. One mutex covers the room, the prepared replies and the noted
 * requests.
 */
#include "loopback/chat/SampleChat.h"

#include "net/chat/ProtoDef.h"

namespace loopback {
namespace {

constexpr std::chrono::seconds talkPause{20};

}  // namespace

SampleChat::SampleChat(Manner manner) : _manner(manner), _server(std::bind_front(&SampleChat::Serve, this)) {}

void SampleChat::AnswerNext(int command, int status, engine::Bytes body) {
    const std::lock_guard lock(_mutex);
    _preparedReplies[command].push_back(ChatServer::Frame(command, body, status));
}

void SampleChat::Push(int64_t uid, int command, engine::ByteSpan body, int status) {
    const std::lock_guard lock(_mutex);
    // 0 stands for a player who is unknown or not connected; the frame is then dropped.
    if (const int connection = _room.ConnectionOf(uid))
        Frames().Send(connection, {ChatServer::Frame(command, body, status)});
}

std::vector<engine::Bytes> SampleChat::RequestsFor(int command) const {
    const std::lock_guard lock(_mutex);
    return _requests.contains(command) ? _requests.at(command) : std::vector<engine::Bytes>();
}

Reply SampleChat::Serve(const ChatRequest& request) {
    const std::lock_guard lock(_mutex);
    if (request.command != game::ProtoDef::HEARTBEAT) _requests[request.command].push_back(request.body);
    if (std::deque<engine::Bytes>& prepared = _preparedReplies[request.command]; !prepared.empty()) {
        Reply reply{std::move(prepared.front())};
        prepared.pop_front();
        return reply;
    }
    _room.Serve(request);

    // The clients' heartbeats are its clock.
    const auto now = std::chrono::steady_clock::now();
    // Talk comes with a request, so the pause is a minimum: with requests after 19 and 26 seconds,
    // it waits for the second.
    if (_manner == Manner::Talkative && now - _lastTalk > talkPause) {
        _lastTalk = now;
        _room.Talk();
    }
    for (auto& [connection, frame] : _room.TakeFrames()) Frames().Send(connection, {std::move(frame)});
    return {};
}

}  // namespace loopback
