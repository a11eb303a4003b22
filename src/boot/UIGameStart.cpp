#include "boot/UIGameStart.h"

#include "engine/scene/World.h"
#include "foundation/scene/Live.h"
#include "map/framework/camera/MainCameraManager.h"

namespace game {

void UIGameStart::OnStarted() {
    hideNode->SetActive(false);
    slider->sceneObject->SetActive(false);
    progress->sceneObject->SetActive(false);
    msgText->sceneObject->SetActive(true);
    auto* camera = Live(transform->Find("UIGameStartCamrea")).sceneObject->Get<engine::Camera>();
    Live(MainCameraManager::Instance()).TryToAddCamera(Live(camera), -1);
}

void UIGameStart::OnDestroy() {
    engine::World::Destroy(sceneObject);
}

}  // namespace game
