#pragma once

#include "engine/render/Camera.h"
#include "foundation/Engine.h"

namespace game {

// Knows the start-up scene's cameras. `mainCamera` begins the picture, and all others are drawn as its overlays.
class MainCameraManager : public Component {
public:
    // The one created last, or null.
    static MainCameraManager* Instance() { return _instance; }

    // Finds them by their objects' names. Throws when one other than the shadow's is missing.
    void Startup();

    // Into the overlays, unless it is there. With -1, or beyond the end, it goes last.
    void TryToAddCamera(engine::Camera& camera, int index);

    void ActiveShadowCamera(bool isactive);
    void SetMainCameraState(bool enabled) { mainCamera->SetEnabled(enabled); }

    // Switches the copy of the screen that blurred backgrounds are made of.
    void SetFeatureActive_UI_Grab(bool active);

    Weak<engine::Camera> mainCamera, LogicMainCamera, ShadowCamera;

private:
    void OnCreated() override { _instance = this; }

    static inline Weak<MainCameraManager> _instance;

    BOOST_DESCRIBE_CLASS(MainCameraManager, (Component),
                         (Instance, Startup, TryToAddCamera, ActiveShadowCamera, SetMainCameraState,
                          SetFeatureActive_UI_Grab, mainCamera, LogicMainCamera, ShadowCamera),
                         (), ())
};

}  // namespace game
