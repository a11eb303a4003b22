#pragma once

namespace game {

void AddDeviceServiceTypes();

}  // namespace game
