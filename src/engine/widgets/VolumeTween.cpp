/*
 * Moves the volume of its object's sound source from one level to another, a step each frame,
 * until the duration is over.
 */
#include "engine/widgets/VolumeTween.h"

#include "engine/media/AudioSource.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

#include <cmath>

namespace engine {

VolumeTween* VolumeTween::Begin(SceneObject& object, float seconds, float volume) {
    VolumeTween* tween = object.GetOrAdd<VolumeTween>();
    const AudioSource* source = object.Get<AudioSource>();
    tween->from = source ? source->volume : 0;
    tween->to = volume;
    tween->duration = seconds;
    tween->_elapsed = 0;
    tween->SetEnabled(true);
    return tween;
}

void VolumeTween::OnFrame() {
    _elapsed += Clock::UnscaledDelta();
    const bool over = Clock::Reached(_elapsed, duration);
    if (auto* source = sceneObject->Get<AudioSource>())
        source->volume = over ? to : std::lerp(from, to, _elapsed / duration);
    if (!over) return;
    // Disabled before the event is raised, so that a handler can call Begin on this same tween and
    // leave it running.
    SetEnabled(false);
    onFinished.Raise();
}

}  // namespace engine
