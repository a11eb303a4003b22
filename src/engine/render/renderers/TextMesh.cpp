#include "engine/render/renderers/TextMesh.h"

#include "engine/text/Text.h"

namespace engine {

void TextMesh::Fill(Batch& batch, Vector3) const {
    const Bounds box = LocalBounds();
    const float height = LineHeight();
    const float share = Clamp01(static_cast<int>(alignment) / 2.0f);

    // Nothing bounds this text, so real letters get more room than their fixed cells.
    const float extra = box.Size().x;
    const TextRun run{.origin = {box.Min().x - extra * share, box.Max().y, 0},
                      .width = box.Size().x + extra,
                      .size = height,
                      .alignment = share,
                      .rim = outline.a > 0 ? TextRim::Outline : TextRim::None,
                      .rimColour = ToColour32(outline),
                      .rimDistance = Vector2::One() * (height / 14)};
    batch.AddLines(text, ToColour32(colour), run);
}

Bounds TextMesh::LocalBounds() const {
    Vector2 size{0, LineHeight()};
    float width = 0;
    for (size_t offset = 0; offset < text.size();) {
        const char32_t code = NextCodePoint(text, offset);
        width = code == '\n' ? 0 : width + FixedAdvance(code, LineHeight());
        size = {std::max(size.x, width), size.y + (code == '\n' ? LineHeight() : 0)};
    }
    return {ToVector3(Scale(size, Vector2{0.5f, 0.5f} - anchor)), ToVector3(size)};
}

}  // namespace engine
