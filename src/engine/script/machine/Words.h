#pragma once

#include "engine/script/machine/Offer.h"

#include <angelscript.h>

#include <unordered_set>

namespace engine::script {

// The names that script text uses. A type or member that isn't among them can't be meant by any script, and is never
// registered: that keeps the start short, however many types there are.
class Words {
public:
    // The sources must outlive this. Throws ScriptError for text so deeply nested that compiling it would overflow
    // the stack.
    Words(const AngelScript::asIScriptEngine& engine, std::span<const Source> sources);

    // For binding everything.
    static Words All(const AngelScript::asIScriptEngine& engine);

    // Takes a native name. A property's name counts also when only its get_ or set_ is used.
    bool Has(std::string_view name) const { return _all || _words.contains(Spell(name)); }

    // How scripts write a native name: one of their keywords gets an underscore behind it, one of C++ loses that, and
    // what can't stand in a name becomes one.
    std::string Spell(std::string_view name) const;

private:
    void Read(const Source& source);

    const AngelScript::asIScriptEngine& _engine;
    std::unordered_set<std::string_view> _words;
    bool _all = false;
};

}  // namespace engine::script
