#include "engine/script/machine/Words.h"

#include "engine/script/ScriptClass.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

constexpr int deepestNesting = 100;

bool IsNameCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' ||
           static_cast<unsigned char>(c) > 127;
}

}  // namespace

Words::Words(const AngelScript::asIScriptEngine& engine, std::span<const Source> sources) : _engine(engine) {
    _words = {"opEquals", "opCmp", "opAdd", "opSub", "opMul", "get_opIndex", "set_opIndex"};  // written as signs
    for (const Source& source : sources) Read(source);
}

Words Words::All(const AngelScript::asIScriptEngine& engine) {
    Words words(engine, {});
    words._all = true;
    return words;
}

void Words::Read(const Source& source) {
    int depth = 0;
    for (std::string_view rest = source.text; !rest.empty();) {
        AngelScript::asUINT length = 0;
        const auto kind = _engine.ParseToken(rest.data(), rest.size(), &length);
        const std::string_view token = rest.substr(0, std::max(length, 1u));
        rest.remove_prefix(token.size());

        if (kind == AngelScript::asTC_IDENTIFIER) {
            _words.insert(token);
            if (token.starts_with("get_") || token.starts_with("set_")) _words.insert(token.substr(4));
        } else if (token == ")" || token == "]" || token == "}") {
            depth = std::max(depth - 1, 0);
        } else if ((token == "(" || token == "[" || token == "{") && ++depth > deepestNesting) {
            const auto line = std::count(source.text.data(), token.data(), '\n') + 1;
            throw ScriptError(fmt::format("{}:{}: brackets are nested too deeply", source.name, line));
        }
    }
}

std::string Words::Spell(std::string_view name) const {
    // C++ has forced an underscore on these.
    static constexpr std::string_view escaped[] = {"typename_",  "template_", "operator_",
                                                   "namespace_", "new_",      "delete_"};
    if (std::ranges::count(escaped, name) > 0) name.remove_suffix(1);

    std::string word(name);
    std::ranges::replace_if(word, std::not_fn(IsNameCharacter), '_');
    AngelScript::asUINT length = 0;
    const bool isName = _engine.ParseToken(word.data(), word.size(), &length) == AngelScript::asTC_IDENTIFIER;
    return isName && length == word.size() ? word : word + "_";
}

}  // namespace engine::script
