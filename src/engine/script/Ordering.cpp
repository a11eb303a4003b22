#include "engine/script/Ordering.h"

#include <fmt/format.h>

namespace engine {
namespace {

// Wide enough for every int64.
std::optional<long double> NumberIn(const Value& value) {
    switch (value.Kind()) {
        case ValueKind::Bool: return value.As<bool>();
        case ValueKind::Int32: return value.As<int32_t>();
        case ValueKind::Int64: return value.As<int64_t>();
        case ValueKind::Float: return value.As<float>();
        case ValueKind::Double: return value.As<double>();
        default: return std::nullopt;
    }
}

}  // namespace

int CompareValues(const Value& a, const Value& b) {
    if (a.IsNone() || b.IsNone()) return b.IsNone() - a.IsNone();
    if (const auto first = NumberIn(a), second = NumberIn(b); first && second)
        return (first > second) - (first < second);
    if (a.If<std::string>() && b.If<std::string>()) return a.If<std::string>()->compare(*b.If<std::string>());
    if (IComparable* comparable = a.If<IComparable>()) return comparable->CompareTo(b);
    throw ValueError(fmt::format("{} and {} have no order", a.TypeName(), b.TypeName()));
}

}  // namespace engine
