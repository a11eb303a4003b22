#pragma once

#include "engine/render/Camera.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "foundation/Engine.h"

namespace game {

// The root's layers and cameras, for code that needs no more of it. UIManager fills it when it is created.
class UIContainer {
public:
    static void Initialize(engine::WidgetRoot* root, engine::Panel* effect, engine::Panel* guide, engine::Panel* pop,
                           engine::Panel* flatui, engine::Panel* scene, engine::Camera* uiCam);

    // The scene's; it is looked for until it is found.
    static engine::Camera* mainCamera();

    static inline Weak<engine::Panel> effectLayer, guideLayer, popLayer, uiLayer, sceneLayer;
    static inline Weak<engine::WidgetRoot> uiRoot;
    static inline Weak<engine::Camera> uiCamera;

private:
    static inline Weak<engine::Camera> _mainCamera;

    BOOST_DESCRIBE_CLASS(UIContainer, (),
                         (Initialize, mainCamera, effectLayer, guideLayer, popLayer, uiLayer, sceneLayer, uiRoot,
                          uiCamera),
                         (), ())
};

// Where layers stand while they are shown or hidden, and the colours of the player's relations.
struct UIConst {
    static constexpr Vector3 UI_LAYER_INVISIBLE_POSITION{0, 8000, 5100};
    static constexpr Vector3 UI_LAYER_VISIBLE_POSITION{0, 0, 5100};
    static constexpr Vector3 INVISIBLE_POSITION{8000, 8000, 0};
    static constexpr Vector3 VISIBLE_POSITION{0, 0, 0};

    static constexpr Colour SELF_COLOR = engine::ToColour({2, 255, 159});
    static constexpr Colour FRIEND_COLOR = engine::ToColour({2, 173, 255});
    static constexpr Colour ENEMY_COLOR = engine::ToColour({255, 22, 96});
};
BOOST_DESCRIBE_STRUCT(UIConst, (),
                      (UI_LAYER_INVISIBLE_POSITION, UI_LAYER_VISIBLE_POSITION, INVISIBLE_POSITION, VISIBLE_POSITION,
                       SELF_COLOR, FRIEND_COLOR, ENEMY_COLOR))

}  // namespace game
