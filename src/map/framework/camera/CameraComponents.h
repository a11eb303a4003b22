#pragma once

// Small components around the scene's cameras.

#include "collections/ResetAtEnd.h"
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"
#include "foundation/Engine.h"

namespace game {

// Keeps its object at the local position of the scene's camera.
class AutoSyncMainCameraPosition : public Component {
public:
    void SyncPosition();

private:
    void OnStarted() override { FindCamera(); }
    void OnAfterFrame() override { SyncPosition(); }
    void FindCamera();

    Weak<Transform> _mainCameraTransform;
    bool _inited = false;

    BOOST_DESCRIBE_CLASS(AutoSyncMainCameraPosition, (Component), (SyncPosition), (), ())
};

// Values to tune while the game runs. Those of the fog go to the city's mask when they change; scripts read the rest.
class CameraAdjust : public Component {
public:
    // The first one created, or null.
    static CameraAdjust* instance() { return _instance; }

    // The city's fog mask fills it. False while there is no mask: then it is asked again.
    static inline std::function<bool(float range, float blur, float circleRange)> refreshCityFog;

    float a = -0.1f, b = 1.2f;
    float fogRange = 0.08f, alphaIndex = 1.2f, fogCircleRange = 1;
    std::string fashionName;
    float cameraMin = 1.5f, cameraMinFov = 1, camDefault = 1.5f;
    int dropCount = 4;
    float maxRatio = 0.1f, maxRatioMulti = 1.05f;
    float innerRadiusA = 150, innerRadiusB = 50, outerRadiusA = 200, outerRadiusB = 100;
    engine::EaseKind easeType{}, easyTyle{};
    float interval = 0.5f;

private:
    using FogValues = std::array<float, 3>;

    void OnCreated() override;
    void OnFrame() override;

    static inline Weak<CameraAdjust> _instance;
    static inline const ResetAtEnd _reset{refreshCityFog};

    FogValues _pushed{fogRange, alphaIndex, fogCircleRange};

    BOOST_DESCRIBE_CLASS(CameraAdjust, (Component),
                         (instance, a, b, fogRange, alphaIndex, fogCircleRange, fashionName, cameraMin, cameraMinFov,
                          camDefault, dropCount, maxRatio, maxRatioMulti, innerRadiusA, innerRadiusB, outerRadiusA,
                          outerRadiusB, easeType, easyTyle, interval),
                         (), ())
};

// Confines the main camera to a band of 16:9 across the middle of the screen.
class CameraViewpointRectController : public Component {
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(CameraViewpointRectController, (Component), (), (), ())
};

// Scales a model, and a ring of others around it while that is shown.
class MapScalableObject : public Component {
public:
    void UpdateState(float scale, bool aroundVisible);

    // To try it by hand.
    void Test() { UpdateState(0.2f, true); }
    void Test2() { UpdateState(1, false); }

    Weak<Transform> centerModel;
    Weak<SceneObject> aroundContainer;
    std::vector<Weak<Transform>> aroundModels;

private:
    float _lastScale = 1;

    BOOST_DESCRIBE_CLASS(MapScalableObject, (Component),
                         (UpdateState, Test, Test2, centerModel, aroundContainer, aroundModels), (), ())
};

}  // namespace game
