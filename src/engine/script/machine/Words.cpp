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

// Either side may have put underscores behind a name.
std::string_view Stem(std::string_view name) {
    return name.substr(0, name.find_last_not_of('_') + 1);
}

// "A.B<C.D>" as "A" and "B<C.D>".
std::pair<std::string_view, std::string_view> ScopeAndName(std::string_view fullName) {
    const size_t point = fullName.rfind('.', fullName.find('<'));
    return {fullName.substr(0, point == fullName.npos ? 0 : point), fullName.substr(point + 1)};
}

}  // namespace

Words::Words(const AngelScript::asIScriptEngine& engine, std::span<const Source> sources) : _engine(engine) {
    for (const char* sign : {"opEquals", "opCmp", "opAdd", "opSub", "opMul", "get_opIndex", "set_opIndex"}) {
        _uses[sign] = AfterPoint;
    }
    for (const Source& source : sources) Read(source);
}

Words Words::All(const AngelScript::asIScriptEngine& engine) {
    Words words(engine, {});
    words._all = true;
    return words;
}

void Words::Read(const Source& source) {
    int depth = 0, loop = -1;  // how deep it is inside of a loop's own brackets
    std::string_view before, lastWord;
    const auto refuse = [&](std::string_view token, std::string_view complaint) {
        const auto line = std::count(source.text.data(), token.data(), '\n') + 1;
        throw ScriptTextError(fmt::format("{}:{}: {}", source.name, line, complaint));
    };
    uint8_t chainUses = 0;  // that all names of an `A::B::C` share
    for (std::string_view rest = source.text; !rest.empty();) {
        AngelScript::asUINT length = 0;
        const auto kind = _engine.ParseToken(rest.data(), rest.size(), &length);
        const std::string_view token = rest.substr(0, std::max(length, 1u));
        rest.remove_prefix(token.size());
        if (kind == AngelScript::asTC_WHITESPACE || kind == AngelScript::asTC_COMMENT) continue;

        if (kind == AngelScript::asTC_IDENTIFIER) {
            const std::string_view scope = before == "::" ? lastWord : "";
            if (scope.empty()) chainUses = before == "namespace" ? AsNamespace : before == "." ? AfterPoint : Free;
            if (scope == "Base") chainUses |= AfterBase;
            Note(scope, token, chainUses);
        } else if (token == ")" || token == "]" || token == "}") {
            if (depth == loop) loop = -1;
            depth = std::max(depth - 1, 0);
        } else if (token == "(" || token == "[" || token == "{") {
            // The compiler takes it for a list, and makes code that crashes.
            const bool isStep = token == "{" && depth == loop && (before == ";" || before == ",");
            if (isStep) refuse(token, "the step of a loop stands in braces");
            if (++depth > deepestNesting) refuse(token, "brackets are nested too deeply");
            if (before == "for") loop = depth;
        }
        if (token != "::") lastWord = kind == AngelScript::asTC_IDENTIFIER ? token : "";
        before = token;
    }
}

void Words::Note(std::string_view scope, std::string_view word, uint8_t uses) {
    _uses[Stem(word)] |= uses;
    if (!scope.empty()) _scoped.emplace(Stem(scope), Stem(word));
    if (word.starts_with("get_") || word.starts_with("set_")) Note(scope, word.substr(4), uses);
}

uint8_t Words::Uses(std::string_view name) const {
    if (_all) return UINT8_MAX;
    const auto found = name.ends_with('>') ? _uses.find(Stem(Spell(name))) : _uses.find(Stem(name));
    return found == _uses.end() ? 0 : found->second;
}

// Inside a namespace that is called like the scope, the name alone will do.
bool Words::HasStatic(std::string_view scope, std::string_view name) const {
    if (!(Uses(name) & Free)) return false;
    scope = ScopeAndName(scope).second;
    if (scope.empty() || (Uses(scope) & AsNamespace)) return true;
    return _scoped.contains({Stem(Spell(scope)), Stem(Spell(name))});
}

bool Words::HasType(std::string_view fullName) const {
    const auto [scope, name] = ScopeAndName(fullName);
    return HasStatic(scope, name);
}

bool Words::HasBase(std::string_view fullName) const {
    return HasType(fullName) && (Uses(ScopeAndName(fullName).second) & AfterBase);
}

std::string Words::Spell(std::string_view name) const {
    // C++ has forced an underscore on these.
    static constexpr std::string_view escaped[] = {"typename_",  "typeid_", "template_", "operator_",
                                                   "namespace_", "new_",    "delete_"};
    if (std::ranges::count(escaped, name) > 0) name.remove_suffix(1);

    std::string word(name);
    std::ranges::replace_if(word, std::not_fn(IsNameCharacter), '_');
    AngelScript::asUINT length = 0;
    const bool isName = _engine.ParseToken(word.data(), word.size(), &length) == AngelScript::asTC_IDENTIFIER;
    return isName && length == word.size() ? word : word + "_";
}

}  // namespace engine::script
