#pragma once

#include "engine/render/renderers/Renderer.h"

namespace engine {

class Tween;

// Shows a sprite in the world.
class SpriteRenderer : public Renderer {
public:
    Sprite* GetSprite() const { return sprite; }
    void SetSprite(Sprite* shown);

    // In units. With a size of its own the sprite is stretched to it, all but its border; zero is the sprite's.
    Vector2 Size() const;
    void SetSize(Vector2 units);

    // The renderer becomes their target.
    Ref<Tween> TweenColour(Colour end, float seconds);
    Ref<Tween> TweenAlpha(float end, float seconds);

    void Fill(Batch& batch, Vector3) const override;

    Colour colour = Colour::White();
    bool flipX = false;  // about the pivot
    bool flipY = false;

protected:
    Bounds LocalBounds() const override;
    Bounds CullingBounds() const override;
    bool BoundsChangeUnnoticed() const override { return false; }
    bool Shows(DrawItem& item) const override;

private:
    Rect Area() const;

    Weak<Sprite> sprite;  // these two are named as templates write them
    Vector2 size;

    BOOST_DESCRIBE_CLASS(SpriteRenderer, (Renderer),
                         (GetSprite, SetSprite, Size, SetSize, TweenColour, TweenAlpha, colour, flipX, flipY), (),
                         (sprite, size))
};

}  // namespace engine
