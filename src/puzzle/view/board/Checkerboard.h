#pragma once

#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// Gives the board the background and the ground that the running level asks for.
class Checkerboard : public Component {
public:
    void ChangeBackground(int type);  // one without a texture changes nothing

    Weak<SceneObject> groundImage;                      // with a renderer
    std::vector<Weak<engine::Texture>> sprites_ground;  // by the level's background type
    Weak<engine::SpriteRenderer> bgSpriteRenderer;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDestroyed() override;

    BOOST_DESCRIBE_CLASS(Checkerboard, (Component), (ChangeBackground, groundImage, sprites_ground, bgSpriteRenderer),
                         (), ())
};

}  // namespace game
