#pragma once

#include <cstdint>

namespace game {

// For counts that scripts and tables feed: they wrap instead of overflowing.
constexpr void AddWrapping(int& count, int64_t amount) {
    count = static_cast<int>(count + amount);
}

}  // namespace game
