#include "engine/script/Adaptor.h"

#include "engine/script/machine/Inside.h"
#include "engine/script/machine/Properties.h"

#include <fmt/format.h>

namespace engine {

thread_local const ScriptLink::Mark* ScriptLink::Mark::_innermost = nullptr;

ScriptLink::Mark::Mark(const ScriptLink& link, std::string_view name, size_t parameters, bool baseCall)
    : _link(link), _name(name), _parameters(parameters), _baseCall(baseCall), _outer(std::exchange(_innermost, this)) {}

ScriptLink::Mark::~Mark() {
    _innermost = _outer;
}

ScriptLink::~ScriptLink() {
    if (_ending) _ending->Release();
    for (const LastingMark* mark = _lastingMarks; mark;) delete std::exchange(mark, mark->next);
}

std::string ScriptLink::ScriptText() const {
    if (!Class()) return {};
    return Override(Marked(Marking::WhileRunning, "ToString"), [this] { return _class->Name(); });
}

Value ScriptLink::ForJson() const {
    const Object& self = const_cast<ScriptLink*>(this)->NativeHalf();
    const TypeInfo& base = TypeOf(self);
    if (base.HasMethod("opAssign", 1)) {  // it hides behind its methods what it holds
        throw ValueError(fmt::format("JSON can't hold this {}: make a Map or a List of it", base.Name()));
    }
    const auto members = MakeRef<Map>();
    for (const script::Property& property : script::PropertiesOf(self)) {
        const bool isFunction = property.slot.kind == script::Slot::Kind::Function;
        if (property.isPublic && !isFunction) members->Set(property.name, property.Get());
    }
    return members;
}

void ScriptLink::HoldScript() const {
    if (const auto* script = _script.load()) script->AddRef();
}

// AngelScript isn't built with the thread sanitizer, which therefore misses that its count orders this call before
// another thread's last release.
__attribute__((no_sanitize("thread"))) static void ReleaseScript(const AngelScript::asIScriptObject& script) {
    script.Release();
}

// The script object has a count on the native half, so the first release can't be the last while there is one.
void ScriptLink::ReleaseBoth(const Object& native) const {
    const auto* script = _script.load();
    native.Object::Release();
    if (script) ReleaseScript(*script);
}

bool ScriptLink::TryHoldBoth(const Object& native) const {
    if (!_ending) return native.Object::TryAddRef();
    const auto* script = static_cast<const AngelScript::asCScriptObject*>(_script.load());
    AngelScript::asAcquireSharedLock();  // the collector takes all objects of a cycle at once
    _ending->Lock();
    const bool alive = !_ending->Get() && script && script->TryAddRef();
    if (alive) native.Object::AddRef();
    _ending->Unlock();
    AngelScript::asReleaseSharedLock();
    return alive;
}

bool ScriptLink::IsMarked(const MemberName& member, size_t parameters) const {
    for (const Mark* mark = Mark::_innermost; mark; mark = mark->_outer) {
        if (mark->_parameters != parameters || mark->_name != member.name) continue;
        if (&mark->_link == this && (mark->_baseCall || member.marking != Marking::None)) return true;
        if (member.marking == Marking::ClassWide && !mark->_baseCall && typeid(mark->_link) == typeid(*this))
            return true;
    }
    for (const LastingMark* mark = _lastingMarks; mark; mark = mark->next) {
        if (mark->parameters == parameters && mark->name == member.name) return true;
    }
    return false;
}

// The override of a set_x has two more parameters than it was written with: see Shorthand.
static constexpr int spareParameters = 2;
static bool IsWriter(const MemberName& member) {
    return member.name.starts_with("set_");
}

Method ScriptLink::Resolve(const MemberName& member, size_t parameters) const {
    if (!Class() || IsMarked(member, parameters)) return {};

    const int count = static_cast<int>(parameters);
    Method method = member.own              ? _class->FindOwn(member.name)
                    : member.result.empty() ? _class->Find(member.name, count)
                                            : _class->Find(member.name, member.parameterTypes, member.result);
    if (!method && !member.own && IsWriter(member)) method = _class->Find(member.name, count + spareParameters);
    if (!method && !member.orElse.empty()) method = _class->Find(member.orElse, count);
    return method && !method._function->machine.Closing() ? method : Method();
}

Value ScriptLink::Invoke(Method method, const MemberName& member, std::span<const Value> arguments) const {
    const Mark mark(*this, member.name, arguments.size(), false);
    std::vector<Value> padded;
    std::span<const Value> given = arguments;
    if (IsWriter(member) && method.ParameterCount() == std::ssize(arguments) + spareParameters) {
        padded.assign(arguments.begin(), arguments.end());
        padded.resize(arguments.size() + spareParameters, 0);
        given = padded;
    }
    const script::Function& function = *method._function;
    const auto call = [&] { return function.machine.Call(*function.code, function.signature, _script, given); };
    if (member.marking != Marking::Lasting) return call();

    const Ref<Object> self(&const_cast<ScriptLink*>(this)->NativeHalf());  // the override may drop the last holder
    try {
        return call();
    } catch (...) {
        if (script::Machine::TooDeep()) throw;  // that is the fault of those around it
        auto* lasting = new LastingMark{member.name, arguments.size(), _lastingMarks};
        while (!_lastingMarks.compare_exchange_weak(lasting->next, lasting)) {
        }
        throw;
    }
}

void ScriptLink::KeepForThisFrame(Method method, const Value& result) {
    method._function->machine.KeepForThisFrame(result);
}

}  // namespace engine
