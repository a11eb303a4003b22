#pragma once

namespace engine {

void AddSceneTypes();

}  // namespace engine
