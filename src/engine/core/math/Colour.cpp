#include "engine/core/math/Colour.h"

#include <charconv>

namespace engine {

std::optional<Colour> ParseColour(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;

    uint32_t rgba = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data() + 1, end, rgba, 16).ptr != end) return std::nullopt;
    if (text.size() == 7) rgba = rgba << 8 | 0xFF;

    const auto channel = [rgba](int shift) { return static_cast<uint8_t>(rgba >> shift); };
    return ToColour({channel(24), channel(16), channel(8), channel(0)});
}

}  // namespace engine
