#include "engine/render/frame/Batch.h"

#include "engine/assets/Sprite.h"
#include "engine/text/Text.h"

namespace engine {

void Batch::AddSprite(const Sprite& sprite, Colour colour, Vector2 scale) {
    const Bounds bounds = sprite.LocalBounds();
    texture = sprite.texture;
    AddQuad(Rect::FromMinMax(Scale(bounds.Min().XY(), scale), Scale(bounds.Max().XY(), scale)), sprite.UvRect(),
            ToColour32(colour));
}

void Geometry::AddLines(std::string_view text, Colour32 colour, TextRun run) {
    for (size_t offset = 0; offset < text.size();) {
        run.origin -= run.up * run.size;
        run.first = glyphs.size();
        while (offset < text.size()) {
            const char32_t code = NextCodePoint(text, offset);
            if (code == '\n') break;
            glyphs.push_back({code, FixedAdvance(code, run.size) + run.spacing, colour});
        }
        run.count = glyphs.size() - run.first;
        runs.push_back(run);
    }
}

}  // namespace engine
