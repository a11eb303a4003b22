#pragma once

#include <cstddef>
#include <functional>

namespace game {

// Does work(0) to work(count - 1), each once, on as many threads as there are cores, and returns when all is done. Of
// exceptions, the one of the lowest number is passed on.
void SideBySide(size_t count, const std::function<void(size_t)>& work);

}  // namespace game
