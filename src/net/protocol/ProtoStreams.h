#pragma once

#include "engine/core/io/ByteReader.h"
#include "net/protocol/IGameProtocol.h"

namespace game {

enum class WireType { Varint, Fixed64, LengthDelimited, StartGroup, EndGroup, Fixed32 };
BOOST_DESCRIBE_ENUM(WireType, Varint, Fixed64, LengthDelimited, StartGroup, EndGroup, Fixed32)

// Writes a Protocol Buffers body: for each field a tag, then its value. Unsigned fields go by their bits: a uint64 as
// an int64, a fixed32 as an int32.
class ProtoWriter : public Object {
public:
    static constexpr uint32_t MakeTag(int field, WireType type) {
        return static_cast<uint32_t>(field) << 3 | static_cast<uint32_t>(type);
    }

    void WriteTag(int field, WireType type) { WriteUInt32(MakeTag(field, type)); }

    void WriteBool(bool value) { WriteInt64(value); }
    void WriteInt32(int32_t value) { WriteInt64(value); }
    void WriteUInt32(uint32_t value) { WriteInt64(value); }
    void WriteInt64(int64_t value) { EndAt(engine::Put7Bit(Room(engine::longest7Bit), value)); }
    void WriteSInt32(int32_t value) { WriteSInt64(value); }
    void WriteSInt64(int64_t value);
    void WriteFixed32(int32_t value);
    void WriteFixed64(int64_t value);
    void WriteFloat(float value) { WriteFixed32(std::bit_cast<int32_t>(value)); }
    void WriteDouble(double value) { WriteFixed64(std::bit_cast<int64_t>(value)); }
    void WriteString(std::string_view text) { WriteBytes(engine::AsBytes(text)); }
    void WriteBytes(ByteSpan bytes) {
        EndAt(std::ranges::copy(bytes, engine::Put7Bit(Room(engine::longest7Bit + bytes.size()), bytes.size())).out);
    }

    // Tag and value in one go. Inlined, a known number's tag is a constant, which halves the time of a chat message.
    [[gnu::always_inline]] void WriteField(int field, int64_t value) {
        EndAt(engine::Put7Bit(engine::Put7Bit(Room(2 * engine::longest7Bit), MakeTag(field, WireType::Varint)), value));
    }
    [[gnu::always_inline]] void WriteField(int field, std::string_view text) {
        std::byte* at =
            engine::Put7Bit(Room(2 * engine::longest7Bit + text.size()), MakeTag(field, WireType::LengthDelimited));
        at = engine::Put7Bit(at, text.size());
        EndAt(at + text.size());
        std::ranges::copy(engine::AsBytes(text), at);
    }

    // A nested record or a packed field. Its length always takes five bytes, so that it can be filled in afterwards.
    void WriteBlock(const std::function<void()>& writeContents);
    void WriteMessage(IGameProtocol& message);

    ByteSpan Written() const { return {_room.data(), _size}; }
    void Clear() { _size = 0; }  // keeps its room

private:
    // Where so many bytes may be written: one test for each value instead of one for each byte.
    std::byte* Room(size_t count) {
        if (_room.size() - _size < count) [[unlikely]]
            Grow(count);
        return _room.data() + _size;
    }
    void Grow(size_t count);
    size_t BeginBlock();
    void EndBlock(size_t start);
    void EndAt(const std::byte* end) { _size = end - _room.data(); }
    void Append(ByteSpan bytes) { EndAt(std::ranges::copy(bytes, Room(bytes.size())).out); }

    Bytes _room;
    size_t _size = 0;  // of what is written

    BOOST_DESCRIBE_CLASS(ProtoWriter, (),
                         (MakeTag, WriteTag, WriteBool, WriteInt32, WriteUInt32, WriteInt64, WriteSInt32, WriteSInt64,
                          WriteFixed32, WriteFixed64, WriteFloat, WriteDouble, WriteString, WriteBytes, WriteBlock,
                          WriteMessage),
                         (), ())
};

// Reads a Protocol Buffers body, whose bytes must outlive the reading. Whatever can't be read throws
// engine::DataError: a cut value, a length beyond its block, a tag of field 0, nesting deeper than maxDepth.
class ProtoReader : public Object {
public:
    static constexpr int maxDepth = 64;

    explicit ProtoReader(ByteSpan body = {}) : _input(body) {}
    void Reset(ByteSpan body = {});

    // 0 at the end of the body or of the block that is being read.
    uint32_t ReadTag() {
        if (IsAtEnd()) return _lastTag = 0;
        _lastTag = _input.Read7Bit();
        if (_lastTag >> 3 == 0) throw engine::DataError("a tag names field 0");
        return _lastTag;
    }
    bool IsAtEnd() const { return _input.AtEnd(); }

    // Passes over the value of the tag that was read last.
    void SkipLastField();

    bool ReadBool() { return ReadInt64() != 0; }
    int32_t ReadInt32() { return static_cast<int32_t>(ReadInt64()); }
    uint32_t ReadUInt32() { return static_cast<uint32_t>(ReadInt64()); }
    int64_t ReadInt64() { return static_cast<int64_t>(_input.Read7Bit<uint64_t>()); }
    int32_t ReadSInt32() { return static_cast<int32_t>(ReadSInt64()); }
    int64_t ReadSInt64();
    int32_t ReadFixed32() { return _input.Read<int32_t>(); }
    int64_t ReadFixed64() { return _input.Read<int64_t>(); }
    float ReadFloat() { return _input.Read<float>(); }
    double ReadDouble() { return _input.Read<double>(); }

    // Views into the body.
    std::string_view ReadString() { return engine::AsText(ReadBytes()); }
    ByteSpan ReadBytes() { return _input.ReadBytes(_input.Read7Bit<uint64_t>()); }

    // A nested record or a packed field: during the call the reader ends where the block does.
    void ReadBlock(const std::function<void()>& readContents);
    void ReadMessage(IGameProtocol& message);

private:
    void SkipGroup();
    void Descend();

    engine::ByteReader _input;
    uint32_t _lastTag = 0;
    int _depth = 0;

    BOOST_DESCRIBE_CLASS(ProtoReader, (),
                         (ReadTag, IsAtEnd, SkipLastField, ReadBool, ReadInt32, ReadUInt32, ReadInt64, ReadSInt32,
                          ReadSInt64, ReadFixed32, ReadFixed64, ReadFloat, ReadDouble, ReadString, ReadBytes, ReadBlock,
                          ReadMessage),
                         (), ())
};

}  // namespace game
