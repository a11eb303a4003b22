#include "foundation/io/LZ4Stream.h"

#include "engine/core/Log.h"
#include "engine/core/io/ByteReader.h"
#include "foundation/io/LZ4Codec.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace game {
namespace {

constexpr uint32_t compressedFlag = 1;
constexpr uint32_t highCompressionFlag = 2;
constexpr uint32_t firstPassFlag = 4;
constexpr int smallestBlock = 16;

[[noreturn]] void ThrowCorrupted() {
    throw std::invalid_argument("LZ4 block is corrupted, or invalid length has been given.");
}

// The low 32 bits of a number of up to ten bytes; none when the stream ends before the first.
std::optional<uint32_t> TryReadVarint(Stream& stream) {
    uint64_t value = 0;
    for (int shift = 0; shift < 64; shift += 7) {
        const int byte = stream.ReadByte();
        if (byte < 0 && shift == 0) return std::nullopt;
        if (byte < 0) throw EndOfStreamError();
        value |= static_cast<uint64_t>(byte & 0x7F) << shift;
        if (byte < 0x80) break;
    }
    return static_cast<uint32_t>(value);
}

size_t ReadLength(Stream& stream) {
    const auto length = TryReadVarint(stream);
    if (!length) throw EndOfStreamError();
    if (static_cast<int32_t>(*length) < 0) throw std::invalid_argument("LZ4 chunk has a negative length.");
    return *length;
}

}  // namespace

struct LZ4Stream::Chunk {
    bool compressed;
    size_t plainLength;
    engine::ByteSpan data;

    void DecodeTo(std::byte* target) const {
        if (!compressed) {
            std::memcpy(target, data.data(), plainLength);
        } else if (!LZ4Codec::DecodeTo({target, plainLength}, data)) {
            ThrowCorrupted();
        }
    }
};

engine::Bytes LZ4Stream::Compress(engine::ByteSpan plain, int blockSize) {
    engine::Bytes chunks;
    MemoryWriter writer(chunks);
    LZ4Stream stream(writer, LZ4StreamMode::Compress, LZ4StreamFlags::Default, blockSize);
    stream.Write(plain);
    stream.Close();
    return chunks;
}

engine::Bytes LZ4Stream::Decompress(engine::ByteSpan chunks, size_t limit) {
    const auto forEachChunk = [chunks](auto visit) {
        MemoryReader reader(chunks);
        LZ4Stream stream(reader, LZ4StreamMode::Decompress);
        while (const auto chunk = stream.NextChunk()) visit(*chunk);
    };

    // The headers first, so that the result is allocated once.
    size_t length = 0;
    forEachChunk([&](const Chunk& chunk) { length += chunk.plainLength; });
    if (length > limit) throw std::length_error("LZ4 stream is longer than allowed.");

    engine::Bytes plain;
    plain.reserve(length);
    forEachChunk([&](const Chunk& chunk) {
        const size_t filled = plain.size();
        plain.resize(filled + chunk.plainLength);
        chunk.DecodeTo(plain.data() + filled);
    });
    return plain;
}

LZ4Stream::LZ4Stream(Stream& inner, LZ4StreamMode mode, LZ4StreamFlags flags, int blockSize)
    : _inner(inner), _mode(mode), _flags(flags), _blockSize(std::max(blockSize, smallestBlock)) {}

LZ4Stream::~LZ4Stream() {
    engine::Guarded([this] { Close(); });
}

// Skips empty chunks; none at the end of the stream.
std::optional<LZ4Stream::Chunk> LZ4Stream::NextChunk() {
    while (const auto flags = TryReadVarint(_inner)) {
        const bool compressed = (*flags & compressedFlag) != 0;
        const size_t plainLength = ReadLength(_inner);
        const size_t dataLength = compressed ? ReadLength(_inner) : plainLength;
        if (dataLength > plainLength) throw EndOfStreamError();

        const engine::ByteSpan data = _inner.Take(dataLength, _packed);
        if (data.size() < dataLength) throw EndOfStreamError();
        if (compressed && *flags >= firstPassFlag) {
            throw NotSupportedError("Chunks with multiple passes are not supported.");
        }
        if (plainLength > dataLength * LZ4Codec::bestRatio) ThrowCorrupted();
        if (plainLength > 0) return Chunk{compressed, plainLength, data};
    }
    return std::nullopt;
}

size_t LZ4Stream::Read(std::span<std::byte> target) {
    if (!CanRead()) return Stream::Read(target);

    size_t placed = 0;
    while (placed < target.size()) {
        const size_t count = ReadSome(target.subspan(placed));
        placed += count;
        if (count == 0 || Has(LZ4StreamFlags::InteractiveRead)) break;
    }
    return placed;
}

// From one chunk. One that fits is decoded straight into the target.
size_t LZ4Stream::ReadSome(std::span<std::byte> target) {
    if (_unread.empty()) {
        const auto chunk = NextChunk();
        if (!chunk) return 0;
        if (chunk->plainLength <= target.size()) {
            chunk->DecodeTo(target.data());
            return chunk->plainLength;
        }
        _unread = chunk->compressed ? Decode(*chunk) : chunk->data;
    }
    const size_t count = std::min(target.size(), _unread.size());
    std::memcpy(target.data(), _unread.data(), count);
    _unread = _unread.subspan(count);
    return count;
}

engine::ByteSpan LZ4Stream::Decode(const Chunk& chunk) {
    if (_plain.size() < chunk.plainLength) _plain.resize(chunk.plainLength);
    chunk.DecodeTo(_plain.data());
    return std::span(_plain).first(chunk.plainLength);
}

void LZ4Stream::Write(engine::ByteSpan bytes) {
    if (!CanWrite()) return Stream::Write(bytes);
    if (_closed) throw std::logic_error("The LZ4 stream is closed.");

    while (!bytes.empty()) {
        if (_plain.size() == _blockSize) Flush();
        const engine::ByteSpan piece = bytes.first(std::min(bytes.size(), _blockSize - _plain.size()));
        _plain.insert(_plain.end(), piece.begin(), piece.end());
        bytes = bytes.subspan(piece.size());
    }
}

void LZ4Stream::Flush() {
    if (!CanWrite() || _plain.empty()) return;

    const bool high = Has(LZ4StreamFlags::HighCompression);
    _packed.resize(_plain.size());
    const auto block = LZ4Codec::EncodeTo(_packed, _plain, high ? LZ4Codec::Effort::High : LZ4Codec::Effort::Fast);
    const bool compressed = !block.empty() && block.size() < _plain.size();
    engine::ByteWriter header;
    header.Write7Bit((compressed ? compressedFlag : 0) | (high ? highCompressionFlag : 0));
    header.Write7Bit(_plain.size());
    if (compressed) header.Write7Bit(block.size());
    _inner.Write(header.Written());
    _inner.Write(compressed ? block : engine::ByteSpan(_plain));
    _plain.clear();
}

void LZ4Stream::Close() {
    if (std::exchange(_closed, true)) return;
    Flush();
    if (!Has(LZ4StreamFlags::IsolateInnerStream)) _inner.Close();
}

}  // namespace game
