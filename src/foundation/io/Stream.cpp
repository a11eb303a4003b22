#include "foundation/io/Stream.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>

namespace game {
namespace {

[[noreturn]] void Refuse(std::string_view operation) {
    throw NotSupportedError(fmt::format("Operation '{}' is not supported", operation));
}

}  // namespace

size_t Stream::Read(std::span<std::byte>) {
    Refuse("Read");
}

int Stream::ReadByte() {
    std::byte value{};
    return Read({&value, 1}) == 0 ? -1 : std::to_integer<int>(value);
}

engine::ByteSpan Stream::Take(size_t count, engine::Bytes& scratch) {
    constexpr size_t firstSize = 4096;
    size_t filled = 0;
    while (filled < count) {
        if (filled == scratch.size()) scratch.resize(std::min(count, std::max(firstSize, 2 * filled)));
        const size_t read = Read(std::span(scratch).first(std::min(count, scratch.size())).subspan(filled));
        if (read == 0) break;
        filled += read;
    }
    return std::span(scratch).first(filled);
}

void Stream::Write(engine::ByteSpan) {
    Refuse("Write");
}

void Stream::SetPosition(int64_t) {
    Refuse("SetPosition");
}

void Stream::Seek(int64_t) {
    Refuse("Seek");
}

void Stream::SetLength(int64_t) {
    Refuse("SetLength");
}

size_t MemoryReader::Read(std::span<std::byte> target) {
    const size_t count = std::min(target.size(), _left.size());
    if (count > 0) std::memcpy(target.data(), _left.data(), count);
    _left = _left.subspan(count);
    return count;
}

engine::ByteSpan MemoryReader::Take(size_t count, engine::Bytes&) {
    const engine::ByteSpan taken = _left.first(std::min(count, _left.size()));
    _left = _left.subspan(taken.size());
    return taken;
}

void MemoryWriter::Write(engine::ByteSpan bytes) {
    _target.insert(_target.end(), bytes.begin(), bytes.end());
}

}  // namespace game
