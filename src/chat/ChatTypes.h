#pragma once

namespace game {

// Lists the chat's types, for scripts and templates.
void AddChatTypes();

// Its parts for the views and the messages, each a long compile by itself.
void AddChatViewTypes();
void AddChatProtocolTypes();

}  // namespace game
