#include "foundation/io/codecs/Deflate.h"

#include "engine/core/Pages.h"
#include "engine/core/io/ByteReader.h"

#include <zlib.h>

#include <memory>
#include <string>

namespace game {
namespace {

constexpr size_t largestInput = size_t(1) << 30;  // zlib counts in 32 bits
constexpr size_t smallestStep = 4096;
constexpr size_t largestStep = 512 * 1024;  // still in the cache when zlib writes it

using Ending = std::unique_ptr<z_stream, int (*)(z_stream*)>;

int WindowBits(DeflateFormat format) {
    return format == DeflateFormat::Gzip ? MAX_WBITS + 16 : MAX_WBITS;
}

void Grow(engine::Bytes& output, size_t most) {
    const size_t size = std::min(most, output.size() + std::clamp(output.size(), smallestStep, largestStep));
    if (size <= output.capacity()) engine::PreparePages({output.data() + output.size(), size - output.size()});
    output.resize(size);
}

struct Pumped {
    engine::Bytes bytes;
    bool ended = false;
};

// Calls `step` until the stream ends or can't go on, for lack of input or because `most` bytes have come out.
template <class Step>
Pumped Pump(z_stream& stream, engine::ByteSpan input, size_t expected, size_t most, Step step) {
    engine::Bytes output;
    output.reserve(std::clamp<size_t>(expected, 1, std::max<size_t>(most, 1)));  // never null: zlib refuses that
    size_t filled = 0;
    int result = Z_OK;
    while (result == Z_OK) {
        if (filled == output.size()) Grow(output, most);
        stream.next_in = reinterpret_cast<const Bytef*>(input.data());
        stream.next_out = reinterpret_cast<Bytef*>(output.data() + filled);
        const uInt offered = stream.avail_in = static_cast<uInt>(std::min(input.size(), largestInput));
        stream.avail_out = static_cast<uInt>(output.size() - filled);

        result = step(offered == input.size());
        input = input.subspan(offered - stream.avail_in);
        filled = output.size() - stream.avail_out;
    }
    if (result != Z_STREAM_END && result != Z_BUF_ERROR) {
        throw engine::DataError(std::string("Damaged compressed data: ") + (stream.msg ? stream.msg : zError(result)));
    }
    output.resize(filled);
    return {std::move(output), result == Z_STREAM_END};
}

}  // namespace

engine::Bytes Deflate(DeflateFormat format, engine::ByteSpan plain, int level) {
    constexpr int usualMemoryLevel = 8;
    z_stream stream{};
    if (deflateInit2(&stream, level, Z_DEFLATED, WindowBits(format), usualMemoryLevel, Z_DEFAULT_STRATEGY) != Z_OK) {
        throw std::invalid_argument("Cannot deflate at level " + std::to_string(level));
    }
    const Ending ending(&stream, deflateEnd);
    const auto step = [&](bool last) { return deflate(&stream, last ? Z_FINISH : Z_NO_FLUSH); };
    return Pump(stream, plain, plain.size() / 2, SIZE_MAX, step).bytes;
}

engine::Bytes Inflate(DeflateFormat format, engine::ByteSpan packed, size_t limit) {
    constexpr size_t usualRatio = 8;
    z_stream stream{};
    if (inflateInit2(&stream, WindowBits(format)) != Z_OK) throw std::bad_alloc();
    const Ending ending(&stream, inflateEnd);
    const auto step = [&](bool) { return inflate(&stream, Z_NO_FLUSH); };
    Pumped result = Pump(stream, packed, packed.size() * usualRatio, limit, step);
    if (result.ended) return std::move(result.bytes);
    throw engine::DataError(result.bytes.size() == limit ? "Compressed data is longer than allowed."
                                                         : "Compressed data ends too early.");
}

}  // namespace game
