#include "collections/ResetAtEnd.h"

#include "engine/core/Log.h"

#include <vector>

namespace game {
namespace {

// Complete before main, so it needs no lock.
std::vector<std::function<void()>>& Resets() {
    static auto* const resets = new std::vector<std::function<void()>>();
    return *resets;
}

}  // namespace

void ResetAtEnd::Add(std::function<void()> reset) {
    Resets().push_back(std::move(reset));
}

void ResetAtEnd::RunAll() {
    for (const auto& reset : Resets()) engine::Guarded(reset);
}

}  // namespace game
