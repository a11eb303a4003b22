#pragma once

namespace game {

// The part of AddNetTypes for HTTP.
void AddHttpTypes();

}  // namespace game
