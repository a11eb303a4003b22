#pragma once

namespace game {

// The part of AddNetTypes for the chat link.
void AddChatNetTypes();

}  // namespace game
