/*
 * Writes and reads vectors, rotations and boxes as bare runs of floats, and checks byte ranges
 * before they are used. Nothing in the stream marks the fields, so each Read must keep the order
 * of its Write.
 */
#include "foundation/io/BinaryExtension.h"

namespace game {

void BinaryExtension::Write(engine::ByteWriter& writer, engine::Vector3 vector) {
    for (const float part : {vector.x, vector.y, vector.z}) writer.Write<float>(part);
}

void BinaryExtension::Write(engine::ByteWriter& writer, engine::Quaternion rotation) {
    for (const float part : {rotation.x, rotation.y, rotation.z, rotation.w}) writer.Write<float>(part);
}

void BinaryExtension::Write(engine::ByteWriter& writer, const engine::Bounds& bounds) {
    Write(writer, bounds.centre);
    Write(writer, bounds.Size());
}

// Within braces the reads happen from left to right.

engine::Vector3 BinaryExtension::ReadVector3(engine::ByteReader& reader) {
    return {reader.Read<float>(), reader.Read<float>(), reader.Read<float>()};
}

engine::Quaternion BinaryExtension::ReadQuaternion(engine::ByteReader& reader) {
    return {reader.Read<float>(), reader.Read<float>(), reader.Read<float>(), reader.Read<float>()};
}

engine::Bounds BinaryExtension::ReadBounds(engine::ByteReader& reader) {
    return {ReadVector3(reader), ReadVector3(reader)};
}

void UPKUtils::Copy(engine::ByteSpan source, int sourceOffset, std::span<std::byte> target, int targetOffset,
                    int count) {
    const auto fits = [count](engine::ByteSpan bytes, int offset) {
        // Subtracting the offset, rather than adding it to count, can't overflow. Of 10 bytes,
        // offset 8 allows a count of 2; an offset past the end leaves a negative rest that no
        // count fits.
        return offset >= 0 && count >= 0 && count <= std::ssize(bytes) - offset;
    };
    if (!fits(source, sourceOffset) || !fits(target, targetOffset)) {
        throw std::invalid_argument("The range to copy lies outside the bytes.");
    }
    // With overlapping ranges, bytes already written are read again: copying two bytes of 1 2 3
    // from offset 0 to offset 1 gives 1 1 1.
    for (size_t i = 0; i < static_cast<size_t>(count); ++i) target[targetOffset + i] = source[sourceOffset + i];
}

engine::ByteSpan CheckedRange(engine::ByteSpan bytes, int offset, int length) {
    engine::ByteReader reader(bytes);
    reader.Seek(offset);
    return reader.ReadBytes(length);
}

}  // namespace game
