#include "engine/media/AudioSource.h"

#include "engine/time/Clock.h"

#include <cmath>

namespace engine {

void AudioSource::PlayAfter(float seconds) {
    if (!ActiveAndEnabled()) return;
    Resume();
    _startsAt = clip ? std::optional(Now() + std::max(0.0f, seconds)) : std::nullopt;
}

void AudioSource::PlayOnce(AudioClip* other) {
    if (other && !other->failed && ActiveAndEnabled()) _onceEndsAt = std::max(_onceEndsAt, Now() + other->length);
}

void AudioSource::Stop() {
    Resume();
    _startsAt.reset();
    _onceEndsAt = 0;
}

void AudioSource::Pause() {
    if (IsPlaying()) _pausedAt = Clock::UnscaledNow();
}

void AudioSource::Resume() {
    if (_pausedAt) _pausedFor += Clock::UnscaledNow() - *std::exchange(_pausedAt, std::nullopt);
}

bool AudioSource::IsPlaying() const {
    return !_pausedAt && (ClipRuns() || !Clock::Reached(Now(), _onceEndsAt));
}

float AudioSource::Time() const {
    if (!ClipRuns() || clip->length <= 0) return 0;
    return std::fmod(std::max(0.0, Now() - *_startsAt), clip->length);
}

void AudioSource::OnEnabled() {
    if (!std::exchange(_wasEnabled, true) && playWhenCreated) Play();
}

// Settles what has happened, so that a later change of clip or loop neither revives a sound nor cuts its round short.
void AudioSource::OnAfterFrame() {
    if (!ClipRuns()) return _startsAt.reset();
    if (loop && Now() > *_startsAt) _startsAt = Now() - Time();
}

double AudioSource::Now() const {
    return _pausedAt.value_or(Clock::UnscaledNow()) - _pausedFor;
}

bool AudioSource::ClipRuns() const {
    return _startsAt && clip && !clip->failed && (loop || !Clock::Reached(Now(), *_startsAt + clip->length));
}

}  // namespace engine
