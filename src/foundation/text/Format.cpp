#include "foundation/text/Format.h"

#include "engine/text/Text.h"

#include <fmt/format.h>

#include <vector>

namespace game {
namespace {

// Bounds what one placeholder can make us allocate.
constexpr size_t numberLimit = 1'000'000;

class Formatter {
public:
    Formatter(std::string_view format, std::span<const FormatArgument> arguments)
        : _format(format), _rest(format), _arguments(arguments) {}

    std::string Run() {
        while (true) {
            _text += TakeUntilBrace();
            if (_rest.empty()) return std::move(_text);
            if (Take("{{")) {
                _text += '{';
            } else if (Take("}}")) {
                _text += '}';
            } else {
                AppendPlaceholder();
            }
        }
    }

private:
    void AppendPlaceholder() {
        if (!Take("{")) Fail("a single closing brace");
        const size_t index = TakeNumber();
        if (index >= _arguments.size()) Fail("an index beyond the arguments");

        bool padRight = false;
        size_t width = 0;
        if (Take(",")) {
            SkipBlanks();
            padRight = Take("-");
            width = TakeNumber();
        }
        const std::string_view pattern = Take(":") ? TakeUntilBrace() : "";
        if (!Take("}")) Fail("a placeholder that isn't closed");
        AppendPadded(_arguments[index].ToText(pattern), width, padRight);
    }

    void AppendPadded(std::string_view text, size_t width, bool padRight) {
        const size_t padding = width == 0 ? 0 : width - std::min<size_t>(width, engine::Utf16Length(text));
        if (!padRight) _text.append(padding, ' ');
        _text += text;
        if (padRight) _text.append(padding, ' ');
    }

    size_t TakeNumber() {
        size_t number = 0;
        const auto [end, error] = std::from_chars(_rest.data(), _rest.data() + _rest.size(), number);
        if (error != std::errc() || number >= numberLimit) Fail("a placeholder with a bad number");
        _rest.remove_prefix(end - _rest.data());
        SkipBlanks();
        return number;
    }

    std::string_view TakeUntilBrace() {
        const std::string_view text = _rest.substr(0, _rest.find_first_of("{}"));
        _rest.remove_prefix(text.size());
        return text;
    }

    bool Take(std::string_view expected) {
        if (!_rest.starts_with(expected)) return false;
        _rest.remove_prefix(expected.size());
        return true;
    }

    void SkipBlanks() {
        while (_rest.starts_with(' ')) _rest.remove_prefix(1);
    }

    [[noreturn]] void Fail(std::string_view what) const {
        throw FormatError(fmt::format("the format '{}' has {}", _format, what));
    }

    std::string_view _format;
    std::string_view _rest;
    std::span<const FormatArgument> _arguments;
    std::string _text;
};

}  // namespace

std::string FormatArgument::ToText(std::string_view pattern) const {
    if (const auto* number = std::get_if<Number>(&_value)) return FormatNumber(*number, pattern);
    if (const auto* time = std::get_if<DateTime>(&_value)) return time->ToText(pattern);
    return std::string(std::get<std::string_view>(_value));
}

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments) {
    return Formatter(format, arguments).Run();
}

std::string FormatList(std::string_view format, std::span<const std::string> arguments) {
    return FormatList(format, std::vector<FormatArgument>(arguments.begin(), arguments.end()));
}

}  // namespace game
