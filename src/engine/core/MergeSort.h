#pragma once

#include <algorithm>
#include <vector>

namespace engine {

// A stable sort for comparisons that scripts supply: where they contradict themselves the order is arbitrary, but no
// item is lost. The standard sorts may run out of their range then. When `less` throws, all items are still there.
template <class T, class Less>
void MergeSort(std::vector<T>& items, Less less) {
    std::vector<T> merged(items.size());
    const auto at = [&](size_t index) { return items.cbegin() + std::min(index, items.size()); };
    for (size_t run = 1; run < items.size(); run *= 2) {
        for (size_t start = 0; start < items.size(); start += 2 * run) {
            std::merge(at(start), at(start + run), at(start + run), at(start + 2 * run), merged.begin() + start, less);
        }
        items.swap(merged);
    }
}

}  // namespace engine
