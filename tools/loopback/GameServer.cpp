#include "loopback/GameServer.h"

#include "engine/core/io/ByteReader.h"

#include <unistd.h>

namespace loopback {
namespace {

constexpr size_t headerSize = 10;
constexpr size_t lengthOffset = 6;

constexpr int firstProxyPort = 10001;
constexpr int proxyPortStep = 10;
constexpr int serverIds = 2000;  // their proxies' ports lie below those that the system hands out

std::optional<size_t> FrameSize(engine::ByteSpan bytes) {
    if (bytes.size() < headerSize) return std::nullopt;
    const auto length = engine::ByteReader(bytes.subspan(lengthOffset)).ReadBig<int32_t>();
    if (length < 0) throw engine::DataError("a request has a negative length");
    return headerSize + length;
}

GameFrame Decode(engine::ByteSpan bytes) {
    engine::ByteReader reader(bytes);
    GameFrame frame;
    frame.compressionFlag = reader.Read<uint8_t>();
    frame.sequenceFlag = reader.Read<uint8_t>();
    frame.sequence = reader.ReadBig<uint16_t>();
    frame.code = reader.ReadBig<uint16_t>();
    frame.body = engine::ToBytes(bytes.subspan(headerSize));
    return frame;
}

}  // namespace

engine::Bytes GameFrame::Encode() const {
    engine::ByteWriter writer;
    writer.Reserve(headerSize + body.size());
    writer.Write<uint8_t>(compressionFlag);
    writer.Write<uint8_t>(sequenceFlag);
    writer.WriteBig<uint16_t>(sequence);
    writer.WriteBig<uint16_t>(code);
    writer.WriteBig<int32_t>(claimedLength.value_or(body.size()));
    writer.WriteBytes(body);
    return writer.Take();
}

GameServer::GameServer(Handler handler, GameOptions options)
    : _handler(std::move(handler)), _options(std::move(options)) {
    const std::lock_guard lock(_mutex);  // a client that is early waits until _frames is whole
    Listen();
}

void GameServer::Listen() {
    const FrameServer::Protocol protocol{FrameSize, std::bind_front(&GameServer::Receive, this)};
    if (!_options.asProxy || _options.port != 0) {
        _frames.emplace(protocol, _options.port);
        return;
    }
    // Processes that run side by side begin their search at different ids.
    for (int tried = 0; !_frames; ++tried) {
        try {
            _frames.emplace(protocol, firstProxyPort + (getpid() + tried) % serverIds * proxyPortStep);
        } catch (const std::runtime_error&) {
            if (tried == serverIds) throw;
        }
    }
}

int GameServer::ServerId() const {
    return (Port() - firstProxyPort) / proxyPortStep;
}

void GameServer::Receive(int connection, engine::ByteSpan bytes) {
    const GameFrame request = Decode(bytes);
    if (Accept(connection, request)) _handler(*this, request);
}

// What is still unread on the old connection must not count once the new one has been told the last order id.
bool GameServer::Accept(int connection, const GameFrame& request) {
    const std::lock_guard lock(_mutex);
    if (connection < _connection) {
        _frames->Drop(connection);
        return false;
    }
    if (connection > _connection && _connection != FrameServer::everyone) _frames->Drop(_connection);
    _connection = connection;
    if (std::ranges::count(_options.unorderedCodes, request.code) == 0) _lastOrderId = request.sequence;
    return true;
}

void GameServer::Push(uint16_t code, engine::Bytes body) {
    const std::lock_guard lock(_mutex);
    if (++_lastSequence == 0) ++_lastSequence;  // to a client 0 means none
    if (_kept.size() == keptMessages) _kept.pop_front();
    _kept.push_back({.code = code, .body = std::move(body), .sequence = _lastSequence, .sequenceFlag = 1});
    _frames->Send(_connection, {_kept.back().Encode()});
}

void GameServer::Send(Reply reply) {
    const std::lock_guard lock(_mutex);
    _frames->Send(_connection, std::move(reply));
}

int GameServer::LastOrderId() const {
    const std::lock_guard lock(_mutex);
    return _lastOrderId;
}

void GameServer::ResendAfter(uint16_t sequence) {
    const std::lock_guard lock(_mutex);
    const auto handled = std::ranges::find(_kept, sequence, &GameFrame::sequence);
    for (auto next = handled == _kept.end() ? _kept.begin() : handled + 1; next != _kept.end(); ++next) {
        _frames->Send(_connection, {next->Encode()});
    }
}

void GameServer::ResetSession() {
    const std::lock_guard lock(_mutex);
    _lastOrderId = -1;
    _lastSequence = 0;
    _kept.clear();
}

}  // namespace loopback
