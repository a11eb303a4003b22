#pragma once

#include "engine/core/io/ByteReader.h"
#include "engine/core/math/Bounds.h"
#include "engine/core/math/Quaternion.h"

namespace game {

// Geometry as little-endian floats: x, y, z (and w); a box is its centre, then its full size.
class BinaryExtension {
public:
    static void Write(engine::ByteWriter& writer, engine::Vector3 vector);
    static void Write(engine::ByteWriter& writer, engine::Quaternion rotation);
    static void Write(engine::ByteWriter& writer, const engine::Bounds& bounds);

    static engine::Vector3 ReadVector3(engine::ByteReader& reader);
    static engine::Quaternion ReadQuaternion(engine::ByteReader& reader);
    static engine::Bounds ReadBounds(engine::ByteReader& reader);
};

class UPKUtils {
public:
    // Byte by byte from the lowest up, which shows where the ranges overlap. A range that doesn't lie within its
    // bytes throws std::invalid_argument, and nothing is copied.
    static void Copy(engine::ByteSpan source, int sourceOffset, std::span<std::byte> target, int targetOffset,
                     int count);
};

// A range that untrusted numbers name. Throws engine::DataError unless it lies within the bytes.
engine::ByteSpan CheckedRange(engine::ByteSpan bytes, int offset, int length);

}  // namespace game
