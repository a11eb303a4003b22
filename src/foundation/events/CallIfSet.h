#pragma once

namespace game {

// Calls a replaceable callback through a copy, so that it may replace or clear itself.
void CallIfSet(auto callback, const auto&... arguments) {
    if (callback) callback(arguments...);
}

}  // namespace game
