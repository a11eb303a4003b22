#include "engine/script/Ordering.h"

#include "engine/core/NumberKinds.h"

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

[[noreturn]] void ThrowHaveNoOrder(const Value& a, const Value& b) {
    throw ValueError(fmt::format("{} and {} have no order", a.TypeName(), b.TypeName()));
}

}  // namespace

bool AreEqual(const Value& a, const Value& b) {
    const auto [lower, higher] = std::minmax({a.Kind(), b.Kind()});
    if (lower == higher || !IsNumber(lower) || !IsNumber(higher)) return a == b;
    if (higher <= ValueKind::Int64) return a.Number<int64_t>() == b.Number<int64_t>();
    const long double first = *NumberIn(a), second = *NumberIn(b);
    return lower == ValueKind::Float ? static_cast<float>(first) == static_cast<float>(second) : first == second;
}

int CompareValues(const Value& a, const Value& b) {
    if (a.IsNone() || b.IsNone()) return b.IsNone() - a.IsNone();
    if (const auto first = NumberIn(a), second = NumberIn(b); first && second)
        return (first > second) - (first < second);
    if (a.If<std::string>() && b.If<std::string>()) return a.If<std::string>()->compare(*b.If<std::string>());
    if (IComparable* comparable = a.If<IComparable>()) return comparable->CompareTo(b);
    ThrowHaveNoOrder(a, b);
}

int CompareOperands(const Value& a, const Value& b) {
    if (std::min(a.Kind(), b.Kind()) <= ValueKind::Bool) ThrowHaveNoOrder(a, b);
    return AreEqual(a, b) ? 0 : CompareValues(a, b);
}

}  // namespace engine
