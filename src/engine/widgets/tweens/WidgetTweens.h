#pragma once

#include "engine/widgets/tweens/WidgetTween.h"

// Each Begin reuses the object's tween of its kind, and goes from the present value.

namespace engine {

class PositionTween : public WidgetTween {
public:
    static PositionTween* Begin(SceneObject& object, float seconds, Vector3 localPosition);

    Vector3 from, to;

protected:
    void Show(float factor) override;

private:
    BOOST_DESCRIBE_CLASS(PositionTween, (WidgetTween), (Begin, from, to), (), ())
};

class ScaleTween : public WidgetTween {
public:
    static ScaleTween* Begin(SceneObject& object, float seconds, Vector3 scale);

    Vector3 from = Vector3::One(), to = Vector3::One();

protected:
    void Show(float factor) override;

private:
    BOOST_DESCRIBE_CLASS(ScaleTween, (WidgetTween), (Begin, from, to), (), ())
};

// Through the angles as they are written, so 0 to 360 is a whole turn.
class RotationTween : public WidgetTween {
public:
    static RotationTween* Begin(SceneObject& object, float seconds, Vector3 localAngles);

    Vector3 from, to;

protected:
    void Show(float factor) override;

private:
    BOOST_DESCRIBE_CLASS(RotationTween, (WidgetTween), (Begin, from, to), (), ())
};

// Fades the widget or panel of its object, or else the first one below.
class AlphaTween : public WidgetTween {
public:
    static AlphaTween* Begin(SceneObject& object, float seconds, float alpha);

    float from = 1, to = 1;

protected:
    void Show(float factor) override;

private:
    BOOST_DESCRIBE_CLASS(AlphaTween, (WidgetTween), (Begin, from, to), (), ())
};

// Fades the sound source of its object.
class VolumeTween : public WidgetTween {
public:
    static VolumeTween* Begin(SceneObject& object, float seconds, float volume);

    float from = 1, to = 1;

protected:
    void Show(float factor) override;

private:
    BOOST_DESCRIBE_CLASS(VolumeTween, (WidgetTween), (Begin, from, to), (), ())
};

}  // namespace engine
