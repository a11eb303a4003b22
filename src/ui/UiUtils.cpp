#include "ui/UiUtils.h"

#include <fmt/format.h>

namespace game {

std::string UiUtils::AddBrackets(std::string_view first, std::string_view second) {
    return first.empty() ? std::string(second) : fmt::format("[{}]{}", first, second);
}

std::optional<std::string> UiUtils::GetUrlFromText(std::string_view text) {
    constexpr std::string_view opening = "[url=";
    const size_t start = text.rfind(opening);
    if (start == text.npos) return std::nullopt;
    text.remove_prefix(start + opening.size());
    for (const std::string_view mark : {"[/url]", "]"}) {
        const size_t end = text.rfind(mark);
        if (end == text.npos) return std::nullopt;
        text = text.substr(0, end);
    }
    return std::string(text);
}

}  // namespace game
