#pragma once

#include "engine/script/machine/Machine.h"
#include "engine/script/machine/Words.h"

namespace engine::script {

// Makes handles of a native type pass for those of its bases, and lets `cast<T>` try any other type.
void RegisterCasts(Machine& machine, const std::string& type, const std::vector<std::string>& bases);

// Registers described types with a machine, from their tables alone: the offered types that the scripts name, of
// their members those that the scripts name, and in turn the types that these take and give.
class Binder {
public:
    Binder(Machine& machine, const Words& words);

    // Returns the script text of the classes in `Base::`.
    std::string Bind(const Offer& offer);

private:
    enum class Role { Parameter, Result, Field };

    // A method, or one accessor of a field, as scripts see it.
    struct Member {
        std::string result, name;
        std::vector<std::string> parameters;
        std::string_view nativeName;
        bool isStatic, isPublic, isConst;
        Machine::Body body;

        const char* Traits() const { return isConst && !isStatic ? " const" : ""; }
        const char* SpareParameters() const;
    };

    // The type as a declaration spells it. These register what they meet for the first time.
    std::string Declare(const Shape& shape, Role role);
    std::string DeclareHeld(const Shape& shape, Role role);
    std::vector<std::string> Declare(std::span<const Shape* const> parameters);
    const std::string& ClassName(const std::type_info& id, const TypeInfo* info, bool (*isInstance)(const Value&));
    const std::string& EnumerationName(const Shape& shape);
    const std::string& CallbackName(const Shape& shape, std::string_view wantedName = {});
    const std::string& EventName(const Shape& shape);

    std::string Qualify(std::string_view nativeName) const;
    std::string Claim(std::string_view nativeName);
    bool IsNamed(std::string_view nativeName) const;
    void ReachIfNamed(const TypeInfo& type);

    std::vector<Member> MembersOf(const TypeInfo& type, bool protectedToo);
    void AddMethods(std::vector<Member>& members, const TypeInfo& type, bool protectedToo);
    void AddField(std::vector<Member>& members, const TypeInfo& type, const FieldInfo& field);

    void BindPending();
    void BindMember(const NativeType& type, Member member);
    void BindFactories(const NativeType& type);
    std::vector<std::string> BaseNames(const TypeInfo* type) const;
    std::string WriteBase(const Offer::Base& base, std::vector<Member> members);

    Machine& _machine;
    const Words& _words;
    std::unordered_set<std::string> _claimed;
    std::vector<const NativeType*> _classes;
    size_t _boundClasses = 0;
    std::vector<std::pair<const NativeType*, Member>> _statics;  // still to be registered
    std::unordered_map<std::type_index, std::string> _enumerations;
    std::unordered_map<std::string, std::string> _callbacks;  // by signature
    std::unordered_map<std::string, std::string> _events;     // by the name of the callback
};

}  // namespace engine::script
