#pragma once

#include "engine/assets/Sprite.h"
#include "engine/canvas/Graphic.h"
#include "engine/widgets/pictures/PicturePainter.h"

namespace engine {

// Shows a sprite, a pixel to a unit; without one, its plain colour.
class CanvasImage : public Graphic {
public:
    void UseNaturalSize();

    Weak<Sprite> sprite;
    Ref<Sprite> overrideSprite;  // shown in its place, and kept alive: it may belong to no store
    SpriteType spriteType = SpriteType::Sliced;
    FillDirection fillDirection = FillDirection::Horizontal;
    float fillAmount = 1;
    bool invertsFill = false;

protected:
    Texture* MainTexture() const override { return Shown() ? Shown()->texture.Get() : nullptr; }
    bool LookChanged() override;
    void Fill(Geometry& geometry, Rect place) override;

private:
    Sprite* Shown() const { return overrideSprite ? overrideSprite.Get() : sprite.Get(); }

    Snapshot<24> _imageLook;

    BOOST_DESCRIBE_CLASS(CanvasImage, (Graphic),
                         (UseNaturalSize, sprite, overrideSprite, spriteType, fillDirection, fillAmount, invertsFill),
                         (), ())
};

// Shows a part of a texture.
class RawImage : public Graphic {
public:
    Weak<Texture> texture;
    Rect uv{0, 0, 1, 1};

protected:
    Texture* MainTexture() const override { return texture; }
    bool LookChanged() override { return _imageLook.Changed(uv); }
    void Fill(Geometry& geometry, Rect place) override { geometry.AddQuad(place, uv, ToColour32(colour)); }

private:
    Snapshot<16> _imageLook;

    BOOST_DESCRIBE_CLASS(RawImage, (Graphic), (texture, uv), (), ())
};

}  // namespace engine
