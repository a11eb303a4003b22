#pragma once

#include <filesystem>
#include <span>
#include <string>

// What `pack` can make, each from the arguments behind its name. They throw where something is wrong.
namespace pack {

using Arguments = std::span<const char* const>;

std::string Read(const std::filesystem::path& file);

void Tables(Arguments arguments);
void Levels(Arguments arguments);
void Package(Arguments arguments);
void Scenery(Arguments arguments);
void Scripts(Arguments arguments);

}  // namespace pack
