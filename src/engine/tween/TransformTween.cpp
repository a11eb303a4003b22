/*
 * Builds the tweens that move, turn, scale, punch and shake a Transform. A Property pairs a getter
 * with a setter, and a Slot ties it to one transform without keeping that alive. Simple motions
 * give Tween::To a getter, a setter and an end value. The others give Tween::Drive a function that
 * reads the start value and returns the course, which then turns each share of the way into a
 * value. Motions with a rhythm of their own set a Linear ease, so that their stretches last
 * equally long.
 */
#include "engine/tween/TransformTween.h"

#include "engine/core/Random.h"
#include "engine/scene/Transform.h"

namespace engine {
namespace {

template <class T>
struct Property {
    // Pointers to members let the same helpers serve world and local values, and vectors as well
    // as rotations.
    T (Transform::*get)() const;
    void (Transform::*set)(T);
};
constexpr Property<Vector3> WorldPosition{&Transform::Position, &Transform::SetPosition};
constexpr Property<Vector3> LocalPosition{&Transform::LocalPosition, &Transform::SetLocalPosition};
constexpr Property<Vector3> LocalScale{&Transform::LocalScale, &Transform::SetLocalScale};
constexpr Property<Quaternion> WorldRotation{&Transform::Rotation, &Transform::SetRotation};
constexpr Property<Quaternion> LocalRotation{&Transform::LocalRotation, &Transform::SetLocalRotation};

// A property of one transform. That may go before the tween does, since the tween can be given another target.
template <class T>
struct Slot {
    Weak<Transform> transform;
    Property<T> property;

    // Once the transform is gone, reading gives a default value and writing does nothing.
    T Get() const { return transform ? (*transform.*property.get)() : T{}; }
    void Set(T value) const {
        if (transform) (*transform.*property.set)(value);
    }
};

template <class T>
Ref<Tween> Toward(Transform& transform, Property<T> property, T end, float seconds) {
    const Slot<T> slot{&transform, property};
    // The slot is captured by value, since both functions outlive this call.
    return Tween::To<T>([slot] { return slot.Get(); }, [slot](T value) { slot.Set(value); }, end, seconds)
        ->Target(&transform);
}

Ref<Tween> TowardOnAxis(Transform& transform, Property<Vector3> property, Axis axis, float end, float seconds) {
    // The axis becomes an index into a vector below, so a number outside X to Z must not get
    // through.
    if (axis < Axis::X || axis > Axis::Z) throw std::invalid_argument("no such axis");
    const Slot<Vector3> slot{&transform, property};
    const auto index = static_cast<int>(axis);
    const auto set = [slot, index](float value) {
        // The whole vector is read afresh at each step, and only one component is replaced. Tweens
        // on different axes of one transform can therefore run together without overwriting each
        // other.
        Vector3 whole = slot.Get();
        whole[index] = value;
        slot.Set(whole);
    };
    return Tween::To<float>([slot, index] { return slot.Get()[index]; }, set, end, seconds)->Target(&transform);
}

// `plan` takes the start value and gives the function from the share of the way to the value.
template <class T, class Plan>
Ref<Tween> Along(Transform& transform, Property<T> property, float seconds, Plan plan) {
    // This works in two stages: the outer function reads the start value and plans the course, the
    // inner one only evaluates it. Costly plans, such as a path's distances or a shake's random
    // offsets, are thus made once for a start and not in each frame.
    const auto begin = [slot = Slot<T>{&transform, property}, plan = std::move(plan)] {
        return [slot, course = plan(slot.Get())](float share) { slot.Set(course(share)); };
    };
    return Tween::Drive(seconds, begin)->Target(&transform);
}

// Points and the distance to each, for going through them at an even speed.
class Route {
public:
    Route(Vector3 start, std::vector<Vector3> points, PathKind kind) : _points(std::move(points)), _kind(kind) {
        // The path has to begin where the object stands. A start that is already the first point
        // isn't doubled, and with no points given the start alone remains.
        if (_points.empty() || _points.front() != start) _points.insert(_points.begin(), start);
        // The distances begin with a 0 for the start, so there is one more of them than steps: 3
        // points make 2 legs, 20 steps and 21 distances. A lone point makes no steps at all.
        for (size_t step = 1; step <= (_points.size() - 1) * StepsPerLeg; ++step) {
            // A step's end is read as its own fraction 1. The number after the last step would
            // belong to a leg that doesn't exist. Curves are measured by these short straight
            // pieces, so their length is an approximation.
            _distances.push_back(_distances.back() + Distance(AtStep(step - 1, 0), AtStep(step - 1, 1)));
        }
    }

    Vector3 operator()(float share) const {
        const float distance = std::max(share, 0.0f) * _distances.back();
        // Finds the first distance beyond the wanted one; the place lies in the step before it.
        // With distances 0, 2 and 6, half the way is 3, which is step 1 at fraction 0.25. Steps
        // without length are passed over, so the division in InverseLerp has a real width.
        const auto next = std::ranges::upper_bound(_distances, distance);
        // The whole way, or more for an overshooting ease, ends exactly on the last point.
        if (next == _distances.end()) return _points.back();
        return AtStep(next - _distances.begin() - 1, InverseLerp(next[-1], *next, distance));
    }

private:
    static constexpr size_t StepsPerLeg = 10;

    Vector3 AtStep(size_t step, float fraction) const {
        const size_t leg = step / StepsPerLeg;
        // Step 23 at fraction 0.5 is leg 2 at t = 0.35.
        const float t = (static_cast<float>(step % StepsPerLeg) + fraction) / StepsPerLeg;
        const Vector3 from = _points[leg], to = _points[leg + 1];
        if (_kind == PathKind::Linear) return Lerp(from, to, t);

        // Beyond its ends the path is taken to go straight on.
        const Vector3 before = leg > 0 ? _points[leg - 1] : from * 2 - to;
        const Vector3 after = leg + 2 < _points.size() ? _points[leg + 2] : to * 2 - from;
        // A Catmull-Rom curve, which passes through the points without a kink. These are twice its
        // coefficients for the second and third power of t, and the t / 2 at the end takes the
        // doubling back. At t = 0 it gives `from`, at t = 1 `to`.
        const Vector3 square = before * 2 - from * 5 + to * 4 - after;
        const Vector3 cube = (from - to) * 3 + after - before;
        return from + (to - before + (square + cube * t) * t) * (t / 2);
    }

    std::vector<Vector3> _points;
    PathKind _kind;
    std::vector<float> _distances{0};
};

Ref<Tween> AlongPath(Transform& transform, Property<Vector3> property, std::vector<Vector3> points, float seconds,
                     PathKind kind) {
    return Along(transform, property, seconds,
                 [points = std::move(points), kind](Vector3 start) { return Route(start, points, kind); });
}

// A share of the way, as one of several equal stretches and the share of that.
struct Stretch {
    Stretch(float share, int count) {
        const float place = Clamp01(share) * static_cast<float>(count);
        // A share of 1 counts as the end of the last stretch, not as the start of one more: with a
        // count of 4 it gives index 3 and fraction 1. A share of 0.6 is place 2.4, so index 2 and
        // fraction 0.4.
        index = std::min(Floor(place), count - 1);
        fraction = place - static_cast<float>(index);
    }

    // Up to 1 and down again.
    float Arc() const { return 4 * fraction * (1 - fraction); }

    int index;
    float fraction;
};

Ref<Tween> InArcs(Transform& transform, Property<Vector3> property, Vector3 end, float power, int jumps,
                  float seconds) {
    // The arcs are added to the straight way and are 0 at each landing. With 2 jumps and a power
    // of 3, a share of 0.25 is a quarter of the way along and 3 up, at the top of the first jump.
    // Fewer than 1 jump counts as one.
    const auto plan = [=](Vector3 start) {
        return [=](float share) {
            return start * (1 - share) + end * share +
                   Vector3::Up() * (power * Stretch(share, std::max(jumps, 1)).Arc());
        };
    };
    return Along(transform, property, seconds, plan)->Ease(EaseKind::Linear);
}

// From zero to zero.
std::vector<Vector3> ShakeOffsets(int jerks, Vector3 strength, float randomness, bool fadeOut) {
    // These are the corners between the jerks with both ends, hence one more than there are jerks.
    // The loop leaves the ends alone, so it needs at least 2 jerks to fill in anything.
    std::vector<Vector3> offsets(jerks + 1);
    float angle = Random::Float(0, 360);
    for (int i = 1; i < jerks; ++i) {
        // With a randomness of 0 the directions lie on one line in the x-y plane, to and fro. More
        // of it scatters them within that plane and also out of it.
        const Vector3 direction =
            Quaternion::Euler(0, Random::Float(-randomness, randomness), angle) * Vector3::Right();
        // The first corner has full strength. With 10 jerks the second has 0.9 and the ninth,
        // which is the last filled in, 0.2.
        const float left = fadeOut ? 1 - static_cast<float>(i - 1) / static_cast<float>(jerks) : 1;
        offsets[i] = Scale(direction, strength) * left;
        // About half a turn further, so that the next jerk goes roughly to the other side.
        angle += 180 + Random::Float(-randomness, randomness);
    }
    return offsets;
}

}  // namespace

Ref<Tween> TransformTween::Move(Transform& transform, Vector3 end, float seconds) {
    return Toward(transform, WorldPosition, end, seconds);
}

Ref<Tween> TransformTween::MoveLocal(Transform& transform, Vector3 end, float seconds) {
    return Toward(transform, LocalPosition, end, seconds);
}

Ref<Tween> TransformTween::Scale(Transform& transform, Vector3 end, float seconds) {
    return Toward(transform, LocalScale, end, seconds);
}

Ref<Tween> TransformTween::MoveAxis(Transform& transform, Axis axis, float end, float seconds) {
    return TowardOnAxis(transform, WorldPosition, axis, end, seconds);
}

Ref<Tween> TransformTween::MoveLocalAxis(Transform& transform, Axis axis, float end, float seconds) {
    return TowardOnAxis(transform, LocalPosition, axis, end, seconds);
}

Ref<Tween> TransformTween::ScaleAxis(Transform& transform, Axis axis, float end, float seconds) {
    return TowardOnAxis(transform, LocalScale, axis, end, seconds);
}

Ref<Tween> TransformTween::Rotate(Transform& transform, Vector3 angles, float seconds) {
    return Toward(transform, WorldRotation, Quaternion::Euler(angles), seconds);
}

Ref<Tween> TransformTween::RotateLocal(Transform& transform, Vector3 angles, float seconds) {
    return Toward(transform, LocalRotation, Quaternion::Euler(angles), seconds);
}

Ref<Tween> TransformTween::RotateBy(Transform& transform, Vector3 angles, float seconds) {
    // The angles are scaled by the share before they become a rotation, so 720 degrees really
    // makes two turns. Rotate and RotateLocal go toward one final rotation, in which full turns no
    // longer show. The turn is multiplied on the right, so it is about the transform's own axes.
    return Along(transform, LocalRotation, seconds, [angles](Quaternion start) {
        return [=](float share) { return start * Quaternion::Euler(angles * share); };
    });
}

Ref<Tween> TransformTween::Path(Transform& transform, std::vector<Vector3> points, float seconds, PathKind kind) {
    return AlongPath(transform, WorldPosition, std::move(points), seconds, kind);
}

Ref<Tween> TransformTween::PathLocal(Transform& transform, std::vector<Vector3> points, float seconds, PathKind kind) {
    return AlongPath(transform, LocalPosition, std::move(points), seconds, kind);
}

Ref<Tween> TransformTween::Jump(Transform& transform, Vector3 end, float power, int jumps, float seconds) {
    return InArcs(transform, WorldPosition, end, power, jumps, seconds);
}

Ref<Tween> TransformTween::JumpLocal(Transform& transform, Vector3 end, float power, int jumps, float seconds) {
    return InArcs(transform, LocalPosition, end, power, jumps, seconds);
}

Ref<Tween> TransformTween::PunchScale(Transform& transform, Vector3 by, float seconds, int vibrato, float elasticity) {
    // Elasticity says how far the odd swings go to the opposite side: with 0 they stay at the
    // start value, with 1 they go as far as their strength allows.
    const auto plan = [by, swings = std::max(vibrato, 1), back = -Clamp01(elasticity)](Vector3 start) {
        return [=](float share) {
            const Stretch swing(share, swings);
            // The swings weaken in steps. With 4 of them and an elasticity of 0.5, the peaks are
            // 1, -0.375, 0.5 and -0.125 times `by`. The arc is 0 at both ends, so the scale
            // returns to its start.
            const float left = 1 - static_cast<float>(swing.index) / static_cast<float>(swings);
            return start + by * (swing.Arc() * left * (swing.index % 2 == 0 ? 1 : back));
        };
    };
    return Along(transform, LocalScale, seconds, plan)->Ease(EaseKind::Linear);
}

Ref<Tween> TransformTween::ShakePosition(Transform& transform, float seconds, Vector3 strength, int vibrato,
                                         float randomness, bool fadeOut) {
    // Vibrato counts jerks for each second: 0.5 seconds at 10 make 5. A single jerk would have
    // only its two zero ends and show no motion, hence at least 2; the upper limit bounds the
    // table of offsets.
    const int jerks = Clamp(Truncate(seconds * static_cast<float>(vibrato)), 2, 10'000);
    const auto plan = [=](Vector3 start) {
        // The offsets are drawn once and kept with the course, so the same share gives the same
        // place when it is shown again.
        return [=, offsets = ShakeOffsets(jerks, strength, randomness, fadeOut)](float share) {
            const Stretch jerk(share, jerks);
            // Each jerk starts fast and slows toward its corner; halfway through its time it has
            // gone 0.75 of the way. The index is at most jerks - 1, so the next corner is in the
            // table.
            return start + Lerp(offsets[jerk.index], offsets[jerk.index + 1], Eased(EaseKind::OutQuad, jerk.fraction));
        };
    };
    return Along(transform, LocalPosition, seconds, plan)->Ease(EaseKind::Linear);
}

}  // namespace engine
