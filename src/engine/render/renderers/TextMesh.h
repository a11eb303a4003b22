#pragma once

#include "engine/render/frame/Batch.h"
#include "engine/render/renderers/Renderer.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(TextMeshAlignment, Left, Center, Right)

// Shows a text in the world, without markup. A line is fontSize × characterSize / 10 units high.
class TextMesh : public Renderer {
public:
    void SetText(std::string_view newText) { text = newText; }
    const std::string& Text() const { return text; }

    void Fill(Batch& batch, Vector3) const override;

    int fontSize = 13;
    float characterSize = 1;
    Vector2 anchor{0, 1};  // the point of the text's box that lies at the object, as a fraction from the bottom left
    TextMeshAlignment alignment = TextMeshAlignment::Left;
    Colour colour = Colour::White();
    Colour outline = Colour::Clear();

protected:
    Bounds LocalBounds() const override;
    bool Shows(DrawItem&) const override { return !text.empty(); }

private:
    float LineHeight() const { return fontSize * characterSize / 10; }

    std::string text;  // named as templates write it

    BOOST_DESCRIBE_CLASS(TextMesh, (Renderer),
                         (SetText, Text, fontSize, characterSize, anchor, alignment, colour, outline), (), (text))
};

}  // namespace engine
