#pragma once

#include "engine/script/machine/Machine.h"
#include "engine/script/machine/Words.h"

namespace engine::script {

// What all scripts have: texts, arrays, Value, List and Map, exceptions, the log, and maths.
void RegisterLibrary(Machine& machine, const Words& words, const Offer& offer);

// The access mask of what the reference leaves out.
inline constexpr asDWORD unlisted = 1;

// Parameters of library functions that take a variable of any type.
struct AnyIn {
    explicit operator const Value&() const { return value; }

    Value value;
};

// Parameters for a lambda, which is nothing by itself. Any other function passes as an AnyIn, whatever it takes.
struct ComparisonIn : AnyIn {};
struct PredicateIn : AnyIn {};

// A parameter for a Value alone, where a `const Value&` would take whatever can be made one.
struct ValueIn : AnyIn {};

// A parameter for a uint64 alone, of which a Value would make an int64.
struct UnsignedIn {
    uint64_t number;
};

struct AnyOut {
    Marshal& marshal;
    const Slot& slot;
    void* variable;

    bool Takes(const Value& value) const;
    void Write(const Value& value) const;

    // For when there is nothing to give: the caller's variable is overwritten in any case.
    void Reset() const;
};

// A parameter of the type List, Map or dictionary, which may be a View as well.
template <class T>
struct HandleTo {
    Container operator*() const { return Container(object); }
    std::optional<Container> operator->() const { return **this; }

    Object* object;
};

// Registers lambdas without captures, and reads their declarations off their C++ types. A parameter is a number, a type
// given to Type, a pointer to a class given to Marshal::AddNative, HandleTo, AnyIn or AnyOut. A result may also be a
// Ref to such a class, or a reference to a type. What scripts don't name is left out, operators apart.
class Library {
public:
    Library(Machine& machine, const Words& words) : _machine(machine), _words(words) {}

    // One that scripts hold by value. It can be made empty, copied and assigned.
    template <class T>
    void Type(std::string_view name) {
        AddType(typeid(T), PlainType::Of<T>("::" + std::string(name)), sizeInScripts<T>,
                std::is_trivially_copyable_v<T>);
        Constructor([] { return T(); });
        Constructor([](const T& other) { return other; });
        if constexpr (!std::is_trivially_copyable_v<T>) {
            Method("opAssign", [](T& self, const T& other) -> T& { return self = other; });
            AddDestructor(typeid(T), [](void* variable) { std::destroy_at(PlaceOf<T>(variable)); });
        }
    }

    template <class T, class Member>
    void Field(std::string_view name, Member T::*member) {
        const T sample{};
        const auto offset = reinterpret_cast<const char*>(&(sample.*member)) - reinterpret_cast<const char*>(&sample);
        AddField(typeid(T), name, typeid(Member), static_cast<int>(offset));
    }

    // These take the type from the lambda's result or its first parameter. `traits` follows the declaration.
    void Constructor(auto lambda, std::string_view traits = {}) { Add<Use::Constructor>("f", +lambda, traits); }
    void Method(std::string_view name, auto lambda, std::string_view traits = {}) {
        Add<Use::Method>(name, +lambda, traits);
    }

    // Whether the reference shows what follows.
    void Show(bool shown) { _machine.Engine().SetDefaultAccessMask(shown ? UINT32_MAX : unlisted); }

    // "Space::Name"
    void Function(std::string_view name, auto lambda, std::string_view traits = {}) {
        Add<Use::Function>(name, +lambda, traits);
    }

private:
    enum class Use { Constructor, Method, Function };

    struct Mention {
        const std::type_info& type;
        bool isReference, isChanged;
    };

    template <class T>
    static T* Pointee(const Ref<T>*);
    template <class T>
    static T* Pointee(const HandleTo<T>*);
    template <class T>
    static std::remove_pointer_t<T>* Pointee(const T*);

    template <class P>
    static Mention MentionOf() {
        if constexpr (std::is_void_v<P>) {
            return {typeid(void), false, false};
        } else {
            using Class = std::remove_pointer_t<decltype(Pointee(std::add_pointer_t<P>()))>;
            constexpr bool changed = std::is_reference_v<P>
                                         ? !std::is_const_v<std::remove_reference_t<P>>
                                         : std::derived_from<Class, Object> && !std::is_const_v<Class>;
            return {typeid(Class), std::is_reference_v<P>, changed};
        }
    }

    // Index -1 is the object of a method.
    template <class P>
    static decltype(auto) Argument(asIScriptGeneric& call, int index) {
        using T = std::remove_cvref_t<P>;
        if constexpr (std::same_as<T, AnyIn>) {
            return AnyIn{Read(call, index, call.GetArgAddress(index))};
        } else if constexpr (std::derived_from<T, AnyIn>) {
            return T{Read(call, index, call.GetAddressOfArg(index))};
        } else if constexpr (std::same_as<T, AnyOut>) {
            return Target(call, index);
        } else if constexpr (std::same_as<T, UnsignedIn>) {
            return T{Load<uint64_t>(call.GetArgAddress(index))};
        } else if constexpr (requires { T::object; }) {
            return T{static_cast<Object*>(index < 0 ? call.GetObject() : call.GetArgAddress(index))};
        } else if constexpr (std::is_pointer_v<T>) {
            return static_cast<T>(static_cast<Object*>(index < 0 ? call.GetObject() : call.GetArgAddress(index)));
        } else if constexpr (std::is_class_v<T>) {
            return Load<T>(index < 0 ? call.GetObject() : call.GetArgAddress(index));
        } else {
            return Load<T>(call.GetAddressOfArg(index));
        }
    }

    template <Use use, class Result, class... Parameters>
    static void Thunk(asIScriptGeneric* call) {
        const auto run = [call]<size_t... I>(std::index_sequence<I...>) -> Result {
            const auto function = reinterpret_cast<Result (*)(Parameters...)>(call->GetAuxiliary());
            return function(Argument<Parameters>(*call, static_cast<int>(I) - (use == Use::Method))...);
        };
        constexpr std::index_sequence_for<Parameters...> all;
        if constexpr (std::is_void_v<Result>) {
            run(all);
        } else if constexpr (std::is_reference_v<Result>) {
            call->SetReturnAddress(&run(all));
        } else if constexpr (requires(Result ref) { ref.Detach(); }) {
            Construct<Object*>(call->GetAddressOfReturnLocation(), run(all).Detach());
        } else {
            Construct(use == Use::Constructor ? call->GetObject() : call->GetAddressOfReturnLocation(), run(all));
        }
    }

    template <Use use, class Result, class... Parameters>
    void Add(std::string_view name, Result (*function)(Parameters...), std::string_view traits) {
        Add(use, name, MentionOf<Result>(), {MentionOf<Parameters>()...}, traits, Thunk<use, Result, Parameters...>,
            reinterpret_cast<void*>(function));
    }

    void Add(Use use, std::string_view name, Mention result, std::initializer_list<Mention> parameters,
             std::string_view traits, asGENFUNC_t thunk, void* function);
    void AddType(const std::type_info& id, PlainType type, size_t size, bool isTrivial);
    void AddDestructor(const std::type_info& id, void (*destroy)(void*));
    void AddField(const std::type_info& owner, std::string_view name, const std::type_info& type, int offset);
    std::string NameOf(const std::type_info& type) const;
    std::string Declare(const Mention& mention, bool isResult) const;

    static Value Read(asIScriptGeneric& call, int index, const void* variable);
    static AnyOut Target(asIScriptGeneric& call, int index);

    Machine& _machine;
    const Words& _words;
};

// As Value::ToText, but a script object tells its own.
std::string TextOf(const Value& value);

// The parts of RegisterLibrary.
void RegisterContainerTypes(Machine& machine, const Offer& offer);
void RegisterContainers(Machine& machine, Library& library, const Offer& offer);
void RegisterArrays(Machine& machine);
void RegisterValues(Library& library);
void RegisterTexts(Library& library);
void RegisterMaths(Library& library);

}  // namespace engine::script
