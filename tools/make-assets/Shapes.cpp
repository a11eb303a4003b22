/*
 * Paints a shape into a new picture as its settings tell. PaintShape finds the painter for a kind
 * and hands it a transparent picture. The outlined shapes give FillShape a signed distance in
 * pixels, which it turns into edge, fill and soft rim; glow, text and ground set their pixels
 * themselves. Colours come from Gradient already premultiplied, so painters fade them by plain
 * multiplication.
 */
#include "Shapes.h"

#include "Glyphs.h"

namespace assets {
namespace {

using engine::Clamp01;

// Needs at least one stop. With three stops, 0.75 gives place 1.5, halfway between the second and
// the third. At 1 there is no stop above, so the last one is taken twice. Premultiplying before
// the mix keeps the hue of a transparent stop from showing.
Colour Gradient(const std::vector<Colour>& stops, float fraction) {
    const float place = Clamp01(fraction) * (stops.size() - 1);
    const size_t below = static_cast<size_t>(place);
    const Colour next = stops[std::min(below + 1, stops.size() - 1)];
    return Lerp(Premultiplied(stops[below]), Premultiplied(next), place - below);
}

// Fills where `distance`, given a point from the picture's centre, is negative: its pixels to the shape's edge.
template <class Distance>
void FillShape(Picture& picture, const Settings& settings, Distance distance) {
    const std::vector<Colour> fill = settings.Colours("fill", Colour::White());
    const std::vector<Colour> edge = settings.Colours("edge", Colour::Black());
    const float border = settings.Number("border", settings.Has("edge") ? 2 : 0);
    const float softness = std::max(1.0f, settings.Number("soft", 1));
    picture.ForEach([&](Vector2 middle, Colour& pixel) {
        const float depth = -distance(middle - picture.Size() / 2);
        const float down = 1 - middle.y / picture.Height();
        // With a border of 2, a depth of 1 is all edge, 2 is half and half, and 3 is all fill.
        const float inner = border > 0 ? Clamp01(depth - border + 0.5f) : 1;
        // At softness 1 the rim fades from half a pixel outside to half a pixel inside; a greater
        // softness reaches further inward only.
        pixel = Lerp(Gradient(edge, down), Gradient(fill, down), inner) * Clamp01((depth + 0.5f) / softness);
    });
}

// Divides how far the scaled point is from the unit circle by the slope there. This is exact for
// circles: radius 10 and a point at 15 give 1.5 * 0.5 / 0.15 = 5. Other ellipses get an
// approximation. The centre has no slope, hence its own case.
float DistanceToEllipse(Vector2 point, Vector2 radii) {
    const Vector2 onCircle{point.x / radii.x, point.y / radii.y};
    const float slope = Vector2{onCircle.x / radii.x, onCircle.y / radii.y}.Length();
    return slope > 0 ? onCircle.Length() * (onCircle.Length() - 1) / slope : -std::min(radii.x, radii.y);
}

float DistanceToPath(Vector2 point, const std::vector<Vector2>& path) {
    float nearest = engine::Infinity;
    for (size_t at = 1; at < path.size(); ++at) {
        const Vector2 step = path[at] - path[at - 1];
        // Two equal points in a row would make this 0 / 0.
        const float along = step == Vector2() ? 0 : Dot(point - path[at - 1], step) / step.SquaredLength();
        nearest = std::min(nearest, Distance(point, Lerp(path[at - 1], path[at], along)));
    }
    return nearest;
}

// Counts the sides that cross the level line to the right of the point; an odd count means inside.
// The last point must repeat the first. A corner exactly on that line counts as below it, so that
// two sides meeting there aren't miscounted.
bool Encloses(const std::vector<Vector2>& loop, Vector2 point) {
    bool inside = false;
    for (size_t at = 1; at < loop.size(); ++at) {
        const Vector2 from = loop[at - 1] - point;
        const Vector2 to = loop[at] - point;
        if ((from.y > 0) != (to.y > 0) && (Cross(from, to) > 0) == (to.y > 0)) inside = !inside;
    }
    return inside;
}

std::vector<Vector2> PathOf(const Picture& picture, const Settings& settings) {
    const std::vector<float> numbers = settings.Numbers("points");
    if (numbers.size() < 4 || numbers.size() % 2) throw std::runtime_error("points takes two or more pairs of numbers");
    std::vector<Vector2> path;
    for (size_t at = 0; at < numbers.size(); at += 2) {
        // Points are written as fractions from the bottom left, but FillShape measures from the
        // centre: in a picture of 64 by 32, "0,0" becomes (-32, -16).
        path.push_back(Scale(Vector2{numbers[at] - 0.5f, numbers[at + 1] - 0.5f}, picture.Size()));
    }
    return path;
}

void PaintBox(Picture& picture, const Settings& settings) {
    const Vector2 half = picture.Size() / 2;
    // Capped at half the shorter side, where the ends become half circles.
    const float radius = std::min({settings.Number("radius", 0), half.x, half.y});
    FillShape(picture, settings, [&](Vector2 point) {
        // Measures from a box that is smaller by the radius, then takes the radius off. For 100 by
        // 40 with radius 10, the point (0, 18) is 8 beyond the inner box, so the result is -2.
        const Vector2 beyond = Max(point, -point) - half + Vector2{radius, radius};
        return Max(beyond, {}).Length() + std::min(std::max(beyond.x, beyond.y), 0.0f) - radius;
    });
}

void PaintDisc(Picture& picture, const Settings& settings) {
    FillShape(picture, settings, [&](Vector2 point) { return DistanceToEllipse(point, picture.Size() / 2); });
}

void PaintRing(Picture& picture, const Settings& settings) {
    // The ring lies wholly within the ellipse: at width 8 the distances 0 and -8 are its two edges
    // and -4 is its middle.
    const float half = settings.Number("width", 8) / 2;
    FillShape(picture, settings,
              [&](Vector2 point) { return std::abs(DistanceToEllipse(point, picture.Size() / 2) + half) - half; });
}

void PaintPolygon(Picture& picture, const Settings& settings) {
    std::vector<Vector2> loop = PathOf(picture, settings);
    // Both DistanceToPath and Encloses need the closing side. Taking the radius off below makes
    // the polygon grow outward by that much.
    loop.push_back(loop.front());
    const float radius = settings.Number("radius", 0);
    FillShape(picture, settings,
              [&](Vector2 point) { return DistanceToPath(point, loop) * (Encloses(loop, point) ? -1 : 1) - radius; });
}

void PaintLine(Picture& picture, const Settings& settings) {
    const std::vector<Vector2> path = PathOf(picture, settings);
    const float half = settings.Number("width", 8) / 2;
    FillShape(picture, settings, [&](Vector2 point) { return DistanceToPath(point, path) - half; });
}

void PaintGlow(Picture& picture, const Settings& settings) {
    const std::vector<Colour> fill = settings.Colours("fill", Colour::White());
    picture.ForEach([&](Vector2 middle, Colour& pixel) {
        const float out =
            Clamp01(Vector2{2 * middle.x / picture.Width() - 1, 2 * middle.y / picture.Height() - 1}.Length());
        // The gradient runs from the middle outward here, and the opacity falls smoothly from 1 to
        // 0, with 0.5 halfway. The corners lie beyond 1 and stay transparent.
        pixel = Gradient(fill, out) * (1 - out * out * (3 - 2 * out));
    });
}

void PaintText(Picture& picture, const Settings& settings) {
    const std::vector<Colour> fill = settings.Colours("fill", Colour::White());
    picture = Letters(settings.Text("says"), picture.Size());
    // Only the alpha of the letters is kept, as the coverage of the fill.
    picture.ForEach(
        [&](Vector2 middle, Colour& pixel) { pixel = Gradient(fill, 1 - middle.y / picture.Height()) * pixel.a; });
}

// From -0.5 to 0.5, smooth over `cells` cells a side, and the same where the fractions wrap.
float SeamlessNoise(Vector2 fraction, int cells, int seed) {
    const Vector2 place = fraction * cells;
    const int x = static_cast<int>(place.x);
    const int y = static_cast<int>(place.y);
    const auto smooth = [](float part) { return part * part * (3 - 2 * part); };
    const auto row = [&](int at) {
        // The column and row after the last are the first again, which hides the seam: with 4
        // cells, cell 3 blends towards cell 0.
        return engine::Lerp(Chance(x, at % cells, seed), Chance((x + 1) % cells, at % cells, seed),
                            smooth(place.x - x));
    };
    return engine::Lerp(row(y), row(y + 1), smooth(place.y - y)) - 0.5f;
}

void PaintGround(Picture& picture, const Settings& settings) {
    const std::vector<Colour> fill = settings.Colours("fill", Colour::White());
    const int patches = std::max(1, engine::Round(settings.Number("patches", 4)));
    const float grain = settings.Number("grain", 0.06f);
    const int seed = engine::Round(settings.Number("seed", 1));
    const float grid = settings.Number("grid", 0);
    const float lineWidth = settings.Number("border", 2);
    const Colour lineColour = Premultiplied(settings.OneColour("edge", {0, 0, 0, 0.15f}));
    picture.ForEach([&](Vector2 middle, Colour& pixel) {
        const Vector2 fraction{middle.x / picture.Width(), middle.y / picture.Height()};
        float height = 0.5f;
        for (int octave = 0; octave < 4; ++octave) {
            // Each octave has cells half as wide and counts half as much. Together they can take
            // the height from -0.25 to 1.25, which Gradient clamps. The factor 8 keeps the octaves
            // of different seeds apart.
            height += 0.8f * SeamlessNoise(fraction, patches << octave, seed * 8 + octave) / (1 << octave);
        }
        const float light = 1 + grain * (Chance(static_cast<int>(middle.x), static_cast<int>(middle.y), seed) - 0.5f);
        pixel = Gradient(fill, height) * Colour{light, light, light};
        if (grid <= 0) return;
        // The remainder is taken from the nearest multiple, so it measures to the closest line on
        // either side. Lines also fall on the picture's borders, half in each of two neighbouring
        // tiles.
        const float toLine = std::min(std::abs(std::remainder(middle.x, picture.Width() / grid)),
                                      std::abs(std::remainder(middle.y, picture.Height() / grid)));
        pixel = Over(lineColour * Clamp01(lineWidth / 2 - toLine + 0.5f), pixel);
    });
}

}  // namespace

Picture PaintShape(const std::string& kind, Vector2 size, const Settings& settings) {
    static const std::map<std::string, void (*)(Picture&, const Settings&)> painters = {
        {"box", PaintBox},   {"disc", PaintDisc}, {"ring", PaintRing}, {"polygon", PaintPolygon},
        {"line", PaintLine}, {"glow", PaintGlow}, {"text", PaintText}, {"ground", PaintGround}};
    if (!painters.contains(kind)) throw std::runtime_error("there is no shape \"" + kind + '"');
    Picture picture(engine::Round(size.x), engine::Round(size.y));
    painters.at(kind)(picture, settings);
    return picture;
}

// Whole numbers wrap alike everywhere, so the bits don't depend on the machine. The upper 24 of
// them fit a float exactly, and the result stays below 1.
float Chance(int x, int y, int seed) {
    uint32_t bits = x * 0x9E3779B1u ^ y * 0x85EBCA77u ^ seed * 0xC2B2AE3Du;
    bits = (bits ^ bits >> 16) * 0x7FEB352Du;
    bits = (bits ^ bits >> 15) * 0x846CA68Bu;
    return ((bits ^ bits >> 16) >> 8) / static_cast<float>(1 << 24);
}

}  // namespace assets
