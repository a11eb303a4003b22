#pragma once

// Icons in motion. A style gives each of them, here called particles, a timed course. One start of a style is an
// emission: a handler over a processor for each particle, all sharing a context. Main thread only.

#include "engine/scene/SceneObject.h"
#include "engine/time/Timer.h"
#include "foundation/Engine.h"

namespace game::ParticleEffect {

class BaseAnimationHandler;

using Particles = std::vector<Weak<SceneObject>>;
using SceneObjectAction = std::function<void(SceneObject*)>;
using AllCompleteAction = std::function<void(Value data, const Particles&)>;

class BaseAnimationProcessorContext : public Object {
public:
    Particles sceneObjectList;
    Vector3 startPos, endPos;  // each style says in which space
    float duration = 0;
    SceneObjectAction onStepComplete;
    AllCompleteAction onAllComplete;
    SceneObjectAction onStart;
    int processorNum = 0;  // not yet finished
    Weak<BaseAnimationHandler> baseHandler;
    Value data;

    BOOST_DESCRIBE_CLASS(BaseAnimationProcessorContext, (),
                         (sceneObjectList, startPos, endPos, duration, onStepComplete, onAllComplete, onStart,
                          processorNum, baseHandler, data),
                         (), ())
};

class IParticleProcessor : public virtual Object {
public:
    virtual BaseAnimationProcessorContext& baseContext() const = 0;
    virtual SceneObject* particle() const = 0;
    virtual void StopProcessor() = 0;  // it finishes at once

    Event<IParticleProcessor*> onStepFinish, onStart;

    BOOST_DESCRIBE_CLASS(IParticleProcessor, (), (baseContext, particle, StopProcessor, onStepFinish, onStart), (), ())
};

class BaseAnimationProcessor : public IParticleProcessor {
public:
    BaseAnimationProcessor(BaseAnimationProcessorContext& context, SceneObject& particle)
        : _context(&context), _particle(&particle) {}

    BaseAnimationProcessorContext& baseContext() const override { return *_context; }
    SceneObject* particle() const override { return _particle; }
    void StopProcessor() override { OnStepFinishEvent(); }

    // For the style: each runs its Do… hook, and then raises its event.
    void OnStartEvent();
    void OnStepFinishEvent();

protected:
    virtual void DoStartProcessor() {}
    virtual void DoStopProcessor() {}

private:
    const Ref<BaseAnimationProcessorContext> _context;
    const Weak<SceneObject> _particle;

    BOOST_DESCRIBE_CLASS(BaseAnimationProcessor, (IParticleProcessor), (OnStartEvent, OnStepFinishEvent), (), ())
};

// An emission. It tells the context's callbacks of each particle once, whatever they throw, and also of one that was
// destroyed on its way. Without particles it never finishes.
class BaseAnimationHandler : public Object {
public:
    void Stop();  // the particles that are left are reported as arrived
    bool IsActive() const { return _isActive; }

    Event<BaseAnimationHandler*> onHandlerFinish;  // after the context's onAllComplete

private:
    friend class BaseParticleAnimation;

    void Register(Ref<IParticleProcessor> processor);
    void ReportStart(IParticleProcessor* processor);
    void ReportFinish(IParticleProcessor* processor);
    void FinishLostOnes();

    std::vector<Ref<IParticleProcessor>> _processors;  // not yet finished
    engine::TimerHandle _watch;
    bool _isActive = true;

    BOOST_DESCRIBE_CLASS(BaseAnimationHandler, (), (Stop, IsActive, onHandlerFinish), (), ())
};

// A style. Its parameters come from `paramDic`, which may be null. The particles stay the caller's to give back.
// A start that throws leaves nothing running, and calls nobody back.
class IParticleAnimation : public virtual Object {
public:
    virtual std::string type() const = 0;

    virtual Ref<BaseAnimationHandler> StartAnimation(Particles sceneObjectList, Vector3 startPos, Vector3 endPos,
                                                     float duration, SceneObjectAction onStepComplete,
                                                     AllCompleteAction onAllComplete, Ref<engine::Map> paramDic,
                                                     SceneObjectAction onStart, Value data) = 0;

    // The particles are taken from the pool when their template has loaded, and never if it doesn't. Until then Stop
    // has no effect.
    virtual Ref<BaseAnimationHandler> StartAnimation(std::string templatePath, int count, SceneObjectAction initializer,
                                                     bool autoActive, Vector3 startPos, Vector3 endPos, float duration,
                                                     SceneObjectAction onStepComplete, AllCompleteAction onAllComplete,
                                                     Ref<engine::Map> paramDic, SceneObjectAction onStart,
                                                     Value data) = 0;
    virtual void StopAllAnimation() = 0;

private:
    using Started = Ref<BaseAnimationHandler>;
    using Step = SceneObjectAction;

    // clang-format off
    BOOST_DESCRIBE_CLASS(IParticleAnimation, (),
                         (type,
                          (Started (Particles, Vector3, Vector3, float, Step, AllCompleteAction, Ref<engine::Map>, Step,
                                    Value)) StartAnimation,
                          (Started (std::string, int, Step, bool, Vector3, Vector3, float, Step, AllCompleteAction,
                                    Ref<engine::Map>, Step, Value)) StartAnimation,
                          StopAllAnimation),
                         (), ())
    // clang-format on
};

class BaseParticleAnimation : public IParticleAnimation {
public:
    Ref<BaseAnimationHandler> StartAnimation(Particles sceneObjectList, Vector3 startPos, Vector3 endPos,
                                             float duration, SceneObjectAction onStepComplete,
                                             AllCompleteAction onAllComplete, Ref<engine::Map> paramDic,
                                             SceneObjectAction onStart, Value data) override;
    Ref<BaseAnimationHandler> StartAnimation(std::string templatePath, int count, SceneObjectAction initializer,
                                             bool autoActive, Vector3 startPos, Vector3 endPos, float duration,
                                             SceneObjectAction onStepComplete, AllCompleteAction onAllComplete,
                                             Ref<engine::Map> paramDic, SceneObjectAction onStart, Value data) override;
    void StopAllAnimation() override;

    // Puts it at the origin of the pool's root for its layer.
    static void PlaceParticle(SceneObject& particle);

protected:
    virtual Ref<BaseAnimationProcessorContext> CreateProcessorContext(float duration, const engine::Map& paramDic);
    virtual Ref<IParticleProcessor> CreateProcessor(int index, SceneObject& particle,
                                                    BaseAnimationProcessorContext& context) = 0;

private:
    Ref<BaseAnimationProcessorContext> Prepare(Vector3 startPos, Vector3 endPos, float duration,
                                               SceneObjectAction onStepComplete, AllCompleteAction onAllComplete,
                                               const engine::Map* paramDic, SceneObjectAction onStart, Value data);
    void Launch(Particles particles, BaseAnimationProcessorContext& context);
    void Forget(BaseAnimationHandler* handler);

    std::vector<Ref<BaseAnimationHandler>> _handlers;  // that run

    BOOST_DESCRIBE_CLASS(BaseParticleAnimation, (IParticleAnimation), (), (), ())
};

}  // namespace game::ParticleEffect
