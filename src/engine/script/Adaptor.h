#pragma once

#include "engine/core/json/JsonSource.h"
#include "engine/core/types/Shape.h"
#include "engine/script/ScriptClass.h"

namespace AngelScript {
class asILockableSharedBool;
class asIScriptObject;
}  // namespace AngelScript

namespace engine {

namespace script {
class Machine;
}

// When a member that native code calls gets its fallback, though the script overrides it.
enum class Marking {
    None,          // never
    WhileRunning,  // while the override runs on this object
    Lasting,       // the same, and for the rest of the object's life once the override has thrown
    ClassWide,     // while an override of it runs on any object with the same adaptor class
};

// The name under which a script class overrides a member. It is looked for with the member's number of parameters, in
// the class and then in its script bases.
struct MemberName {
    MemberName(const char* name) : name(name) {}
    MemberName(const char* name, const char* orElse) : name(name), orElse(orElse) {}

    // By the name alone, and only in the class itself.
    static MemberName Own(const char* name) {
        MemberName member(name);
        member.own = true;
        return member;
    }

    // One of several with the same name, told by its types as ScriptClass::Find takes them.
    static MemberName Typed(const char* name, std::span<const std::string_view> parameterTypes, const char* result) {
        MemberName member(name);
        member.parameterTypes = parameterTypes;
        member.result = result;
        return member;
    }

    std::string_view name, orElse;
    std::span<const std::string_view> parameterTypes;
    std::string_view result;
    bool own = false;
    std::optional<Marking> marking;  // without one: Lasting for Override, None for Implement
};

inline MemberName Marked(Marking marking, MemberName member) {
    member.marking = marking;
    return member;
}

// What ties the native half of a script object to its script half. The two share one life: every native holder counts
// as a holder of the script object, and the native half goes when that does.
class ScriptLink : public JsonSource {
public:
    ScriptLink(const ScriptLink&) = delete;

    // Null inside the native constructor and destructor, and once the domain has ended.
    const ScriptClass* Class() const { return _script ? _class : nullptr; }

    // What the script's ToString() gives, else the name of its class.
    virtual std::string ScriptText() const;

    Value ForJson() const override;  // its public variables, as a Map

protected:
    ScriptLink() = default;
    virtual ~ScriptLink();

    // For a virtual function with a native body: calls the script's override, or `native` when there is none or the
    // member is marked. A script's call of `Base::…` always means `native`. What the script does to a record or
    // container among the arguments reaches it, unless that is const.
    template <class Native, class... Arguments>
    auto Override(MemberName member, Native native, Arguments&&... arguments) const -> decltype(native()) {
        if (!member.marking) member.marking = Marking::Lasting;
        const Method method = Resolve(member, sizeof...(Arguments));
        if (!method) return native();
        return Run<decltype(native())>(method, member, static_cast<Arguments&&>(arguments)...);
    }

    // For one without: the fallback is zero, false, empty or null.
    template <class Result = void, class... Arguments>
    Result Implement(MemberName member, Arguments&&... arguments) const {
        if (!member.marking) member.marking = Marking::None;
        return Override(
            member, [] { return Result(); }, static_cast<Arguments&&>(arguments)...);
    }

private:
    template <class T>
    friend class Adaptor;
    friend class script::Machine;

    // Says, while it lives, that a member of one object is running on this thread.
    class Mark {
    public:
        Mark(const ScriptLink& link, std::string_view name, size_t parameters, bool baseCall);
        ~Mark();

    private:
        friend class ScriptLink;
        static thread_local const Mark* _innermost;

        const ScriptLink& _link;
        std::string_view _name;
        size_t _parameters;
        bool _baseCall;
        const Mark* _outer;
    };

    // A member whose mark an exception has left set.
    struct LastingMark {
        std::string_view name;
        size_t parameters;
        const LastingMark* next;
    };

    virtual Object& NativeHalf() = 0;
    virtual int32_t NativeHolders() const = 0;

    void HoldScript() const;
    void ReleaseBoth(const Object& native) const;
    bool TryHoldBoth(const Object& native) const;

    bool IsMarked(const MemberName& member, size_t parameters) const;
    Method Resolve(const MemberName& member, size_t parameters) const;
    Value Invoke(Method method, const MemberName& member, std::span<const Value> arguments) const;
    static void KeepForThisFrame(Method method, const Value& result);

    template <class Result, class... Arguments>
    Result Run(Method method, const MemberName& member, Arguments&&... arguments) const {
        static_assert(!std::is_reference_v<Result>, "keep the script's answer in a member, and return that");
        using Values = std::array<Value, sizeof...(Arguments)>;
        const Value result = Invoke(method, member, Values{detail::Lend<Arguments>(arguments).Lent()...});
        if constexpr (std::is_pointer_v<Result>) KeepForThisFrame(method, result);
        if constexpr (!std::is_void_v<Result>) return FromValue<Result>(result);
    }

    std::atomic<AngelScript::asIScriptObject*> _script = nullptr;
    AngelScript::asILockableSharedBool* _ending = nullptr;  // set when the script object's last holder lets go
    const ScriptClass* _class = nullptr;
    mutable std::atomic<const LastingMark*> _lastingMarks = nullptr;  // only ever grows
};

// The base of the class that stands for a script object among the native Ts. It forwards each virtual function that
// scripts may override, and is given to Domain::AddBase. Where there is none, Adaptor<T> itself does. The overrides
// are not public.
//
//   class ProxyAdaptor : public Adaptor<Proxy> {
//       void SetData(const Value& data) override { Override("SetData", [&] { Proxy::SetData(data); }, data); }
//   };
//   class ComparerAdaptor : public Adaptor<IComparer> {
//       int Compare(const Value& a, const Value& b) override { return Implement<int>("Compare", a, b); }
//   };
template <class T>
class Adaptor : public T, public ScriptLink {
    static_assert(std::derived_from<T, Object>, "scripts hold and derive from Objects only");

public:
    using T::T;

    void AddRef() const override {
        Object::AddRef();
        HoldScript();
    }
    void Release() const override { ReleaseBoth(*this); }
    bool TryAddRef() const override { return TryHoldBoth(*this); }

private:
    Object& NativeHalf() override { return *this; }
    int32_t NativeHolders() const override { return this->Holders() - 1; }  // one count is the script object's
};

}  // namespace engine
