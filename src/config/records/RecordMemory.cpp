#include "config/records/RecordMemory.h"

#include "config/records/loading/Staged.h"
#include "engine/core/Pages.h"

#include <algorithm>
#include <utility>

namespace game {
namespace {

constexpr size_t blockSize = 256 * 1024;

// What has no record yet: of the bytes that were read, and of the last fresh block.
std::span<std::byte> reusable;
std::span<std::byte> fresh;

std::span<std::byte> NewBlock(size_t size) {
    const std::shared_ptr<std::byte[]> block(new std::byte[size]);
    KeepForever(block);
    engine::PreparePages({block.get(), size});
    return {block.get(), size};
}

void* Take(std::span<std::byte>& room, size_t size) {
    return std::exchange(room, room.subspan(size)).data();
}

}  // namespace

void* AllocateRecord(size_t size) {
    size += -size % alignof(std::max_align_t);
    if (size <= reusable.size()) return Take(reusable, size);
    if (size > fresh.size()) fresh = NewBlock(std::max(size, blockSize));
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
