#pragma once

#include "engine/tween/Tween.h"
#include "ui/lists/popups/menus/PopupMenuContract.h"

namespace game::Ruskwood::PopupMenu::Animation {

// Goes between two local poses, from wherever its target is. What a pose leaves out isn't touched.
class PoseAnimation : public IPopupMenuItemAnimation {
public:
    SceneObject* target() const override { return _target; }
    void set_target(SceneObject* target) override { _target = target; }
    float speed() const override { return _speed; }
    void set_speed(float speed) override { _speed = speed; }

    bool PlayForward(float delay, MenuAnimationCallback callback) override { return Play(_end, delay, callback); }
    bool PlayBackward(float delay, MenuAnimationCallback callback) override { return Play(_start, delay, callback); }
    void GoFront() override { Jump(_start); }
    void GoEnd() override { Jump(_end); }

protected:
    struct Pose {
        std::optional<Vector3> position, scale;
    };
    static constexpr Vector3 whole{1, 1, 1}, tiny{0.01f, 0.01f, 0.01f};

    PoseAnimation(Pose start, Pose end, float speed) : _start(start), _end(end), _speed(speed) {}

private:
    bool Play(const Pose& pose, float delay, MenuAnimationCallback callback);
    void Jump(const Pose& pose);

    const Pose _start, _end;
    float _speed;
    Weak<SceneObject> _target;
    Weak<engine::Tween> _play;

    BOOST_DESCRIBE_CLASS(PoseAnimation, (IPopupMenuItemAnimation), (), (), ())
};

// In these two the centre has no effect.
class Expand : public PoseAnimation {
public:
    Expand(Vector3 startScale, float speed) : PoseAnimation({{}, startScale}, {{}, whole}, speed) {}
    static Ref<Expand> Make(Vector3 center, float speed) { return Make(center, {0.01f, 1, 1}, speed); }
    static Ref<Expand> Make(Vector3, Vector3 startScale, float speed) { return MakeRef<Expand>(startScale, speed); }

    BOOST_DESCRIBE_CLASS(Expand, (PoseAnimation),
                         ((Ref<Expand>(Vector3, float))Make, (Ref<Expand>(Vector3, Vector3, float))Make), (), ())
};

class ExpandWidth : public PoseAnimation {
public:
    explicit ExpandWidth(float speed) : PoseAnimation({{}, Vector3{0.1f, 1, 1}}, {{}, whole}, speed) {}
    static Ref<ExpandWidth> Make(Vector3 /*center*/, float speed) { return MakeRef<ExpandWidth>(speed); }

    BOOST_DESCRIBE_CLASS(ExpandWidth, (PoseAnimation), (Make), (), ())
};

class FlyingIn : public PoseAnimation {
public:
    FlyingIn(Vector3 from, Vector3 to, float speed) : PoseAnimation({from, {}}, {to, {}}, speed) {}
    static Ref<FlyingIn> Make(Vector3 from, Vector3 to, float speed) { return MakeRef<FlyingIn>(from, to, speed); }

    BOOST_DESCRIBE_CLASS(FlyingIn, (PoseAnimation), (Make), (), ())
};

class ExpandTo : public PoseAnimation {
public:
    ExpandTo(Vector3 from, Vector3 to, float speed) : PoseAnimation({from, tiny}, {to, whole}, speed) {}
    static Ref<ExpandTo> Make(Vector3 from, Vector3 to, float speed) { return MakeRef<ExpandTo>(from, to, speed); }

    BOOST_DESCRIBE_CLASS(ExpandTo, (PoseAnimation), (Make), (), ())
};

class ShrinkTo : public PoseAnimation {
public:
    ShrinkTo(Vector3 from, Vector3 to, float speed) : PoseAnimation({from, whole}, {to, tiny}, speed) {}
    static Ref<ShrinkTo> Make(Vector3 from, Vector3 to, float speed) { return MakeRef<ShrinkTo>(from, to, speed); }

    BOOST_DESCRIBE_CLASS(ShrinkTo, (PoseAnimation), (Make), (), ())
};

}  // namespace game::Ruskwood::PopupMenu::Animation
