#include "engine/canvas/CanvasImage.h"

namespace engine {

void CanvasImage::UseNaturalSize() {
    if (sprite) GetRect().SetSize(sprite->rect.Size());
}

bool CanvasImage::LookChanged() {
    return _imageLook.Changed(IdOf(sprite), spriteType, fillDirection, fillAmount, invertsFill);
}

void CanvasImage::Fill(Geometry& geometry, Rect place) {
    PicturePart part{.uv = {0, 0, 1, 1}, .size = place.Size()};
    if (sprite) part = {.uv = sprite->UvRect(), .size = sprite->rect.Size(), .border = sprite->border};
    PaintPicture(geometry, part, place, ToColour32(colour), {spriteType, fillDirection, fillAmount, invertsFill});
}

}  // namespace engine
