/*
 * Fits loosely typed values to the kinds that state machine parameters hold. ConvertTo brings a
 * value to a parameter type, mostly by way of a double, and ZeroOf uses it to give a new number
 * parameter its start value. CheckValue then accepts only the exact kind, so a number of another
 * kind has to be converted before it is checked.
 */
#include "map/framework/fsm/Param.h"

#include "engine/core/types/Shape.h"
#include "foundation/geometry/RoundChecked.h"
#include "foundation/text/Parse.h"

#include <fmt/format.h>

namespace game::ZIV::Framework::FSM {
namespace {

using engine::ValueKind;

// A flag counts as 1 or 0 and none as 0. An int64 beyond 2^53 may lose its lowest digits in the
// double.
double NumberIn(const Value& value) {
    if (value.IsNone()) return 0;
    if (const auto* flag = value.If<bool>()) return *flag;
    if (const auto* number = value.If<int32_t>()) return *number;
    if (const auto* number = value.If<int64_t>()) return static_cast<double>(*number);
    if (const auto* number = value.If<float>()) return *number;
    if (const auto* text = value.If<std::string>()) return Parse<double>(*text);
    return value.As<double>();
}

Value ZeroOf(ParamType type) {
    // The zero is converted so that a Double parameter starts with a double, not an int, and
    // passes CheckValue.
    if (type == ParamType::Int || type == ParamType::Float || type == ParamType::Double) return ConvertTo(type, 0);
    if (type == ParamType::Func) throw std::invalid_argument("ParamValue type invalidated");
    throw std::invalid_argument(fmt::format("ParamValue new type:{}", engine::EnumName(type)));
}

}  // namespace

Value ConvertTo(ParamType type, const Value& value) {
    const auto* text = value.If<std::string>();
    switch (type) {
        // Text is parsed straight to an int; only other values are rounded, so 2.5 gives 2 and 3.5
        // gives 4.
        case ParamType::Int: return text ? Parse<int>(*text) : RoundChecked(NumberIn(value));
        case ParamType::Float: return static_cast<float>(NumberIn(value));
        case ParamType::Double: return NumberIn(value);
        // Text is parsed as a flag, not as a number. Of the rest, whatever differs from zero is
        // true, even 0.5.
        case ParamType::Boolean: return text ? Parse<bool>(*text) : NumberIn(value) != 0;
        default: return value;
    }
}

Param::Param(std::string name, ParamType type, engine::Value value)
    : Name(std::move(name)), Type(type), Value(std::move(value)) {}

// None fails for the four plain types, so a ParamValue made from a name alone doesn't pass until
// it is given a value.
bool Param::CheckValue(const engine::Value& candidate) const {
    switch (Type) {
        case ParamType::Int: return candidate.Kind() == ValueKind::Int32;
        case ParamType::Float: return candidate.Kind() == ValueKind::Float;
        case ParamType::Double: return candidate.Kind() == ValueKind::Double;
        case ParamType::Boolean: return candidate.Kind() == ValueKind::Bool;
        default: return Type == ParamType::Func;
    }
}

std::string Param::ToString() const {
    return fmt::format("name:{},type:{},value:{}", Name, engine::EnumName(Type), Value.IsNone() ? "" : Value.ToText());
}

ParamValue::ParamValue(std::string name) : Param(std::move(name), ParamType::Int, {}) {}

ParamValue::ParamValue(std::string name, ParamType type) : Param(std::move(name), type, ZeroOf(type)) {}

// The predicate is stored as an engine callback, the form in which a Condition looks it up and
// calls it.
ParamFunc::ParamFunc(std::string name, FuncParamHandler predicate)
    : Param(std::move(name), ParamType::Func, engine::ToValue(predicate)) {}

Ref<ParamFunc> ParamFunc::Make(std::string name, FuncParamHandler predicate) {
    return MakeRef<ParamFunc>(std::move(name), std::move(predicate));
}

}  // namespace game::ZIV::Framework::FSM
