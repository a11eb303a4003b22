#pragma once

namespace engine {

void AddBehaviourTypes();

}  // namespace engine
