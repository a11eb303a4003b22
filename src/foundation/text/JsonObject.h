#pragma once

#include "foundation/Engine.h"

namespace game {

// Throws engine::JsonError when the text is anything else. CommonUtil::ReadValue reads its members.
Ref<engine::Map> ParseJsonObject(std::string_view text);

}  // namespace game
