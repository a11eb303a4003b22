#include "engine/core/NumberKinds.h"

namespace engine {
namespace {

template <class T>
Value As(const Value& value) {
    const auto converted = [&](auto number) { return CanHold<T>(number) ? Value(static_cast<T>(number)) : value; };
    switch (value.Kind()) {
        case ValueKind::Int32: return converted(*value.If<int32_t>());
        case ValueKind::Int64: return converted(*value.If<int64_t>());
        case ValueKind::Float: return converted(*value.If<float>());
        case ValueKind::Double: return converted(*value.If<double>());
        default: return value;
    }
}

}  // namespace

Value NumberAs(ValueKind kind, const Value& value) {
    switch (kind) {
        case ValueKind::Int32: return As<int32_t>(value);
        case ValueKind::Int64: return As<int64_t>(value);
        case ValueKind::Float: return As<float>(value);
        case ValueKind::Double: return As<double>(value);
        default: return value;
    }
}

}  // namespace engine
