#include "collections/IntHashtable.h"

#include <fmt/format.h>

namespace game::hashtable_detail {

int CheckedCapacity(int capacity) {
    if (capacity < 0) throw std::invalid_argument(fmt::format("illegal.capacity.{}", capacity));
    return std::max(capacity, 1);
}

float CheckedLoadFactor(float loadFactor) {
    if (!(loadFactor > 0)) throw std::invalid_argument(fmt::format("illegal.load.{}", loadFactor));
    return loadFactor;
}

}  // namespace game::hashtable_detail
