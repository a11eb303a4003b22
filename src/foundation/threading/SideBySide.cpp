#include "foundation/threading/SideBySide.h"

#include <atomic>
#include <exception>
#include <thread>
#include <vector>

namespace game {

void SideBySide(size_t count, const std::function<void(size_t)>& work) {
    std::atomic<size_t> next = 0;
    std::vector<std::exception_ptr> failures(count);
    const auto takeTurns = [&] {
        for (size_t i = next++; i < count; i = next++) {
            try {
                work(i);
            } catch (...) {
                failures[i] = std::current_exception();
            }
        }
    };
    {
        std::vector<std::jthread> others;
        const size_t cores = std::max(std::thread::hardware_concurrency(), 1u);
        while (others.size() + 1 < std::min(cores, count)) others.emplace_back(takeTurns);
        takeTurns();
    }
    for (const std::exception_ptr& failure : failures) {
        if (failure) std::rethrow_exception(failure);
    }
}

}  // namespace game
