#pragma once

namespace engine {

void AddNotifyTypes();

}  // namespace engine
