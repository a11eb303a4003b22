#include "foundation/scripting/ScriptCalls.h"

#include "engine/script/Domain.h"
#include "engine/text/Text.h"

#include <fmt/format.h>

namespace game {
namespace {

int ParameterCount(const ScriptMethod& method) {
    const std::string_view declaration = method.declaration;
    return declaration.ends_with("()") ? 0 : 1 + static_cast<int>(std::ranges::count(declaration, ','));
}

std::string Written(const ScriptMethod& method) {
    return fmt::format("namespace {} {{ {}; }}", method.className, method.declaration);
}

}  // namespace

std::string ScriptMethod::Missing(const engine::Domain& scripts) {
    std::string text;
    for (const ScriptMethod& method : scriptMethods) {
        const engine::ScriptClass* type = scripts.FindClass(method.className);
        if (!type || !type->FindStatic(method.Name(), ParameterCount(method))) text += Written(method) + "\n";
    }
    return text;
}

std::string ScriptMethod::Reference(std::string_view word) {
    std::string text;
    for (const ScriptMethod& method : scriptMethods) {
        const std::string name = engine::ToLower(fmt::format("{}::{}", method.className, method.Name()));
        if (name.find(engine::ToLower(word)) == name.npos) continue;
        text += fmt::format("{}  // {}\n", Written(method), method.remark);
    }
    return text.empty() ? text : "// Native code calls these, and the scripts have to supply them.\n" + text;
}

}  // namespace game
