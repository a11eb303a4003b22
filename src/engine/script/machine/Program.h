#pragma once

#include "engine/script/ScriptClass.h"
#include "engine/script/machine/Machine.h"
#include "engine/script/machine/Offer.h"

#include <boost/container/small_vector.hpp>

namespace engine::script {

class Binder;

// Compiled script text with the machine that runs it, and its classes by name.
class Program {
public:
    // Throws ScriptError. With code that doesn't fit too.
    explicit Program(const Offer& offer, ByteSpan code = {});
    ~Program();

    // Gives the variables their first values. Throws ScriptError.
    void Start();

    // For a later run of this very program with the same offer.
    const Bytes& Code() const { return _code; }

    // Those that were started, oldest first.
    static boost::container::small_vector<Program*, 4> Running();  // asked in every frame, so it allocates nothing

    const ScriptClass* FindClass(std::string_view fullName) const;
    static Ref<Object> Make(const ScriptClass& type, std::span<const Value> arguments);
    Machine& TheMachine() { return _machine; }

private:
    using Order = std::vector<asUINT>;

    void Build(const Offer& offer, ByteSpan code);
    void CompleteRegistration();
    void LoadCode(std::string_view bases);
    void IndexClass(asITypeInfo& type, const Order& declared);
    void IndexStatics();
    ScriptClass& ClassNamed(const std::string& name);
    const Function* Keep(asIScriptFunction& code, const asITypeInfo* owner);

    Machine _machine;
    asIScriptModule* _module = nullptr;
    Bytes _code;
    std::vector<Order> _orders;  // for each class its methods, as the text declares them
    std::unordered_map<std::string, ScriptClass> _classes;
    std::deque<Function> _functions;
    std::deque<Variable> _variables;
};

}  // namespace engine::script
