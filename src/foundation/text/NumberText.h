#pragma once

// Writes numbers as text, the same way in every culture. Any thread.

#include "foundation/text/Parse.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace game {

// A number of any built-in type. It remembers the type, which decides how many digits it shows.
struct Number {
    enum class Kind : uint8_t { Signed, Unsigned, Float, Double };

    template <std::integral T>
    Number(T value)
        : kind(std::signed_integral<T> ? Kind::Signed : Kind::Unsigned),
          bytes(sizeof(T)),
          integer(static_cast<uint64_t>(value)) {}
    Number(float value) : kind(Kind::Float), real(value) {}
    Number(double value) : kind(Kind::Double), real(value) {}

    Kind kind;
    uint8_t bytes = 0;
    uint64_t integer = 0;
    double real = 0;
};

// A float counts with 7 significant digits and a double with 15; those are then rounded with halves away from zero,
// so 2.675f under "0.00" is "2.68". What rounds to zero has no sign. The pattern is one of:
//
//   nothing, G   as short as possible: "0.5", "1E+07"      R    as many digits as it takes to read it back
//   D3           "007", integers only                      X2   "0A" (x2: "0a"), integers only
//   F2           "1234.50"                                 N2   "1,234.50"
//   E2           "1.23E+003"                               P1   "12.5 %"
//   a picture    0 a digit, # a digit unless it is a needless zero, . the point, a comma between digits groups
//                thousands, one before the point divides by 1000, % multiplies by 100; other characters, '…', "…"
//                and \x stand for themselves; ; begins the picture for negative numbers, then that for zero
//
// Throws FormatError for a letter that isn't listed or doesn't suit the number.
std::string FormatNumber(Number number, std::string_view pattern = {});

// As the pattern "F" does, but also with more than 99 decimals.
std::string FormatFixed(double number, int decimals);

}  // namespace game
