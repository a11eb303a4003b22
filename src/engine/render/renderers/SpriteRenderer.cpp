#include "engine/render/renderers/SpriteRenderer.h"

#include "engine/render/Draw.h"
#include "engine/render/frame/Batch.h"
#include "engine/tween/Tween.h"

namespace engine {
namespace {

// Where the three slices along one axis begin and end. Borders that don't fit shrink.
std::array<float, 4> SliceCuts(float start, float length, float before, float after) {
    const float share = before + after > std::abs(length) ? length / (before + after) : Sign(length);
    return {start, start + before * share, start + length - after * share, start + length};
}

}  // namespace

void SpriteRenderer::SetSprite(Sprite* shown) {
    if (sprite == shown) return;
    sprite = shown;
    BoundsChanged();
}

Vector2 SpriteRenderer::Size() const {
    return size == Vector2() && sprite ? sprite->rect.Size() / sprite->pixelsPerUnit : size;
}

void SpriteRenderer::SetSize(Vector2 units) {
    size = units;
    BoundsChanged();
}

Ref<Tween> SpriteRenderer::TweenColour(Colour end, float seconds) {
    const Weak<SpriteRenderer> self = this;
    return Tween::To<Colour>([self] { return self->colour; }, [self](Colour now) { self->colour = now; }, end, seconds)
        ->Target(this);
}

Ref<Tween> SpriteRenderer::TweenAlpha(float end, float seconds) {
    const Weak<SpriteRenderer> self = this;
    return Tween::To<float>([self] { return self->colour.a; }, [self](float now) { self->colour.a = now; }, end,
                            seconds)
        ->Target(this);
}

void SpriteRenderer::Fill(Batch& batch, Vector3) const {
    if (!sprite) return;
    batch.texture = sprite->texture;
    const Rect area = Area(), uv = sprite->UvRect(), pixels = sprite->rect;
    const Vector4 border = sprite->border, units = border / sprite->pixelsPerUnit;
    if (size == Vector2() || border == Vector4()) return batch.AddQuad(area, uv, ToColour32(colour));

    const auto x = SliceCuts(area.x, area.width, units.x, units.z);
    const auto y = SliceCuts(area.y, area.height, units.y, units.w);
    const auto u = SliceCuts(uv.x, uv.width, border.x / pixels.width * uv.width, border.z / pixels.width * uv.width);
    const auto v =
        SliceCuts(uv.y, uv.height, border.y / pixels.height * uv.height, border.w / pixels.height * uv.height);
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) {
            batch.AddQuad(Rect::FromMinMax({x[i], y[j]}, {x[i + 1], y[j + 1]}),
                          Rect::FromMinMax({u[i], v[j]}, {u[i + 1], v[j + 1]}), ToColour32(colour));
        }
    }
}

Bounds SpriteRenderer::LocalBounds() const {
    const Rect area = Area();
    return {ToVector3(area.Centre()), {std::abs(area.width), std::abs(area.height), 0}};
}

// Whichever way it is flipped.
Bounds SpriteRenderer::CullingBounds() const {
    const Bounds local = LocalBounds();
    return {{}, (Max(local.centre, -local.centre) + local.extents) * 2};
}

bool SpriteRenderer::Shows(DrawItem& item) const {
    item.sprite = sprite;
    return item.sprite != nullptr;
}

// From the corner that shows the sprite's bottom left: flipped, a side is negative.
Rect SpriteRenderer::Area() const {
    if (!sprite) return {};
    const Vector2 sides = Scale(Size(), {flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f});
    return {-sides.x * sprite->pivot.x, -sides.y * sprite->pivot.y, sides.x, sides.y};
}

}  // namespace engine
