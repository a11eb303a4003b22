#pragma once

// Fills placeholders at run time: Format("{0} has {1,6:N0}", name, gold). Patterns come from files, so a bad one is
// an error and never more than that. Any thread.
//
// A placeholder is {index[,width][:pattern]}. A positive width pads on the left and a negative one on the right,
// counting UTF-16 units. The pattern is that of FormatNumber or DateTime::ToText; other arguments ignore it.
// Doubled braces stand for single ones.

#include "foundation/text/DateTime.h"
#include "foundation/text/NumberText.h"

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace game {

// One argument of Format. It only looks at a text, which must outlive it.
class FormatArgument {
public:
    FormatArgument(std::string_view text) : _value(text) {}
    FormatArgument(const std::string& text) : _value(std::string_view(text)) {}
    FormatArgument(const char* text) : _value(std::string_view(text)) {}
    FormatArgument(std::same_as<bool> auto value) : FormatArgument(value ? "True" : "False") {}
    FormatArgument(char) = delete;  // would show as its code
    FormatArgument(DateTime time) : _value(time) {}
    template <class T>
        requires(std::is_arithmetic_v<T> && !std::same_as<T, bool>)
    FormatArgument(T number) : _value(Number(number)) {}

    std::string ToText(std::string_view pattern = {}) const;

private:
    std::variant<std::string_view, Number, DateTime> _value;
};

// All throw FormatError for a malformed placeholder, a single brace or an index beyond the arguments.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);
std::string FormatList(std::string_view format, std::span<const std::string> arguments);

template <class... Arguments>
std::string Format(std::string_view format, const Arguments&... arguments) {
    return FormatList(format, std::array<FormatArgument, sizeof...(Arguments)>{FormatArgument(arguments)...});
}

}  // namespace game
