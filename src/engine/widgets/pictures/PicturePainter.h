#pragma once

#include "engine/render/frame/Batch.h"

namespace engine {

// Sliced keeps the picture's border from being stretched; without a border it is the same as Simple.
BOOST_DEFINE_ENUM_CLASS(SpriteType, Simple, Sliced, Tiled, Filled)

// From the left, from the bottom, and clockwise from the top; or the other way.
BOOST_DEFINE_ENUM_CLASS(FillDirection, Horizontal, Vertical, Radial360)

// A part of a texture. Border and padding are in pixels: left, bottom, right, top.
struct PicturePart {
    Vector2 NaturalSize() const { return size + Vector2{padding.x + padding.z, padding.y + padding.w}; }

    Rect uv;
    Vector2 size;     // in pixels
    Vector4 border;   // what isn't stretched
    Vector4 padding;  // the transparent rim that was cut off
};

struct PictureStyle {
    SpriteType type = SpriteType::Simple;
    FillDirection fillDirection = FillDirection::Horizontal;
    float fillAmount = 1;
    bool invertsFill = false;
    float pixelSize = 1;  // units in a pixel of the picture
    bool fillsCentre = true;
};

// Adds the quads that lay a picture over a place; none when either is empty. The padding is the caller's.
void PaintPicture(Geometry& geometry, const PicturePart& part, Rect place, Colour32 colour, const PictureStyle& style);

}  // namespace engine
