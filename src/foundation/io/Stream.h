#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "engine/core/io/Bytes.h"

#include <cstdint>
#include <stdexcept>

namespace game {

class NotSupportedError : public std::logic_error {
public:
    using logic_error::logic_error;
};

// Bytes that are read or written in order, by one caller at a time. What a kind of stream can't do throws
// NotSupportedError.
class Stream : public engine::Object {
public:
    Stream() = default;
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;
    ~Stream() override = default;

    // Returns how many bytes were placed, 0 at the end.
    virtual size_t Read(std::span<std::byte> target);

    // -1 at the end.
    int ReadByte();

    // The next `count` bytes, fewer only at the end. They lie in the stream's own memory or in `scratch`, which grows
    // only as bytes really arrive: `count` may come from untrusted input.
    virtual engine::ByteSpan Take(size_t count, engine::Bytes& scratch);

    virtual void Write(engine::ByteSpan bytes);
    void WriteByte(std::byte value) { Write({&value, 1}); }

    // -1 for a stream that can't seek.
    virtual int64_t Length() const { return -1; }
    virtual int64_t Position() const { return -1; }

    virtual void SetPosition(int64_t position);
    virtual void Seek(int64_t distance);  // from the position
    virtual void SetLength(int64_t length);

    virtual void Close() {}

    BOOST_DESCRIBE_CLASS(Stream, (), (ReadByte, WriteByte, Length, Position, SetPosition, Seek, SetLength, Close), (),
                         ())
};

// Reads bytes that outlive it.
class MemoryReader final : public Stream {
public:
    explicit MemoryReader(engine::ByteSpan bytes) : _left(bytes) {}

    size_t Read(std::span<std::byte> target) override;
    engine::ByteSpan Take(size_t count, engine::Bytes& scratch) override;

private:
    engine::ByteSpan _left;
};

// Appends to bytes that outlive it.
class MemoryWriter final : public Stream {
public:
    explicit MemoryWriter(engine::Bytes& target) : _target(target) {}

    void Write(engine::ByteSpan bytes) override;

private:
    engine::Bytes& _target;
};

}  // namespace game
