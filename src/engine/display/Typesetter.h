#pragma once

#include "engine/display/Typeface.h"
#include "engine/render/frame/Batch.h"

#include <functional>

namespace engine {

// Turns one run of text into quads on the typeface's sheet. Where the text stands upright on the screen, a pixel of
// the sheet meets a pixel of the screen.
class Typesetter {
public:
    struct Output {
        std::function<Vector2(Vector3)> toPixels;  // from the batch's space
        std::function<void(std::span<const Vertex>)> addQuad;
        std::function<void(std::span<const Vertex>)> addPicture;  // a quad on the batch's texture
        std::function<void()> flush;                              // the sheet is about to be cleared
    };

    static void Set(Typeface& typeface, const TextRun& run, std::span<const RunGlyph> glyphs, const Output& output);

private:
    // Along the line, in the text's units.
    struct Place {
        float x, width, squeeze;
    };

    Typesetter(Typeface& typeface, const TextRun& run, std::span<const RunGlyph> glyphs, const Output& output);

    void PlaceInCells();
    void PlaceByAdvances();
    void Spread(float spare);
    void AddPictures() const;
    void AddGlyphs(bool asRim);
    void AddGlyph(const GlyphLook& look, Vector2 pen, Colour colour, bool asRim);
    void AddQuad(Rect pixels, Rect uv, Colour colour, bool asRim);

    Typeface& _typeface;
    const TextRun& _run;
    std::span<const RunGlyph> _glyphs;
    const Output& _output;
    std::vector<Place> _places;

    Vector2 _scale;   // pixels of the sheet for a unit of the text
    Vector2 _origin;  // of the run, within its pixel
};

}  // namespace engine
