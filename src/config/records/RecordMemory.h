#pragma once

#include "engine/core/io/Bytes.h"

// Where records live. They are never freed, and getting fresh memory for them is a third of what a load costs. All of
// this belongs to the thread that has the TableLoadScope.

namespace game {

inline constexpr size_t largestRecord = 64 * 1024;

// Aligned for any ordinary type, and not cleared.
void* AllocateRecord(size_t size);

// The bytes that a load reads. While it lives, records are built over the part that has been read; its end gives the
// rest back to the system. One at a time.
class ReusedBytes {
public:
    explicit ReusedBytes(engine::Bytes bytes);
    ~ReusedBytes();
    ReusedBytes(const ReusedBytes&) = delete;
    ReusedBytes& operator=(const ReusedBytes&) = delete;

    engine::ByteSpan All() const { return _bytes; }

    // Nobody looks at the bytes before the position any more. It never moves back.
    void DoneUpTo(size_t position);

private:
    std::span<std::byte> _bytes;
};

}  // namespace game
