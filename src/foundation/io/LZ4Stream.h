#pragma once

#include "foundation/io/Stream.h"

#include <limits>
#include <optional>

namespace game {

enum class LZ4StreamMode { Compress, Decompress };

enum class LZ4StreamFlags {
    None = 0,
    InteractiveRead = 1,     // a Read returns at the end of a chunk
    HighCompression = 2,     // slower to write, smaller
    IsolateInnerStream = 4,  // Close leaves the inner stream open
    Default = None,
};

constexpr LZ4StreamFlags operator|(LZ4StreamFlags a, LZ4StreamFlags b) {
    return static_cast<LZ4StreamFlags>(static_cast<int>(a) | static_cast<int>(b));
}

class EndOfStreamError : public std::runtime_error {
public:
    EndOfStreamError() : runtime_error("Unexpected end of stream") {}
};

// The chunked LZ4 framing of table files, locale files, the script assembly and game-server bodies. It is not the
// frame format of the LZ4 library: there is no magic number, checksum or end mark, only chunks back to back.
//
//     varint  flags              1 = compressed, 2 = written with high compression
//     varint  plain length
//     varint  compressed length  only when compressed; at most the plain length
//     bytes   one LZ4 block, or the plain bytes
//
// Damage throws: EndOfStreamError for a cut chunk or contradicting lengths, NotSupportedError for unknown flags,
// std::invalid_argument for a bad block or a negative length.
class LZ4Stream final : public Stream {
public:
    static constexpr int defaultBlockSize = 1 << 20;

    // For bytes that are in memory anyway. More than `limit` plain bytes throw std::length_error.
    static engine::Bytes Compress(engine::ByteSpan plain, int blockSize = defaultBlockSize);
    static engine::Bytes Decompress(engine::ByteSpan chunks, size_t limit = std::numeric_limits<int32_t>::max());

    // `inner` must outlive this. The block size, at least 16, matters only to writing.
    LZ4Stream(Stream& inner, LZ4StreamMode mode, LZ4StreamFlags flags = LZ4StreamFlags::Default,
              int blockSize = defaultBlockSize);

    // Closes, but can only log a failure: a writer calls Close itself.
    ~LZ4Stream() override;

    bool CanRead() const { return _mode == LZ4StreamMode::Decompress; }
    bool CanWrite() const { return _mode == LZ4StreamMode::Compress; }
    bool CanSeek() const { return false; }

    // Fills the whole target unless the stream ends or is read interactively.
    size_t Read(std::span<std::byte> target) override;

    void Write(engine::ByteSpan bytes) override;

    // Writes what was collected as one chunk.
    void Flush();

    void Close() override;

private:
    struct Chunk;

    bool Has(LZ4StreamFlags flag) const { return (static_cast<int>(_flags) & static_cast<int>(flag)) != 0; }
    std::optional<Chunk> NextChunk();
    size_t ReadSome(std::span<std::byte> target);
    engine::ByteSpan Decode(const Chunk& chunk);

    Stream& _inner;
    LZ4StreamMode _mode;
    LZ4StreamFlags _flags;
    size_t _blockSize;
    bool _closed = false;
    engine::Bytes _plain;      // collected for the next chunk, or decoded from the last
    engine::Bytes _packed;     // a chunk's data on its way to or from the inner stream
    engine::ByteSpan _unread;  // what is left of the last chunk
};

}  // namespace game
