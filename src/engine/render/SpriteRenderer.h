#pragma once

#include "engine/assets/Sprite.h"
#include "engine/render/Renderer.h"

namespace engine {

// Shows a sprite in the world.
class SpriteRenderer : public Renderer {
public:
    Weak<Sprite> sprite;

protected:
    Bounds LocalBounds() const override { return sprite ? sprite->LocalBounds() : Bounds(); }

private:
    BOOST_DESCRIBE_CLASS(SpriteRenderer, (Renderer), (sprite), (), ())
};

}  // namespace engine
