#pragma once

#include "engine/assets/Asset.h"
#include "engine/canvas/Graphic.h"
#include "engine/widgets/text/TextLayout.h"

namespace engine {

// Shows a text, laid out as a label's is. Of the markup, colours and underlining count.
class CanvasText : public Graphic {
public:
    Vector2 PreferredSize() const;  // without any breaking or shrinking

    std::string text;
    Weak<Font> font;                // stored only: all text is drawn with the system's
    int fontSize = 14;              // up to 256
    Vector2 alignment{0.5f, 0.5f};  // where in the rectangle, from the bottom left
    bool wraps = true;              // else it may leave the rectangle
    bool shrinks = false;           // until it fits
    bool markup = false;
    bool bold = false;
    Colour outline = Colour::Clear();
    float outlineWidth = 2;

protected:
    bool LookChanged() override;
    void Fill(Geometry& geometry, Rect place) override;

private:
    TextStyle Style() const;

    std::string _shown;
    Snapshot<40> _textLook;

    BOOST_DESCRIBE_CLASS(CanvasText, (Graphic),
                         (PreferredSize, text, font, fontSize, alignment, wraps, shrinks, markup, bold, outline,
                          outlineWidth),
                         (), ())
};

}  // namespace engine
