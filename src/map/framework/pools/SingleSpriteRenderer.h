#pragma once

#include "engine/render/renderers/Renderer.h"
#include "foundation/Engine.h"

namespace game {

class AdvancedEngineSpritePack;

// Draws one sprite of the buildings' pack through the MeshHolder and MeshRenderer beside it. At its start the sprite's
// pose is added to the object's. All that show one sprite share one mesh.
class SingleSpriteRenderer : public Component {
public:
    static int UShortToIntConvert(uint16_t value) { return value; }

    // Lets go of mesh and material, and of the pack that all share.
    void Dispose();

    std::string spriteName;

private:
    void OnStarted() override;

    static inline Weak<AdvancedEngineSpritePack> _pack;

    Weak<engine::MeshHolder> _holder;
    Weak<engine::MeshRenderer> _renderer;

    BOOST_DESCRIBE_CLASS(SingleSpriteRenderer, (Component), (UShortToIntConvert, Dispose, spriteName), (), ())
};

}  // namespace game
