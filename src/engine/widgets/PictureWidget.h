#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// Sliced keeps the picture's border from being stretched; without a border it is the same as Simple.
BOOST_DEFINE_ENUM_CLASS(SpriteType, Simple, Sliced, Tiled, Filled)
BOOST_DEFINE_ENUM_CLASS(SpriteEffect, None, Grey, Highlight)
BOOST_DEFINE_ENUM_CLASS(SpriteFlip, Nothing, Horizontally, Vertically, Both)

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

// The ways to lay a picture over a rectangle: the base of SpriteWidget and TextureWidget.
class PictureWidget : public Widget {
public:
    virtual std::optional<PicturePart> Part() const = 0;  // none while there is nothing to show
    bool IsValid() const { return Part().has_value(); }

    Vector4 Border() const;     // in units
    Vector2 LeastSize() const;  // at which the border isn't squeezed
    void UseNaturalSize() override;
    void MakePixelPerfect() override;  // what is tiled, or sliced at a border, keeps its size

    // "Disabled" is the grey effect.
    bool IsDisabled() const { return effect == SpriteEffect::Grey; }
    void SetDisabled(bool disabled) { effect = disabled ? SpriteEffect::Grey : SpriteEffect::None; }

    SpriteType spriteType = SpriteType::Sliced;
    SpriteEffect effect = SpriteEffect::None;
    SpriteFlip flip = SpriteFlip::Nothing;
    float pixelSize = 1;  // units in a pixel of the picture: for borders, tiles and the natural size
    bool fillsCentre = true;

    FillDirection fillDirection = FillDirection::Horizontal;
    float fillAmount = 1;
    bool invertsFill = false;

    bool gradient = false;
    Colour gradientTop = Colour::White();
    Colour gradientBottom{0.7f, 0.7f, 0.7f};

protected:
    void Fill(Geometry& geometry) override;
    bool LookChanged() override;

private:
    Snapshot<64> _pictureLook;

    BOOST_DESCRIBE_CLASS(PictureWidget, (Widget),
                         (IsValid, Border, LeastSize, IsDisabled, SetDisabled, spriteType, effect, flip, pixelSize,
                          fillsCentre, fillDirection, fillAmount, invertsFill, gradient, gradientTop, gradientBottom),
                         (), ())
};

}  // namespace engine
