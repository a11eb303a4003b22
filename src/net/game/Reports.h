#pragma once

#include "engine/core/Object.h"

#include <exception>
#include <string>

namespace game::Communication {

// The full name of the script class, or else of the native one.
std::string ClassName(const engine::Object& object);

// What the exception says, a blank, and its stack trace if it has one.
std::string MessageAndTrace(const std::exception& failure);

}  // namespace game::Communication
