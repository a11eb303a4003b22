#include "collections/ILDictionary.h"

#include "engine/core/Log.h"

#include <bit>
#include <stdexcept>

namespace game::dictionary_detail {

void (*writeLog)(std::string_view) = [](std::string_view line) { engine::Log::Info(line); };

void LogDuplicateKey(std::string_view key, std::string_view value) {
    writeLog(fmt::format("ILDictionary has same key:{}==value=={}", key, value));
}

void ThrowBadPosition(int position, int count) {
    throw std::out_of_range(fmt::format("ILDictionary: no position {} among {} entries", position, count));
}

void ThrowNullKey() {
    throw std::invalid_argument("ILDictionary: the key is null");
}

SlotIndex& SlotIndex::operator=(SlotIndex&& other) noexcept {
    _buckets = std::exchange(other._buckets, {});
    _count = std::exchange(other._count, 0);
    return *this;
}

void SlotIndex::Reserve(int count) {
    if (int64_t{count} * 2 <= std::ssize(_buckets)) return;
    const size_t size = std::bit_ceil(static_cast<size_t>(std::max(count, 4)) * 2);
    for (const Bucket bucket : std::exchange(_buckets, std::vector<Bucket>(size))) {
        if (bucket.slot >= 0) Place(bucket);
    }
}

void SlotIndex::Add(size_t hash, int slot) {
    Reserve(_count + 1);
    Place({Mix(hash), slot});
    ++_count;
}

void SlotIndex::Remove(size_t hash, int slot) {
    size_t hole = Home(Mix(hash));
    while (_buckets[hole].slot != slot) hole = Next(hole);

    // A search ends at the first empty bucket, so whatever had to pass the hole moves back into it.
    const size_t mask = _buckets.size() - 1;
    for (size_t i = Next(hole); _buckets[i].slot >= 0; i = Next(i)) {
        const bool passedHole = ((i - Home(_buckets[i].mixed)) & mask) >= ((i - hole) & mask);
        if (passedHole) _buckets[std::exchange(hole, i)] = _buckets[i];
    }
    _buckets[hole] = {};
    --_count;
}

void SlotIndex::Clear() {
    if (std::exchange(_count, 0) > 0) std::ranges::fill(_buckets, Bucket());
}

void SlotIndex::Place(Bucket bucket) {
    size_t i = Home(bucket.mixed);
    while (_buckets[i].slot >= 0) i = Next(i);
    _buckets[i] = bucket;
}

void Gaps::Free(int slot) {
    _queue.push_back(slot);
    _isFree[slot] = true;
    _used.clear();
}

int Gaps::Take() {
    const int slot = _queue.front();
    _queue.pop_front();
    _isFree[slot] = false;
    _used.clear();
    return slot;
}

void Gaps::ListUsed() {
    for (int slot = 0; slot < std::ssize(_isFree); ++slot) {
        if (!_isFree[slot]) _used.push_back(slot);
    }
}

}  // namespace game::dictionary_detail
