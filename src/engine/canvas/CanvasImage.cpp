#include "engine/canvas/CanvasImage.h"

namespace engine {

void CanvasImage::UseNaturalSize() {
    if (Shown()) GetRect().SetSize(Shown()->rect.Size());
}

bool CanvasImage::LookChanged() {
    return _imageLook.Changed(IdOf(Shown()), spriteType, fillDirection, fillAmount, invertsFill);
}

void CanvasImage::Fill(Geometry& geometry, Rect place) {
    PicturePart part{.uv = {0, 0, 1, 1}, .size = place.Size()};
    if (const Sprite* shown = Shown())
        part = {.uv = shown->UvRect(), .size = shown->rect.Size(), .border = shown->border};
    PaintPicture(geometry, part, place, ToColour32(colour), {spriteType, fillDirection, fillAmount, invertsFill});
}

}  // namespace engine
