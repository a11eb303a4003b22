#pragma once

#include <angelscript.h>

#include <functional>
#include <string>

namespace engine::script {

class Binder;

using Tell = std::function<void(const std::string& complaint)>;  // with file and line

// Mistakes that the compiler lets pass: what would crash the game, or read another variable than it says.
// Returns whether there is any.
bool FindMistakes(const AngelScript::asIScriptModule& module, const Tell& tell);

// Classes whose objects would be copied without all their members.
void FindPartialCopies(const AngelScript::asIScriptModule& module, const Tell& tell);

// Methods that override native ones, but that native code never calls.
void FindUnheardOverrides(const AngelScript::asIScriptModule& module, const Binder& binder, const Tell& tell);

}  // namespace engine::script
