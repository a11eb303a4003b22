#include "map/units/render/GlobalShadow.h"

#include "engine/assets/Material.h"
#include "engine/scene/SceneObject.h"

namespace game {

void GlobalShadow::OnCreated() {
    Instance = this;
    _camera = sceneObject->Get<engine::Camera>();
    engine::Shader::globalKeywords.emplace("_RECEIVE_SHADOW");
}

void GlobalShadow::SetShadowCameraProfile(SceneType sceneType) {
    if (std::exchange(_lastSceneType, sceneType) == sceneType || sceneType == SceneType::none) return;
    const auto profile = std::ranges::find(m_sceneShadowCamProfile, sceneType, &SceneShadowCamProfile::type);
    if (profile == m_sceneShadowCamProfile.end() || !_camera) return;
    _camera->transform->SetLocalPosition(profile->position);
    _camera->transform->SetLocalAngles(profile->rotation);
    _camera->size = profile->cameraSize == 0 ? 0.36f : profile->cameraSize;
}

}  // namespace game
