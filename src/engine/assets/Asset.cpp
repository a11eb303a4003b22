/*
 * Turns the bytes of a text asset into a string and shares system fonts by name and size.
 */
#include "engine/assets/Asset.h"

#include "engine/assets/Assets.h"

#include <map>

namespace engine {

std::string TextAsset::Text() const {
    constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
    const std::string_view text = AsText(bytes);
    return std::string(text.substr(text.starts_with(byteOrderMark) ? byteOrderMark.size() : 0));
}

Font* Font::System(std::string_view name, int size) {
    static std::map<std::pair<std::string, int>, Weak<Font>> fonts;
    // A new key gets an empty Weak and an unloaded font reads null, so both lead to a new font in
    // this same slot.
    Weak<Font>& font = fonts[{std::string(name), size}];
    if (font) return font;
    font = Assets::Make<Font>();
    font->name = name;
    font->size = size;
    return font;
}

}  // namespace engine
