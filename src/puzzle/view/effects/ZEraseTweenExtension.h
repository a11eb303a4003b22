#pragma once

#include "engine/scene/Transform.h"
#include "engine/tween/Tween.h"
#include "foundation/Engine.h"

namespace game {

class ZEraseElement;

template <class V>
V OnBezier(V start, V control1, V control2, V end, float t) {
    const float u = 1 - t;
    return u * u * u * start + 3 * t * u * u * control1 + 3 * t * t * u * control2 + t * t * t * end;
}

// Flat and curved moves of a transform, which becomes their target. Curves and chases start from where it stands when
// they are made.
class ZEraseTweenExtension {
public:
    using Space = engine::Space;

    static Ref<engine::Tween> DOLocalMove(Transform& moved, Vector2 end, float seconds);
    static Ref<engine::Tween> DOMove(Transform& moved, Vector2 end, float seconds);

    static Ref<engine::Tween> DoBezier(Transform& moved, Vector3 control, Vector3 end, float seconds, Space space);
    static Ref<engine::Tween> DoBezier(Transform& moved, Vector3 control, Vector3 end, float seconds, Vector3 start,
                                       Space space);
    static Ref<engine::Tween> DoBezier(Transform& moved, Vector3 control1, Vector3 control2, Vector3 end, float seconds,
                                       Space space);

    // Straight to the piece's view, whose space it must share. It stands still once the piece has left the board.
    static Ref<engine::Tween> DoElementChase(Transform& moved, ZEraseElement& target, float seconds);

    BOOST_DESCRIBE_CLASS(ZEraseTweenExtension, (),
                         (DOLocalMove, DOMove, (Ref<engine::Tween>(Transform&, Vector3, Vector3, float, Space))DoBezier,
                          (Ref<engine::Tween>(Transform&, Vector3, Vector3, float, Vector3, Space))DoBezier,
                          (Ref<engine::Tween>(Transform&, Vector3, Vector3, Vector3, float, Space))DoBezier,
                          DoElementChase),
                         (), ())
};

}  // namespace game
