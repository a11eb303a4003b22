#pragma once

namespace engine {

// Lists the described types of the whole layer. Engine calls it; calling it again does nothing.
void AddEngineTypes();

}  // namespace engine
