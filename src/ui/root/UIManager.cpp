#include "ui/root/UIManager.h"

#include "config/tables/settings/Settings.h"
#include "engine/assets/Texture.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/World.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"
#include "ui/util/UITools.h"

namespace game {
namespace {

using engine::Camera;
using engine::Panel;
using engine::screen;
using engine::World;

constexpr int designWidth = 1080, designHeight = 1920;
constexpr std::string_view phoneWithOffset = "Pixel 2 XL";
constexpr int offsetOfThatPhone = 84;

// Gives the child's rectangle if it is anchored.
engine::WidgetRect* AddToLayer(Panel* layer, SceneObject& child, bool autoAnchor) {
    SceneObject* parent = Live(layer).sceneObject;
    auto* rect = autoAnchor ? &Live(child.Get<engine::WidgetRect>()) : nullptr;
    UITools::PutUnder(*parent, child);
    if (rect) rect->Anchor(parent, 0, 0, 0, 0);
    return rect;
}

}  // namespace

UIManager& UIManager::Root() {
    return Live(instance());
}

void UIManager::OnCreated() {
    if (_instance) return World::Destroy(sceneObject);
    _instance = this;

    screenWidth = screen.width;
    screenHeight = screen.height;
    differentResolution = notchHeight != 0;
    cameraViewRect = {0, 0, 1, 1};
    if (differentResolution) FitAroundNotch();
    Measure();
    UIContainer::Initialize(uiRoot, effectLayer, guideLayer, popLayer, uiLayer, sceneLayer, uiCamera);
    LayOutLayers();
    World::KeepAcrossScenes(*sceneObject);

    const SceneObject* loading = CommonUtil::GetChildByName(uiLayer->sceneObject, "LoadingComponent", true);
    if (loading) _loadingComponent = loading->Get<LoadingComponent>();
    kitCamera = uiCamera->sceneObject->Get<engine::WidgetEvents>();
}

void UIManager::FitAroundNotch() {
    orthographicSize = (float(screenHeight) - float(notchHeight)) / float(screenHeight);
    cameraViewRect.height = orthographicSize;
    uiCamera->viewport = cameraViewRect;
    uiCamera->size = orthographicSize;

    SceneObject* strip = World::Create("NotchCamera");
    strip->transform->SetParent(transform, engine::Keep::LocalPose);
    Camera* painter = strip->Add<Camera>();
    painter->clear = engine::ClearKind::Colour;
    painter->background = Colour::Black();
    painter->orthographic = true;
    painter->layers = 0;
    painter->depth = -10;
    painter->viewport = {0, orthographicSize, 1, 1 - orthographicSize};
}

// The offsets are pixels, and serve as units: the screens are laid out for that.
void UIManager::Measure() {
    kitWidth = designWidth;
    if (Settings::Current().screenNotchType != 0) {
        offsetHeight = (engine::Truncate(screen.safeArea.height) - screenHeight) / 2;
        kitHeight = engine::Round(designWidth / (screen.safeArea.width / screen.safeArea.height));
    } else {
        offsetHeight = engine::device.name.find(phoneWithOffset) != std::string::npos ? offsetOfThatPhone : 0;
        kitHeight = engine::Round(designWidth / uiCamera->Aspect()) - offsetHeight;
    }
    uiTopArchorOffset = (kitHeight - designHeight) / 2;
}

void UIManager::LayOutLayers() const {
    const auto fit = [this](Panel& layer) {
        layer.ClearAnchors();
        layer.SetRect(0, float(offsetHeight), float(kitWidth), float(kitHeight));
    };
    for (const auto& [layer, depth] : {std::pair{effectLayer, 99999}, {underUILayer, -1}, {guideLayer, 99998}}) {
        if (!layer) continue;
        fit(*layer);
        layer->depth = depth;
    }
    for (const Weak<Panel>& layer : {popLayer, uiLayer, sceneLayer, matchLayer}) fit(*layer);
    uiLayer->depth = 1;
}

void UIManager::AddUIChild(SceneObject& child, bool autoAnchor) {
    if (auto* rect = AddToLayer(Root().uiLayer, child, autoAnchor)) rect->UpdateAnchors();
}

void UIManager::AddGuideChild(SceneObject& child, bool autoAnchor) {
    if (auto* rect = AddToLayer(Root().guideLayer, child, autoAnchor)) rect->UpdateAnchors();
}

void UIManager::AddSceneChild(SceneObject& child, bool autoAnchor) {
    AddToLayer(Root().sceneLayer, child, autoAnchor);
}

void UIManager::HideMainUI(bool isForce) {
    if (isForce) {
        if (!Root().uiLayer) return;
        _mainForcedAway = true;
        return Root().uiLayer->sceneObject->SetActive(false);
    }
    if (_mainHides == 0) {
        Root().beforeHideMainUI.Raise();
        Root().uiLayer->transform->SetLocalPosition(UIConst::UI_LAYER_INVISIBLE_POSITION);
    }
    ++_mainHides;
}

void UIManager::ShowMainUI(bool isForce) {
    if (isForce) {
        if (!Root().uiLayer) return;
        _mainForcedAway = false;
        return Root().uiLayer->sceneObject->SetActive(true);
    }
    if (--_mainHides != 0) return;
    Root().beforeShowMainUI.Raise();
    Root().uiLayer->transform->SetLocalPosition(UIConst::UI_LAYER_VISIBLE_POSITION);
}

void UIManager::HideSceneUI() {
    if (_sceneHides == 0) Root().sceneLayer->sceneObject->SetActive(false);
    ++_sceneHides;
}

void UIManager::ShowSceneUI() {
    if (--_sceneHides == 0) ResetSceneUIVisible();
}

void UIManager::HidePopUI() {
    if (_popHides == 0) Root().popLayer->transform->SetLocalPosition(UIConst::INVISIBLE_POSITION);
    ++_popHides;
}

void UIManager::ShowPopUI() {
    if (--_popHides == 0) ResetPopUIVisible();
}

void UIManager::ResetMainUIVisible() {
    _mainHides = 0;
    Root().uiLayer->transform->SetLocalPosition(UIConst::UI_LAYER_VISIBLE_POSITION);
}

void UIManager::ResetSceneUIVisible() {
    _sceneHides = 0;
    Root().sceneLayer->sceneObject->SetActive(true);
}

void UIManager::ResetPopUIVisible() {
    _popHides = 0;
    Root().popLayer->transform->SetLocalPosition(UIConst::VISIBLE_POSITION);
}

void UIManager::HideMainUI2() {
    UITools::SetGameActive(World::Find("MainUI(Clone)"), false);
}

Camera* UIManager::ui3dModelCamera() {
    if (!_modelCamera) {
        const SceneObject* object = World::Find("SceneExtraContext/UI3DModelCamera");
        if (object) _modelCamera = object->Get<Camera>();
    }
    return _modelCamera;
}

engine::RenderTexture* UIManager::RetriveUI3dModelCameraTexture() {
    Camera& camera = Live(ui3dModelCamera());
    ++_modelCameraUsers;
    camera.SetEnabled(true);
    return camera.target;
}

void UIManager::ReleaseUI3dModelCameraTexture(engine::RenderTexture*) {
    if (_modelCameraUsers < 1) return;
    if (--_modelCameraUsers == 0 && _modelCamera) _modelCamera->SetEnabled(false);
}

}  // namespace game
