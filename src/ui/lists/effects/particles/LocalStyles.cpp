/*
 * Turns parameters into the moves of one UI particle at a time. Each Plan reads and derives its
 * numbers once, and the closure it returns holds them by value, so the parameters need not stay
 * alive. Called with a ParticleMotion, the closure sets the starting pose, queues tweens and names
 * one of them through FinishWith as the one that ends the course. Where a style uses the spawn
 * delay, it is multiplied by motion.index, so the particles set out one after another. Ascent and
 * Descent each hold what two of the styles have in common.
 */
#include "engine/core/Random.h"
#include "engine/tween/TransformTween.h"
#include "ui/lists/effects/particles/ParticleStyles.h"

namespace game {
namespace {

using engine::EaseKind;
using engine::Random;
using engine::TransformTween;
using ParticleEffect::ParticleMotion;
using ParticleEffect::StyleParameters;

void ShowAtScale(const ParticleMotion& motion, float scale) {
    motion.Activate();
    motion.transform().SetLocalScale(Vector3::One() * scale);
}

// The strength is the same on all three axes, and the punch waits for delay before it begins.
void PunchOnce(ParticleMotion& motion, float by, float seconds, float delay) {
    motion.Play(TransformTween::PunchScale(motion.transform(), Vector3::One() * by, seconds, 1, 0), delay);
}

// Where the particle's own positions count from.
Vector3 OriginOf(const Transform* marker) {
    // Without a marker nothing is subtracted, so one formula serves both cases: with a marker at x
    // 30 a start at x 100 becomes local x 70, and without one it stays 100.
    return marker ? marker->LocalPosition() : Vector3();
}

// The jump of the two styles that go up.
struct Ascent {
    Ascent(const StyleParameters& given, float power, float duration)
        : power(power),
          duration(duration),
          spawnDelay(given.SpawnDelay(20)),
          fixedDelay(given.Number("delay", 0)),
          target(given.Place("followTarget")),
          root(given.Place("rootTransform")) {}

    // Returns the jump so that a caller can time its own tweens by StartDelay. With a spawnDelay
    // of 0.1 and a fixedDelay of 0.5, index 3 starts at 0.8. The particle is active and at its
    // start position while it waits.
    Ref<engine::Tween> Play(ParticleMotion& motion) const {
        motion.FollowAlways(target, root);
        motion.Activate();
        motion.transform().SetLocalPosition(motion.startPos());
        const auto jump = TransformTween::JumpLocal(motion.transform(), motion.endPos(), power, 1, duration);
        motion.FinishWith(*jump);
        return motion.Play(jump, spawnDelay * motion.index + fixedDelay);
    }

    float power, duration, spawnDelay, fixedDelay;
    Weak<Transform> target, root;
};

// The way of the two styles that come down. What is moved stays hidden until its turn.
struct Descent {
    Descent(const StyleParameters& given, float duration)
        : heightRange(given.Number("heightRange", 50)),
          widthRange(given.Number("widthRange", 500)),
          spawnDelay(given.SpawnDelay(20)),
          duration(duration) {}

    void Play(ParticleMotion& motion, Transform& moved, EaseKind ease) const {
        // The OnStart callback runs after this call has returned, so it holds the object weakly
        // instead of the reference to moved.
        const Weak<SceneObject> object = moved.sceneObject;
        object->SetActive(false);
        // The spread is centred: a widthRange of 500 gives an offset from -250 to 250. Height
        // varies at the landing instead, where a heightRange of 50 stops the fall 0 to 50 above
        // endPos.
        moved.SetLocalPosition(motion.startPos() + Vector3{Random::Float(-widthRange / 2, widthRange / 2), 0, 0});
        const float ground = motion.endPos().y + Random::Float(0, heightRange);
        const auto fall = TransformTween::MoveLocalAxis(moved, engine::Axis::Y, ground, duration);
        motion.FinishWith(
            *motion.Play(fall, spawnDelay * motion.index, ease)->OnStart([object] { object->SetActive(true); }));
    }

    float heightRange, widthRange, spawnDelay, duration;
};

}  // namespace

auto GoUpAndFadeUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const Ascent ascent(given, /*power=*/0, duration);
    const float toAlpha = given.Number("toAlpha", 0);
    return [=](ParticleMotion& motion) {
        const auto jump = ascent.Play(motion);
        motion.Fade(toAlpha, duration, jump->StartDelay());
        // Ascent::Play has already activated the particle, so it is kept transparent while it
        // waits. whenStarted makes it opaque as the jump begins, and whenOver does so again after
        // the fade, so the toAlpha value doesn't stay on it.
        motion.SetAlpha(0);
        motion.StartWith(*jump);
        motion.whenStarted = motion.whenOver = [](ParticleMotion& its) { its.SetAlpha(1); };
    };
}

auto GoUpAndShrinkUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const Ascent ascent(given, given.Number("jumpPower", 50), duration);
    const float toScale = given.Number("toScale", 0);
    return [=](ParticleMotion& motion) {
        // First, so that it has its last step before the jump ends the course.
        const auto shrink = motion.Scale(motion.transform(), toScale, duration, 0);
        // The shrink was made without a delay because the jump didn't exist yet. It takes over the
        // jump's delay here, so both run side by side for the same duration.
        shrink->Delay(ascent.Play(motion)->StartDelay());
        motion.transform().SetLocalScale(Vector3::One());
    };
}

// The particle begins at endScale, 1 unless given, and shrinks to startScale, 0.2 unless given.
auto PunchAndShrinkUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const float startScale = given.Number("startScale", 0.2f), endScale = given.Number("endScale", 1);
    const float punchScale = given.Number("punchScale", 1.5f), stayTime = given.Number("stayTime", 1);
    // The punch and the shrink get equal halves of what stayTime leaves: a duration of 3 with a
    // stayTime of 1 gives 1 to each. stayTime has to be below duration for punchTime to be
    // positive.
    const float spawnDelay = given.SpawnDelay(20), punchTime = (duration - stayTime) * 0.5f;
    const bool setParentToUIPool = given.Flag("setParentToUIPool", true);
    const auto target = given.Place("followTarget");
    return [=](ParticleMotion& motion) {
        const float delay = spawnDelay * motion.index;
        // When there is a marker, the marker is moved to the start and the particle's own position
        // isn't set here.
        Transform* marker = motion.Follow(target);
        (marker ? *marker : motion.transform()).SetPosition(motion.startPos());
        ShowAtScale(motion, endScale);
        PunchOnce(motion, punchScale, punchTime, delay);
        motion.FinishWith(*motion.Scale(motion.transform(), startScale, punchTime, delay + stayTime));
        if (!setParentToUIPool) motion.returnsTo = ParticleMotion::Root::Same;
    };
}

auto PunchJumpAndFadeUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    constexpr float punchTime = 0.25f;
    const float startScale = given.Number("startScale", 1), endScale = given.Number("endScale", 2);
    const float jumpPower = given.Number("jumpPower", 50), spawnDelay = given.SpawnDelay(20);
    const auto target = given.Place("followTarget");
    return [=](ParticleMotion& motion) {
        const float delay = spawnDelay * motion.index;
        const Vector3 origin = OriginOf(motion.Follow(target));
        ShowAtScale(motion, startScale);
        // endScale is the strength of the punch here, not a scale that a tween ends at.
        PunchOnce(motion, endScale, punchTime, delay);
        // Start and end are shifted by the same origin, so the length and direction of the jump
        // stay as given.
        motion.transform().SetLocalPosition(motion.startPos() - origin);
        const auto jump =
            TransformTween::JumpLocal(motion.transform(), motion.endPos() - origin, jumpPower, 1, duration);
        motion.FinishWith(*motion.Play(jump, delay));
        // Begins as the punch ends and is over together with the jump: with a duration of 1 it
        // runs from 0.25 to 1 after the delay. This needs a duration above punchTime.
        motion.Fade(0, duration - punchTime, delay + punchTime);
    };
}

auto ShakeAndFadeUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const Vector3 strength = given.Point("strength", {20, 20, 20});
    const float spawnDelay = given.SpawnDelay(20), shakeTime = given.Number("shakeTime", 0);
    const float fadeDelay = duration - given.Number("fadeTime", 0);
    const auto target = given.Place("followTarget");
    return [=](ParticleMotion& motion) {
        const float delay = spawnDelay * motion.index;
        const Vector3 origin = OriginOf(motion.Follow(target));
        motion.Activate();
        motion.transform().SetLocalPosition(motion.startPos() - origin);
        motion.FinishWith(
            *motion.Play(TransformTween::ShakePosition(motion.transform(), shakeTime, strength, 50), delay));
        motion.Fade(0, shakeTime, delay + fadeDelay);
        // The fade goes to 0, so alpha is put back to 1 once the course is over.
        motion.whenOver = [](ParticleMotion& its) { its.SetAlpha(1); };
    };
}

auto ExpandAndShrinkUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const float startScale = given.Number("startScale", 0.2f), endScale = given.Number("endScale", 1);
    const float stayTime = given.Number("stayTime", 1), spawnDelay = given.SpawnDelay(20);
    const float expandTime = (duration - stayTime) * 0.5f;
    return [=](ParticleMotion& motion) {
        const float delay = spawnDelay * motion.index;
        ShowAtScale(motion, startScale);
        motion.Scale(motion.transform(), endScale, expandTime, delay);
        motion.FinishWith(*motion.Scale(motion.transform(), startScale, expandTime, delay + stayTime));
    };
}

auto ExpandFlyToAAndShrinkToBUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    constexpr float punchTime = 0.15f;
    const float startScale = given.Number("startScale", 1), maxScale = given.Number("maxScale", 2);
    const float endScale = given.Number("endScale", 1), punchScale = given.Number("punchScale", 1.5f);
    const float stayTime = given.Number("stayTime", 0), expandTime = given.Number("expandTime", 1);
    // The flight gets the rest of the duration. With a duration of 2 and the defaults that is 2 -
    // 0 - 1 - 0.15 = 0.85: the particle expands until 1, flies until 1.85 and is punched until 2.
    // stayTime, expandTime and punchTime together must stay below duration.
    const float spawnDelay = given.SpawnDelay(20), shrinkTime = duration - stayTime - expandTime - punchTime;
    const Vector3 middlePos = given.Point("middlePos", {});
    return [=](ParticleMotion& motion) {
        Transform& icon = motion.transform();
        const float delay = spawnDelay * motion.index, departure = delay + expandTime + stayTime;
        ShowAtScale(motion, startScale);
        icon.SetLocalPosition(motion.startPos());
        motion.Scale(icon, maxScale, expandTime, delay, EaseKind::Linear);
        motion.Play(TransformTween::JumpLocal(icon, middlePos, 1, 1, expandTime), delay);
        motion.Scale(icon, endScale, shrinkTime, departure, EaseKind::InExpo);
        motion.Play(TransformTween::MoveLocal(icon, motion.endPos(), shrinkTime), departure, EaseKind::InBack);
        const auto punch = TransformTween::PunchScale(icon, Vector3::One() * punchScale, punchTime);
        motion.FinishWith(*motion.Play(punch, departure + shrinkTime));
    };
}

// Three equal parts in a row: with a duration of 3 the particle swells until 1, turns and backs
// off until 2, and flies to endPos until 3. Neither index nor a spawn delay is used, so particles
// launched together move together.
auto ExpandOnCenterAndFlyUIParticleAnimation::Plan(const StyleParameters&, float duration) const -> Launcher {
    const float third = duration / 3;
    return [=](ParticleMotion& motion) {
        Transform& icon = motion.transform();
        // Stays hidden until the first tween starts, whose OnStart activates it.
        motion.Activate(false);
        icon.SetPosition(motion.startPos());
        const Weak<SceneObject> object = motion.particle();
        motion.Scale(icon, 200, third, 0, EaseKind::InOutElastic)->OnStart([object] { object->SetActive(true); });
        motion.Play(TransformTween::RotateLocal(icon, {20, 20, -45}, third), third, EaseKind::OutCubic);
        // A run-up to the other side of the local origin: an endPos with x 100 gives x -20.
        motion.Play(TransformTween::MoveLocal(icon, motion.endPos() * -0.2f, third), third, EaseKind::OutCubic);
        motion.Scale(icon, 30, third, 2 * third, EaseKind::OutSine);
        motion.FinishWith(
            *motion.Play(TransformTween::MoveLocal(icon, motion.endPos(), third), 2 * third, EaseKind::OutSine));
    };
}

auto FallDownUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const Descent descent(given, duration);
    return [=](ParticleMotion& motion) { descent.Play(motion, motion.transform(), EaseKind::OutBounce); };
}

auto FlowDownUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const Descent descent(given, duration);
    const float flowWidth = given.Number("flowWidth", 100), flowWidthRange = given.Number("flowWidthRange", 100);
    // The time of one crossing, not of the way there and back: a duration of 4 with 4 shakeTimes
    // gives 1. A count below 1 is taken as 1, which keeps the divisor from being zero.
    const float swayTime = duration / std::max(given.Whole("shakeTimes", 4), 1);
    return [=](ParticleMotion& motion) {
        // The fall moves the holder and the sway moves the particle's own transform, so the two
        // tweens don't overwrite each other's position.
        descent.Play(motion, motion.Holder(), EaseKind::Linear);
        motion.Activate();
        // Half of the width lies on each side of the middle: the defaults give a reach of 50 to
        // 100.
        const float reach = (flowWidth + Random::Float(0, flowWidthRange)) / 2;
        motion.transform().SetLocalPosition({-reach, 0, 0});
        const auto sway = TransformTween::MoveLocalAxis(motion.transform(), engine::Axis::X, reach, swayTime);
        motion.Play(sway, descent.spawnDelay * motion.index, EaseKind::InOutSine)->Loops(-1, true);
        // A random phase, so that neighbours don't sway in step. With 4 shakeTimes it is at most
        // one crossing.
        sway->Goto(Random::Float(0, duration * 0.25f));
    };
}

}  // namespace game
