/*
 * Builds the run-time facts of a class from its compile-time description and hands them to
 * Types::Keep the first time TypeOf<T> is asked. Each described member becomes a constant row that
 * pairs the address of its member pointer with a function which knows that pointer's exact type,
 * so callers need only void pointers and Values. Calls go through CallWithValues, which feeds the
 * arguments to a lambda with the method's own parameter types. The rows lie in static arrays, so
 * the spans in the facts stay good for the whole run. Bases are asked for while the derived class
 * is being described, so they are kept before it.
 */
#pragma once

// Turns descriptions into TypeInfos. Each use of TypeOf<T> compiles the conversions of all of T's members, so this
// belongs in the file that lists a subsystem's types, and not in headers.
//
// A description may name fields and methods, static and private ones too, of the types that Shape.h tells. Overloads
// are named with their signature: `(void (int) const) Method`. Constructors aren't seen; where scripts need one with
// parameters, describe a static function Make. docs/scripts.md tells what scripts make of all this.
// A large family of classes can spare the compiler their common members: `static void CompleteFacts(TypeInfo::Facts&)`
// may add those at run time.

#include "engine/core/types/Shape.h"

namespace engine {
namespace detail {

template <class T, class Pointer>
void* FieldAddress(const void* member, void* self) {
    // The row stores only the address of the pointer, so Pointer must be the very type that
    // MakeField took it from.
    const Pointer pointer = *static_cast<const Pointer*>(member);
    if constexpr (std::is_member_pointer_v<Pointer>) {
        // The const is dropped so that const and other fields share one function type.
        // FieldInfo::isConst is what still tells them apart, and Writable goes by it.
        return const_cast<void*>(static_cast<const void*>(&(static_cast<T*>(self)->*pointer)));
    } else {
        return const_cast<void*>(static_cast<const void*>(pointer));
    }
}

// Only declared, for use in decltype. The type_identity wrapper keeps a const on the field's type,
// which isConst is read from, and needs no value of that type.
template <class Type, class Class>
std::type_identity<Type> FieldTypeOf(Type Class::*);
template <class Type>
std::type_identity<Type> FieldTypeOf(Type*);

template <class T, class Description>
constexpr FieldInfo MakeField() {
    using Pointer = std::remove_const_t<decltype(Description::pointer)>;
    using Type = typename decltype(FieldTypeOf(Description::pointer))::type;
    // A pointer to a static member is an ordinary pointer, which is how the two sorts are told
    // apart here and in FieldAddress.
    constexpr bool isStatic = !std::is_member_pointer_v<Pointer>;
    static_assert(isStatic || !IsObject<Type>, "a Value could outlive this member's owner: hold it by Ref");
    return {.name = Description::name,
            .shape = shapeOf<Type>,
            .isStatic = isStatic,
            .isPublic = (Description::modifiers & boost::describe::mod_public) != 0,
            .isProtected = (Description::modifiers & boost::describe::mod_protected) != 0,
            .isConst = std::is_const_v<Type>,
            .member = &Description::pointer,
            .address = &FieldAddress<T, Pointer>};
}

// For a type without a value_type the constraint just fails, so the concept can be asked of every
// type.
template <class T>
concept IsOptional = std::same_as<T, std::optional<typename T::value_type>>;
template <class P>
concept IsCopied = IsChanged<P> || IsRange<std::remove_cvref_t<P>> || IsRecord<std::remove_cvref_t<P>> ||
                   IsOptional<std::remove_cvref_t<P>>;

// A call of a method with only the first of its arguments.
template <class T, class Caller, class Parameters>
struct ShortForm;
template <class T, class Caller, class... Parameters>
struct ShortForm<T, Caller, boost::mp11::mp_list<Parameters...>> {
    // The result must be the same type exactly: a shorter call that compiles but returns something
    // else doesn't count as one with defaults.
    template <class Result>
    static constexpr bool gives = requires(Caller caller, T* self) {
        { caller(self, std::declval<Parameters>()...) } -> std::same_as<Result>;
    };

    static Value Call(void* self, const Value* arguments) {
        // decltype(auto) keeps a reference result a reference, where plain auto would copy what it
        // refers to. The casts to Parameters&& forward: values are moved on, lvalue references
        // stay lvalues.
        const auto bound = [self](Parameters... given) -> decltype(auto) {
            return Caller()(static_cast<T*>(self), static_cast<Parameters&&>(given)...);
        };
        return CallWithValues<Parameters...>(bound, arguments);
    }
};

template <bool constant, class Result, class... Parameters>
struct Signature {
    static_assert(!std::is_lvalue_reference_v<Result> || !IsRecord<std::remove_reference_t<Result>> ||
                      std::is_const_v<std::remove_reference_t<Result>>,
                  "callers by name would change a copy: derive this class from Object");

    static constexpr bool isConst = constant;
    // A result that is a changeable reference is described as the bare type, since
    // Shape::byReference is meant for parameters.
    static constexpr const Shape* result =
        ShapeOfUse<std::conditional_t<IsChanged<Result>, std::remove_cvref_t<Result>, Result>>();
    static constexpr std::span<const Shape* const> parameters = shapesOf<Parameters...>;

    template <class T, class Pointer>
    static Value Call(const void* member, void* self, const Value* arguments) {
        const Pointer pointer = *static_cast<const Pointer*>(member);
        // For a static function self is never touched and may be null.
        if constexpr (std::is_member_pointer_v<Pointer>) {
            const auto bound = [&](Parameters... given) -> Result {
                return (static_cast<T*>(self)->*pointer)(static_cast<Parameters&&>(given)...);
            };
            return CallWithValues<Parameters...>(bound, arguments);
        } else {
            return CallWithValues<Parameters...>(pointer, arguments);
        }
    }

    template <size_t count>
    using First = boost::mp11::mp_take_c<boost::mp11::mp_list<Parameters...>, count>;

    // How many of the first `count` parameters have default arguments.
    template <class T, class Caller, size_t count = sizeof...(Parameters)>
    static constexpr size_t Defaults() {
        // Counts from the end and stops at the first parameter that can't be left out. For f(int
        // a, int b = 1, int c = 2), f(a, b) compiles, then f(a) does, then f() doesn't, which
        // gives 2.
        if constexpr (count > 0) {
            if constexpr (ShortForm<T, Caller, First<count - 1>>::template gives<Result>) {
                return 1 + Defaults<T, Caller, count - 1>();
            }
        }
        return 0;
    }

    // Entry 0 must leave out one parameter, entry 1 two, as MethodInfo::shortCalls promises. With
    // three parameters and two defaults the entries take the first 3 - 1 - 0 = 2 and 3 - 1 - 1 = 1
    // arguments.
    template <class T, class Caller, size_t... leftOut>
    static constexpr MethodInfo::ShortCall shortCalls[] = {
        &ShortForm<T, Caller, First<sizeof...(Parameters) - 1 - leftOut>>::Call...};

    template <class T, class Caller, size_t... leftOut>
    static constexpr std::span<const MethodInfo::ShortCall> ShortCalls(std::index_sequence<leftOut...>) {
        return shortCalls<T, Caller, leftOut...>;
    }

    // An accessor is called again and again, so it must not be what moves something on or fills a buffer. Nor may its
    // result lie in an argument.
    static constexpr bool IsAccessor(bool isStatic) {
        using Given = std::remove_cvref_t<Result>;
        if constexpr (std::is_class_v<Given>) {
            if constexpr ((IsRange<Given> || IsRecord<Given> || IsOptional<Given>)&&!(IsCopied<Parameters> || ...)) {
                // A span may come back by value because its elements lie elsewhere. Any other
                // container or record must be returned by reference, or it would be gone when the
                // call ends.
                if (IsSpan<Given>) return constant || isStatic;
                // A method that isn't const, takes parameters and returns a const reference is
                // refused. Without parameters, or with a changeable result, it passes.
                return std::is_lvalue_reference_v<Result> &&
                       (constant || isStatic || sizeof...(Parameters) == 0 || IsChanged<Result>);
            }
        }
        return false;
    }
    static constexpr bool givesWritable = IsChanged<Result>;

    template <class T, class Pointer>
    static void* Locate(const void* member, void* self, const Value* arguments, MethodInfo::Room& room) {
        const Pointer pointer = *static_cast<const Pointer*>(member);
        const void* address = nullptr;
        const auto locate = [&](Parameters... given) {
            // The return type is spelled out so that a reference comes through as one. A deduced
            // type would give a copy, whose address is worthless.
            const auto call = [&]() -> Result {
                if constexpr (std::is_member_pointer_v<Pointer>) {
                    return (static_cast<T*>(self)->*pointer)(static_cast<Parameters&&>(given)...);
                } else {
                    return pointer(static_cast<Parameters&&>(given)...);
                }
            };
            if constexpr (std::is_reference_v<Result>) {
                address = &call();
            } else {
                // By the rule in IsAccessor only a span gets here; its pointer and size fit the
                // two words of the room. Nothing destroys it there, and the address is good only
                // as long as the caller's room is.
                address = new (&room) Result(call());
            }
        };
        CallWithValues<Parameters...>(locate, arguments);
        // Whether the caller may write through the address is told by locatesWritable, not by the
        // pointer's type.
        return const_cast<void*>(address);
    }
};

// Only declared, for decltype. The class is dropped from the result, and static functions count as
// not const.
template <class Result, class Class, class... Parameters>
Signature<false, Result, Parameters...> SignatureOf(Result (Class::*)(Parameters...));
template <class Result, class Class, class... Parameters>
Signature<true, Result, Parameters...> SignatureOf(Result (Class::*)(Parameters...) const);
template <class Result, class... Parameters>
Signature<false, Result, Parameters...> SignatureOf(Result (*)(Parameters...));

// Methods of one signature share their code: which one is meant is data.
template <class T, class Description>
constexpr MethodInfo MakeMethod() {
    using Pointer = std::remove_const_t<decltype(Description::pointer)>;
    using Its = decltype(SignatureOf(Description::pointer));
    // Static functions need no object, so void stands in for T below, and those of one signature
    // share one Call whatever their class.
    constexpr bool isStatic = !std::is_member_pointer_v<Pointer>;
    using Self = std::conditional_t<isStatic, void, T>;
    MethodInfo method{.name = Description::name,
                      .result = Its::result,
                      .parameters = Its::parameters,
                      .isStatic = isStatic,
                      .isPublic = (Description::modifiers & boost::describe::mod_public) != 0,
                      .isProtected = (Description::modifiers & boost::describe::mod_protected) != 0,
                      .isConst = Its::isConst,
                      .member = &Description::pointer,
                      .call = &Its::template Call<Self, Pointer>};
    using Caller = typename Description::Caller;
    // The test for zero is needed, as shortCalls would otherwise be an array without elements,
    // which C++ doesn't allow.
    if constexpr (constexpr size_t defaults = Its::template Defaults<T, Caller>(); defaults > 0) {
        method.shortCalls = Its::template ShortCalls<T, Caller>(std::make_index_sequence<defaults>());
    }
    // For methods that are no accessors locate stays null, which is how callers can tell.
    if constexpr (Its::IsAccessor(isStatic)) {
        method.locate = &Its::template Locate<Self, Pointer>;
        method.locatesWritable = Its::givesWritable;
    }
    return method;
}

template <class T, template <class...> class List, class... Descriptions>
std::span<const FieldInfo> FieldsOf(List<Descriptions...>) {
    // Must be static, because the returned span outlives this function. std::array may also be
    // empty, for a class that describes no fields.
    static constexpr std::array<FieldInfo, sizeof...(Descriptions)> fields = {MakeField<T, Descriptions>()...};
    return fields;
}

template <class T, template <class...> class List, class... Descriptions>
std::span<const MethodInfo> MethodsOf(List<Descriptions...>) {
    static constexpr std::array<MethodInfo, sizeof...(Descriptions)> methods = {MakeMethod<T, Descriptions>()...};
    return methods;
}

template <class T, class Base>
void* CastToBase(void* derived) {
    // The step through T is essential: with several bases a base may start at another address than
    // the object, and casting the void pointer straight to Base would miss that offset. Null stays
    // null.
    return static_cast<Base*>(static_cast<T*>(derived));
}

template <class T, template <class...> class List, class... Descriptions>
std::vector<TypeInfo::Base> BasesOf(List<Descriptions...>) {
    return {{&TypeOf<typename Descriptions::type>(), &CastToBase<T, typename Descriptions::type>}...};
}

template <class Description>
using IsMethod = std::bool_constant<(Description::modifiers & boost::describe::mod_function) != 0>;

template <class T>
TypeInfo::Facts FactsOf() {
    using namespace boost::describe;
    TypeInfo::Facts facts{&typeid(T), has_describe_members<T>::value};
    if constexpr (has_describe_members<T>::value) {
        using Members = describe_members<T, mod_any_access | mod_any_member>;
        // Only public bases are taken, since CastToBase couldn't convert to one that is
        // inaccessible. Members holds T's own members alone; inherited ones are reached through
        // these bases.
        facts.bases = BasesOf<T>(describe_bases<T, mod_public>());
        facts.fields = FieldsOf<T>(boost::mp11::mp_remove_if<Members, IsMethod>());
        facts.methods = MethodsOf<T>(boost::mp11::mp_copy_if<Members, IsMethod>());
    }
    // Runs once the described members are in place, so it can add to them. The operations set
    // below come later and replace any it has set for them.
    if constexpr (requires { T::CompleteFacts(facts); }) T::CompleteFacts(facts);
    if constexpr (IsObject<T>) {
        // dynamic_cast gives null for an object of another class and finds the right address when
        // T isn't the first base.
        facts.fromObject = [](Object* object) -> void* { return dynamic_cast<T*>(object); };
        if constexpr (std::is_default_constructible_v<T>) facts.makeObject = []() -> Object* { return new T(); };
    } else if constexpr (std::is_destructible_v<T> && !std::is_abstract_v<T>) {
        // Fits the plain new in makeRecord and copyRecord: a record passed here must come from new
        // and be a T exactly.
        facts.deleteRecord = [](void* record) { std::default_delete<T>()(static_cast<T*>(record)); };
        // Not is_default_constructible, which stays false once it was asked inside the class around T.
        if constexpr (requires { new T(); }) facts.makeRecord = []() -> void* { return new T(); };
        if constexpr (std::is_copy_constructible_v<T>) {
            facts.copyRecord = [](const void* record) -> void* { return new T(*static_cast<const T*>(record)); };
        }
        if constexpr (std::equality_comparable<T>) {
            facts.equalRecords = [](const void* a, const void* b) {
                return *static_cast<const T*>(a) == *static_cast<const T*>(b);
            };
        }
        // The standard disables std::hash for types without one, and a disabled hash can't be
        // constructed. Equality and hash are looked for separately, so a class may have either
        // alone.
        if constexpr (std::is_default_constructible_v<std::hash<T>>) {
            facts.hashRecord = [](const void* record) { return std::hash<T>()(*static_cast<const T*>(record)); };
        }
    }
    return facts;
}

template <class T>
void ListType() {
    // Enumerations have no TypeInfo and are listed by their shape.
    if constexpr (std::is_enum_v<T>) {
        Types::Add(*shapeOf<T>);
    } else {
        Types::Add(TypeOf<T>());
    }
}

}  // namespace detail

// A class without a description has a name and can be made, but has neither members nor bases.
template <class T>
const TypeInfo& TypeOf() {
    // The static is initialized once, even when several threads ask at the same time. FactsOf must
    // not ask for TypeOf<T> again meanwhile, as re-entering the initialization is undefined.
    static const TypeInfo& type = Types::Keep(detail::FactsOf<T>());
    return type;
}

// The fold runs from left to right, so types are listed in the order they are written.
template <class... T>
void Types::Add() {
    (detail::ListType<T>(), ...);
}

}  // namespace engine
