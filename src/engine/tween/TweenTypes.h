#pragma once

namespace engine {

void AddTweenTypes();

}  // namespace engine
