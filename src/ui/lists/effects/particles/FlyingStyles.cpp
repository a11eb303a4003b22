/*
 * Lays out the courses that particles take from their start to the UI or to a place in the scene.
 * Each Plan reads its parameters once and returns a launcher, which is called with one particle's
 * motion and schedules its tweens, with delays that set their order. Most courses have a burst
 * that spreads the particles and a flight to the end; RowBurst and SceneScatter hold what several
 * styles share. Random values are drawn in the launcher, so they differ from particle to particle.
 * Each course names what ends it through FinishWith or FlyToEnd.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Random.h"
#include "engine/tween/TransformTween.h"
#include "ui/lists/effects/particles/ParticleStyles.h"

#include <numbers>

namespace game {
namespace {

using engine::EaseKind;
using engine::Random;
using engine::TransformTween;
using ParticleEffect::ParticleMotion;
using ParticleEffect::StyleParameters;

// A quarter beyond its end at 40 % of the time.
engine::Curve OvershootCurve() {
    return {{{0, 0, 2, 6.31f}, {0.4f, 1.25f, 0.54f, 0.54f}, {1, 1, 0, 0}}};
}

// The opening of the three styles that spread their particles into a row.
struct RowBurst {
    // Burst and flight share the duration, and the stay comes on top: 2 s with a share of 0.7 and
    // a stay of 0.5 s give 1.4 s, 0.5 s and 0.6 s, 2.5 s in all.
    RowBurst(const StyleParameters& given, float duration, float burstShare)
        : cellWidth(given.Number("cellWidth", 150)),
          height(given.Number("height", 200)),
          angle(given.Number("angle", 0)),
          spawnDelay(given.SpawnDelay(10)),
          stayDelay(given.Number("stayDelay", 0)),
          burstTime(burstShare * duration),
          flightTime(duration - burstTime) {}

    // Returns when its flight begins.
    float Play(ParticleMotion& motion, Vector3 centre, float delay, float endScale) const {
        Transform& icon = motion.transform();
        motion.Activate();
        icon.SetLocalScale(Vector3::One() * 0.01f);
        motion.Scale(icon, 1.7f, burstTime, delay, EaseKind::OutBack);
        // Centres the row: five particles 150 apart stand at -300, -150, 0, 150 and 300, four at
        // -225, -75, 75 and 225. The float divisor keeps the half step of an even count.
        const float x = (motion.index - (motion.count - 1) / 2.0f) * cellWidth;
        // The angle is in radians. It shifts the whole row without turning it: 0 puts the row
        // `height` above the centre, a quarter turn puts it as far to the left.
        const Vector3 cell = centre + Vector3{x - engine::Sin(angle) * height, engine::Cos(angle) * height, 0};
        // The curve ends at 1, so the icon settles in its cell. Rising by 200, it is at 250 after
        // 40 % of the burst.
        motion.Play(TransformTween::MoveLocal(icon, cell, burstTime), delay)->Ease(OvershootCurve());

        const float departure = delay + burstTime + stayDelay;
        // Runs alongside the flight, which the caller has to start at the returned time.
        motion.Scale(icon, endScale, flightTime, departure, EaseKind::Linear);
        return departure;
    }

    // The whole course, between local positions. Returns the flight.
    Ref<engine::Tween> PlayLocally(ParticleMotion& motion, Vector3 end) const {
        motion.transform().SetLocalPosition(motion.startPos());
        // The start is also the row's centre. Each particle follows the one before it by
        // spawnDelay.
        const float departure = Play(motion, motion.startPos(), spawnDelay * motion.index, 0.7f);
        return motion.Play(TransformTween::MoveLocal(motion.transform(), end, flightTime), departure, EaseKind::Linear);
    }

    // burstTime must stay ahead of flightTime: members are initialised in this order, and
    // flightTime is computed from it.
    float cellWidth, height, angle, spawnDelay, stayDelay, burstTime, flightTime;
};

// What the two styles of the scene share.
struct SceneScatter {
    explicit SceneScatter(const StyleParameters& given)
        : radius(given.Number("radius", 3)),
          randomHeight(given.Number("randomHeight", 0.5f)),
          localScale(given.Number("localScale", 1)),
          endScale(given.Number("endScale", 1)),
          useLocal(given.Flag("useLocal", false)),
          root(given.Place("rootTransform")),
          movingEnd(given.MovingEnd()) {}

    // Returns the holder, at the start.
    Transform& Begin(ParticleMotion& motion) const {
        motion.returnsTo = ParticleMotion::Root::Scene;
        Transform& holder = motion.Holder(root);
        // This scale is the icon's own and multiplies with the holder's, which the styles animate:
        // 2 here and 0.5 on the holder show it at its natural size.
        motion.transform().SetLocalScale(Vector3::One() * localScale);
        motion.Activate();
        // Has to make the same choice as Move, or start and end would be in different spaces.
        useLocal ? holder.SetLocalPosition(motion.startPos()) : holder.SetPosition(motion.startPos());
        return holder;
    }

    // Draws a new height at each call, so a point that is needed twice must be kept.
    Vector3 Lifted(Vector3 point) const { return point + Vector3{0, Random::Float(-randomHeight, randomHeight), 0}; }

    Ref<engine::Tween> Move(Transform& holder, Vector3 end, float seconds) const {
        return useLocal ? TransformTween::MoveLocal(holder, end, seconds) : TransformTween::Move(holder, end, seconds);
    }

    float radius, randomHeight, localScale, endScale;
    bool useLocal;
    Weak<Transform> root;
    ParticleEffect::ParticleEffectManager::RequestEndPosDelegate movingEnd;
};

// Overlapping pulses must not leave their target enlarged, so all that wait or run share the scale that the first
// found. They are no part of a particle's course either: a stop would cut them off.
Ref<engine::Tween> PulseOf(Transform& target) {
    struct Resting : Object {
        Weak<Transform> target;
        Vector3 scale;
    };
    static std::vector<Weak<Resting>> pulsing;  // each is held by its pulses alone
    // Entries whose pulses are all over go first, as the search below dereferences each one.
    std::erase_if(pulsing, [](const Weak<Resting>& resting) { return !resting; });

    const auto found = std::ranges::find_if(pulsing, [&](const Weak<Resting>& its) { return its->target == &target; });
    const bool isFirst = found == pulsing.end();
    const Ref<Resting> resting = isFirst ? MakeRef<Resting>() : found->Lock();
    if (isFirst) {
        resting->target = &target;
        // Read only when no other pulse waits or runs. A second one, begun while the target stands
        // at 1.15, thus still returns it to its true scale.
        resting->scale = target.LocalScale();
        pulsing.emplace_back(resting);
    }
    // The tween owns this function and with it the shared scale, which is freed with the last
    // pulse. A target destroyed meanwhile is passed over.
    const auto show = [resting](Vector3 scale) {
        if (resting->target) resting->target->SetLocalScale(scale);
    };
    // 0.2 s up and 0.2 s back.
    return engine::Tween::FromTo<Vector3>(resting->scale, Vector3::One() * 1.2f, 0.2f, show)
        ->Ease(EaseKind::OutBounce)
        ->Loops(2, true);
}

// In the xy plane, twice as wide as high.
Vector3 RandomOffsetOnPlane(float radius) {
    const float direction = Random::Float(0, 2 * std::numbers::pi_v<float>);
    // Each axis has a random factor of its own, so points fall inside the outline and not just
    // along a ray. A radius of 3 reaches up to 6 sideways and 3 up or down.
    return {engine::Cos(direction) * 2 * radius * Random::Float(0, 1),
            engine::Sin(direction) * radius * Random::Float(0, 1), 0};
}

// Even ones fan out to the right and odd ones to the left, up to 37.5 degrees above level.
Vector3 RandomOffsetOnArc(int index, float radius) {
    // Used for both axes, so the offset's length is exactly this reach and never exceeds the
    // radius.
    const float reach = Random::Float(0, 1) * radius;
    const float rise = std::numbers::pi_v<float> * Random::Float(0, 75) / 360;
    return {(index % 2 == 0 ? reach : -reach) * engine::Cos(rise), reach * engine::Sin(rise), 0};
}

// So that the copies don't move in step.
void PutOutOfPhase(const Transform& particle) {
    // The player is looked for on the first child only; a particle without a child, a player or a
    // clip is left as it is.
    auto* player = particle.ChildCount() > 0 ? particle.Child(0)->sceneObject->Get<engine::ClipPlayer>() : nullptr;
    if (player && player->clip) player->SetTime({}, Random::Float(0, player->clip->frameRate));
}

}  // namespace

auto EmitFlyToUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const RowBurst row(given, duration, 0.7f);
    const float fixedDelay = given.Number("delay", 0);
    const auto target = given.Place("followTarget"), root = given.Place("rootTransform");
    const auto movingEnd = given.MovingEnd();
    // The launcher runs after Plan has returned, so it keeps copies of all it needs.
    return [=](ParticleMotion& motion) {
        const float delay = row.spawnDelay * motion.index + fixedDelay;
        motion.FollowAlways(target, root);
        motion.transform().SetPosition(motion.startPos());
        // The centre is the parent's origin here, not the start position, since the cells are
        // local positions and the parent's place comes from what is followed.
        const float departure = row.Play(motion, {}, delay, 0.5f);
        motion.FlyToEnd(motion.transform(), {.local = false,
                                             .seconds = row.flightTime,
                                             .delay = departure,
                                             .clockDelay = delay + row.burstTime,
                                             .movingEnd = movingEnd});
    };
}

auto EmitAndFlyToUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    // A second is split into 0.58 s of burst and 0.42 s of flight.
    const RowBurst row(given, duration, 0.58f);
    return [=](ParticleMotion& motion) { motion.FinishWith(*row.PlayLocally(motion, motion.endPos())); };
}

auto EmitFlyToPunchUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const RowBurst row(given, duration, 0.7f);
    const bool isMultTargets = given.Flag("isMultTargets", false);
    std::vector<Weak<Transform>> targets;
    std::vector<Vector3> ends;
    // The lists are read only when the flag is set; otherwise all particles share the motion's own
    // end and nothing pulses.
    if (isMultTargets) {
        for (const Value& target : given.Items("targetList")) targets.emplace_back(target.If<Transform>());
        for (const Value& end : given.Items("endList")) ends.push_back(end.As<Vector3>());
    }
    return [=](ParticleMotion& motion) {
        // Tested before anything moves, because the index below isn't checked. Longer lists are
        // fine.
        if (isMultTargets && std::min(std::ssize(targets), std::ssize(ends)) < motion.count) {
            throw std::invalid_argument("targetList and endList need an entry for each particle");
        }
        const auto flight = row.PlayLocally(motion, isMultTargets ? ends[motion.index] : motion.endPos());
        Transform* target = isMultTargets ? targets[motion.index].Get() : nullptr;
        // The pulse is delayed until the flight arrives, and the course ends with it. Leaving at
        // 0.7 s and flying 0.3 s, the particle arrives at 1 s and is over at 1.4 s. The target's
        // scale is read at launch, not on arrival. A target that is gone leaves the flight as the
        // end.
        motion.FinishWith(target ? *PulseOf(*target)->Delay(flight->StartDelay() + row.flightTime) : *flight);
    };
}

auto EmitAndFlyToSceneParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const SceneScatter scatter(given);
    const float height = given.Number("height", 5), fixedDelay = given.Number("delay", 0);
    // There is no stay in this style: the flight follows the burst directly.
    const float spawnDelay = given.SpawnDelay(10), burstTime = 0.7f * duration, flightTime = duration - burstTime;
    return [=](ParticleMotion& motion) {
        const float delay = spawnDelay * motion.index + fixedDelay;
        Transform& holder = scatter.Begin(motion);
        // A random heading that unwinds evenly over the whole duration, so burst and flight share
        // one turn.
        holder.SetLocalAngles({0, Random::Float(0, 360), 0});
        motion.Play(TransformTween::RotateLocal(holder, {}, duration), delay, EaseKind::Linear);
        // Starting at -10 and turning by 20 there and back, the icon swings 10 degrees to either
        // side, a second each way. The random delay keeps neighbours from swinging together.
        motion.transform().SetLocalAngles({0, 0, -10});
        const auto wobble = TransformTween::RotateBy(motion.transform(), {0, 0, 20}, 1);
        // Repeats without end, so the course can't wait for it; the flight decides when it is
        // over.
        motion.Play(wobble, delay + Random::Float(0, 0.5f), EaseKind::InOutSine)->Loops(-1, true);

        holder.SetLocalScale(Vector3::One() * 0.01f);
        motion.Scale(holder, scatter.endScale, burstTime, delay, EaseKind::OutBack);
        // The scatter lies in the xy plane, pushed out along z by `height`.
        const Vector3 point = motion.startPos() + Vector3{0, 0, height} + RandomOffsetOnPlane(scatter.radius);
        motion.Play(scatter.Move(holder, scatter.Lifted(point), burstTime), delay)->Ease(OvershootCurve());

        motion.Scale(holder, 0.3f, flightTime, delay + burstTime, EaseKind::Linear);
        motion.FlyToEnd(holder, {.local = scatter.useLocal,
                                 .seconds = flightTime,
                                 .delay = delay + burstTime,
                                 .clockDelay = 2 * delay + burstTime,
                                 .movingEnd = scatter.movingEnd});
    };
}

// The times don't follow the given duration: the burst depends on the distance and the flight is
// constant.
auto CollectResourceParticleAnimation::Plan(const StyleParameters& given, float) const -> Launcher {
    constexpr float secondsPerRadius = 1, flightTime = 0.7f;
    const SceneScatter scatter(given);
    return [=](ParticleMotion& motion) {
        Transform& holder = scatter.Begin(motion);
        PutOutOfPhase(motion.transform());
        holder.SetLocalScale(Vector3::One() * scatter.endScale);

        // Kept in a variable because its length sets the burst time and must belong to the point
        // that is flown to.
        const Vector3 offset = scatter.Lifted(RandomOffsetOnArc(motion.index, scatter.radius));
        // Gives all particles about the same average speed: 1.5 units at a radius of 3 take 0.5 s.
        // The random lift can add to the length, so slightly more than a second is possible. A
        // radius of 0 would divide by zero and gets no burst time.
        const float burstTime = scatter.radius > 0 ? secondsPerRadius * offset.Length() / scatter.radius : 0;
        // All start without delay; what separates them is the length of their way.
        motion.Play(scatter.Move(holder, motion.startPos() + offset, burstTime), 0,
                    scatter.useLocal ? EaseKind::InOutCubic : EaseKind::OutQuad);

        motion.Scale(holder, 0.8f, flightTime, burstTime, EaseKind::InQuart);
        motion.FlyToEnd(holder, {.local = scatter.useLocal,
                                 .seconds = flightTime,
                                 .delay = burstTime,
                                 .clockDelay = burstTime,
                                 .movingEnd = scatter.movingEnd,
                                 .closeInSeconds = 0.05f,
                                 .closeInUnits = 75});
        // Stops the particle's own spin when its course is over; one without that component is
        // passed over.
        motion.whenOver = [](ParticleMotion& over) {
            if (auto* spin = over.particle()->Get<engine::RotationTween>()) spin->SetEnabled(false);
        };
    };
}

auto ComplexStraightFlyToUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    const float fixedDelay = given.Number("delay", 0);
    return [=](ParticleMotion& motion) {
        // The duration is divided among the particles: 2 s for four gives 0.5 s each. They leave
        // at 0, 0.3, 0.6 and 0.9 s, so without a further delay the last arrives at 1.4 s.
        const float delay = 0.3f * motion.index + fixedDelay, seconds = duration / motion.count;
        motion.transform().SetPosition(motion.startPos());
        Transform& holder = motion.Holder();
        motion.Activate();
        // Half the flight out and half back, so the icon is on its line again just as the holder
        // arrives. The sway moves the icon and the flight moves the holder, so neither overwrites
        // the other.
        const auto sway =
            TransformTween::MoveLocalAxis(motion.transform(), engine::Axis::Y, Random::Float(-100, 100), seconds / 2);
        motion.Play(sway, delay, EaseKind::Linear)->Loops(2, true);
        const auto flight =
            motion.Play(TransformTween::MoveLocal(holder, motion.endPos(), seconds), delay, EaseKind::Linear);
        // The flight alone marks both start and finish; the sway has the same delay and length.
        motion.StartWith(*flight);
        motion.FinishWith(*flight);
    };
}

auto StraightFlyToUIParticleAnimation::Plan(const StyleParameters& given, float duration) const -> Launcher {
    // The same for each particle: this style has no stagger by index and no burst, just one flight
    // in local space.
    const float emitDelay = given.Number("emitDelay", 0);
    return [=](ParticleMotion& motion) {
        motion.Activate();
        motion.transform().SetLocalPosition(motion.startPos());
        motion.FlyToEnd(motion.transform(), {.local = true, .seconds = duration, .delay = emitDelay});
    };
}

}  // namespace game
