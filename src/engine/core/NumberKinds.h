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

// The number as one of that kind. What the kind can't hold, and anything but a number, makes the first throw ValueError
// and stays as it is in the second. A kind that is no number's asks for nothing.
Value NumberFor(ValueKind kind, const Value& value);
Value NumberAs(ValueKind kind, const Value& value);

}  // namespace engine
