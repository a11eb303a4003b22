#include "ui/util/pictures/Backgrounds.h"

#include "engine/device/Screen.h"
#include "engine/input/Gestures.h"
#include "engine/render/Draw.h"
#include "foundation/scene/Live.h"
#include "ui/root/UIManager.h"

namespace game {
namespace {

using engine::Camera;
using engine::RenderTexture;

// While the scene isn't drawn, the UI's camera must wipe what is left of it.
void SwitchScene(Camera& sceneCamera, bool on) {
    sceneCamera.SetEnabled(on);
    Camera* ui = UIContainer::uiCamera;
    if (!ui || (!on && ui->clear == engine::ClearKind::Colour)) return;
    ui->clear = on ? engine::ClearKind::Depth : engine::ClearKind::Colour;
    if (!on) ui->background = Colour::Black();
}

}  // namespace

void FullScreenBackground::HideLayers() {
    UIManager::HideMainUI();
    UIManager::HideSceneUI();
    engine::Gestures::enabled = false;
}

void FullScreenBackground::ShowLayers() {
    UIManager::ShowMainUI();
    UIManager::ShowSceneUI();
    engine::Gestures::enabled = true;
}

void FullScreenBackground::OnEnabled() {
    Camera* camera = UIContainer::mainCamera();
    if (!camera || !camera->Enabled() || !uiTex || !uiTex->MainTexture()) return;
    if (!uiTex->sceneObject->ActiveInHierarchy()) return;
    SwitchScene(*camera, false);
    engine::Gestures::enabled = false;
}

void FullScreenBackground::OnDisabled() {
    Camera* camera = UIContainer::mainCamera();
    if (!camera || camera->Enabled() || !uiTex || !uiTex->MainTexture()) return;
    if (uiTex->sceneObject->ActiveInHierarchy()) return;
    SwitchScene(*camera, true);
    engine::Gestures::enabled = true;
}

void BlurBgComponent::StartShowBackground() {
    Camera& camera = Live(UIContainer::mainCamera());
    DropPicture();
    if (uiTex) uiTex->texture = _picture = BlurredView(camera);
    if (uiTex && uiTex->sceneObject->ActiveInHierarchy()) {
        SwitchScene(camera, false);
    } else {
        camera.SetEnabled(true);
    }
    HideLayers();
}

void BlurBgComponent::EndShowBackground() {
    DropPicture();
    SwitchScene(Live(UIContainer::mainCamera()), true);
    ShowLayers();
}

RenderTexture* BlurBgComponent::BlurredView(Camera& camera) const {
    engine::Material& blur = Live(material.Get());
    RenderTexture* picture = RenderTexture::Take(engine::screen.width, engine::screen.height, 24);
    const Weak<RenderTexture> ownTarget = std::exchange(camera.target, picture);
    camera.Draw();
    camera.target = ownTarget;

    const int halvings = engine::Clamp(downsample, 0, 30);
    const Vector2Int size{std::max(1, picture->Width() >> halvings), std::max(1, picture->Height() >> halvings)};
    const auto drawOn = [&](int pass, int iteration) {
        const float spread = blurSize / float(1 << halvings) + float(iteration);
        blur.values.Set(engine::Shader::PropertyId("_Parameter"), Vector4{spread, -spread, 0, 0});
        RenderTexture* next = RenderTexture::Take(size.x, size.y);
        engine::Draw::Copy(*picture, next, &blur, pass);
        RenderTexture::Give(std::exchange(picture, next));
    };
    drawOn(0, 0);
    const int firstPass = blurType == BlurType::SgxGauss ? 3 : 1;
    for (int i = 0; i < blurIterations; ++i) {
        drawOn(firstPass, i);
        drawOn(firstPass + 1, i);
    }
    return picture;
}

// The widget's Weak ends with it.
void BlurBgComponent::DropPicture() {
    if (_picture) RenderTexture::Give(_picture);
}

}  // namespace game
