#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace engine {

// From the bottom. An unknown name counts as the first.
inline uint64_t SortingLayerOf(std::string_view name) {
    static constexpr std::string_view names[] = {"Default", "Ground",     "Element", "Effect",
                                                 "GameUI",  "UponGameUI", "UI"};
    return (std::ranges::find(names, name) - names) % std::size(names);
}

}  // namespace engine
