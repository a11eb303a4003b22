#include "ui/root/UIContainer.h"

#include "engine/scene/World.h"
#include "foundation/components/UIFollowTarget.h"

namespace game {
namespace {

[[maybe_unused]] const auto camerasForFollowers = UIFollowTarget::useRootCameras = [](UIFollowTarget& follower) {
    follower.gameCamera = UIContainer::mainCamera();
    follower.uiCamera = UIContainer::uiCamera;
};

}  // namespace

void UIContainer::Initialize(engine::WidgetRoot* root, engine::Panel* effect, engine::Panel* guide, engine::Panel* pop,
                             engine::Panel* flatui, engine::Panel* scene, engine::Camera* uiCam) {
    uiRoot = root;
    effectLayer = effect;
    guideLayer = guide;
    popLayer = pop;
    uiLayer = flatui;
    sceneLayer = scene;
    uiCamera = uiCam;
}

engine::Camera* UIContainer::mainCamera() {
    if (!_mainCamera) {
        const SceneObject* object = engine::World::Find("CameraContainer/LogicMainCamera");
        if (object) _mainCamera = object->Get<engine::Camera>();
    }
    return _mainCamera;
}

}  // namespace game
