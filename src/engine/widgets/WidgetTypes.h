#pragma once

namespace engine {

void AddWidgetTypes();

}  // namespace engine
