#include "engine/animation/ClipPlayer.h"

#include "engine/scene/SceneObject.h"

namespace engine {

void ClipPlayer::Add(AnimationClip* added, std::string name) {
    _added[std::move(name)] = added;
}

AnimationClip* ClipPlayer::Find(std::string_view name) const {
    if (const auto added = _added.find(std::string(name)); added != _added.end()) return added->second.Get();
    if (clip && (name.empty() || clip->name == name)) return clip.Get();
    const auto found =
        std::ranges::find_if(clips, [name](const auto& listed) { return listed && listed->name == name; });
    return found == clips.end() ? nullptr : found->Get();
}

bool ClipPlayer::Play(std::string_view name) {
    const std::string named = Named(name);
    const bool plays = (_run && _playing == named) || Start(named);
    if (plays) _queue.clear();
    return plays;
}

void ClipPlayer::Queue(std::string_view name) {
    if (!_run) {
        Play(name);
    } else if (Find(name)) {
        _queue.push_back(Named(name));
    }
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
    return _run && (name.empty() || name == _playing);
}

void ClipPlayer::Rewind() {
    if (_run) _run->SetTime(0);
}

void ClipPlayer::Stop() {
    if (_run) _run->Stop();
    _run = nullptr;
    _queue.clear();
}

float ClipPlayer::Speed(std::string_view name) const {
    return SettingOf(name).speed;
}

void ClipPlayer::SetSpeed(std::string_view name, float speed) {
    _settings[Named(name)].speed = speed;
}

float ClipPlayer::Time(std::string_view name) const {
    return _run && _playing == Named(name) ? static_cast<float>(_run->Time()) : SettingOf(name).startTime;
}

void ClipPlayer::SetTime(std::string_view name, float seconds) {
    if (_run && _playing == Named(name)) return _run->SetTime(seconds);
    _settings[Named(name)].startTime = seconds;
}

void ClipPlayer::OnEnabled() {
    Animated::OnEnabled();
    if (playWhenCreated && !_run) Play();
}

void ClipPlayer::OnDisabled() {
    Animated::OnDisabled();
    Stop();
}

void ClipPlayer::Advance(float seconds) {
    if (!_run) return;
    const Ref<ClipRun> run = _run;
    run->Advance(seconds * Speed(_playing));
    if (run != _run || !run->IsOver()) return;

    _run = nullptr;
    if (_queue.empty()) return;
    Start(_queue.front());
    _queue.pop_front();
}

std::string ClipPlayer::Named(std::string_view name) const {
    return name.empty() && clip ? clip->name : std::string(name);
}

ClipPlayer::Setting ClipPlayer::SettingOf(std::string_view name) const {
    const auto found = _settings.empty() ? _settings.end() : _settings.find(Named(name));
    return found == _settings.end() ? Setting() : found->second;
}

bool ClipPlayer::Start(const std::string& name) {
    AnimationClip* found = Find(name);
    if (!found) return false;
    if (_run) _run->Stop();
    _run = MakeRef<ClipRun>(found, sceneObject, found->loop, std::exchange(_settings[name].startTime, 0));
    _playing = name;
    return true;
}

}  // namespace engine
