/*
 * Runs a batch of particles and reports its progress to the caller's callbacks. Prepare makes the
 * shared context and the handler, and Launch fills in the particle list and the count before it
 * registers one processor per particle. A processor's start and finish events go to the handler,
 * which counts the finishes down; the last one calls onAllComplete and then raises
 * onHandlerFinish, on which the animation forgets the handler. Many steps can drop the last owner
 * of an object that is still running, so strong references are held across them.
 */
#include "ui/lists/effects/particles/ParticleAnimation.h"

#include "engine/core/Log.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"
#include "resources/AssetLease.h"
#include "ui/lists/effects/SceneObjectPool2.h"

namespace game::ParticleEffect {

using engine::Guarded;

void BaseAnimationProcessor::OnStartEvent() {
    const Ref<IParticleProcessor> self = this;
    DoStartProcessor();
    onStart.Raise(this);
}

void BaseAnimationProcessor::OnStepFinishEvent() {
    // ReportFinish erases the processor from the handler's list during Raise, so this reference
    // keeps it alive until the call returns.
    const Ref<IParticleProcessor> self = this;
    // Guarded, so that a failing stop doesn't hold back the finish event, without which the
    // batch's count would never reach zero.
    Guarded([this] { DoStopProcessor(); });
    onStepFinish.Raise(this);
}

void BaseAnimationHandler::Stop() {
    const Ref<BaseAnimationHandler> self = this;
    while (!_processors.empty()) {
        // Taken off the list before it is stopped, so the loop gets on whatever the stop does, and
        // an erase by ReportFinish in the meantime finds nothing left to remove.
        const Ref<IParticleProcessor> processor = std::move(_processors.front());
        _processors.erase(_processors.begin());
        processor->StopProcessor();
    }
}

void BaseAnimationHandler::Register(Ref<IParticleProcessor> processor) {
    processor->onStart.Add(this, &BaseAnimationHandler::ReportStart);
    processor->onStepFinish.Add(this, &BaseAnimationHandler::ReportFinish);
    _processors.push_back(std::move(processor));
    // One watch serves the whole batch: the first processor starts it, and the later ones find it
    // active.
    if (!_watch.Active())
        engine::Timer::Schedule(
            _watch, 0, [this] { FinishLostOnes(); }, /*times=*/0);
}

// Their tweens have ended with them, without a word.
void BaseAnimationHandler::FinishLostOnes() {
    const Ref<BaseAnimationHandler> self = this;
    // Goes over a copy, because a stop can lead to ReportFinish, which erases from _processors.
    for (const Ref<IParticleProcessor>& processor : std::vector(_processors)) {
        if (!processor->particle()) processor->StopProcessor();
    }
}

void BaseAnimationHandler::ReportStart(IParticleProcessor* processor) {
    // Unsubscribes first, so a processor's start is reported once.
    processor->onStart.Remove(this, &BaseAnimationHandler::ReportStart);
    CallIfSet(processor->baseContext().onStart, processor->particle());
}

void BaseAnimationHandler::ReportFinish(IParticleProcessor* processor) {
    const Ref<BaseAnimationHandler> self = this;
    // Held separately, as the context is still needed after the processor has left the list.
    const Ref<BaseAnimationProcessorContext> context = &processor->baseContext();
    processor->onStepFinish.Remove(this, &BaseAnimationHandler::ReportFinish);
    std::erase(_processors, processor);
    Guarded([&] { CallIfSet(context->onStepComplete, processor->particle()); });
    // With three particles the count goes 3, 2, 1, 0, and only the third finish passes this line.
    if (--context->processorNum != 0) return;

    // The handler is already inactive and its watch cancelled when onAllComplete runs.
    _isActive = false;
    _watch.Cancel();
    Guarded([&] { CallIfSet(context->onAllComplete, context->data, context->sceneObjectList); });
    onHandlerFinish.Raise(this);
}

Ref<BaseAnimationHandler> BaseParticleAnimation::StartAnimation(
    Particles sceneObjectList, Vector3 startPos, Vector3 endPos, float duration, SceneObjectAction onStepComplete,
    AllCompleteAction onAllComplete, Ref<engine::Map> paramDic, SceneObjectAction onStart, Value data) {
    for (SceneObject* particle : sceneObjectList) Live(particle);
    const auto context = Prepare(startPos, endPos, duration, std::move(onStepComplete), std::move(onAllComplete),
                                 paramDic.Get(), std::move(onStart), std::move(data));
    // The context refers to the handler only weakly, and Forget may drop it from _handlers while
    // Launch runs. Locking it beforehand keeps it alive for Launch and for the caller.
    Ref<BaseAnimationHandler> handler = context->baseHandler.Lock();
    Launch(std::move(sceneObjectList), *context);
    return handler;
}

Ref<BaseAnimationHandler> BaseParticleAnimation::StartAnimation(
    std::string templatePath, int count, SceneObjectAction initializer, bool autoActive, Vector3 startPos,
    Vector3 endPos, float duration, SceneObjectAction onStepComplete, AllCompleteAction onAllComplete,
    Ref<engine::Map> paramDic, SceneObjectAction onStart, Value data) {
    const auto context = Prepare(startPos, endPos, duration, std::move(onStepComplete), std::move(onAllComplete),
                                 paramDic.Get(), std::move(onStart), std::move(data));
    Ref<BaseAnimationHandler> handler = context->baseHandler.Lock();
    // kept isn't used in the body, but it keeps the handler alive until the load is done, since
    // the context holds it weakly. self does the same for the animation.
    const auto launch = [=, self = Ref(this), kept = handler](SceneObject* loaded) {
        const AssetLease source(loaded);
        if (!source) return;
        Particles particles;
        for (int i = 0; i < count; ++i) {
            const Weak<SceneObject> particle =
                SceneObjectPool2::Instance().Spawn(*source, count, autoActive, templatePath);
            Guarded([&] { CallIfSet(initializer, particle.Get()); });  // else those before it would stay for good
            PlaceParticle(*particle);
            particles.push_back(particle);
        }
        self->Launch(std::move(particles), *context);
    };
    ResourceFacade::Instance().LoadResAsync<SceneObject>(templatePath, /*prewarm=*/false, launch);
    return handler;
}

void BaseParticleAnimation::StopAllAnimation() {
    // The list is emptied before the loop, because a handler that finishes calls Forget, which
    // would otherwise erase from the vector being walked.
    for (const Ref<BaseAnimationHandler>& handler : std::exchange(_handlers, {})) handler->Stop();
}

void BaseParticleAnimation::PlaceParticle(SceneObject& particle) {
    constexpr int uiLayer = 9;
    SceneObjectPool2& pool = SceneObjectPool2::Instance();
    // The parent depends on the particle's layer. The transform is reset after this, so that the
    // reset counts from the new parent.
    particle.transform->SetParent(particle.layer == uiLayer ? pool.uiPoolParent() : pool.poolParent(),
                                  engine::Keep::LocalPose);
    CommonUtil::ResetTransform(particle.transform);
}

Ref<BaseAnimationProcessorContext> BaseParticleAnimation::CreateProcessorContext(float, const engine::Map&) {
    return MakeRef<BaseAnimationProcessorContext>();
}

Ref<BaseAnimationProcessorContext> BaseParticleAnimation::Prepare(Vector3 startPos, Vector3 endPos, float duration,
                                                                  SceneObjectAction onStepComplete,
                                                                  AllCompleteAction onAllComplete,
                                                                  const engine::Map* paramDic,
                                                                  SceneObjectAction onStart, Value data) {
    // Stands in for a missing map and lives only as long as this call, so a context must copy what
    // it needs from it.
    const engine::Map none;
    // The common fields are set after this, so CreateProcessorContext can't rely on them and gets
    // duration as an argument.
    Ref<BaseAnimationProcessorContext> context = CreateProcessorContext(duration, paramDic ? *paramDic : none);
    context->startPos = startPos;
    context->endPos = endPos;
    context->duration = duration;
    context->onStepComplete = std::move(onStepComplete);
    context->onAllComplete = std::move(onAllComplete);
    context->onStart = std::move(onStart);
    context->data = std::move(data);
    context->baseHandler = _handlers.emplace_back(MakeRef<BaseAnimationHandler>());
    context->baseHandler->onHandlerFinish.Add(this, &BaseParticleAnimation::Forget);
    return context;
}

void BaseParticleAnimation::Launch(Particles particles, BaseAnimationProcessorContext& context) {
    context.sceneObjectList = particles;
    // The full count is set before the first processor exists. If one finishes during the loop,
    // the count goes from 3 to 2, say, and the batch isn't taken for complete.
    context.processorNum = static_cast<int>(particles.size());
    BaseAnimationHandler& handler = *context.baseHandler;
    try {
        for (int i = 0; i < std::ssize(particles); ++i) handler.Register(CreateProcessor(i, *particles[i], context));
    } catch (...) {
        // It could never complete, so those that have set out are called back.
        context.onStepComplete = nullptr;
        // The count can't reach zero here: if CreateProcessor throws at index 2 of 5, two
        // processors are stopped and 3 remain. ReportFinish therefore doesn't close the batch, and
        // the next lines do it by hand.
        handler.Stop();
        handler._isActive = false;
        handler._watch.Cancel();
        Forget(&handler);
        throw;
    }
}

// This may release the last reference to the handler, so callers that go on using it must hold
// one, as ReportFinish does.
void BaseParticleAnimation::Forget(BaseAnimationHandler* handler) {
    std::erase(_handlers, handler);
}

}  // namespace game::ParticleEffect
