#pragma once

namespace engine {

void AddDeviceTypes();

}  // namespace engine
