#include "engine/widgets/pictures/PictureWidget.h"

namespace engine {
namespace {

PicturePart Flipped(PicturePart part, SpriteFlip flip) {
    if (flip == SpriteFlip::Horizontally || flip == SpriteFlip::Both) {
        part.uv = {part.uv.XMax(), part.uv.y, -part.uv.width, part.uv.height};
        std::swap(part.border.x, part.border.z);
        std::swap(part.padding.x, part.padding.z);
    }
    if (flip == SpriteFlip::Vertically || flip == SpriteFlip::Both) {
        part.uv = {part.uv.x, part.uv.YMax(), part.uv.width, -part.uv.height};
        std::swap(part.border.y, part.border.w);
        std::swap(part.padding.y, part.padding.w);
    }
    return part;
}

// The padding grows with a picture that is stretched as a whole.
Rect WithoutPadding(Rect place, const PicturePart& part, std::optional<float> pixelSize) {
    const Vector2 natural = part.NaturalSize();
    const Vector2 unit =
        pixelSize ? Vector2::One() * *pixelSize : Vector2{place.width / natural.x, place.height / natural.y};
    return Rect::FromMinMax(place.Min() + Scale(unit, {part.padding.x, part.padding.y}),
                            place.Max() - Scale(unit, {part.padding.z, part.padding.w}));
}

}  // namespace

Vector4 PictureWidget::Border() const {
    const std::optional<PicturePart> part = Part();
    return part ? part->border * pixelSize : Vector4();
}

Vector2 PictureWidget::LeastSize() const {
    const Vector4 border = spriteType == SpriteType::Sliced ? Border() : Vector4();
    return Max(Vector2{border.x + border.z, border.y + border.w}, {leastSide, leastSide});
}

void PictureWidget::UseNaturalSize() {
    if (const std::optional<PicturePart> part = Part()) Resize(part->NaturalSize() * pixelSize);
}

void PictureWidget::MakePixelPerfect() {
    Widget::MakePixelPerfect();
    const bool sliced = spriteType == SpriteType::Sliced && Border() != Vector4();
    if (!sliced && spriteType != SpriteType::Tiled) UseNaturalSize();
}

bool PictureWidget::LookChanged() {
    return _pictureLook.Changed(spriteType, effect, flip, pixelSize, fillsCentre, fillDirection, fillAmount,
                                invertsFill, gradient, gradientTop, gradientBottom);
}

void PictureWidget::Fill(Geometry& geometry) {
    const std::optional<PicturePart> shown = Part();
    if (!shown || !(shown->size.x > 0 && shown->size.y > 0 && pixelSize > 0)) return;

    const PicturePart part = Flipped(*shown, flip);
    const bool sliced = spriteType == SpriteType::Sliced && part.border != Vector4();
    const bool tiled = spriteType == SpriteType::Tiled;
    const Rect place = WithoutPadding(DrawingRect(), part, sliced || tiled ? std::optional(pixelSize) : std::nullopt);
    PaintPicture(geometry, part, place, ToColour32(DrawnColour()),
                 {spriteType, fillDirection, fillAmount, invertsFill, pixelSize, fillsCentre});

    const Shade shade = IsDisabled() ? Shade::Grey : effect == SpriteEffect::Highlight ? Shade::Highlight : Shade::None;
    for (Vertex& vertex : geometry.vertices) {
        vertex.shade = shade;
        if (!gradient) continue;
        const float share = InverseLerp(place.y, place.YMax(), vertex.position.y);
        vertex.colour = ToColour32(DrawnColour() * Lerp(gradientBottom, gradientTop, share));
    }
}

}  // namespace engine
