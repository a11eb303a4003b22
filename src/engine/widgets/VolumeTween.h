#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {

// Fades the sound source of its object, evenly and in unscaled time. It disables itself at the end.
class VolumeTween : public Component {
public:
    // From the present volume. Reuses the object's tween.
    static VolumeTween* Begin(SceneObject& object, float seconds, float volume);

    float from = 1;
    float to = 1;
    float duration = 1;
    Event<> onFinished;

protected:
    void OnFrame() override;

private:
    float _elapsed = 0;

    BOOST_DESCRIBE_CLASS(VolumeTween, (Component), (Begin, from, to, duration, onFinished), (), ())
};

}  // namespace engine
