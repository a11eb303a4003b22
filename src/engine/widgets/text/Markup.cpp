#include "engine/widgets/text/Markup.h"

#include <vector>

namespace engine {

std::optional<MarkupTag> ReadTag(std::string_view text) {
    using Kind = MarkupTag::Kind;
    static constexpr std::pair<std::string_view, Kind> styles[] = {
        {"b", Kind::Bold}, {"i", Kind::Italic}, {"u", Kind::Underline}};

    const size_t end = text.starts_with('[') ? text.find_first_of("[]", 1) : text.npos;
    if (end == text.npos || text[end] != ']') return std::nullopt;
    const std::string_view inside = text.substr(1, end - 1);
    const size_t length = end + 1;

    if (inside == "-") return MarkupTag{Kind::ColourEnd, false, length};
    if (inside == "/url") return MarkupTag{Kind::Link, false, length};
    if (inside.starts_with("url=")) return MarkupTag{Kind::Link, true, length, {}, inside.substr(4)};

    const bool closes = inside.starts_with('/');
    for (const auto& [name, kind] : styles) {
        if (inside.substr(closes) == name) return MarkupTag{kind, !closes, length};
    }
    if (inside.size() != 6 && inside.size() != 8) return std::nullopt;
    const std::optional<Colour> colour = ParseColour("#" + std::string(inside));
    if (!colour) return std::nullopt;
    return MarkupTag{Kind::Colour, true, length, ToColour32(*colour)};
}

std::string StripMarkup(std::string_view text) {
    std::string plain;
    std::vector<size_t> open;  // the brackets in it that may still become tags
    for (const char byte : text) {
        if (byte == '[') open.push_back(plain.size());
        plain += byte;
        if (byte != ']' || open.empty()) continue;

        if (ReadTag(std::string_view(plain).substr(open.back()))) {
            plain.resize(open.back());
            open.pop_back();
        } else {
            open.clear();
        }
    }
    return plain;
}

}  // namespace engine
