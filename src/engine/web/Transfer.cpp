#include "engine/web/Transfer.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

namespace engine {
namespace {

// A server's word is good for this much memory and no more.
constexpr uint64_t trustedLength = 16 << 20;

}  // namespace

Bytes WebLane::TakeSpare() {
    const std::lock_guard lock(_mutex);
    if (_spare.empty()) return {};
    Bytes chunk = std::move(_spare.back());
    _spare.pop_back();
    return chunk;
}

void WebLane::GiveSpare(Bytes chunk) {
    chunk.clear();
    const std::lock_guard lock(_mutex);
    _spare.push_back(std::move(chunk));
}

Transfer::Transfer(TransferOrder order, std::function<void()> announce)
    : order(std::move(order)), _announce(std::move(announce)) {}

void Transfer::Begin() {
    const std::lock_guard lock(_mutex);
    _status.begun = true;
}

void Transfer::PutHead(int64_t code, WebHeaders headers, std::optional<uint64_t> expected) {
    const std::lock_guard lock(_mutex);
    if (_status.over) return;
    _status.code = code;
    _status.expected = expected;
    _headers = std::move(headers);
    if (!order.streamed) _body.reserve(std::min(StillExpected(), trustedLength));
}

void Transfer::Put(ByteSpan bytes) {
    std::unique_lock lock(_mutex);
    if (_status.over) return;
    if (order.streamed) {
        Queue(bytes);
        Announce(lock);
        return;
    }
    if (_body.size() + bytes.size() > order.bodyLimit) {
        _body = {};
        throw std::length_error("the reply is too long to be kept in memory");
    }
    _body.insert(_body.end(), bytes.begin(), bytes.end());
    _status.received += bytes.size();
}

bool Transfer::IsFull() const {
    const std::lock_guard lock(_mutex);
    return _chunks.size() >= queuedChunksLimit;
}

void Transfer::End(std::string error) {
    std::unique_lock lock(_mutex);
    if (std::exchange(_status.over, true)) return;
    _status.error = std::move(error);
    Announce(lock);
}

Transfer::Status Transfer::GetStatus() const {
    const std::lock_guard lock(_mutex);
    Status status = _status;
    status.drained = status.over && _chunks.empty();
    return status;
}

WebHeaders Transfer::Headers() const {
    const std::lock_guard lock(_mutex);
    return _headers;
}

ByteSpan Transfer::Body() const {
    const std::lock_guard lock(_mutex);
    return _status.over ? ByteSpan(_body) : ByteSpan();
}

size_t Transfer::Announced() {
    const std::lock_guard lock(_mutex);
    _announcing = false;
    return _chunks.size();
}

std::optional<Bytes> Transfer::TakeChunk() {
    const std::lock_guard lock(_mutex);
    if (_chunks.empty()) return std::nullopt;
    Bytes chunk = std::move(_chunks.front());
    _chunks.pop_front();
    return chunk;
}

void Transfer::AwaitChunkOrEnd() const {
    std::unique_lock lock(_mutex);
    _changed.wait(lock, [this] { return _status.over || !_chunks.empty(); });
}

void Transfer::Cancel(std::string error) {
    const std::lock_guard lock(_mutex);
    _status.over = true;
    _status.error = std::move(error);
    _chunks.clear();
}

uint64_t Transfer::StillExpected() const {
    return std::max(_status.expected.value_or(0), _status.received) - _status.received;
}

void Transfer::Queue(ByteSpan bytes) {
    while (!bytes.empty()) {
        if (_chunks.empty() || _chunks.back().size() == chunkLimit) {
            _chunks.push_back(order.lane ? order.lane->TakeSpare() : Bytes());
            _chunks.back().reserve(std::min<uint64_t>(StillExpected(), chunkLimit));
        }
        Bytes& chunk = _chunks.back();
        const size_t count = std::min(bytes.size(), chunkLimit - chunk.size());
        chunk.insert(chunk.end(), bytes.begin(), bytes.begin() + count);
        _status.received += count;
        bytes = bytes.subspan(count);
    }
}

// Under the lock, so that whoever sees the transfer over knows that the next frame will hear of it.
void Transfer::Announce(std::unique_lock<std::mutex>& lock) {
    if (!std::exchange(_announcing, true)) _announce();
    lock.unlock();
    _changed.notify_all();
}

}  // namespace engine
