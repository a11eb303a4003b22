#include "foundation/text/NumberText.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace game {
namespace {

using Kind = Number::Kind;

bool IsInteger(const Number& number) {
    return number.kind == Kind::Signed || number.kind == Kind::Unsigned;
}

int UsualDigits(const Number& number) {
    return number.kind == Kind::Float ? 7 : number.kind == Kind::Double ? 15 : 20;
}

// A number as decimal digits: 0.digits times ten to the power of `point`.
class Decimal {
public:
    // Asking for more digits than the type usually shows gives all that it has.
    explicit Decimal(const Number& number, int wantedDigits = 0) {
        if (IsInteger(number)) {
            negative = number.kind == Kind::Signed && static_cast<int64_t>(number.integer) < 0;
            digits = fmt::to_string(negative ? 0 - number.integer : number.integer);
            point = Count();
        } else {
            const int usual = UsualDigits(number);
            ReadReal(number.real, wantedDigits > usual ? usual + 2 : usual);
        }
        Tidy();
    }

    int Count() const { return static_cast<int>(digits.size()); }
    char Digit(int index) const { return index >= 0 && index < Count() ? digits[index] : '0'; }
    std::string Sign() const { return negative ? "-" : ""; }

    void Shift(int places) {
        if (!digits.empty()) point += places;
    }

    void RoundToDigits(int count) {
        const bool up = Digit(count) >= '5';
        digits.resize(std::clamp(count, 0, Count()));
        if (up) Increment();
        Tidy();
    }

    void RoundToDecimals(int count) { RoundToDigits(point + count); }

    std::string digits;  // without zeros at the end; empty for zero
    int point = 0;
    bool negative = false;

private:
    void ReadReal(double value, int count) {
        negative = value < 0;
        const std::string text = fmt::format("{:.{}e}", std::abs(value), count - 1);  // d.ddde+xx
        digits = text.front() + text.substr(2, count - 1);
        point = Parse<int>(std::string_view(text).substr(count + 2)) + 1;
    }

    void Increment() {
        digits.erase(digits.find_last_not_of('9') + 1);
        if (digits.empty()) {
            digits.push_back('1');
            ++point;
        } else {
            ++digits.back();
        }
    }

    void Tidy() {
        digits.erase(digits.find_last_not_of('0') + 1);
        if (!digits.empty()) return;
        point = 0;
        negative = false;
    }
};

// `place` counts from the point to the left; 1 is the units.
void AppendIntegerDigit(std::string& text, const Decimal& decimal, int place, bool grouped) {
    text += decimal.Digit(decimal.point - place);
    if (grouped && place > 1 && place % 3 == 1) text += ',';
}

std::string Fixed(Decimal decimal, int decimals, bool grouped = false, int leastDigits = 1) {
    decimal.RoundToDecimals(decimals);
    std::string text = decimal.Sign();
    for (int place = std::max(decimal.point, leastDigits); place > 0; --place) {
        AppendIntegerDigit(text, decimal, place, grouped);
    }
    if (decimals > 0) text += '.';
    for (int i = 0; i < decimals; ++i) text += decimal.Digit(decimal.point + i);
    return text;
}

std::string Scientific(Decimal decimal, int decimals, char letter, int exponentDigits) {
    decimal.RoundToDigits(decimals + 1);
    const int exponent = decimal.digits.empty() ? 0 : decimal.point - 1;
    decimal.Shift(-exponent);
    return fmt::format("{}{}{:+0{}}", Fixed(decimal, decimals), letter, exponent, exponentDigits + 1);
}

std::string General(const Number& number, int count, char letter = 'E') {
    if (count == 0) count = UsualDigits(number);
    Decimal decimal(number, count);
    decimal.RoundToDigits(count);
    if (decimal.point > count || decimal.point < -3) return Scientific(decimal, decimal.Count() - 1, letter, 2);
    return Fixed(decimal, std::max(decimal.Count() - decimal.point, 0));
}

std::string RoundTrip(const Number& number) {
    const std::string text = General(number, 0);
    const bool exact =
        number.kind == Kind::Float ? TryParse<float>(text) == number.real : TryParse<double>(text) == number.real;
    return exact ? text : General(number, UsualDigits(number) + 2);
}

std::string Hexadecimal(const Number& number, int width, bool upperCase) {
    const uint64_t bits = number.integer & (UINT64_MAX >> (64 - 8 * number.bytes));
    return upperCase ? fmt::format("{:0{}X}", bits, width) : fmt::format("{:0{}x}", bits, width);
}

std::string Percent(Decimal decimal, int decimals) {
    decimal.Shift(2);
    return Fixed(decimal, decimals, true) + " %";
}

// One letter and up to two digits.
bool IsStandard(std::string_view pattern) {
    const char letter = static_cast<char>(pattern.front() | 0x20);
    return letter >= 'a' && letter <= 'z' && pattern.size() <= 3 &&
           pattern.find_first_not_of("0123456789", 1) == std::string_view::npos;
}

std::string Standard(const Number& number, std::string_view pattern) {
    const std::optional<int> count = TryParse<int>(pattern.substr(1));
    const bool upperCase = pattern.front() <= 'Z';
    const char exponentLetter = upperCase ? 'E' : 'e';
    const char letter = static_cast<char>(pattern.front() | 0x20);

    if (letter == 'd' && IsInteger(number)) return Fixed(Decimal(number), 0, false, std::max(count.value_or(1), 1));
    if (letter == 'x' && IsInteger(number)) return Hexadecimal(number, count.value_or(1), upperCase);
    if (letter == 'r' && !IsInteger(number)) return RoundTrip(number);
    if (letter == 'f' || letter == 'n') return Fixed(Decimal(number), count.value_or(2), letter == 'n');
    if (letter == 'p') return Percent(Decimal(number), count.value_or(2));
    if (letter == 'g') return General(number, count.value_or(0), exponentLetter);
    if (letter == 'e') return Scientific(Decimal(number, count.value_or(6) + 1), count.value_or(6), exponentLetter, 3);
    throw FormatError(fmt::format("'{}' is no pattern for this number", pattern));
}

// Takes the first symbol off a picture: one character, an escaped one or a quoted text.
std::string_view TakeSymbol(std::string_view& picture) {
    const char first = picture.front();
    size_t length = first == '\\' ? 2 : 1;
    if (first == '\'' || first == '"') length = std::min(picture.find(first, 1), picture.size()) + 1;
    const std::string_view symbol = picture.substr(0, length);
    picture.remove_prefix(symbol.size());
    return symbol;
}

std::string_view LiteralOf(std::string_view symbol) {
    const char first = symbol.front();
    if (first != '\\' && first != '\'' && first != '"') return symbol;
    symbol.remove_prefix(1);
    if (first != '\\' && symbol.ends_with(first)) symbol.remove_suffix(1);
    return symbol;
}

// One section of a picture such as "#,##0.0#".
class Picture {
public:
    explicit Picture(std::string_view text) : _text(text) {
        int commas = 0;  // since the last digit of the integer part
        bool behindPoint = false;
        while (!text.empty()) {
            const char symbol = TakeSymbol(text).front();
            if (symbol == '%') _shift += 2;
            if (symbol == '.') behindPoint = true;
            if (symbol == ',' && !behindPoint && _integerSlots > 0) ++commas;
            if (symbol != '0' && symbol != '#') continue;
            if (behindPoint) {
                ++_decimalSlots;
                if (symbol == '0') _leastDecimals = _decimalSlots;
            } else {
                ++_integerSlots;
                if (symbol == '0' || _leastDigits > 0) ++_leastDigits;
                _grouped |= std::exchange(commas, 0) > 0;
            }
        }
        _shift -= 3 * commas;
    }

    Decimal Rounded(Decimal decimal) const {
        decimal.Shift(_shift);
        decimal.RoundToDecimals(_decimalSlots);
        return decimal;
    }

    // Of a rounded number, without its sign.
    std::string Draw(const Decimal& decimal) const {
        const int decimals = std::max(decimal.Count() - decimal.point, _leastDecimals);
        int place = std::max(decimal.point, _leastDigits);
        int slot = _integerSlots;  // runs on below zero behind the point
        bool behindPoint = false;
        std::string text;
        // The first slot, or the point where there is none, takes all digits that have no slot of their own.
        const auto writeDownTo = [&](int last) {
            for (; place >= last; --place) AppendIntegerDigit(text, decimal, place, _grouped);
        };
        for (std::string_view rest = _text; !rest.empty();) {
            const std::string_view symbol = TakeSymbol(rest);
            if (symbol == "0" || symbol == "#") {
                if (slot > 0) writeDownTo(slot);
                if (slot <= 0 && -slot < decimals) text += decimal.Digit(decimal.point - slot);
                --slot;
            } else if (symbol == ".") {
                writeDownTo(1);
                if (!std::exchange(behindPoint, true) && decimals > 0) text += '.';
            } else if (symbol != ",") {
                text += LiteralOf(symbol);
            }
        }
        return text;
    }

private:
    std::string_view _text;
    int _integerSlots = 0;
    int _decimalSlots = 0;
    int _leastDigits = 0;
    int _leastDecimals = 0;
    int _shift = 0;
    bool _grouped = false;
};

// For positive numbers, negative ones and zero; empty where the pattern has none.
std::array<std::string_view, 3> Sections(std::string_view pattern) {
    std::array<std::string_view, 3> sections;
    for (std::string_view& section : sections) {
        const std::string_view rest = pattern;
        size_t length = 0;
        while (!pattern.empty() && TakeSymbol(pattern) != ";") length = rest.size() - pattern.size();
        section = rest.substr(0, length);
    }
    return sections;
}

std::string Pictured(const Decimal& exact, std::string_view pattern) {
    const auto [positive, negative, zero] = Sections(pattern);
    const bool ownSign = exact.negative && !negative.empty();
    const Picture picture(ownSign ? negative : positive);
    const Decimal decimal = picture.Rounded(exact);
    if (decimal.digits.empty()) return Picture(zero.empty() ? positive : zero).Draw(decimal);
    return (ownSign ? "" : decimal.Sign()) + picture.Draw(decimal);
}

}  // namespace

std::string FormatNumber(Number number, std::string_view pattern) {
    if (std::isnan(number.real)) return "NaN";
    if (std::isinf(number.real)) return number.real < 0 ? "-Infinity" : "Infinity";
    if (!pattern.empty()) return IsStandard(pattern) ? Standard(number, pattern) : Pictured(Decimal(number), pattern);
    if (number.kind == Kind::Signed) return fmt::to_string(static_cast<int64_t>(number.integer));
    if (number.kind == Kind::Unsigned) return fmt::to_string(number.integer);
    return General(number, 0);
}

std::string FormatFixed(double number, int decimals) {
    return std::isfinite(number) ? Fixed(Decimal(number), decimals) : FormatNumber(number);
}

}  // namespace game
