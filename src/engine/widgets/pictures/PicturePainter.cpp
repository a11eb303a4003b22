#include "engine/widgets/pictures/PicturePainter.h"

namespace engine {
namespace {

Rect PartOf(Rect whole, Vector2 from, Vector2 to) {
    return Rect::FromMinMax(whole.Min() + Scale(whole.Size(), from), whole.Min() + Scale(whole.Size(), to));
}

// A picture laid over a place.
struct Painter {
    // Between two fractions of both.
    void Paint(Vector2 from, Vector2 to) const {
        geometry.AddQuad(PartOf(place, from, to), PartOf(part.uv, from, to), colour);
    }

    void Slice(float pixelSize, bool fillsCentre) const {
        // For each axis the four edges, as fractions of the place and of the picture.
        Vector2 edges[4] = {{}, {}, {}, Vector2::One()}, uvEdges[4] = {{}, {}, {}, Vector2::One()};
        for (const int axis : {0, 1}) {
            const float low = part.border[axis], high = part.border[axis + 2];
            const float room = std::max(place.Size()[axis] / pixelSize, low + high);
            edges[1][axis] = low / room;
            edges[2][axis] = 1 - high / room;
            uvEdges[1][axis] = low / part.size[axis];
            uvEdges[2][axis] = 1 - high / part.size[axis];
        }
        for (int x = 0; x < 3; ++x) {
            for (int y = 0; y < 3; ++y) {
                const auto cell = [x, y](Rect whole, const Vector2* at) {
                    return PartOf(whole, {at[x].x, at[y].y}, {at[x + 1].x, at[y + 1].y});
                };
                const Rect piece = cell(place, edges);
                if (piece.width > 0.001f && piece.height > 0.001f && (fillsCentre || x != 1 || y != 1)) {
                    geometry.AddQuad(piece, cell(part.uv, uvEdges), colour);
                }
            }
        }
    }

    void Tile(float pixelSize) const {
        constexpr float mostAlongASide = 128;
        const Vector2 tile = Max(part.size * pixelSize, place.Size() / mostAlongASide);
        for (float y = 0; y < place.height; y += tile.y) {
            for (float x = 0; x < place.width; x += tile.x) {
                const Vector2 size = Min(tile, place.Size() - Vector2{x, y});
                geometry.AddQuad({place.x + x, place.y + y, size.x, size.y},
                                 PartOf(part.uv, {}, {size.x / tile.x, size.y / tile.y}), colour);
            }
        }
    }

    // A fan round the centre, in eighths: each ends at a corner or at the middle of a side.
    void Sweep(float amount, bool clockwise) const {
        const auto rim = [clockwise](float eighths) {
            const Vector2 way{Sin(eighths * Pi / 4) * (clockwise ? 1.0f : -1.0f), Cos(eighths * Pi / 4)};
            return Vector2{0.5f, 0.5f} + way / (2 * std::max(std::abs(way.x), std::abs(way.y)));
        };
        const float end = amount * 8;
        for (float from = 0; from < end; from += 2) {
            for (const Vector2 at :
                 {{0.5f, 0.5f}, rim(from), rim(std::min(from + 1, end)), rim(std::min(from + 2, end))}) {
                geometry.vertices.push_back(
                    {ToVector3(PartOf(place, at, at).Min()), PartOf(part.uv, at, at).Min(), colour});
            }
        }
    }

    void FillUp(FillDirection direction, float amount, bool inverted) const {
        if (!(amount > 0)) return;
        if (direction == FillDirection::Radial360) return Sweep(amount, !inverted);

        const int axis = direction == FillDirection::Vertical;
        Vector2 from, to = Vector2::One();
        (inverted ? from : to)[axis] = inverted ? 1 - amount : amount;
        Paint(from, to);
    }

    Geometry& geometry;
    PicturePart part;
    Rect place;
    Colour32 colour;
};

}  // namespace

void PaintPicture(Geometry& geometry, const PicturePart& part, Rect place, Colour32 colour, const PictureStyle& style) {
    if (!(part.size.x > 0 && part.size.y > 0)) return;
    if (!(place.width > 0 && place.height > 0 && place.width + place.height < Infinity)) return;

    const Painter painter{geometry, part, place, colour};
    if (style.type == SpriteType::Sliced && part.border != Vector4()) {
        painter.Slice(style.pixelSize, style.fillsCentre);
    } else if (style.type == SpriteType::Tiled) {
        painter.Tile(style.pixelSize);
    } else if (style.type == SpriteType::Filled) {
        painter.FillUp(style.fillDirection, Clamp01(style.fillAmount), style.invertsFill);
    } else {
        painter.Paint({}, Vector2::One());
    }
}

}  // namespace engine
