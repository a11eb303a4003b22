#pragma once

#include "engine/widgets/Widget.h"
#include "engine/widgets/pictures/PicturePainter.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(SpriteEffect, None, Grey, Highlight)
BOOST_DEFINE_ENUM_CLASS(SpriteFlip, Nothing, Horizontally, Vertically, Both)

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
