#pragma once

#include "engine/script/Domain.h"

#include <map>

namespace support {

// A script package with these files.
engine::Bytes ScriptPackage(const std::map<std::string, std::string>& files);

// Compiles the text as "Test.as". It may use `Check(bool)`, which throws with its line in the stack trace.
void CompileScript(engine::Domain& domain, std::string text);

// Calls "Class.Method", or a function outside of any namespace. Throws when there is none.
engine::Value CallScript(const engine::Domain& domain, std::string_view name,
                         std::vector<engine::Value> arguments = {});

// Text and stack trace of what the call throws; empty when it doesn't.
std::string FailureOf(const std::function<void()>& call);

}  // namespace support
