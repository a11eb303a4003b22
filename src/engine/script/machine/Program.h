#pragma once

#include "engine/script/ScriptClass.h"
#include "engine/script/machine/Machine.h"
#include "engine/script/machine/Offer.h"

#include <boost/container/small_vector.hpp>

namespace engine::script {

// Compiled script text with the machine that runs it, and its classes by name.
class Program {
public:
    // Throws ScriptError.
    explicit Program(const Offer& offer);
    ~Program();

    // Gives the variables their first values. Throws ScriptError.
    void Start();

    // Those that were started, oldest first.
    static boost::container::small_vector<Program*, 4> Running();  // asked in every frame, so it allocates nothing

    const ScriptClass* FindClass(std::string_view fullName) const;
    static Ref<Object> Make(const ScriptClass& type, std::span<const Value> arguments);
    Machine& TheMachine() { return _machine; }

private:
    void Build(const Offer& offer);
    void IndexClass(asITypeInfo& type);
    void IndexStatics();
    ScriptClass& ClassNamed(const std::string& name);
    const Function* Keep(asIScriptFunction& code, const asITypeInfo* owner);

    Machine _machine;
    asIScriptModule* _module = nullptr;
    std::unordered_map<std::string, ScriptClass> _classes;
    std::deque<Function> _functions;
    std::deque<Variable> _variables;
};

}  // namespace engine::script
