#pragma once

#include "engine/tween/Tween.h"

#include <vector>

namespace engine {

class Transform;

BOOST_DEFINE_ENUM_CLASS(Axis, X, Y, Z)
BOOST_DEFINE_ENUM_CLASS(PathKind, Linear, CatmullRom)

// Tweens of a transform, which becomes their target. Each starts from the pose that it finds after its delay.
class TransformTween {
public:
    static Ref<Tween> Move(Transform& transform, Vector3 end, float seconds);
    static Ref<Tween> MoveLocal(Transform& transform, Vector3 end, float seconds);
    static Ref<Tween> Scale(Transform& transform, Vector3 end, float seconds);

    // The other two axes stay free for other tweens.
    static Ref<Tween> MoveAxis(Transform& transform, Axis axis, float end, float seconds);
    static Ref<Tween> MoveLocalAxis(Transform& transform, Axis axis, float end, float seconds);
    static Ref<Tween> ScaleAxis(Transform& transform, Axis axis, float end, float seconds);

    // To Euler angles, the shorter way. RotateBy turns about the own axes, by any number of turns.
    static Ref<Tween> Rotate(Transform& transform, Vector3 angles, float seconds);
    static Ref<Tween> RotateLocal(Transform& transform, Vector3 angles, float seconds);
    static Ref<Tween> RotateBy(Transform& transform, Vector3 angles, float seconds);

    // Through the points, at an even speed before easing.
    static Ref<Tween> Path(Transform& transform, std::vector<Vector3> points, float seconds,
                           PathKind kind = PathKind::Linear);
    static Ref<Tween> PathLocal(Transform& transform, std::vector<Vector3> points, float seconds,
                                PathKind kind = PathKind::Linear);

    // The rest have a course of their own, so their ease is Linear.

    // In arcs that rise by `power` above the straight way.
    static Ref<Tween> Jump(Transform& transform, Vector3 end, float power, int jumps, float seconds);
    static Ref<Tween> JumpLocal(Transform& transform, Vector3 end, float power, int jumps, float seconds);

    // Swings `vibrato` times, ever less, and ends where it began. Elasticity, 0 to 1, is how far it swings the other
    // way.
    static Ref<Tween> PunchScale(Transform& transform, Vector3 by, float seconds, int vibrato = 10,
                                 float elasticity = 1);

    // Jerks the local position `vibrato` times a second, each time the other way give or take `randomness` degrees,
    // and ends where it began.
    static Ref<Tween> ShakePosition(Transform& transform, float seconds, Vector3 strength, int vibrato = 10,
                                    float randomness = 90, bool fadeOut = true);

    BOOST_DESCRIBE_CLASS(TransformTween, (),
                         (Move, MoveLocal, Scale, MoveAxis, MoveLocalAxis, ScaleAxis, Rotate, RotateLocal, RotateBy,
                          Path, PathLocal, Jump, JumpLocal, PunchScale, ShakePosition),
                         (), ())
};

}  // namespace engine
