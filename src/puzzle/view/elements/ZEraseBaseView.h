#pragma once

#include "engine/render/renderers/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

// The base of all that lies on the board: it can fade.
class ZEraseBaseView : public Component {
public:
    // Below 0.98 its renderers are also dimmed, through copies of their materials.
    void SetAlpha(float alpha);

    // All on and below its object, hidden ones too, as they were at the first call.
    const std::vector<Weak<engine::Renderer>>& renders();

private:
    struct Materials {
        Weak<engine::Renderer> renderer;
        std::vector<Weak<engine::Material>> shared;
        std::vector<Ref<engine::Material>> copies;
    };

    void CopyMaterials();

    std::optional<std::vector<Weak<engine::Renderer>>> _renders;
    std::vector<Materials> _materials;  // from the first fade on
    bool _isFaded = false;

    BOOST_DESCRIBE_CLASS(ZEraseBaseView, (Component), (SetAlpha, renders), (), ())
};

}  // namespace game
