#pragma once

#include <angelscript.h>

namespace engine::script {

// The compiler sees which variables the first value of another names, but not which ones the functions read that it
// calls. This puts those before it too, wherever they are declared. Variables that need each other keep their order.
void OrderFirstValues(AngelScript::asIScriptModule& module);

}  // namespace engine::script
