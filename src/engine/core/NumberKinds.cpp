#include "engine/core/NumberKinds.h"

namespace engine {
namespace {

Value ByKind(ValueKind kind, const Value& value, auto convert) {
    switch (kind) {
        case ValueKind::Int32: return convert(int32_t());
        case ValueKind::Int64: return convert(int64_t());
        case ValueKind::Float: return convert(float());
        case ValueKind::Double: return convert(double());
        default: return value;
    }
}

}  // namespace

Value NumberFor(ValueKind kind, const Value& value) {
    return ByKind(kind, value, [&]<class T>(T) -> Value { return value.Number<T>(); });
}

Value NumberAs(ValueKind kind, const Value& value) {
    return ByKind(kind, value, [&]<class T>(T) -> Value {
        const auto converted = [&](auto number) { return CanHold<T>(number) ? Value(static_cast<T>(number)) : value; };
        switch (value.Kind()) {
            case ValueKind::Int32: return converted(*value.If<int32_t>());
            case ValueKind::Int64: return converted(*value.If<int64_t>());
            case ValueKind::Float: return converted(*value.If<float>());
            case ValueKind::Double: return converted(*value.If<double>());
            default: return value;
        }
    });
}

}  // namespace engine
