/*
 * Starts clips and states, sets their speed, passes on state changes and moves textures, in
 * components that work independently of one another. State names go through one helper, which
 * takes an empty name for the state the animator is already in. Loops over animators run on a copy
 * of the list and skip the ones that are gone. State changes go from the dispatcher to the
 * components on the animator's own object: C++ targets through an interface, scripts by method
 * name.
 */
#include "ui/lists/animation/AnimationComponents.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/ForeignComponent.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

using engine::Animator;

int StateOrCurrent(Animator& animator, std::string_view name) {
    return name.empty() ? animator.Current().hash : Animator::Hash(name);
}

// The references in the copied list keep each component alive while handlers run, and let a
// handler add or remove components without upsetting the loop. Enabled is checked just before each
// call, so a component that an earlier handler disabled is passed over.
template <class... Parameters>
void TellStateTargets(const Animator& animator, void (IAnimationStateChangeTarget::*method)(Parameters...),
                      std::string_view methodName, const auto&... arguments) {
    const auto components = animator.sceneObject->Components();
    for (const Ref<Component>& component : std::vector(components.begin(), components.end())) {
        if (!component->ActiveAndEnabled()) continue;
        engine::Guarded([&] {
            if (auto* target = dynamic_cast<IAnimationStateChangeTarget*>(component.Get())) {
                (target->*method)(arguments...);
            } else if (auto* script = dynamic_cast<engine::ForeignComponent*>(component.Get())) {
                script->CallMethod(methodName, std::array{Value(arguments)...});
            }
        });
    }
}

}  // namespace

engine::Routine AnimationHelper::PlayStates() {
    if (delayTime > 0) co_await engine::Seconds(delayTime);
    engine::ClipPlayer& player = Live(sceneObject->Get<engine::ClipPlayer>());
    // Only the first clip cross-fades from what is playing; the others wait in the queue, in list
    // order.
    for (size_t i = 0; i < states.size(); ++i) i == 0 ? player.CrossFade(states[i]) : player.Queue(states[i]);
}

void AnimationSpeedSetter::OnStarted() {
    for (const AnimationSpeedGroup& group : groups) {
        const engine::AnimationClip* clip = ani->Find(group.state);
        // A clip made at 60 frames a second with fps 30 gets speed 0.5. The test of frameRate
        // keeps the division from a zero.
        if (clip && clip->frameRate > 0) ani->SetSpeed(group.state, group.fps / clip->frameRate);
    }
}

void AnimatorRandomPlayer::OnEnabled() {
    for (Animator* animator : std::vector(anis)) {
        if (!animator) continue;
        animator->Play(StateOrCurrent(*animator, engine::Random::Of(stateNames)), 0, engine::Random::Float(0, 1));
    }
}

void BatchAnimatorSingleStatePlayer::SwitchState(std::string_view name) {
    std::optional<int> state;
    for (Animator* animator : std::vector(anis)) {
        if (!animator) continue;
        // The first live animator settles the state for all. With an empty name the others
        // therefore join its current state rather than restart their own.
        if (!state) state = StateOrCurrent(*animator, name);
        animator->Play(*state, 0, needRandom ? engine::Random::Float(0, 1) : 0);
    }
}

void BatchAnimatorSingleStatePlayer::EnableAll(bool enabled) {
    for (Animator* animator : std::vector(anis)) {
        if (animator) animator->SetEnabled(enabled);
    }
}

AnimationEventListener* AnimationEventListener::Get(SceneObject& object, bool addNew) {
    auto* listener = object.FirstBelow<AnimationEventListener>();
    if (listener || !addNew) return listener;
    // The listener goes on the animator's own object, which may lie below the given one, since the
    // marks of clips call methods there.
    if (const Animator* animator = object.FirstBelow<Animator>())
        return animator->sceneObject->Add<AnimationEventListener>();
    engine::Log::Error("Can't find a child with Aniamtor.");
    return nullptr;
}

void AnimationStateChangeDispatcher::OnEnter(Animator& animator, const engine::StateInfo& state) {
    TellStateTargets(animator, &IAnimationStateChangeTarget::OnAnimationEnter, "OnAnimationEnter", state.hash,
                     state.time, param);
}

void AnimationStateChangeDispatcher::OnExit(Animator& animator, const engine::StateInfo& state) {
    TellStateTargets(animator, &IAnimationStateChangeTarget::OnAnimationExit, "OnAnimationExit", state.hash, param);
}

void RangeSoldierTrainAnim::OnFire() {
    if (bullet) bullet->Play();
}

void TextureTilingOffsetAdjustor::OnStarted() {
    Live(sceneObject->Get<engine::Renderer>()).SetProperty(engine::Shader::PropertyId(TilingOffsetName), tilingOffset);
}

void UVAnimation::OnStarted() {
    _renderer = sceneObject->Get<engine::Renderer>();
    _tilingAndOffset = {tilingX, tilingY, 0, 0};
}

void UVAnimation::OnFrame() {
    static const int id = engine::Shader::PropertyId("_MainTex_ST");
    // A long frame counts as 0.0333 s at most, so a stall doesn't make the texture jump: at a
    // speed of 3 one step is about 0.1 of a texture at most.
    const float seconds = engine::Clamp(engine::Clock::SmoothDelta(), 0, 0.0333f);
    // Dropping whole textures keeps the offset small, and so precise, however long it runs: 0.95 +
    // 0.1 becomes 0.05. With a negative speed it stays between -1 and 0.
    _tilingAndOffset.z = std::fmod(_tilingAndOffset.z + x1speed * seconds, 1.0f);
    _tilingAndOffset.w = std::fmod(_tilingAndOffset.w + y1speed * seconds, 1.0f);
    if (_renderer) _renderer->SetProperty(id, _tilingAndOffset);
}

}  // namespace game
