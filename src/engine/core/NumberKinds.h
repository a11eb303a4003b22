#pragma once

#include "engine/core/Value.h"

#include <cmath>
#include <limits>

namespace engine {

// Whether a T can be that number: a whole T exactly, any other as near as it comes.
template <class T, class From>
bool CanHold(From number) {
    constexpr bool wholeTarget = std::integral<T>, wholeSource = std::integral<From>;
    if constexpr (wholeTarget && wholeSource) {
        return std::in_range<T>(number);
    } else if constexpr (wholeTarget) {
        const auto limit = std::ldexp(From(1), std::numeric_limits<T>::digits);
        return number >= -limit && number < limit && number == std::trunc(number);
    } else {
        return wholeSource || !std::isfinite(number) || std::abs(number) <= std::numeric_limits<T>::max();
    }
}

constexpr bool IsNumber(ValueKind kind) {
    return kind >= ValueKind::Int32 && kind <= ValueKind::Double;
}

// The number as one of that kind. What the kind can't hold stays as it is, and so does all where either is no number.
Value NumberAs(ValueKind kind, const Value& value);

}  // namespace engine
