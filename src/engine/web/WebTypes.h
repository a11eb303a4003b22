#pragma once

namespace engine {

void AddWebTypes();

}  // namespace engine
