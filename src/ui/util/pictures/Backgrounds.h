#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "ui/root/MaskContext.h"
#include "ui/util/pictures/AsyncTexture.h"

namespace game {

// What the backgrounds of full-screen popups share: the world costs nothing while one covers it.
//
// Each start needs its end, since the root counts the hiding of the main and the scene layer. Besides, the scene's
// camera and the gestures stop when it is enabled with a picture, and go on when the last such background is hidden.
class FullScreenBackground : public MaskContext {
public:
    Weak<engine::TextureWidget> uiTex;

protected:
    static void HideLayers();
    void ShowLayers() const;
    void RestScene(engine::Camera& camera);
    void LeaveScene();  // which goes on, unless another background rests it

    void OnEnabled() override;
    void OnDisabled() override;

private:
    static inline std::vector<const FullScreenBackground*> _resting;  // those for which the scene is off
    static inline const ResetAtEnd _reset{_resting};

    BOOST_DESCRIBE_CLASS(FullScreenBackground, (MaskContext), (uiTex), (), ())
};

// With an ordinary picture. All but uiTex are there for the scripts.
class CommonBgComponent : public FullScreenBackground {
public:
    void StartShowBackground() { HideLayers(); }
    void EndShowBackground() { ShowLayers(); }

    Weak<SceneObject> titleArea, returnBtn;
    Weak<engine::Label> title;
    Weak<engine::ParticleSystem> particle;
    Ref<AsyncTexture> asyncTex;

    BOOST_DESCRIBE_CLASS(CommonBgComponent, (FullScreenBackground),
                         (StartShowBackground, EndShowBackground, titleArea, returnBtn, title, particle, asyncTex), (),
                         ())
};

BOOST_DEFINE_ENUM_CLASS(BlurType, StandardGauss, SgxGauss)

// With one blurred picture of what the scene's camera sees at the start.
class BlurBgComponent : public FullScreenBackground {
public:
    void StartShowBackground();
    void EndShowBackground();

    // Its pass 0 reduces; 1 and 2, or for SgxGauss 3 and 4, blur one way and the other, by "_Parameter".
    Weak<engine::Material> material;
    int downsample = 1;  // the picture is halved so often
    float blurSize = 3;
    int blurIterations = 2;
    BlurType blurType = BlurType::StandardGauss;

private:
    void OnDestroyed() override { DropPicture(); }

    engine::RenderTexture* BlurredView(engine::Camera& camera) const;
    void DropPicture();

    Weak<engine::RenderTexture> _picture;

    BOOST_DESCRIBE_CLASS(BlurBgComponent, (FullScreenBackground),
                         (StartShowBackground, EndShowBackground, material, downsample, blurSize, blurIterations,
                          blurType),
                         (), ())
};

}  // namespace game
