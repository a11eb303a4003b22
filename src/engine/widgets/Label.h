#pragma once

#include "engine/widgets/Widget.h"
#include "engine/widgets/text/SymbolSource.h"
#include "engine/widgets/text/TextLayout.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(Alignment, Automatic, Left, Center, Right, Justified)  // Automatic: by the pivot
BOOST_DEFINE_ENUM_CLASS(FontStyle, Normal, Bold, Italic, BoldAndItalic)
BOOST_DEFINE_ENUM_CLASS(TextEffect, None, Shadow, Outline, Outline8)
BOOST_DEFINE_ENUM_CLASS(SymbolStyle, None, Normal, Coloured, NoOutline)

// What gives way when text and rectangle differ: the font, the end of the text, both sides, or the height. A side that
// anchors stretch doesn't.
BOOST_DEFINE_ENUM_CLASS(Overflow, ShrinkContent, ClampContent, ResizeFreely, ResizeHeight)

// A widget that shows a text, placed up and down by its pivot. Markup.h has the tags; a colour tag replaces the label's
// colour, except that white stands for it. Places in the text count UTF-16 units.
class Label : public Widget {
public:
    // Width and height are right when these return. After a change of a setting they are at the next drawing, or at
    // any question about the text or the rectangle.
    void SetText(std::string_view newText);
    void ProcessNow();
    const std::string& Text() const { return text; }

    std::string ProcessedText() const;  // as it was broken and cut
    Vector2 PrintedSize() const { return Layout().size; }
    int FinalFontSize() const { return Round(Layout().fontSize); }
    const TextLayout& Layout() const;
    TextStyle Style() const;

    Rect LocalRect() const override;
    void UseNaturalSize() override;
    void MakePixelPerfect() override;  // also grows until the text fits

    // The character under a point, or -1. Unless it must be exact, the nearest place for a caret.
    int CharacterAt(Vector3 world, bool exact) const;
    std::string LinkAt(Vector3 world) const;  // the address; empty beside a link

    // In its own space: the cells of a range, one rectangle a line. An empty range gives a caret's place, of no width.
    std::vector<Rect> RangeRects(int from, int to) const;

    Texture* MainTexture() const override;

    Weak<Font> font;         // stored only: all text is drawn with the system's
    Weak<Atlas> bitmapFont;  // its entries are named after the characters that they show; it rules out symbols
    int fontSize = 16;       // up to 256
    FontStyle fontStyle = FontStyle::Normal;
    Alignment alignment = Alignment::Automatic;
    Vector2 spacing;  // between characters, and between lines
    bool markup = true;

    Overflow overflow = Overflow::ShrinkContent;
    int overflowWidth = 0;  // above 0, ResizeFreely grows no wider
    int maxLines = 0;       // 0: any number
    bool ellipsis = false;

    TextEffect effect = TextEffect::None;
    Colour effectColour = Colour::Black();
    Vector2 effectDistance{1, 1};
    bool gradient = false;
    Colour gradientTop = Colour::White();
    Colour gradientBottom{0.7f, 0.7f, 0.7f};

    Weak<SymbolSource> symbols;
    Weak<SceneObject> symbolLayer;  // while there is one and it is inactive, symbols leave a gap
    SymbolStyle symbolStyle = SymbolStyle::Normal;

    bool fixedCells = false;   // each glyph is drawn exactly where layout has it: for a caret or highlight laid over it
    bool endsInCaret = false;  // a bar is drawn behind the text

protected:
    // For a label that keeps its text elsewhere, and calls ProcessNow when that has changed.
    virtual std::string_view TextToPrint() const { return text; }
    virtual bool Wraps() const { return true; }  // else it neither breaks nor shrinks nor cuts its text

    void Fill(Geometry& geometry) override;
    bool LookChanged() override;

private:
    // A link, or the text between two. It is drawn in just this place, so that a link is found where it is seen.
    struct LinePart {
        std::span<const Glyph> glyphs;
        int link;  // -1 for text
        Rect place;
    };

    Overflow ActualOverflow() const;
    const Atlas* PictureAtlas() const;
    bool LayoutChanged();
    Vector2Int SizeFor(Vector2 printed) const;
    float AlignmentShare() const;
    Rect LineRect(size_t line) const;
    Rect RoomOf(size_t line) const;
    std::vector<LinePart> PartsOf(size_t line) const;
    size_t LineAt(float y) const;
    void FillLine(Geometry& geometry, size_t line) const;
    TextRun& AddRun(Geometry& geometry, std::span<const Glyph> glyphs, Rect room) const;
    Colour ColourOf(const Glyph& glyph) const;

    std::string text;  // named as templates write it
    TextLayout _layout;
    Snapshot<64> _layoutSettings;
    Snapshot<80> _textLook;

    BOOST_DESCRIBE_CLASS(Label, (Widget),
                         (SetText, ProcessNow, Text, ProcessedText, PrintedSize, FinalFontSize, CharacterAt, LinkAt,
                          font, bitmapFont, fontSize, fontStyle, alignment, spacing, markup, overflow, overflowWidth,
                          maxLines, ellipsis, effect, effectColour, effectDistance, gradient, gradientTop,
                          gradientBottom, symbols, symbolLayer, symbolStyle, fixedCells),
                         (), (text))
};

}  // namespace engine
