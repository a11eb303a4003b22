#include "engine/script/machine/CallbackBridge.h"

#include "engine/core/Callee.h"
#include "engine/core/Log.h"
#include "engine/script/machine/ContainerView.h"
#include "engine/script/machine/Machine.h"

#include <fmt/format.h>

namespace engine::script {
namespace {

// Scripts get a native callback as a delegate of one of this object's methods: there is one for each signature.
struct NativeCallback final : Object {
    explicit NativeCallback(Callback callback) : callback(std::move(callback)) {}
    const Callback callback;
};

constexpr const char* nativeCallbackName = "Base::Native::Callback";

// Each `Handler(this.Method)` makes a new delegate, which must pass for the one before.
Callee::Identity IdentityOf(const asIScriptFunction& function) {
    if (!function.GetDelegateObject()) return {nullptr, &function};
    return {function.GetDelegateObject(), function.GetDelegateFunction()};
}

bool IsDeclaredByScript(const asITypeInfo* type) {
    return type && (type->GetModule() || (type->GetSubTypeCount() > 0 && IsDeclaredByScript(type->GetSubType())));
}

// Such as a List, which native functions only take and give by handle.
bool IsCopied(const asITypeInfo* type, int typeId, asDWORD flags) {
    return type && (type->GetFlags() & asOBJ_REF) && !(typeId & asTYPEID_OBJHANDLE) && !(flags & asTM_INOUTREF);
}

}  // namespace

// A script function in native hands.
class CallbackBridge::Held final : public Callee {
public:
    Held(CallbackBridge& bridge, asIScriptFunction& function, const Signature& signature)
        : Callee(IdentityOf(function)),
          _bridge(bridge),
          _function(&function),
          _signature(signature),
          _isAsked(signature.result.slot->kind != Slot::Kind::Nothing) {
        function.AddRef();
        bridge._machine.Track(this, [](void* held) { static_cast<Held*>(held)->LetGo(); });
    }
    ~Held() override {
        if (!_function) return;
        _bridge._machine.Untrack(this);
        LetGo();
    }

    // Null for a callback that is no script's.
    static Held* In(const Callback& callback) { return dynamic_cast<Held*>(Callee::Of(callback)); }

    asIScriptFunction* Function() const { return _function; }

    // Who waits for no answer isn't cut off by a script's mistake.
    Value Call(std::span<const Value> arguments) override {
        const bool isAsked = _isAsked;  // the call may end this object
        try {
            return CallOrThrow(arguments);
        } catch (...) {
            if (isAsked) throw;
            Guarded([] { throw; });
            return {};
        }
    }

    Value CallOrThrow(std::span<const Value> arguments) override {
        if (!_function) return {};
        if (_place && HasLostObject()) return EndSubscription(), Value();

        // The call may end this object. And its caller may take the result as a plain pointer.
        Machine& machine = _bridge._machine;
        Value result = machine.Call(*_function, _signature, nullptr, arguments);
        if (result.Kind() == ValueKind::Object) machine.KeepForThisFrame(result);
        return result;
    }

    bool HasLostObject() const override {
        const asITypeInfo* type = _function ? _function->GetDelegateObjectType() : nullptr;
        if (!type || !(type->GetFlags() & asOBJ_SCRIPT_OBJECT)) return false;
        return _bridge._machine.NativeHalf(*static_cast<asIScriptObject*>(_function->GetDelegateObject())).Expired();
    }

    void EnterFor(const void* event) {
        const std::lock_guard lock(_bridge._mutex);
        _place = _bridge._handlers.emplace(event, this);
    }

    std::optional<Subscription> subscription;

private:
    void EndSubscription() {
        std::optional<Subscription> ended;
        const std::lock_guard lock(_bridge._mutex);
        ended.swap(subscription);
    }

    void LetGo() {
        if (_place) {
            const std::lock_guard lock(_bridge._mutex);
            _bridge._handlers.erase(*_place);
        }
        asIScriptFunction* function = std::exchange(_function, nullptr);
        const auto ended = std::exchange(subscription, {});  // ending it may end this
        function->Release();
    }

    CallbackBridge& _bridge;
    asIScriptFunction* _function;  // null once the machine has ended
    const Signature& _signature;   // gone with the machine
    const bool _isAsked;           // for a result
    std::optional<decltype(_handlers)::iterator> _place;

    friend CallbackBridge;
};

std::string CallbackBridge::DeclarationOf(const asIScriptFunction& function, std::string_view name) const {
    asIScriptEngine& engine = _machine.Engine();
    bool possible = true;
    const auto declare = [&](int typeId, asDWORD flags) {
        const asITypeInfo* const type = engine.GetTypeInfoById(typeId);
        possible &= !IsDeclaredByScript(type) && !IsCopied(type, typeId, flags) && !(flags & asTM_OUTREF);
        const std::string_view spelled = engine.GetTypeDeclaration(typeId, true);
        const bool addConst = (flags & asTM_CONST) && !spelled.starts_with("const ");
        return fmt::format("{}{}{}", addConst ? "const " : "", spelled, flags & asTM_INREF ? "&in" : "");
    };

    asDWORD flags = 0;
    std::vector<std::string> parameters;
    for (asUINT i = 0; i < function.GetParamCount(); ++i) {
        int typeId = 0;
        function.GetParam(i, &typeId, &flags);
        parameters.push_back(declare(typeId, flags));
    }
    const int typeId = function.GetReturnTypeId(&flags);
    const std::string result = declare(typeId, flags);
    return possible ? fmt::format("{} {}({})", result, name, fmt::join(parameters, ", ")) : "";
}

void CallbackBridge::RegisterNativeCallers() {
    _machine.Values().AddNative({.name = nativeCallbackName, .id = &typeid(NativeCallback)});
    for (const Slot* slot : _machine.Values().FunctionSlots()) {
        const asIScriptFunction& function = *slot->type->GetFuncdefSignature();
        const std::string key = DeclarationOf(function, "");
        if (key.empty() || _nativeCallers.contains(key)) continue;

        const std::string declaration = DeclarationOf(function, fmt::format("Call{}", _nativeCallers.size()));
        _nativeCallers[key] =
            &_machine.BindMethod(nativeCallbackName, declaration, [](Object* self, std::span<Value> arguments) {
                for (Value& argument : arguments) {
                    if (argument.If<View>()) argument = Container(argument.If<Object>()).Copy();
                }
                return static_cast<NativeCallback*>(self)->callback(arguments);
            });
    }
}

Callback CallbackBridge::ToNative(asIScriptFunction& function, const Signature& signature) {
    if (_machine.Closing()) return {};
    const asITypeInfo* owner = function.GetDelegateObjectType();
    if (owner &&
        _machine.Values().SlotOf(owner->GetTypeId()).native == _machine.Values().FindNative(typeid(NativeCallback))) {
        return static_cast<NativeCallback*>(function.GetDelegateObject())->callback;
    }
    return Callee::Caller{std::make_shared<Held>(*this, function, signature)};
}

asIScriptFunction* CallbackBridge::ToScript(const Callback& callback, const Slot& slot) {
    const std::string key = DeclarationOf(*slot.type->GetFuncdefSignature(), "");
    if (const Held* held = Held::In(callback); held && held->Function()) {
        asIScriptFunction* function = held->Function();
        if (function->GetEngine() == &_machine.Engine() && function->IsCompatibleWithTypeId(slot.type->GetTypeId())) {
            function->AddRef();
            return function;
        }
    }
    const auto caller = _nativeCallers.find(key);
    if (caller == _nativeCallers.end()) throw ValueError(fmt::format("a native callback can't be a {}", slot.name));
    return _machine.Engine().CreateDelegate(caller->second,
                                            static_cast<Object*>(MakeRef<NativeCallback>(callback).Get()));
}

void CallbackBridge::Subscribe(void* event, const Shape& shape, const Callback& handler) {
    Held* held = Held::In(handler);
    if (!held) return shape.subscribe(event, handler).Keep();

    held->EnterFor(event);
    Subscription subscription = shape.subscribe(event, handler);
    const std::lock_guard lock(_mutex);
    held->subscription = std::move(subscription);
}

void CallbackBridge::Unsubscribe(const void* event, const Callback& handler) {
    Held* held = Held::In(handler);
    if (!held) return;

    std::optional<Subscription> ended;  // ends after the lock is given up, since that ends the handler
    const std::lock_guard lock(_mutex);
    const auto [first, end] = _handlers.equal_range(event);
    for (auto entry = end; entry != first && !ended;) {
        Held& added = *(--entry)->second;
        if (added.identity == held->identity) ended.swap(added.subscription);
    }
}

}  // namespace engine::script
