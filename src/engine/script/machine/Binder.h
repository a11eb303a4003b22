#pragma once

#include "engine/script/machine/Machine.h"
#include "engine/script/machine/Shorthand.h"
#include "engine/script/machine/Words.h"

#include <unordered_set>

namespace engine::script {

// Makes handles of a native type pass for those of its bases, and lets `cast<T>` try any other type.
void RegisterCasts(Machine& machine, const std::string& type, const std::vector<std::string>& bases);

// Registers described types with a machine, from their tables alone: the offered types that the scripts name, of
// their members those that the scripts name, and in turn the types that these take and give.
class Binder {
public:
    Binder(Machine& machine, const Words& words, const Offer& offer);

    // Returns the script text of the classes in `Base::`.
    std::string Bind();

    // Lets a copied script object have what the members of the first hold, where the engine would leave new ones. Only
    // after the text is compiled: to a compiler that knows these assignments, `List(a.list)` is no copy.
    void BindMemberCopies();

    const Shorthand& Shorthands() const { return _shorthand; }

    // Whether native code calls a script's override of that method of a class in `Base::`.
    bool IsHeard(const asIScriptFunction& method) const;

private:
    friend class Reference;

    enum class Role {
        Parameter,  // of a native function
        Given,      // a parameter of a script function
        Result,     // of a native function
        Answer,     // the result of a script function
        Read,       // a field, or what is used in place and can't be changed
        Changed,    // what is used in place and can be
        Element,    // what travels in a Value
    };

    // A method, or one accessor of a field, as scripts see it.
    struct Member {
        std::string result, name;
        std::vector<std::string> parameters;
        std::string_view nativeName;
        bool isStatic, isPublic, isConst;
        Machine::Body body;
        const TypeInfo* owner = nullptr;  // the class that declares it
        const FieldInfo* field = nullptr;
        const MethodInfo* method = nullptr;
        size_t leftOut = 0;  // default arguments
        bool overridable = false;
        bool isHidden = false;  // a static one, by a method of that name
        bool isCommon = false;  // a look that overloads have in common

        const char* Traits() const { return isConst && !isStatic ? " const" : ""; }
        const char* SpareParameters() const;
        bool ChangesVariable() const;
    };

    // The type as a declaration spells it. These register what they meet for the first time.
    std::string Declare(const Shape& shape, Role role);
    std::string DeclareHeld(const Shape& shape, Role role);
    std::vector<std::string> Declare(std::span<const Shape* const> parameters, Role role);
    const std::string& ClassName(const std::type_info& id, const TypeInfo* info, bool (*isInstance)(const Value&),
                                 Role role);
    const std::string& EnumerationName(const Shape& shape);
    std::string SignatureOf(const Shape& callback);
    const std::string& CallbackName(const Shape& shape, std::string_view wantedName = {});
    const std::string& EventName(const Shape& shape);

    static std::string Tidy(std::string declaration);
    std::string Qualify(std::string_view nativeName) const;
    std::string Claim(std::string_view nativeName);
    bool IsUsed(const TypeInfo& type, const auto& member, const NativeBase* base) const;
    void ReachIfNamed(const TypeInfo& type);

    // A method as scripts see it: its name, its parameters, whether it is static, and whether it is const.
    using Look = std::tuple<std::string_view, std::vector<std::string>, bool, bool>;
    using Looks = std::map<Look, std::vector<const MethodInfo*>>;
    static Looks CommonLooks(const Looks& looks);
    std::vector<Member> MembersOf(const TypeInfo& type, const NativeBase* base);  // with a base: as its heirs see them
    void AddMethods(std::vector<Member>& members, const TypeInfo& type, const NativeBase* base);
    Member MethodOf(const TypeInfo& type, const std::vector<const MethodInfo*>& alike,
                    std::vector<std::string> parameters, const NativeBase* base);
    void AddField(std::vector<Member>& members, const TypeInfo& type, const FieldInfo& field);

    void BindPending();
    void AddSecondName(const NativeType& type, Member member);
    void BindMember(const NativeType& type, Member member);
    std::vector<Member> ConstructorsOf(const NativeType& type);
    std::vector<std::string> BaseNames(const TypeInfo* type) const;
    void InheritAsProperties(std::vector<Member>& members);
    std::string WriteBase(const NativeBase& base, std::vector<Member> members);

    Machine& _machine;
    const Words& _words;
    const Offer& _offer;
    Shorthand _shorthand;
    std::unordered_set<std::string> _claimed;
    std::vector<const NativeType*> _classes;           // of which scripts can have a handle
    std::unordered_set<const NativeType*> _onlyTaken;  // the others, which need no members
    std::vector<const NativeType*> _madeByScripts;
    std::unordered_set<std::string> _unheard;  // members of the classes in `Base::`
    size_t _generatedNames = 0;
    size_t _boundClasses = 0;
    std::vector<std::pair<const NativeType*, Member>> _statics;  // still to be registered
    std::unordered_map<std::type_index, std::string> _enumerations;
    std::unordered_map<std::string, std::string> _callbacks;  // by signature
    std::unordered_map<std::string, std::string> _events;     // by the name of the callback
};

}  // namespace engine::script
