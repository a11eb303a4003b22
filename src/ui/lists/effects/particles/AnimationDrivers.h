#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/render/Camera.h"
#include "ui/lists/effects/PoolParticleLifeController.h"
#include "ui/lists/effects/particles/ParticleAnimation.h"

namespace game {

namespace ParticleEffect {

// Listens to one emission, to which its three On… methods are given as callbacks. Until that has completed it stands in
// the list of all drivers, which keeps it alive, and in its owner's.
class BaseAnimationDriver : public Object {
public:
    explicit BaseAnimationDriver(engine::List* belongList);
    static Ref<BaseAnimationDriver> Make(engine::List* belongList) { return MakeRef<BaseAnimationDriver>(belongList); }

    void OnStart(SceneObject* particle);  // raises onStart for the first only
    void OnStepComplete(SceneObject* particle);
    void OnAllComplete(Value data, const Particles& particles);

    virtual void Stop();

    // Stop each, the last first, and empty the list. An exception is logged and ends that.
    static void ClearAll() { ClearList(_allDrivers.Get()); }
    static void ClearList(engine::List* drivers);

    Ref<BaseAnimationHandler> animationHandler;  // the owner sets it
    Event<SceneObject*> onStart, onStepComplete;
    Event<Value, const Particles&> onAllComplete;

protected:
    virtual void DoFirstStepComplete(SceneObject*) {}
    virtual void DoOtherStepComplete(SceneObject*) {}
    virtual void DoAllComplete(const Particles&) {}

private:
    static void ForgetAll();

    static inline Ref<engine::List> _allDrivers;
    static inline const ResetAtEnd _reset{std::function<void()>(ForgetAll)};

    const Weak<engine::List> _belongList;
    bool _first = true, _firstStart = true;

    BOOST_DESCRIBE_CLASS(BaseAnimationDriver, (),
                         (Make, OnStart, OnStepComplete, OnAllComplete, Stop, ClearAll, ClearList, animationHandler,
                          onStart, onStepComplete, onAllComplete),
                         (), ())
};

}  // namespace ParticleEffect

// Has a counter of the HUD pulse at each arrival, the first time with a sound. Its effect, if it has one, plays while
// particles arrive, and goes back to the pool `effectDuration` after the last.
class UIEndPosWithHeartbeatDriver : public ParticleEffect::BaseAnimationDriver {
public:
    UIEndPosWithHeartbeatDriver(Transform* targetTransform, PoolParticleLifeController* heartbeatEffect,
                                float effectDuration, std::string heartbeatAudio, engine::List* belongList);
    static Ref<UIEndPosWithHeartbeatDriver> Make(Transform* targetTransform,
                                                 PoolParticleLifeController* heartbeatEffect, float effectDuration,
                                                 std::string heartbeatAudio, engine::List* belongList);

    void KillScaler();  // gives the effect back at once; a pulse goes on
    void Stop() override;

    Event<UIEndPosWithHeartbeatDriver*> onStartScale;

protected:
    void DoFirstStepComplete(SceneObject*) override { Pulse(); }
    void DoOtherStepComplete(SceneObject*) override { Pulse(); }
    void DoAllComplete(const ParticleEffect::Particles&) override;

    const Weak<Transform> _transform;

private:
    void Pulse();
    void Rest() const;

    Weak<PoolParticleLifeController> _heartbeatEffect;
    const float _effectDuration;
    std::string _heartbeatAudio;

    BOOST_DESCRIBE_CLASS(UIEndPosWithHeartbeatDriver, (ParticleEffect::BaseAnimationDriver),
                         (Make, KillScaler, onStartScale), (), ())
};

// The same for a counter that moves.
class EffectCameraDynamicEndPosDriver : public UIEndPosWithHeartbeatDriver {
public:
    using UIEndPosWithHeartbeatDriver::UIEndPosWithHeartbeatDriver;
    static Ref<EffectCameraDynamicEndPosDriver> Make(Transform* transform, engine::Camera& effectCamera,
                                                     engine::Camera& uiCamera,
                                                     PoolParticleLifeController* heartbeatEffect, float effectDuration,
                                                     std::string heartbeatAudio, engine::List* belongList);

    // For a flight's "requestEndPos": where the counter is in the UI root's space, or was last seen.
    Vector3 RequestEndPos();

private:
    Vector3 _lastEndPos;

    BOOST_DESCRIBE_CLASS(EffectCameraDynamicEndPosDriver, (UIEndPosWithHeartbeatDriver), (Make, RequestEndPos), (), ())
};

}  // namespace game
