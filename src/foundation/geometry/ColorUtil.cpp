#include "foundation/geometry/ColorUtil.h"

#include "engine/text/Text.h"

#include <fmt/format.h>

namespace game {
namespace {

constexpr std::pair<std::string_view, uint32_t> HtmlColours[] = {
    {"aqua", 0x00FFFF},      {"black", 0x000000},   {"blue", 0x0000FF},    {"brown", 0xA52A2A},  {"cyan", 0x00FFFF},
    {"darkblue", 0x00008B},  {"fuchsia", 0xFF00FF}, {"gray", 0x808080},    {"green", 0x008000},  {"grey", 0x808080},
    {"lightblue", 0xADD8E6}, {"lime", 0x00FF00},    {"magenta", 0xFF00FF}, {"maroon", 0x800000}, {"navy", 0x000080},
    {"olive", 0x808000},     {"orange", 0xFFA500},  {"purple", 0x800080},  {"red", 0xFF0000},    {"silver", 0xC0C0C0},
    {"teal", 0x008080},      {"white", 0xFFFFFF},   {"yellow", 0xFFFF00},
};

// "#f80" stands for "#ff8800".
std::string WithLongDigits(std::string_view text) {
    if (text.size() != 4 && text.size() != 5) return std::string(text);
    std::string result(1, text.front());
    for (const char digit : text.substr(1)) result.append(2, digit);
    return result;
}

// Empty when there is none. Commas pass for digits.
std::string_view FirstColourCode(std::string_view text) {
    for (size_t at = text.find('['); at != std::string_view::npos; at = text.find('[', at + 1)) {
        const std::string_view code = text.substr(at, 8);
        if (code.find_first_not_of("0123456789abcdefABCDEF,", 1) == 7 && code.back() == ']') return code;
    }
    return {};
}

}  // namespace

Colour ColorUtil::CreateColor(int r, int g, int b, float alpha) {
    return {r / 255.0f, g / 255.0f, b / 255.0f, alpha};
}

Colour ColorUtil::CreateColor(std::string_view value) {
    for (const auto& [name, hex] : HtmlColours) {
        if (engine::EqualsIgnoringCase(value, name)) return HexColour(hex);
    }
    return engine::ParseColour(WithLongDigits(value)).value_or(WHITE);
}

std::string ColorExtensions::ToKitCode(Colour color) {
    const auto byte = [](float channel) { return engine::Truncate(channel * 255) & 0xFF; };
    return fmt::format("{:02x}{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

std::string ColorExtensions::ChangeBBcode(std::string_view oldString, std::string_view colorString) {
    return engine::ReplaceAll(oldString, FirstColourCode(oldString), colorString);
}

}  // namespace game
