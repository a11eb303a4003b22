#pragma once

#include <angelscript.h>

#include <functional>
#include <string>

namespace engine::script {

class Binder;

using Tell = std::function<void(const std::string& complaint)>;  // with file and line

// Variables in whose place the compiler would silently read and write a native field. Returns whether there is any.
bool FindHiddenVariables(const AngelScript::asIScriptModule& module, const Tell& tell);

// Classes whose objects would be copied without all their members.
void FindPartialCopies(const AngelScript::asIScriptModule& module, const Tell& tell);

// Methods that override native ones, but that native code never calls.
void FindUnheardOverrides(const AngelScript::asIScriptModule& module, const Binder& binder, const Tell& tell);

}  // namespace engine::script
