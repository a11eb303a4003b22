#pragma once

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

namespace game {

class Battle2DElementInfo;
class SmartZombieRenderer;

BOOST_DEFINE_ENUM_CLASS(NoisyZombieAnimateType, NZA_2D, NZA_3D, NZA_3D_Instancing)

// One figure of a horde. Its states are rows of the AnimationConfig, or -1 for none.
class NoisyZombieController : public Object {
public:
    NoisyZombieController(NoisyZombieAnimateType type, Transform& figure, Vector3 offset);

    void OnHolderMove(const engine::Matrix4& matRS) const;
    void UpdateDirection(Vector3 direction);
    void OnAnimationStateChanged(int state);
    void SetVisible(bool visible);

    const NoisyZombieAnimateType animateType;
    const Weak<Transform> tranZombie;
    const Vector3 relativePosition;  // within the footprint at the start

private:
    int _animationState = 0;
    int _2DMoveDir = 0;
    Weak<Battle2DElementInfo> _battle2DElementInfo;
    Weak<SmartZombieRenderer> _smartZombieRenderer;

    BOOST_DESCRIBE_CLASS(NoisyZombieController, (),
                         (OnHolderMove, UpdateDirection, OnAnimationStateChanged, SetVisible, animateType, tranZombie,
                          relativePosition),
                         (), ())
};

// The figures of a horde, in a rectangle that moves along the route and changes its size: x across the route, y along
// it. It keeps a timer of its own; while it is hidden, or has arrived, the figures rest. Main thread only.
class NoisyZombieComponent : public Component {
public:
    static constexpr int mostZombies = 10'000;

    // In the place of all that it had; more than mostZombies throw. The route lies in the space of the object's parent.
    void GenerateZombies(int amount, Vector3 start, Vector3 dest, Vector2 sizeAtStart, Vector2 sizeAtEnd,
                         float gatherTime, float stay);
    void UpdateTimer(float seconds);
    void OnPositionChanged(Vector3 start, Vector3 dest);
    void OnUpdateCameraDistance(float distance);

    // All but the last take effect after 0.1 s, so that a flicker changes nothing.
    void OnVisible(float seconds);
    void OnInvisible() override;  // so the object itself must have no renderer, which would call it too
    void SetZombiesVisible(bool visible);
    void SetZombieVisibleImmediately(bool visible);
    bool IsVisible() const { return _visible; }
    bool WillBeVisible() const { return _delayVisibleRoutine.Running() ? _nextSetVisible : _visible; }

    const std::vector<Ref<NoisyZombieController>>& zombies() const { return _zombies; }

    NoisyZombieAnimateType noisyZombieAnimate = NoisyZombieAnimateType::NZA_2D;
    Weak<Transform> scaleNode;  // the figures' parent; else its own transform
    std::vector<Weak<SceneObject>> samples;
    float minimumDistance = 0, maximumDistance = 0, minimumScale = 0, maximumScale = 0;

    int zombieAmount = 0;
    Vector3 startPosition, destPosition, currentPosition, moveDir;
    Vector2 startSize, endSize, currentSize, sizeScaleRate;
    float gatherTimeCost = 0, stayTime = 0, gatherProgress = 0, timer = 0;

private:
    static constexpr int noState = -1;

    using Component::OnVisible;

    void OnFrame() override;
    void AddZombie();
    engine::Matrix4 Footprint() const;
    engine::Routine SetVisibleSoon();

    std::vector<Ref<NoisyZombieController>> _zombies;
    int _currentAnimationState = noState;
    bool _visible = false, _nextSetVisible = false;
    engine::RoutineHandle _delayVisibleRoutine;
    float _cameraDistance = -1;

    BOOST_DESCRIBE_CLASS(NoisyZombieComponent, (Component),
                         (GenerateZombies, UpdateTimer, OnPositionChanged, OnUpdateCameraDistance,
                          (void(float))OnVisible, OnInvisible, SetZombiesVisible, SetZombieVisibleImmediately,
                          IsVisible, zombies, noisyZombieAnimate, scaleNode, samples, minimumDistance, maximumDistance,
                          minimumScale, maximumScale, zombieAmount, startPosition, destPosition, currentPosition,
                          moveDir, startSize, endSize, currentSize, sizeScaleRate, gatherTimeCost, stayTime,
                          gatherProgress, timer),
                         (), ())
};

// For hordes and their elements. A horde without a time to gather has arrived; an axis without extent keeps its scale.
float GatherProgress(float timer, float gatherTime);
Vector2 FootprintScale(Vector2 size, Vector2 startSize);

}  // namespace game
