#pragma once

#include "engine/render/Camera.h"
#include "foundation/Engine.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(SceneType, Scene_1, Scene_2, Scene_3, Scene_4, Scene_5, Scene_6, none)

enum class ShadowLevel { x1 = 1, x2 = 2, x3 = 4, x4 = 8 };
BOOST_DESCRIBE_ENUM(ShadowLevel, x1, x2, x3, x4)

struct SceneShadowCamProfile {
    SceneType type = SceneType::Scene_1;
    Vector3 position, rotation;  // local
    float cameraSize = 0;        // 0 for the usual one
};
BOOST_DESCRIBE_STRUCT(SceneShadowCamProfile, (), (type, position, rotation, cameraSize))

// On the camera that draws the scene's shadow: has all shaders receive it, and places the camera by the kind of scene.
class GlobalShadow : public Component {
public:
    static inline Weak<GlobalShadow> Instance;  // the last that was created

    // The first profile of that type, if there is one. The type that was asked for last is ignored.
    void SetShadowCameraProfile(SceneType sceneType);

    std::vector<SceneShadowCamProfile> m_sceneShadowCamProfile;

protected:
    void OnCreated() override;
    void OnStarted() override { SetShadowCameraProfile(SceneType::Scene_1); }

private:
    Weak<engine::Camera> _camera;
    SceneType _lastSceneType = SceneType::none;

    BOOST_DESCRIBE_CLASS(GlobalShadow, (Component), (Instance, SetShadowCameraProfile, m_sceneShadowCamProfile), (), ())
};

}  // namespace game
