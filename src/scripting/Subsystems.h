#pragma once

// The build writes these two from the files that are there, in the order of the folders: cmake/BindSubsystems.cmake.

namespace engine {
class Domain;
}

namespace game {

// Calls AddFooTypes() of each src/foo/FooTypes.cpp.
void AddSubsystemTypes();

// Calls AddFooAdapters(domain) of each src/scripting/adapters/FooAdapters.cpp for which there is a folder src/foo.
void AddSubsystemAdapters(engine::Domain& domain);

}  // namespace game
