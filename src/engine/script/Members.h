#pragma once

#include "engine/core/Value.h"

namespace engine {

// Of a script object: its public variable of that name, else, unless only variables are asked for, what its get_x() or
// a const x() gives. None when it has no such member, and for any other object.
Value ScriptMemberOf(Object& object, std::string_view name, bool variablesOnly = false);

}  // namespace engine
