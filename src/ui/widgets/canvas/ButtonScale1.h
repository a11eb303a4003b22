#pragma once

#include "engine/canvas/PointerHandler.h"
#include "ui/widgets/buttons/RestScale.h"

namespace game {

// Scales a canvas object while it is pressed.
class ButtonScale1 : public engine::PointerHandler {
public:
    void OnPointerDown(const engine::PointerData&) override {
        OnStarted();
        ScaleBy(pressed);
    }
    void OnPointerUp(const engine::PointerData&) override { ScaleBy(Vector3::One()); }
    void OnPointerEnter(const engine::PointerData&) override { ScaleBy(Vector3::One()); }

    Weak<Transform> tweenTarget;  // else that of the target, else its own
    Weak<SceneObject> target;
    Vector3 pressed{0.9f, 0.9f, 0.9f};
    Vector3 hover = Vector3::One();  // stored only
    float duration = 0.2f;
    bool IsScale = true;

protected:
    void OnStarted() override {
        if (!tweenTarget) tweenTarget = target ? target->transform.Get() : transform.Get();
        if (!_scale) _scale.emplace(*tweenTarget);
    }
    void OnEnabled() override { ScaleBy(Vector3::One()); }
    void OnDisabled() override { ScaleBy(Vector3::One()); }

private:
    void ScaleBy(Vector3 factor) {
        if (_scale && IsScale) _scale->TweenTo(factor, duration);
    }

    std::optional<RestScale> _scale;  // from its start on

    BOOST_DESCRIBE_CLASS(ButtonScale1, (engine::PointerHandler),
                         (tweenTarget, target, pressed, hover, duration, IsScale), (), ())
};

}  // namespace game
