#pragma once

#include "engine/script/machine/Machine.h"
#include "engine/script/machine/Offer.h"

namespace engine::script {

class Binder;

// Translates the sources, and the script text of the native bases, into code for the module: see Program::LoadCode.
// Puts the compiler's warnings into the log, or throws ScriptTextError with all errors. A wrong text can crash the
// compiler, which is a plain ScriptError, so it works in a copy of this process. What the module holds afterwards is of
// no use.
Bytes Translate(Machine& machine, asIScriptModule& module, const Binder& binder, const std::string& bases,
                std::span<const Source> sources);

}  // namespace engine::script
