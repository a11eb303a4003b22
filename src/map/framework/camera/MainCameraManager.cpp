#include "map/framework/camera/MainCameraManager.h"

#include "engine/scene/World.h"
#include "map/units/render/RenderFeatures.h"

#include <fmt/format.h>

namespace game {
namespace {

engine::Camera* CameraNamed(std::string_view name) {
    const SceneObject* object = engine::World::Find(name);
    return object ? object->Get<engine::Camera>() : nullptr;
}

engine::Camera* RequiredCamera(std::string_view name) {
    if (engine::Camera* camera = CameraNamed(name)) return camera;
    throw std::logic_error(fmt::format("the scene has no camera named \"{}\"", name));
}

}  // namespace

void MainCameraManager::Startup() {
    mainCamera = RequiredCamera("CameraManager");
    LogicMainCamera = RequiredCamera("LogicMainCamera");
    ShadowCamera = CameraNamed("ShadowCam");
}

void MainCameraManager::TryToAddCamera(engine::Camera& camera, int index) {
    auto& stack = mainCamera->overlays;
    if (std::ranges::count(stack, &camera, &Weak<engine::Camera>::Get) > 0) return;
    if (index < -1) throw std::out_of_range(fmt::format("the stack of cameras has no place {}", index));
    stack.emplace(index == -1 || index > std::ssize(stack) ? stack.end() : stack.begin() + index, &camera);
}

void MainCameraManager::ActiveShadowCamera(bool isactive) {
    if (ShadowCamera) ShadowCamera->SetEnabled(isactive);
}

void MainCameraManager::SetFeatureActive_UI_Grab(bool active) {
    const engine::Camera* camera = CameraNamed("UICamera");
    if (!camera) return;
    for (const Ref<engine::RenderFeature>& feature : camera->features) {
        if (engine::RefCast<GrabPassFeature>(feature) && feature->name == "NewGrabPassFeature")
            feature->active = active;
    }
}

}  // namespace game
