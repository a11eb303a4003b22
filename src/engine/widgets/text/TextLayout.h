#pragma once

#include "engine/core/math/Colour.h"
#include "engine/core/math/Rect.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

// Layout knows no real fonts, so it is the same on every machine: a character is half the font size wide, from U+2E80
// on the whole, and a line is as high as the font size. A picture is as high as its line and keeps its shape.

namespace engine {

class Atlas;
class SymbolSource;

struct TextStyle {
    float fontSize = 16;
    Vector2 room{Infinity, Infinity};
    Vector2 spacing;    // between characters, and between lines
    int maxLines = 0;   // 0: as many as the room takes, but at least one
    bool wraps = true;  // else lines end only where the text says, and nothing is cut
    bool shrinks = false;
    bool ellipsis = false;  // a text that is cut ends in "..."
    bool markup = true;
    const SymbolSource* symbols = nullptr;
    const Atlas* bitmapFont = nullptr;  // its entries are named after the characters that they show
};

struct Glyph {
    static constexpr char32_t symbol = 0xFFFC;  // the code of one that a SymbolSource has matched

    char32_t code = 0;
    int index = 0;             // where it stands in the text, in UTF-16 units
    size_t byte = 0, end = 0;  // and in bytes
    float shape = 0;           // width by font size
    float x = 0;               // from the start of its line
    std::optional<Colour32> colour;
    std::optional<Rect> picture;  // texture coordinates
    int link = -1;
    bool bold = false, italic = false, underlined = false;
};

struct TextLine {
    size_t first = 0, count = 0;  // among the glyphs; without the blanks and the line break at which it ends
    float width = 0;
};

// A text broken into lines: after blanks and around wide characters, and inside a word only where that is too long.
class TextLayout {
public:
    // Keeps its memory, so a text that changes often costs no allocation.
    void LayOut(std::string_view text, const TextStyle& style);

    std::span<const Glyph> GlyphsOf(const TextLine& line) const {
        return std::span(glyphs).subspan(line.first, line.count);
    }
    float WidthOf(const Glyph& glyph) const { return glyph.shape * fontSize; }

    // The text that it was given, with its markup, as it was broken and cut.
    std::string BrokenText(std::string_view text) const;

    std::vector<Glyph> glyphs;
    std::vector<TextLine> lines;  // from the top; none for an empty text
    std::vector<std::string> links;
    Vector2 size;
    float fontSize = 0;  // less than the style's where it had to shrink
    bool fits = true;

private:
    void Read(std::string_view text, const TextStyle& style);
    void Break(const TextStyle& style);
    size_t AddLine(size_t first, const TextStyle& style);
    void EndInEllipsis(const TextStyle& style);
    void Measure(TextLine& line, const TextStyle& style);

    bool _brokeWord = false;
};

// How many UTF-16 units must go from the front for the rest to fit the style's width in one line.
int CharactersToCut(std::string_view text, const TextStyle& style);

}  // namespace engine
