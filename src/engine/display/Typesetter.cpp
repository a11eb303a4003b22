/*
 * Lays a run's glyphs along a line, then turns them into quads. The constructor measures how many
 * pixels a unit covers, one of the two Place methods fills _places with an entry for each glyph,
 * and the Add methods read these by the same index. Quads of glyphs are worked out in pixels,
 * where they can be rounded, and turned back into the text's units at the end. A setter lives for
 * one call of Set and merely refers to its arguments.
 */
#include "engine/display/Typesetter.h"

#include "engine/text/Text.h"

namespace engine {
namespace {

constexpr float baseLine = 0.17f;  // in ems above the room's bottom: capitals and Chinese stand in the middle
constexpr float leastEm = 2;       // in pixels; smaller text isn't drawn
constexpr float largestEm = 160;   // larger text is stretched
constexpr float boldWidening = 0.035f;

// The unit of GlyphLook: 12.3 pixels become 49.
int Quarters(float pixels) {
    return Round(pixels * 4);
}

}  // namespace

void Typesetter::Set(Typeface& typeface, const TextRun& run, std::span<const RunGlyph> glyphs, const Output& output) {
    Typesetter setter(typeface, run, glyphs, output);
    const Vector2 em = setter._scale * run.size;
    // Written as a negation so that NaN is turned away too, which a run of size 0 gives through 0
    // / 0.
    if (!(em.x >= leastEm && em.y >= leastEm)) return;
    run.fixedCells ? setter.PlaceInCells() : setter.PlaceByAdvances();
    // The rim goes first, for the whole run, so that it never covers a neighbouring letter.
    if (run.rim != TextRim::None) setter.AddGlyphs(true);
    setter.AddGlyphs(false);
    setter.AddPictures();
}

Typesetter::Typesetter(Typeface& typeface, const TextRun& run, std::span<const RunGlyph> glyphs, const Output& output)
    : _typeface(typeface), _run(run), _glyphs(glyphs), _output(output) {
    const Vector2 origin = output.toPixels(run.origin);
    const auto scaleAlong = [&](Vector3 axis) {
        // One em is projected along each axis and measured. If it covers 320 pixels at size 32,
        // the scale is 160 / 32 = 5 instead of 10: the glyph is drawn at half its size, and the
        // quad, being in units, stretches it.
        return std::min(Distance(output.toPixels(run.origin + axis * run.size), origin), largestEm) / run.size;
    };
    _scale = {scaleAlong(run.right), scaleAlong(run.up)};
    // Only the fraction counts for rounding to pixels: an origin at 100.3 becomes 0.3.
    _origin = {origin.x - std::floor(origin.x), origin.y - std::floor(origin.y)};
    _places.reserve(glyphs.size());
}

void Typesetter::PlaceInCells() {
    float x = 0;
    for (const RunGlyph& glyph : _glyphs) {
        const float cell = glyph.advance - _run.spacing,
                    real = glyph.picture.width != 0 ? cell : _typeface.Advance(glyph.code) * _run.size;
        // A glyph too wide for its cell is squeezed, a narrower one is centred: in a cell of 10, a
        // width of 20 gives 0.5 and starts at 0, while a width of 6 starts at 2.
        const float squeeze = real > cell && real > 0 ? cell / real : 1;
        _places.push_back({x + (cell - real * squeeze) / 2, glyph.advance, squeeze});
        x += glyph.advance;
    }
}

void Typesetter::PlaceByAdvances() {
    float x = 0;
    for (size_t i = 0; i < _glyphs.size(); ++i) {
        const char32_t code = _glyphs[i].code, next = i + 1 < _glyphs.size() ? _glyphs[i + 1].code : 0;
        const bool bold = _run.bold || _glyphs[i].bold;
        // Control characters stay in the list with no width, so that the indices of places and
        // glyphs agree.
        const float ems = IsControl(code) ? 0 : _typeface.Advance(code, next) + (bold ? boldWidening : 0);
        const float own = _glyphs[i].picture.width != 0 ? _glyphs[i].advance - _run.spacing : ems * _run.size;
        // No spacing follows the last glyph, or it would push aligned text off its edge.
        _places.push_back({x, own + (next ? _run.spacing : 0), 1});
        x += _places.back().width;
    }
    if (_run.spreads && x < _run.width) return Spread(_run.width - x);
    // A line of 125 in a width of 100 is squeezed to 0.8 and then starts at 0, whatever the
    // alignment.
    const float squeeze = x > _run.width && x > 0 ? _run.width / x : 1;
    // A line of 60 in a width of 100 starts at 20 with an alignment of 0.5, and at 40 with 1.
    const float start = (_run.width - x * squeeze) * _run.alignment;
    for (Place& place : _places) place = {start + place.x * squeeze, place.width * squeeze, squeeze};
}

// A wider blank is noticed less than a gap in a word.
void Typesetter::Spread(float spare) {
    const auto weightOf = [](const RunGlyph& glyph) { return glyph.code == ' ' ? 4.0f : 1.0f; };
    float weights = 0, added = 0;
    for (const RunGlyph& glyph : _glyphs) weights += weightOf(glyph);
    for (size_t i = 0; i < _glyphs.size(); ++i) {
        // With 12 to spare, "a b" has the weights 1, 4 and 1 and gets 2, 8 and 2. Each glyph moves
        // by what those before it received.
        const float more = spare * weightOf(_glyphs[i]) / weights;
        _places[i].x += added;
        _places[i].width += more;
        added += more;
    }
}

void Typesetter::AddPictures() const {
    for (size_t i = 0; i < _glyphs.size(); ++i) {
        const RunGlyph& glyph = _glyphs[i];
        // A width of 0 marks an ordinary glyph, which AddGlyphs draws.
        if (glyph.picture.width == 0) continue;
        const auto corner = [&](Vector2 share) {
            const float x = _places[i].x + (glyph.advance - _run.spacing) * _places[i].squeeze * share.x;
            // Pictures stand on the run's origin, one em high, and aren't rounded to pixels.
            return Vertex{_run.origin + _run.right * x + _run.up * (_run.size * share.y),
                          glyph.picture.Min() + Scale(glyph.picture.Size(), share), glyph.colour};
        };
        _output.addPicture(std::array{corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0})});
    }
}

void Typesetter::AddGlyphs(bool asRim) {
    const Vector2 em = _scale * _run.size;
    // At most a quarter of an em, so that the rim of small text doesn't swallow it.
    const Vector2 rim = Min(Scale(_run.rimDistance, _scale), em / 4);
    const auto whole = [](float pixels) {
        // A distance that isn't zero comes to at least one whole pixel: 0.3 gives 1, and -2.6
        // gives -3.
        return pixels == 0 ? 0 : Sign(pixels) * std::max(1.0f, std::rint(std::abs(pixels)));
    };
    // The sheet's y points up, so the minus drops the shadow below the text.
    const Vector2 offset = asRim && _run.rim == TextRim::Shadow ? Vector2{whole(rim.x), -whole(rim.y)} : Vector2();
    // The base line falls on a whole pixel, as the hinted heights need: 0.3 + 0.17 * 20 = 3.7
    // becomes 4.
    const float base = std::rint(_origin.y + baseLine * em.y) + offset.y;

    GlyphLook look{.emHeight = Quarters(em.y)};
    if (asRim && _run.rim == TextRim::Outline) look.rim = Quarters(std::max({1.0f, rim.x, rim.y}));
    for (size_t i = 0; i < _glyphs.size(); ++i) {
        const RunGlyph& glyph = _glyphs[i];
        const Colour own = ToColour(glyph.colour);
        // The rim fades along with its glyph.
        const Colour colour = asRim ? ToColour(_run.rimColour) * Colour{1, 1, 1, own.a} : own;
        // Rounded to quarters, a glyph needs at most four pictures for its position within a
        // pixel. At 7.8 it goes to 7.75, which makes a shift of 3 and a pen at 7.
        const float x = std::rint((_origin.x + _places[i].x * _scale.x) * 4) / 4 + offset.x;
        if (glyph.underlined) {
            const float thickness = std::max(1.0f, std::rint(em.y / 16));
            // The extra quarter pixel closes the gaps that rounding leaves between neighbours.
            // This comes before blanks are skipped, so they are underlined as well.
            AddQuad({x, base - 2 * thickness, _places[i].width * _scale.x + 0.25f, thickness}, _typeface.SolidUv(),
                    colour, asRim);
        }

        look.code = glyph.code;
        look.bold = _run.bold || glyph.bold;
        look.italic = _run.italic || glyph.italic;
        look.emWidth = Quarters(em.x * _places[i].squeeze);
        look.shift = Quarters(x - std::floor(x));
        if (look.emWidth <= 0 || glyph.picture.width != 0 || IsWhiteSpace(glyph.code) || IsControl(glyph.code))
            continue;
        AddGlyph(look, {std::floor(x), base}, colour, asRim);
    }
}

void Typesetter::AddGlyph(const GlyphLook& look, Vector2 pen, Colour colour, bool asRim) {
    const GlyphPicture* picture = _typeface.Find(look);
    if (!picture) {
        // The quads already queued point into the old sheet, so they must be drawn before it is
        // cleared.
        _output.flush();
        _typeface.ClearSheet();
        picture = _typeface.Find(look);
    }
    // Still null on an empty sheet: the glyph is too large for it and is left out.
    if (!picture) return;
    AddQuad(Rect::FromMinMax(picture->pixels.Min() + pen, picture->pixels.Max() + pen), picture->uv, colour, asRim);
}

void Typesetter::AddQuad(Rect pixels, Rect uv, Colour colour, bool asRim) {
    const auto corner = [&](Vector2 share) {
        const Vector2 pixel = pixels.Min() + Scale(pixels.Size(), share) - _origin;
        // With a scale of 2 and an origin of 0.5, the pixel 4.5 lies 2 units from the run's
        // origin.
        const Vector2 units{pixel.x / _scale.x, pixel.y / _scale.y};
        // The colour runs from the base of the run at 0 to its top at one em. The rim keeps its
        // plain colour.
        const Colour gradient =
            asRim ? Colour::White() : Lerp(ToColour(_run.bottom), ToColour(_run.top), units.y / _run.size);
        return Vertex{_run.origin + _run.right * units.x + _run.up * units.y, uv.Min() + Scale(uv.Size(), share),
                      ToColour32(colour * gradient)};
    };
    _output.addQuad(std::array{corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0})});
}

}  // namespace engine
