#pragma once

#include "engine/core/io/Bytes.h"

#include <algorithm>
#include <array>
#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string_view>
#include <type_traits>

namespace engine {

// The bytes end too early, or can't be what they should be.
class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// What is stored as its own bytes: integers, floats and enumerators. A bool is not, since any byte may stand for one.
template <class T>
concept Storable = (std::is_arithmetic_v<T> || std::is_enum_v<T>)&&!std::same_as<T, bool>;

namespace detail {

// Converts between the machine's byte order and the given one, either way.
template <std::endian order, size_t size>
std::array<std::byte, size> InOrder(std::array<std::byte, size> bytes) {
    if constexpr (order != std::endian::native) std::ranges::reverse(bytes);
    return bytes;
}

}  // namespace detail

// Reads bytes that came from a file or the network, and never beyond them: a read that doesn't fit throws DataError.
// It only looks at the bytes; they must outlive it and the views that it returns.
class ByteReader {
public:
    ByteReader() = default;
    explicit ByteReader(ByteSpan bytes) : _begin(bytes.data()), _next(_begin), _end(_begin + bytes.size()) {}

    size_t Size() const { return _end - _begin; }
    size_t Position() const { return _next - _begin; }
    size_t Remaining() const { return _end - _next; }
    bool AtEnd() const { return _next == _end; }
    ByteSpan Rest() const { return {_next, _end}; }

    // Positions and counts may come straight from the data: a negative one is refused like one that is too large.
    void Seek(size_t position) {
        if (position > Size()) FailToSeek(position, Size());
        _next = _begin + position;
    }
    void Skip(size_t count) { ReadBytes(count); }

    ByteSpan ReadBytes(size_t count) {
        if (count > Remaining()) FailToRead(count, Position(), Size());
        _next += count;
        return {_next - count, count};
    }

    // Little-endian unless told otherwise.
    template <Storable T, std::endian order = std::endian::little>
    T Read() {
        std::array<std::byte, sizeof(T)> bytes;
        std::memcpy(bytes.data(), ReadBytes(sizeof(T)).data(), sizeof(T));
        return std::bit_cast<T>(detail::InOrder<order>(bytes));
    }
    template <Storable T>
    T ReadBig() {
        return Read<T, std::endian::big>();
    }
    bool ReadBool() { return Read<uint8_t>() != 0; }

    // Seven bits to a byte, the lowest first; the top bit says that more follow. Must fit into T.
    template <std::unsigned_integral T = uint32_t>
    T Read7Bit() {
        T value = 0;
        for (size_t shift = 0; shift < 8 * sizeof(T); shift += 7) {
            const auto byte = Read<uint8_t>();
            const T bits = byte & 0x7F;
            if (static_cast<T>(bits << shift) >> shift != bits) break;
            value |= bits << shift;
            if (byte < 0x80) return value;
        }
        FailOnNumber(Position());
    }

    // The bytes are not checked to be UTF-8. Without a length, a 7-bit one is read first.
    std::string_view ReadText(size_t length) { return AsText(ReadBytes(length)); }
    std::string_view ReadText() { return ReadText(Read7Bit()); }

    // Returns the count if so many items of at least that size can still follow. Ask before reserving room for them.
    size_t CheckCount(int64_t count, size_t leastItemSize = 1) const {
        if (static_cast<uint64_t>(count) > Remaining() / std::max<size_t>(leastItemSize, 1)) {
            FailOnCount(count, Position(), Size());
        }
        return static_cast<size_t>(count);
    }

private:
    // Static, so that a reader can live in registers.
    [[noreturn]] static void FailToSeek(size_t position, size_t size);
    [[noreturn]] static void FailToRead(size_t count, size_t position, size_t size);
    [[noreturn]] static void FailOnNumber(size_t position);
    [[noreturn]] static void FailOnCount(int64_t count, size_t position, size_t size);

    const std::byte* _begin = nullptr;
    const std::byte* _next = nullptr;
    const std::byte* _end = nullptr;
};

// Writes a number as Read7Bit reads it, and returns where it ends: after `longest7Bit` bytes at most.
inline std::byte* Put7Bit(std::byte* at, uint64_t value) {
    for (; value >= 0x80; value >>= 7) *at++ = static_cast<std::byte>(value | 0x80);
    *at = static_cast<std::byte>(value);
    return at + 1;
}
inline constexpr size_t longest7Bit = 10;

// Writes what ByteReader reads. The type of a number is always named: Write<int16_t>(count).
class ByteWriter {
public:
    void Reserve(size_t size) { _bytes.reserve(size); }

    void WriteBytes(ByteSpan bytes) {
        if (bytes.empty()) return;
        _bytes.resize(_bytes.size() + bytes.size());
        std::memcpy(&*(_bytes.end() - bytes.size()), bytes.data(), bytes.size());
    }

    template <Storable T, std::endian order = std::endian::little>
    void Write(std::type_identity_t<T> value) {
        WriteBytes(detail::InOrder<order>(std::bit_cast<std::array<std::byte, sizeof(T)>>(value)));
    }
    template <Storable T>
    void WriteBig(std::type_identity_t<T> value) {
        Write<T, std::endian::big>(value);
    }
    void WriteBool(bool value) { Write<uint8_t>(value); }

    void Write7Bit(uint64_t value) {
        std::array<std::byte, longest7Bit> bytes;
        WriteBytes({bytes.data(), Put7Bit(bytes.data(), value)});
    }

    // With a 7-bit length in front.
    void WriteText(std::string_view text) {
        Write7Bit(text.size());
        WriteBytes(AsBytes(text));
    }

    size_t Size() const { return _bytes.size(); }
    ByteSpan Written() const { return _bytes; }

    // Both leave the writer empty; Clear keeps its room.
    Bytes Take() { return std::move(_bytes); }
    void Clear() { _bytes.clear(); }

private:
    Bytes _bytes;
};

}  // namespace engine
