#include "engine/canvas/CanvasText.h"

namespace engine {

Vector2 CanvasText::PreferredSize() const {
    TextLayout layout;
    layout.LayOut(text, Style());
    return layout.size;
}

bool CanvasText::LookChanged() {
    const bool changed = _textLook.Changed(fontSize, alignment, wraps, shrinks, markup, bold, outline, outlineWidth);
    if (_shown == text) return changed;
    _shown = text;
    return true;
}

void CanvasText::Fill(Geometry& geometry, Rect place) {
    TextStyle style = Style();
    if (wraps) style.room = place.Size();
    style.shrinks = shrinks;
    static TextLayout layout;  // keeps its memory
    layout.LayOut(text, style);

    float bottom = place.YMax() - (place.height - layout.size.y) * (1 - alignment.y);
    for (const TextLine& line : layout.lines) {
        bottom -= layout.fontSize;
        const float width = std::max(place.width, line.width);
        geometry.runs.push_back({.first = static_cast<uint32_t>(geometry.glyphs.size()),
                                 .count = static_cast<uint32_t>(line.count),
                                 .origin = {place.x - (width - place.width) * alignment.x, bottom},
                                 .width = width,
                                 .size = layout.fontSize,
                                 .alignment = alignment.x,
                                 .bold = bold,
                                 .rim = outline.a > 0 ? TextRim::Outline : TextRim::None,
                                 .rimColour = ToColour32(outline),
                                 .rimDistance = {outlineWidth, outlineWidth}});
        for (const Glyph& glyph : layout.GlyphsOf(line)) {
            const Colour shown = glyph.colour ? ToColour(*glyph.colour).WithAlpha(colour.a) : colour;
            geometry.glyphs.push_back(
                {std::max(glyph.code, U' '), layout.WidthOf(glyph), ToColour32(shown), glyph.underlined});
        }
    }
}

TextStyle CanvasText::Style() const {
    return {.fontSize = static_cast<float>(Clamp(fontSize, 0, 256)), .markup = markup};
}

}  // namespace engine
