#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/widgets/WidgetEvents.h"
#include "platform/device/NotchFit.h"
#include "ui/root/LoadingComponent.h"
#include "ui/root/UIContainer.h"

namespace game {

// The root of all that is on the screen: its size in the kit's units, its layers and its camera. It measures once, when
// it is created, and outlasts scenes; a second one destroys its own object. The statics that change a layer throw
// while there is none.
class UIManager : public Component, public NotchFit {
public:
    static UIManager* instance() { return _instance; }

    // The child is put at the layer's origin. With `autoAnchor` its widget or panel fills the layer.
    static void AddUIChild(SceneObject& child, bool autoAnchor);
    static void AddGuideChild(SceneObject& child, bool autoAnchor);
    static void AddSceneChild(SceneObject& child, bool autoAnchor);  // the anchors wait for the next drawing

    // Hides are counted: a layer goes with the first, and comes back when each has had its show. A show too many
    // swallows the next hide. The main and the popup layer are moved out of sight, and keep running; the scene layer is
    // deactivated. `isForce` goes past the count, and switches the main layer's object.
    static void HideMainUI(bool isForce = false);
    static void ShowMainUI(bool isForce = false);
    static void HideSceneUI();
    static void ShowSceneUI();
    static void HidePopUI();
    static void ShowPopUI();
    static void ResetMainUIVisible();
    static void ResetSceneUIVisible();
    static void ResetPopUIVisible();
    static bool mainUIVisible() { return _mainHides == 0; }
    static bool MainUIIsHide() { return _mainForcedAway; }
    static void HideMainUI2();  // deactivates the scripts' main screen, if it is there

    static void FixUIRoot(engine::WidgetRoot*, engine::Camera*, bool /*needBlock*/) {}  // scripts call it

    engine::Camera* mainCamera() const { return UIContainer::mainCamera(); }
    LoadingComponent* loadingComponent() const { return _loadingComponent; }

    // The camera that shows models in the UI runs while somebody holds its texture.
    engine::Camera* ui3dModelCamera();
    engine::RenderTexture* RetriveUI3dModelCameraTexture();
    void ReleaseUI3dModelCameraTexture(engine::RenderTexture*);

    static inline int mainUIState = 2;  // the scripts' own
    static inline Weak<engine::WidgetEvents> kitCamera;

    Event<> beforeShowMainUI, beforeHideMainUI;  // not for a forced one, nor a reset

    int kitWidth = 0, kitHeight = 0;
    int screenWidth = 0, screenHeight = 0;  // in pixels
    int offsetHeight = 0;                   // of the layers' middle
    int uiTopArchorOffset = 0;              // what the layers are higher than the design, on each side

    // Set by the template. The first three layers may be left out.
    int notchHeight = 0;  // in pixels
    Weak<engine::Panel> effectLayer, underUILayer, guideLayer, popLayer, uiLayer, sceneLayer, matchLayer;
    Weak<engine::WidgetRoot> uiRoot;
    Weak<engine::Camera> uiCamera;

private:
    static UIManager& Root();

    void OnCreated() override;
    void FitAroundNotch();
    void Measure();
    void LayOutLayers() const;

    static inline Weak<UIManager> _instance;
    static inline int _mainHides = 0, _sceneHides = 0, _popHides = 0;
    static inline bool _mainForcedAway = false;
    static inline const ResetAtEnd _reset{_mainHides, _sceneHides, _popHides, _mainForcedAway};

    Weak<LoadingComponent> _loadingComponent;
    Weak<engine::Camera> _modelCamera;
    int _modelCameraUsers = 0;

    BOOST_DESCRIBE_CLASS(UIManager, (Component),
                         (instance, AddUIChild, AddGuideChild, AddSceneChild, HideMainUI, ShowMainUI, HideSceneUI,
                          ShowSceneUI, HidePopUI, ShowPopUI, ResetMainUIVisible, ResetSceneUIVisible, ResetPopUIVisible,
                          mainUIVisible, MainUIIsHide, HideMainUI2, FixCamera, FixUIRoot, mainCamera, loadingComponent,
                          ui3dModelCamera, RetriveUI3dModelCameraTexture, ReleaseUI3dModelCameraTexture, mainUIState,
                          kitCamera, differentResolution, cameraViewRect, orthographicSize, beforeShowMainUI,
                          beforeHideMainUI, kitWidth, kitHeight, screenWidth, screenHeight, offsetHeight,
                          uiTopArchorOffset, notchHeight, effectLayer, underUILayer, guideLayer, popLayer, uiLayer,
                          sceneLayer, matchLayer, uiRoot, uiCamera),
                         (), ())
};

}  // namespace game
