#include "config/records/RecordMemory.h"

#include "config/records/loading/Staged.h"
#include "engine/core/Pages.h"

#include <utility>

namespace game {
namespace {

// Placed so that it can be a large page.
struct alignas(engine::largePageSize) Block {
    std::byte bytes[engine::largePageSize];
};
static_assert(largestRecord <= sizeof(Block));

// What has no record yet: of the bytes that were read, and of the last fresh block.
std::span<std::byte> reusable;
std::span<std::byte> fresh;

std::span<std::byte> NewBlock() {
    const std::shared_ptr<Block> block(new Block);
    KeepForever(block);
    engine::PreferLargePages(block->bytes);
    engine::PreparePages(block->bytes);
    return block->bytes;
}

void* Take(std::span<std::byte>& room, size_t size) {
    return std::exchange(room, room.subspan(size)).data();
}

}  // namespace

void* AllocateRecord(size_t size) {
    size += -size % alignof(std::max_align_t);
    if (size <= reusable.size()) return Take(reusable, size);
    if (size > fresh.size()) fresh = NewBlock();
    return Take(fresh, size);
}

ReusedBytes::ReusedBytes(engine::Bytes bytes) {
    const auto kept = std::make_shared<engine::Bytes>(std::move(bytes));
    KeepForever(kept);
    _bytes = *kept;
    reusable = _bytes.first(0);
}

ReusedBytes::~ReusedBytes() {
    DoneUpTo(_bytes.size());
    engine::DiscardPages(std::exchange(reusable, {}));
}

void ReusedBytes::DoneUpTo(size_t position) {
    reusable = {reusable.data(), _bytes.data() + position};
}

}  // namespace game
