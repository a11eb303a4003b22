#include "foundation/text/Parse.h"

#include <fmt/format.h>

#include <algorithm>

namespace game::detail {
namespace {

constexpr std::errc malformed = std::errc::invalid_argument;

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

// Only ASCII white space may surround a number.
std::string_view WithoutBlanks(std::string_view text) {
    const auto isBlank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}

// Returns whether the sign was a minus.
bool TakeSign(std::string_view& text) {
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    return negative;
}

// Tells underflow from overflow, which from_chars reports alike. The number is well formed and not zero.
bool IsTiny(std::string_view number) {
    const std::string_view mantissa = number.substr(0, number.find_first_of("eE"));
    const auto point = std::ssize(mantissa.substr(0, mantissa.find('.')));
    const auto scale = point - static_cast<ptrdiff_t>(mantissa.find_first_not_of("0."));
    if (mantissa.size() == number.size()) return scale < 0;

    const std::string_view exponent = number.substr(mantissa.size() + 1);
    const std::optional<int32_t> power = TryParse<int32_t>(exponent);
    return power ? scale + *power < 0 : exponent.starts_with('-');
}

template <class T>
std::errc ReadUnsigned(std::string_view text, T& value) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    if (stop != end) return malformed;
    if (error != std::errc::result_out_of_range || !IsTiny(text)) return error;
    value = 0;
    return {};
}

std::string WithoutGroupSeparators(std::string_view number) {
    const size_t integerEnd = std::min(number.find_first_of(".eE"), number.size());
    std::string plain(number.substr(0, integerEnd));
    std::erase(plain, ',');
    return plain.append(number.substr(integerEnd));
}

template <class T>
std::errc ReadFloat(std::string_view text, T& value) {
    text = WithoutBlanks(text);
    const bool negative = TakeSign(text);
    // Keeps out what from_chars would take besides: a second sign, "inf" and "nan".
    if (text.empty() || !(IsDigit(text.front()) || text.front() == '.')) return malformed;

    std::errc error = ReadUnsigned(text, value);
    if (error == malformed) error = ReadUnsigned(WithoutGroupSeparators(text), value);
    if (negative) value = -value;
    return error;
}

}  // namespace

std::errc ReadMagnitude(std::string_view text, bool& negative, uint64_t& magnitude) {
    text = WithoutBlanks(text);
    negative = TakeSign(text);
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, magnitude);
    return stop == end ? error : malformed;
}

std::errc Read(std::string_view text, float& value) {
    return ReadFloat(text, value);
}

std::errc Read(std::string_view text, double& value) {
    return ReadFloat(text, value);
}

std::errc Read(std::string_view text, bool& value) {
    text = WithoutBlanks(text);
    const auto is = [text](std::string_view word) {
        return std::ranges::equal(text, word, {}, [](char c) { return c | 0x20; });
    };
    value = is("true");
    return value || is("false") ? std::errc() : malformed;
}

void ThrowParseError(std::errc error, std::string_view text, std::string_view wanted) {
    if (error == malformed) throw FormatError(fmt::format("'{}' is not {}", text, wanted));
    throw std::overflow_error(fmt::format("'{}' is outside the range of its type", text));
}

}  // namespace game::detail
