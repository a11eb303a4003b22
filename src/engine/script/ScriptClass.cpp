#include "engine/script/ScriptClass.h"

#include "engine/script/Adaptor.h"
#include "engine/script/machine/Machine.h"

#include <fmt/format.h>

namespace engine {
namespace {

auto Takes(int parameters) {
    return [parameters](const script::Function& function) {
        return std::ssize(function.signature.parameters) == parameters;
    };
}

bool IsCalled(const script::Parameter& parameter, std::string_view name) {
    return parameter.slot->name == script::WithPoints(name);
}

}  // namespace

int Method::ParameterCount() const {
    return _function ? static_cast<int>(_function->signature.parameters.size()) : 0;
}

const Shape& Method::ParameterShape(int index) const {
    if (!_function) throw std::out_of_range("an empty method has no parameters");
    return _function->signature.parameters.at(index).slot->shape;
}

Value Method::Call(Object* self, std::span<const Value> arguments) const {
    if (!_function) return {};
    const auto& [machine, code, signature, owner] = *_function;
    if (!owner) return machine.Call(*code, signature, nullptr, arguments);

    script::asIScriptObject* object = script::Machine::ScriptHalf(self);
    if (!object || !object->GetObjectType()->DerivesFrom(owner)) {
        throw ValueError(fmt::format("{} needs an instance of {}", code->GetName(), owner->GetName()));
    }
    return machine.Call(*code, signature, object, arguments);
}

Value StaticField::Get() const {
    if (_variable) return _variable->marshal.ReadSettled(_variable->slot, _variable->Address());
    if (!_get) throw ScriptError("there is no such script variable to read");
    return _get.Call(nullptr);
}

void StaticField::Set(const Value& value) const {
    if (_variable && !_variable->isConst) return _variable->marshal.Write(_variable->slot, _variable->Address(), value);
    if (!_set) throw ScriptError("there is no such script variable to write");
    _set.Call(nullptr, {value});
}

bool ScriptClass::IsA(std::string_view fullName) const {
    return _name == script::WithPoints(fullName) || (_base && _base->IsA(fullName));
}

template <class Fits>
Method ScriptClass::FindIn(Functions ScriptClass::*functions, std::string_view name, Fits fits) const {
    if (const auto named = (this->*functions).find(name); named != (this->*functions).end()) {
        for (const script::Function* function : named->second) {
            if (fits(*function)) return Method(function);
        }
    }
    return _base ? _base->FindIn(functions, name, fits) : Method();
}

Method ScriptClass::FindStatic(std::string_view name, int parameters) const {
    return FindIn(&ScriptClass::_statics, name, Takes(parameters));
}

Method ScriptClass::Find(std::string_view name, int parameters) const {
    return FindIn(&ScriptClass::_methods, name, Takes(parameters));
}

Method ScriptClass::Find(std::string_view name, std::span<const std::string_view> parameterTypes,
                         std::string_view result) const {
    return FindIn(&ScriptClass::_methods, name, [&](const script::Function& function) {
        return IsCalled(function.signature.result, result) &&
               std::ranges::equal(function.signature.parameters, parameterTypes, IsCalled);
    });
}

Method ScriptClass::FindOwn(std::string_view name) const {
    const auto named = _methods.find(name);
    return named == _methods.end() ? Method() : Method(named->second.front());
}

StaticField ScriptClass::FindField(std::string_view name) const {
    StaticField field;
    for (const ScriptClass* type = this; type && !field._variable; type = type->_base) {
        const auto named = type->_variables.find(name);
        if (named != type->_variables.end()) field._variable = named->second;
    }
    if (field._variable) return field;

    field._get = FindStatic(fmt::format("get_{}", name), 0);
    field._set = FindStatic(fmt::format("set_{}", name), 1);
    return field;
}

}  // namespace engine
