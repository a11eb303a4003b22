/*
 * Drives the map's camera from clips, and swaps it for a story's own. A CameraBehaviour turns its
 * play time into a share of the way between two places or scales and passes the result to
 * CameraManager, while TimeLineCamera works apart from the clips, from its start to its
 * destruction.
 */
#include "map/units/story/StoryCamera.h"

#include "engine/scene/World.h"
#include "engine/widgets/WidgetEvents.h"
#include "map/framework/camera/CameraManager.h"
#include "map/units/story/BehaviourOf.h"

namespace game {

Ref<engine::Playable> CameraClip::CreateBehaviour(engine::Director&) {
    const auto behaviour = BehaviourOf<CameraBehaviour, CameraMoveSettings>(*this);
    behaviour->duration = clipDuration;
    return behaviour;
}

void CameraBehaviour::OnFrame(float delta, std::span<const float>) {
    using enum CameraOperaType;
    if (updateState) return;
    timer += delta;
    const bool once = cameraUpdateWay == CameraUpdateWay::Start;
    // A share of 0 is the first place and 1 the second: 1 second into a move of 4 gives 0.25, so a
    // height from 10 to 20 is 12.5. A duration of 0 goes straight to the second.
    const float share = once ? 0 : duration == 0 ? 1 : timer / duration;

    CameraManager& camera = CameraManager::instance();
    if (cameraOperaType == Position || cameraOperaType == PosAndHeight) {
        camera.MoveCameraQuickToPosition(ToVector3(Lerp(pos.XY(), pos2.XY(), share)));
    }
    if (cameraOperaType == Height || cameraOperaType == PosAndHeight) {
        camera.ChangeCameraScale(engine::Lerp(height, height2, share));
    }
    updateState = once;
}

void TimeLineCamera::OnStarted() {
    const SceneObject* ui = engine::World::Find("UIContainer/UIRoot/UICamera");
    engine::Camera* uiCamera = ui ? ui->Get<engine::Camera>() : nullptr;
    if (uiCamera && timeLineCamera) timeLineCamera->overlays.emplace_back(uiCamera);

    logicCamera = engine::World::Find("CameraContainer/LogicMainCamera");
    // Kept in logicCamera, as OnDestroyed has to switch the same object on again.
    if (logicCamera) logicCamera->SetActive(false);
    if (engine::WidgetEvents* events = engine::WidgetEvents::Current()) events->SetEnabled(true);
}

void TimeLineCamera::OnDestroyed() {
    if (logicCamera) logicCamera->SetActive(true);
}

}  // namespace game
