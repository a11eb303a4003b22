#pragma once

// Reads numbers and truth values from text, the same way in every culture. Any thread.
//
//   integers   white space, an optional sign, decimal digits, white space
//   floats     the same with an optional fraction and exponent; commas may group the integer part
//   bool       "true" or "false" in any letter case
//   text       itself, so that generic code needs no special case

#include <charconv>
#include <concepts>
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace game {

// A text that isn't what it was read as, or a pattern that isn't well formed.
class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

namespace detail {

// Each gives invalid_argument for a malformed text and result_out_of_range for a number that doesn't fit.
std::errc ReadMagnitude(std::string_view text, bool& negative, uint64_t& magnitude);
std::errc Read(std::string_view text, float& value);
std::errc Read(std::string_view text, double& value);
std::errc Read(std::string_view text, bool& value);

inline std::errc Read(std::string_view text, std::string& value) {
    value = text;
    return {};
}

template <std::integral T>
std::errc Read(std::string_view text, T& value) {
    const char* end = text.data() + text.size();
    const auto plain = std::from_chars(text.data(), end, value);
    if (plain.ec == std::errc() && plain.ptr == end) [[likely]] {
        return {};
    }

    bool negative = false;
    uint64_t magnitude = 0;
    if (const std::errc error = ReadMagnitude(text, negative, magnitude); error != std::errc()) return error;
    value = static_cast<T>(negative ? 0 - magnitude : magnitude);
    const auto widened = static_cast<uint64_t>(value);
    const bool fits = negative ? std::cmp_less_equal(value, 0) && 0 - widened == magnitude
                               : std::cmp_greater_equal(value, 0) && widened == magnitude;
    return fits ? std::errc() : std::errc::result_out_of_range;
}

[[noreturn]] void ThrowParseError(std::errc error, std::string_view text, std::string_view wanted);

}  // namespace detail

// Throws FormatError for a text that is no T (the empty one included), std::overflow_error for a number outside T.
template <class T>
T Parse(std::string_view text) {
    T value{};
    if (const std::errc error = detail::Read(text, value); error != std::errc()) [[unlikely]] {
        detail::ThrowParseError(error, text,
                                std::same_as<T, bool> ? "a truth value"
                                : std::integral<T>    ? "an integer"
                                                      : "a number");
    }
    return value;
}

// Nothing where Parse would throw.
template <class T>
std::optional<T> TryParse(std::string_view text) {
    T value{};
    if (detail::Read(text, value) != std::errc()) return std::nullopt;
    return value;
}

}  // namespace game
