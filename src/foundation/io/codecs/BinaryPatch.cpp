#include "foundation/io/codecs/BinaryPatch.h"

#include "engine/core/io/ByteReader.h"

#include <bzlib.h>

#include <limits>
#include <utility>

namespace game {
namespace {

using engine::ByteReader;
using engine::Bytes;
using engine::ByteSpan;

constexpr std::string_view magic = "BSDIFF40";
constexpr int64_t sizeLimit = std::numeric_limits<int32_t>::max();

void Require(bool holds, const char* problem) {
    if (!holds) throw engine::DataError(std::string("damaged patch: ") + problem);
}

int64_t ReadNumber(ByteReader& reader) {
    const auto bits = reader.Read<int64_t>();
    const int64_t magnitude = bits & std::numeric_limits<int64_t>::max();
    return bits < 0 ? -magnitude : magnitude;
}

// One bzip2 stream, unpacked as it is asked for.
class Block {
public:
    explicit Block(ByteSpan packed) {
        Require(std::cmp_less_equal(packed.size(), sizeLimit), "too large");
        if (BZ2_bzDecompressInit(&_stream, 0, 0) != BZ_OK) throw std::bad_alloc();
        _stream.next_in = const_cast<char*>(engine::AsText(packed).data());
        _stream.avail_in = static_cast<unsigned>(packed.size());
    }
    Block(const Block&) = delete;
    ~Block() { BZ2_bzDecompressEnd(&_stream); }

    void AppendTo(Bytes& bytes, size_t count) {
        constexpr size_t chunk = 1 << 20;
        while (count > 0) {
            const size_t size = std::min(count, chunk);
            bytes.resize(bytes.size() + size);
            Require(Unpack(std::span(bytes).last(size)) == size, "it ends too early");
            count -= size;
        }
    }

    // A checksum comes after the bytes that it covers, so the last one is only seen here.
    void Finish() {
        std::byte more[1];
        Require(Unpack(more) == 0 && _ended, "it doesn't end with its result");
    }

private:
    size_t Unpack(std::span<std::byte> room) {
        if (_ended) return 0;
        _stream.next_out = reinterpret_cast<char*>(room.data());
        _stream.avail_out = static_cast<unsigned>(room.size());
        const int result = BZ2_bzDecompress(&_stream);
        Require(result == BZ_OK || result == BZ_STREAM_END, "it can't be unpacked");
        _ended = result == BZ_STREAM_END;
        return room.size() - _stream.avail_out;
    }

    bz_stream _stream{};
    bool _ended = false;
};

struct Step {
    int64_t taken, added, moved;
};

Step ReadStep(Block& steps) {
    Bytes bytes;
    steps.AppendTo(bytes, sizeof(Step));
    ByteReader reader(bytes);
    return {ReadNumber(reader), ReadNumber(reader), ReadNumber(reader)};
}

}  // namespace

Bytes ApplyBinaryPatch(ByteSpan old, ByteSpan patch) {
    ByteReader reader(patch);
    Require(reader.ReadText(magic.size()) == magic, "unknown format");
    const int64_t stepsSize = ReadNumber(reader);
    const int64_t differencesSize = ReadNumber(reader);
    const int64_t resultSize = ReadNumber(reader);
    Require(resultSize >= 0 && resultSize <= sizeLimit, "impossible length of the result");
    Block steps(reader.ReadBytes(stepsSize));
    Block differences(reader.ReadBytes(differencesSize));
    Block newBytes(reader.Rest());

    Bytes result;
    ByteReader source(old);
    int64_t move = 0;  // put off until the next step: the last one may point anywhere
    for (int64_t count = 0; std::ssize(result) < resultSize; ++count) {
        Require(count <= resultSize, "more steps than bytes");
        const Step step = ReadStep(steps);
        const int64_t room = resultSize - std::ssize(result);
        Require(step.taken >= 0 && step.added >= 0 && step.taken <= room && step.added <= room - step.taken,
                "a step leaves the result");

        source.Seek(source.Position() + static_cast<size_t>(std::exchange(move, step.moved)));
        const ByteSpan taken = source.ReadBytes(step.taken);
        differences.AppendTo(result, taken.size());
        const std::span sums = std::span(result).last(taken.size());
        std::ranges::transform(sums, taken, sums.begin(), [](std::byte a, std::byte b) {
            return static_cast<std::byte>(std::to_integer<unsigned>(a) + std::to_integer<unsigned>(b));
        });
        newBytes.AppendTo(result, step.added);
    }
    for (Block* block : {&steps, &differences, &newBytes}) block->Finish();
    return result;
}

}  // namespace game
