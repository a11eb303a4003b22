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

void FullScreenBackground::ShowLayers() const {
    UIManager::ShowMainUI();
    UIManager::ShowSceneUI();
    engine::Gestures::enabled = std::ranges::count(_resting, this) == std::ssize(_resting);  // no other rests it
}

void FullScreenBackground::RestScene(Camera& camera) {
    std::erase(_resting, this);
    _resting.push_back(this);
    SwitchScene(camera, false);
    engine::Gestures::enabled = false;
}

void FullScreenBackground::LeaveScene() {
    std::erase(_resting, this);
    Camera* camera = UIContainer::mainCamera();
    if (!camera || !_resting.empty()) return;
    SwitchScene(*camera, true);
    engine::Gestures::enabled = true;
}

void FullScreenBackground::OnEnabled() {
    Camera* camera = UIContainer::mainCamera();
    if (!camera || !uiTex || !uiTex->MainTexture() || !uiTex->sceneObject->ActiveInHierarchy()) return;
    if (camera->Enabled() || !_resting.empty()) RestScene(*camera);
}

void FullScreenBackground::OnDisabled() {
    const Camera* camera = UIContainer::mainCamera();
    const bool isOff = camera && !camera->Enabled();
    const bool hidesPicture = uiTex && uiTex->MainTexture() && !uiTex->sceneObject->ActiveInHierarchy();
    // The picture may have been given back by now; or it came late, and a script has switched the scene off for it.
    if (std::ranges::count(_resting, this) > 0 || (isOff && hidesPicture)) LeaveScene();
}

void BlurBgComponent::StartShowBackground() {
    Camera& camera = Live(UIContainer::mainCamera());
    DropPicture();
    if (uiTex) uiTex->texture = _picture = BlurredView(camera);
    if (uiTex && uiTex->sceneObject->ActiveInHierarchy()) {
        RestScene(camera);
    } else {
        camera.SetEnabled(true);
    }
    HideLayers();
}

void BlurBgComponent::EndShowBackground() {
    DropPicture();
    LeaveScene();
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
