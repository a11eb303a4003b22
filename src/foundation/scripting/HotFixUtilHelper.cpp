#include "foundation/scripting/HotFixUtilHelper.h"

#include "engine/core/Log.h"
#include "engine/core/types/TypeInfo.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixFacade.h"

#include <map>

namespace game {
namespace {

template <class T>
using ByName = std::map<std::string, T, std::less<>>;

// By class, then by member.
ByName<ByName<engine::Method>> methods;
ByName<ByName<engine::StaticField>> fields;

// Returns a copy, since the script that it leads to may have the cache emptied.
template <class Member, class Find>
Member Resolve(ByName<ByName<Member>>& cache, std::string_view className, std::string_view name, Find find) {
    if (const auto members = cache.find(className); members != cache.end()) {
        if (const auto known = members->second.find(name); known != members->second.end()) return known->second;
    }
    const engine::ScriptClass* type = HotFixFacade::Instance().appdomain.FindClass(className);
    if (!type) throw std::out_of_range("there is no script class " + std::string(className));
    return cache[std::string(className)][std::string(name)] = find(*type);
}

engine::StaticField RequireField(std::string_view className, std::string_view name) {
    const engine::StaticField field =
        Resolve(fields, className, name, [name](const engine::ScriptClass& type) { return type.FindField(name); });
    if (!field) throw engine::ScriptError(std::string(className) + " has no static field " + std::string(name));
    return field;
}

}  // namespace

void HotFixUtilHelper::Init() {
    methods.clear();
    fields.clear();
}

Value HotFixUtilHelper::InvokeMethod(std::string_view className, std::string_view methodName,
                                     std::span<const Value> param) {
    const auto find = [&](const engine::ScriptClass& type) {
        return type.FindStatic(methodName, static_cast<int>(param.size()));
    };
    return Resolve(methods, className, methodName, find).Call(nullptr, param);
}

bool HotFixUtilHelper::Tell(ScriptCall call, std::initializer_list<Value> param) {
    return engine::Guarded([&] { Ask(call, param); });
}

Value HotFixUtilHelper::Read(std::string_view className, std::string_view fieldName) {
    return RequireField(className, fieldName).Get();
}

void HotFixUtilHelper::SetField(std::string_view className, std::string_view fieldName, const Value& value) {
    RequireField(className, fieldName).Set(value);
}

const engine::TypeInfo* HotFixUtilHelper::GetClassType(std::string_view className) {
    OutputLogger::Log("hotFixAssembly is null");
    return engine::Types::Find(className);
}

}  // namespace game
