/*
 * Draws one layer of a sprite in a fixed sequence: SourceOf gets its picture, Recolour changes the
 * colours, Outlined may add a rim, and Stamp puts it on the sprite once or scattered. Colours are
 * premultiplied by alpha throughout, which is why they can be scaled and added directly. As the
 * rim comes after the recolouring, tint and alpha don't affect it.
 */
#include "Layer.h"

#include "Glyphs.h"
#include "Shapes.h"

namespace assets {
namespace {

Picture SourceOf(const std::string& what, Vector2 spriteSize, const Settings& settings, const NamedPictures& earlier) {
    const Vector2 scale = settings.Pair("scale", Vector2::One());
    const Vector2 size = Scale(spriteSize, scale);
    if (what.starts_with('@')) {
        if (!earlier.contains(what.substr(1))) throw std::runtime_error(what + " names no earlier picture");
        return earlier.at(what.substr(1)).Resized(size);
    }
    if (what[0] >= 'a' && what[0] <= 'z') return PaintShape(what, size, settings);
    // An emoji keeps its proportions by the sprite's shorter side, where shapes and earlier
    // pictures stretch with it: on a sprite of 200 by 100, a scale of 0.5 makes it 50 high.
    // Unequal scales then change only its width.
    const Picture emoji = Emoji(what, std::min(spriteSize.x, spriteSize.y) * scale.y);
    return emoji.Resized({emoji.Width() * scale.x / scale.y, emoji.Size().y});
}

void Recolour(Picture& layer, const Settings& settings) {
    const bool painted = settings.Has("paint");
    const bool grey = settings.Has("grey");
    const Colour paint = settings.OneColour("paint", {});
    const Colour tint = Premultiplied(settings.OneColour("tint", Colour::White())) * settings.Number("alpha", 1);
    const float whiten = settings.Number("whiten", 0);
    layer.ForEach([&](Vector2, Colour& pixel) {
        // Also keeps the division by alpha below from dividing by zero.
        if (pixel.a <= 0) return;
        const float light = (0.3f * pixel.r + 0.59f * pixel.g + 0.11f * pixel.b) / pixel.a;
        if (grey) pixel = Colour{light, light, light} * pixel.a;
        // A middle grey becomes the paint; shadows and highlights stay what they are.
        if (painted)
            pixel = Lerp(paint, light < 0.5f ? Colour::Black() : Colour::White(), std::abs(2 * light - 1)) * pixel.a;
        pixel = Lerp(pixel, Colour::White() * pixel.a, whiten) * tint;
    });
}

Picture Outlined(const Picture& layer, float width, Colour colour) {
    const int reach = static_cast<int>(std::ceil(width));
    // The picture grows equally on all sides, so the rim has room and the middle stays the middle.
    Picture result(layer.Width() + 2 * reach, layer.Height() + 2 * reach);
    result.ForEach([&](Vector2 middle, Colour& pixel) {
        const int x = static_cast<int>(middle.x) - reach;
        const int y = static_cast<int>(middle.y) - reach;
        float cover = 0;
        for (int dy = -reach; dy <= reach && cover < 1; ++dy) {
            for (int dx = -reach; dx <= reach; ++dx) {
                const float alpha = layer.Get(x + dx, y + dy).a;
                // Full cover within the width, then a fade over one pixel: with a width of 2, a
                // neighbour 2 across and 1 up is 2.24 away and counts 0.76. An alpha no greater
                // than the cover so far can't raise it, so the distance is skipped.
                if (alpha > cover) cover = std::max(cover, alpha * engine::Clamp01(width + 1 - std::hypot(dx, dy)));
            }
        }
        pixel = Over(layer.Get(x, y), Premultiplied(colour) * cover);
    });
    return result;
}

// With `wraps`, what leaves at one side comes in at the other.
void Stamp(Picture& sprite, const Picture& layer, Vector2 centre, bool wraps, const Settings& settings) {
    const float turn = settings.Number("turn", 0) * engine::DegreesToRadians;
    const Vector2 right{std::cos(turn), std::sin(turn)};
    const float mirror = settings.Has("flip") ? -1 : 1;
    const bool cuts = settings.Has("cut");
    const bool inside = settings.Has("inside");

    // On whole pixels, so that what isn't turned stays sharp.
    const Vector2 corner = centre - layer.Size() / 2;
    // A layer 31 wide at 64 would begin at 48.5; it moves to 49, and its centre to 64.5, so
    // samples fall on the middles of its pixels.
    centre = Vector2{std::round(corner.x), std::round(corner.y)} + layer.Size() / 2;
    const Vector2 size = sprite.Size();
    sprite.ForEach([&](Vector2 middle, Colour& pixel) {
        Vector2 away = middle - centre;
        // Takes the nearest copy: on a sprite 128 wide, a pixel 115.5 to the left of the centre
        // counts as 12.5 to the right.
        if (wraps) away = {std::remainder(away.x, size.x), std::remainder(away.y, size.y)};
        // Works backwards, from the sprite's pixel to the point of the layer that lands there, so
        // a turned layer leaves no holes. Beyond the layer the sample is clear.
        const Colour top = layer.Sample(Vector2{mirror * Dot(right, away), Cross(right, away)} + layer.Size() / 2);
        if (cuts) {
            pixel = pixel * (1 - top.a);
        } else {
            // With "inside" the sprite's alpha stays as it was, so the layer shows only where
            // something is already drawn. "cut" takes precedence over it.
            pixel = inside ? top * pixel.a + pixel * (1 - top.a) : Over(top, pixel);
        }
    });
}

}  // namespace

void DrawLayer(Picture& sprite, const std::string& what, const Settings& settings, const NamedPictures& earlier) {
    Picture layer = SourceOf(what, sprite.Size(), settings, earlier);
    Recolour(layer, settings);
    if (settings.Has("outline")) {
        layer = Outlined(layer, settings.Number("thick", 2), settings.OneColour("outline", {}));
    }
    if (settings.Has("scatter")) {
        const int seed = engine::Round(settings.Number("seed", 1));
        for (int copy = 0; copy < settings.Number("scatter", 0); ++copy) {
            Stamp(sprite, layer, Scale(sprite.Size(), {Chance(copy, 1, seed), Chance(copy, 2, seed)}), true, settings);
        }
    } else {
        Stamp(sprite, layer, Scale(sprite.Size(), settings.Pair("at", {0.5f, 0.5f})), false, settings);
    }
    settings.RefuseOthers();
}

}  // namespace assets
