#pragma once

namespace game {

// Lists the chat's types, for scripts and templates.
void AddChatTypes();

// Its part for the messages, which is a long compile by itself.
void AddChatProtocolTypes();

}  // namespace game
