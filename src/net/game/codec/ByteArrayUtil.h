#pragma once

#include "engine/core/Describe.h"
#include "engine/core/io/ByteReader.h"

namespace game {

// Big-endian integers at a position in an array; the position moves past them. What doesn't fit throws
// engine::DataError.
class ByteArrayUtil {
public:
    static std::array<std::byte, 4> intToBytes(int32_t value) { return BigEndian(value); }
    static std::array<std::byte, 2> shortToByteArray(int16_t value) { return BigEndian(value); }

    static void intCopyToBytes(int32_t value, engine::Bytes& bytes, size_t& position) {
        Put(intToBytes(value), bytes, position);
    }
    static void shortCopyToByteArray(int16_t value, engine::Bytes& bytes, size_t& position) {
        Put(shortToByteArray(value), bytes, position);
    }

    static int32_t bytesToInt(engine::ByteSpan bytes) { return engine::ByteReader(bytes).ReadBig<int32_t>(); }
    static int32_t readInt(engine::ByteSpan bytes, size_t& position) { return bytesToInt(Take(bytes, position, 4)); }
    static int16_t readShort(engine::ByteSpan bytes, size_t& position) {
        return engine::ByteReader(Take(bytes, position, 2)).ReadBig<int16_t>();
    }

private:
    template <class T>
    static std::array<std::byte, sizeof(T)> BigEndian(T value) {
        return engine::detail::InOrder<std::endian::big>(std::bit_cast<std::array<std::byte, sizeof(T)>>(value));
    }

    static engine::ByteSpan Take(engine::ByteSpan bytes, size_t& position, size_t count) {
        engine::ByteReader reader(bytes);
        reader.Seek(position);
        const engine::ByteSpan taken = reader.ReadBytes(count);
        position += count;
        return taken;
    }

    static void Put(engine::ByteSpan value, engine::Bytes& bytes, size_t& position) {
        const size_t start = position;
        Take(bytes, position, value.size());
        std::memcpy(&bytes[start], value.data(), value.size());
    }

    BOOST_DESCRIBE_CLASS(ByteArrayUtil, (),
                         (intToBytes, shortToByteArray, intCopyToBytes, shortCopyToByteArray, bytesToInt, readInt,
                          readShort),
                         (), ())
};

}  // namespace game
