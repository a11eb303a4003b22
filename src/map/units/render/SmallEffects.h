#pragma once

#include "engine/core/math/Curve.h"
#include "engine/render/Camera.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"

// Small motions and effects of objects on the map and in the city.

namespace game {

// An icon that rises and spins for a second, then flies into its target in an arc and becomes its child. Its steps and
// its spin are per frame, not per second.
class FlyDropResource : public Component {
public:
    void SetFollowTarget(Transform& target);

    // By the share of the way that is left: how far the flight is bent along z.
    std::vector<engine::CurveKey> keys{{0, 0}, {0.2f, 0.04f}, {0.5f, 0.17f}, {0.95f, 1.5f}, {1, 0}};
    float stopFollowDis = 0.005f;

private:
    void OnFrame() override;
    void Rise();
    void Home();

    float _velocity = 0.01f;
    float _hangDurationTime = 1;
    Vector3 _flyUpOffset{0, 0, 0.03f};

    Weak<Transform> _followTarget;
    engine::Curve _distanceInfluence;
    Vector3 _startPos;
    double _startTime = 0;
    float _targetDistance = 0;
    bool _startFly = false, _startFollow = false;

    BOOST_DESCRIBE_CLASS(FlyDropResource, (Component), (SetFollowTarget, keys, stopFollowDis), (),
                         (_velocity, _hangDurationTime, _flyUpOffset))
};

// Waits until the system beside it has RoundNum particles, spreads them, and draws them to the target.
class ParMove : public Component {
public:
    void SetTarget(Transform* newTarget);
    void Play() const;        // anew, if it is stopped
    void DoCallBackAction();  // by itself when it has a target and the system doesn't play

    Weak<engine::ParticleSystem> par;
    Weak<Transform> target;
    float speed = 18;  // in each frame, and again for each further 0.016 s of a long one
    int RoundNum = 5;
    std::function<void()> CallBack;  // once
    bool isCanPlay = false;

protected:
    void OnCreated() override { par = sceneObject->Get<engine::ParticleSystem>(); }

private:
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(ParMove, (Component),
                         (SetTarget, Play, DoCallBackAction, par, target, speed, RoundNum, CallBack, isCanPlay), (), ())
};

class ShakeEffect : public Component {
public:
    void Shake() const;

    float time = 1, amountX = 1, amountY = 1, amountZ = 1, delay = 0;
    Weak<engine::Camera> shakeCamera;
    bool autoShake = true;  // each time it is enabled

protected:
    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(ShakeEffect, (Component),
                         (Shake, time, amountX, amountY, amountZ, delay, shakeCamera, autoShake), (), ())
};

struct TeleportEffectController : Component {
    void PlayMoveDownEffect() const;

    Weak<engine::ParticleSystem> root;
};
BOOST_DESCRIBE_STRUCT(TeleportEffectController, (Component), (PlayMoveDownEffect, root))

struct WorkerWorkKit : Component {
    void Play() const;

    Weak<engine::ParticleSystem> effect;
    Weak<Transform> carryHand;  // these three are the scripts'
    Weak<engine::SpriteRenderer> workState;
    Weak<SceneObject> needHideAccessory;
};
BOOST_DESCRIBE_STRUCT(WorkerWorkKit, (Component), (Play, effect, carryHand, workState, needHideAccessory))

// Stays behind its target as seen along its own heading, eases to a height above it, and looks at it. y is up.
class CustomSmoothFollow : public Component {
public:
    Weak<Transform> target;
    float distance = 12, height = 25;
    float heightDamping = 1;    // 0 for none
    float rotationDamping = 3;  // stored only

private:
    void OnAfterFrame() override;

    BOOST_DESCRIBE_CLASS(CustomSmoothFollow, (Component), (target, distance, height, heightDamping, rotationDamping),
                         (), ())
};

class Rotato_OBJ : public Component {
public:
    Vector3 rotate;  // degrees a second, about its own axes

private:
    void OnFrame() override;

    BOOST_DESCRIBE_CLASS(Rotato_OBJ, (Component), (rotate), (), ())
};

class Rotate : public Component {
public:
    Vector3 axis;
    float rate = 0;
    bool useWorldSpace = false;  // read at its start

protected:
    void OnStarted() override { _space = useWorldSpace ? engine::Space::World : engine::Space::Self; }

private:
    void OnFrame() override;

    engine::Space _space = engine::Space::Self;

    BOOST_DESCRIBE_CLASS(Rotate, (Component), (axis, rate, useWorldSpace), (), ())
};

}  // namespace game
