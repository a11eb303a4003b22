#include "net/protocol/ProtoStreams.h"

namespace game {
namespace {

constexpr size_t blockLengthSize = 5;

WireType TypeOfTag(uint32_t tag) {
    return static_cast<WireType>(tag & 7);
}

template <class T>
auto LittleEndian(T value) {
    return engine::detail::InOrder<std::endian::little>(std::bit_cast<std::array<std::byte, sizeof(T)>>(value));
}

}  // namespace

void ProtoWriter::Grow(size_t count) {
    _room.resize(2 * (_size + count));
}

void ProtoWriter::WriteSInt64(int64_t value) {
    WriteInt64(static_cast<int64_t>(static_cast<uint64_t>(value) << 1) ^ (value >> 63));
}

void ProtoWriter::WriteFixed32(int32_t value) {
    Append(LittleEndian(value));
}

void ProtoWriter::WriteFixed64(int64_t value) {
    Append(LittleEndian(value));
}

size_t ProtoWriter::BeginBlock() {
    EndAt(Room(blockLengthSize) + blockLengthSize);
    return _size;
}

void ProtoWriter::EndBlock(size_t start) {
    std::byte* const at = _room.data() + start - blockLengthSize;
    size_t length = _size - start;
    for (size_t i = 0; i < blockLengthSize; ++i, length >>= 7) {
        at[i] = static_cast<std::byte>((length & 0x7F) | (i + 1 < blockLengthSize ? 0x80 : 0));
    }
}

void ProtoWriter::WriteBlock(const std::function<void()>& writeContents) {
    const size_t start = BeginBlock();
    writeContents();
    EndBlock(start);
}

void ProtoWriter::WriteMessage(IGameProtocol& message) {
    const size_t start = BeginBlock();
    message.Encode(*this);
    EndBlock(start);
}

void ProtoReader::Reset(ByteSpan body) {
    _input = engine::ByteReader(body);
    _lastTag = 0;
    _depth = 0;
}

void ProtoReader::SkipLastField() {
    if (_lastTag == 0) throw engine::DataError("there is no field to skip");
    switch (TypeOfTag(_lastTag)) {
        case WireType::Varint: ReadInt64(); return;
        case WireType::Fixed64: return _input.Skip(8);
        case WireType::LengthDelimited: ReadBytes(); return;
        case WireType::StartGroup: return SkipGroup();
        case WireType::Fixed32: return _input.Skip(4);
        default: throw engine::DataError("a tag has a wire type that begins no value");
    }
}

void ProtoReader::SkipGroup() {
    const uint32_t endTag = ProtoWriter::MakeTag(static_cast<int>(_lastTag >> 3), WireType::EndGroup);
    Descend();
    while (ReadTag() != endTag) SkipLastField();
    --_depth;
}

int64_t ProtoReader::ReadSInt64() {
    const auto bits = _input.Read7Bit<uint64_t>();
    return static_cast<int64_t>((bits >> 1) ^ (0 - (bits & 1)));
}

void ProtoReader::ReadBlock(const std::function<void()>& readContents) {
    const engine::ByteReader block(ReadBytes());
    Descend();
    const engine::ByteReader behind = std::exchange(_input, block);
    readContents();
    _input = behind;
    --_depth;
}

void ProtoReader::ReadMessage(IGameProtocol& message) {
    ReadBlock([&] { message.Decode(*this); });
}

void ProtoReader::Descend() {
    if (++_depth > maxDepth) throw engine::DataError("records are nested too deeply");
}

}  // namespace game
