#include "engine/device/AndroidTable.h"

#include <fmt/format.h>

namespace engine {
namespace {

std::string FullName(std::string_view className, std::string_view member) {
    return fmt::format("{}.{}", className, member);
}

}  // namespace

void AndroidTable::Answer(std::string_view className, std::string_view method, Value result) {
    Handle(className, method, [result = std::move(result)](std::span<const Value>) { return result; });
}

void AndroidTable::Handle(std::string_view className, std::string_view method, Callback handler) {
    _methods[FullName(className, method)] = std::move(handler);
}

void AndroidTable::SetField(std::string_view className, std::string_view field, Value value) {
    _fields[FullName(className, field)] = std::move(value);
}

std::vector<AndroidTable::Record> AndroidTable::CallsOf(std::string_view method) const {
    std::vector<Record> calls;
    for (const Record& call : _calls) {
        if (call.method == method) calls.push_back(call);
    }
    return calls;
}

Ref<AndroidObject> AndroidTable::Class(std::string_view name) {
    return MakeRef<AndroidObject>(std::string(name));
}

Ref<AndroidObject> AndroidTable::New(std::string_view className, std::span<const Value> arguments) {
    if (const Callback handler = Note(className, constructor, arguments)) handler(arguments);
    return Class(className);
}

Value AndroidTable::Call(AndroidObject& object, std::string_view method, std::span<const Value> arguments) {
    const Callback handler = Note(object.ClassName(), method, arguments);
    if (!handler) throw AndroidError("there is no method " + FullName(object.ClassName(), method));
    return handler(arguments);
}

Value AndroidTable::Get(AndroidObject& object, std::string_view field) {
    const std::string name = FullName(object.ClassName(), field);
    const auto found = _fields.find(name);
    if (found == _fields.end()) throw AndroidError("there is no field " + name);
    return found->second;
}

// Records the call and gives a copy of its handler, which may then replace itself.
Callback AndroidTable::Note(std::string_view className, std::string_view method, std::span<const Value> arguments) {
    constexpr size_t kept = 1000;
    if (_calls.size() == 2 * kept) _calls.erase(_calls.begin(), _calls.begin() + kept);
    _calls.push_back({std::string(className), std::string(method), {arguments.begin(), arguments.end()}});
    const auto found = _methods.find(FullName(className, method));
    return found == _methods.end() ? Callback() : found->second;
}

}  // namespace engine
