#pragma once

namespace game {

// Lists what scripts, templates and data assets reach by name.
void AddResourcesTypes();

}  // namespace game
