#pragma once

#include "engine/script/machine/Offer.h"

#include <angelscript.h>
#include <boost/unordered/unordered_flat_map.hpp>
#include <boost/unordered/unordered_flat_set.hpp>

namespace engine::script {

// The names that script text uses, and how. A type or member that isn't used so can't be meant by any script, and is
// never registered: that keeps the start short, however many types there are.
class Words {
public:
    // The sources must outlive this. Throws ScriptError for text so deeply nested that compiling it would overflow
    // the stack.
    Words(const AngelScript::asIScriptEngine& engine, std::span<const Source> sources);

    // For binding everything.
    static Words All(const AngelScript::asIScriptEngine& engine);

    // These take native names. A property's name counts also when only its get_ or set_ is used.
    bool Has(std::string_view name) const { return Uses(name) != 0; }
    bool HasMember(std::string_view name) const { return Uses(name) & AfterPoint; }
    bool HasStatic(std::string_view scope, std::string_view name) const;  // the scope may be "A.B"
    bool HasType(std::string_view fullName) const;
    bool HasBase(std::string_view fullName) const;

    // How scripts write a native name: one of their keywords gets an underscore behind it, one of C++ loses that, and
    // what can't stand in a name becomes one.
    std::string Spell(std::string_view name) const;

private:
    enum Use : uint8_t { Free = 1, AfterPoint = 2, AfterBase = 4, AsNamespace = 8 };

    void Read(const Source& source);
    void Note(std::string_view scope, std::string_view word, uint8_t uses);
    uint8_t Uses(std::string_view name) const;

    const AngelScript::asIScriptEngine& _engine;
    boost::unordered_flat_map<std::string_view, uint8_t> _uses;
    boost::unordered_flat_set<std::pair<std::string_view, std::string_view>> _scoped;  // each A::B
    bool _all = false;
};

}  // namespace engine::script
