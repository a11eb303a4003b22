#include "collections/ILDictionary.h"

#include "foundation/log/OutputLogger.h"

#include <stdexcept>

namespace game::dictionary_detail {

void LogDuplicateKey(std::string_view key, std::string_view value) {
    OutputLogger::Log(fmt::format("ILDictionary has same key:{}==value=={}", key, value));
}

void ThrowBadPosition(int position, int count) {
    throw std::out_of_range(fmt::format("ILDictionary: no position {} among {} entries", position, count));
}

void ThrowNullKey() {
    throw std::invalid_argument("ILDictionary: the key is null");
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
