#include "foundation/io/codecs/Deflate.h"

#include "engine/core/Pages.h"
#include "engine/core/io/ByteReader.h"

#include <libdeflate.h>
#include <zlib.h>

#include <memory>
#include <string>

namespace game {

engine::Bytes Deflate(DeflateFormat format, engine::ByteSpan plain, int level) {
    constexpr int usualMemoryLevel = 8;
    const int windowBits = format == DeflateFormat::Gzip ? MAX_WBITS + 16 : MAX_WBITS;
    if (plain.size() > UINT32_MAX) throw std::length_error("Cannot deflate 4 GiB at once");
    z_stream stream{};
    if (deflateInit2(&stream, level, Z_DEFLATED, windowBits, usualMemoryLevel, Z_DEFAULT_STRATEGY) != Z_OK) {
        throw std::invalid_argument("Cannot deflate at level " + std::to_string(level));
    }
    const std::unique_ptr<z_stream, int (*)(z_stream*)> ending(&stream, deflateEnd);

    engine::Bytes packed(deflateBound(&stream, plain.size()));
    stream.next_in = reinterpret_cast<const Bytef*>(plain.data());
    stream.avail_in = static_cast<uInt>(plain.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw std::length_error("The deflated data is too long");
    packed.resize(stream.total_out);
    return packed;
}

// A stream that is there as a whole doesn't need zlib, which would take three times as long.
engine::Bytes Inflate(DeflateFormat format, engine::ByteSpan packed, size_t limit) {
    constexpr size_t usualRatio = 8;
    const auto inflateWhole =
        format == DeflateFormat::Gzip ? libdeflate_gzip_decompress_ex : libdeflate_zlib_decompress_ex;
    const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> decompressor(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    if (!decompressor) throw std::bad_alloc();

    for (size_t room = std::min(limit, packed.size() * usualRatio);; room = std::min(limit, room * 4)) {
        engine::Bytes plain;
        plain.reserve(room);
        engine::PreferLargePages({plain.data(), room});
        plain.resize(room);
        size_t read = 0, written = 0;
        switch (inflateWhole(decompressor.get(), packed.data(), packed.size(), plain.data(), room, &read, &written)) {
            case LIBDEFLATE_SUCCESS: plain.resize(written); return plain;
            case LIBDEFLATE_INSUFFICIENT_SPACE: break;
            default: throw engine::DataError("Compressed data is damaged or ends too early.");
        }
        if (room == limit) throw engine::DataError("Compressed data is longer than allowed.");
    }
}

}  // namespace game
