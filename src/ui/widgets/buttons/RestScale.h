#pragma once

#include "engine/scene/Transform.h"
#include "engine/tween/TransformTween.h"
#include "foundation/Engine.h"

namespace game {

// Tweens a button's scale to multiples of the one that it had when this was made.
class RestScale {
public:
    explicit RestScale(Transform& target) : _target(&target), _rest(target.LocalScale()) {}

    void TweenTo(Vector3 factor, float seconds) {
        if (_tween) _tween->Kill();
        if (!_target) return;
        _tween = engine::TransformTween::Scale(*_target, Scale(_rest, factor), seconds);
        _tween->Ease(engine::EaseKind::InOutCirc);
    }

private:
    Weak<Transform> _target;
    Vector3 _rest;
    Ref<engine::Tween> _tween;
};

}  // namespace game
