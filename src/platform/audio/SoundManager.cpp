/*
 * Runs two music channels and a table of sounds over audio sources, with timers that decide when a
 * clip has ended. A sound takes a source from the free list, or a new child object, and StopSound
 * returns it when the timer fires or a caller asks. The channels keep their own two sources and
 * only swap clips. Timed endings go through StartEndTimer, which cleans up first and then calls
 * the caller's callback.
 */
#include "platform/audio/SoundManager.h"

#include "engine/scene/World.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/scene/Live.h"
#include "foundation/threading/timers/TimerManager.h"

namespace game {

using engine::AudioSource;
using engine::World;
using Pylon::CM::TimerManager;

namespace {

TimerManager& Timers() {
    return Live(TimerManager::Instance());
}

void Start(AudioSource& source, engine::AudioClip& clip, float volume, bool loop, float delay) {
    source.Stop();
    source.clip = &clip;
    source.loop = loop;
    source.volume = volume;
    source.PlayAfter(delay);
}

void Empty(AudioSource& source) {
    source.Stop();
    source.clip = nullptr;
}

}  // namespace

AudioSource& SoundManager::Channel::Source() const {
    return Live<AudioSource>(source);
}

SoundManager& SoundManager::Instance() {
    // The pointer is weak, so after the scene has taken the manager with it the next call sets up
    // a new one.
    if (_instance) return *_instance;
    SceneObject* root = World::Find("SoundRoot");
    if (!root) {
        root = World::Create("SoundRoot");
        root->Add<engine::AudioListener>();
    }
    _instance = root->Add<SoundManager>();
    return *_instance;
}

int SoundManager::PlayBGM(AudioClip* clip, float volume, bool loop, float delay, Callback callBack, int preSoundID) {
    return Play(_bgm, clip, volume, loop, delay, std::move(callBack), preSoundID);
}

int SoundManager::PlayBGM2(AudioClip* clip, float volume, bool loop, float delay, Callback callBack, int preSoundID) {
    return Play(_bgm2, clip, volume, loop, delay, std::move(callBack), preSoundID);
}

void SoundManager::TweenVolumeBGM(float from, float to, float dur, Callback callBack) {
    _bgm.Source().volume = from;
    if (from == to) return;

    // Shared, since a timer calls a copy of its callback.
    const auto elapsed = std::make_shared<float>(0);
    const auto fade = [=, self = Weak(this)](float step) {
        if (!self) return;
        *elapsed += step;
        // Going from 1 to 0 in 2 seconds, 0.5 elapsed gives 1 + 0.5 * (-1 / 2) = 0.75. A duration
        // of zero would divide by zero, so it jumps to the target on the first step.
        self->_bgm.Source().volume = dur > 0 ? from + *elapsed * ((to - from) / dur) : to;
        if (*elapsed < dur) return;
        // Stopped before the callback, which may begin a new fade: stopping afterwards would hit
        // that one.
        Timers().OnStopTimer(self->_bgm.fadeTimer);
        CallIfSet(callBack);
    };
    // An earlier fade ends without its callback; otherwise two would write the same volume.
    Timers().OnStopTimer(_bgm.fadeTimer);
    _bgm.fadeTimer = Timers().GetUpdateTimer(1, fade, /*oneTime=*/false, /*isFrame=*/true, /*scaledTime=*/true);
    Timers().OnStartTimer(_bgm.fadeTimer);
}

void SoundManager::SetBGMVolume(float volume) {
    _bgmVolume = _bgm.Source().volume = _bgm2.Source().volume = volume;
}

int SoundManager::PlaySound(AudioClip* audioClip, float volume, bool loop, float delay, Callback callBack,
                            int preSoundID) {
    AudioClip& clip = Live(audioClip);
    const int id = preSoundID == noId ? PreGetSoundID() : preSoundID;
    StopSound(id);
    // A 3-second clip with a delay of 0.5 ends after 3.5 seconds. For a sound that doesn't loop,
    // this timer is what frees the id and the source, even if muting kept the clip from starting.
    const int timer = StartEndTimer(
        clip.length + delay, loop, [this, id] { StopSound(id); }, std::move(callBack));

    AudioSource* source = TakeSource();
    source->mute = _isMuteSound;  // MuteAll doesn't reach free sources
    // MuteAll(false) only clears the mute and starts nothing, so a sound begun while muted stays
    // silent to its end.
    if (!_isMuteSound) Start(*source, clip, volume, loop, delay);
    _sounds.Set(id, {source, timer});
    return id;
}

void SoundManager::StopSound(int soundId) {
    // A copy, because the entry is removed before its timer and source are dealt with. A source
    // that is gone isn't put back among the free ones.
    const std::optional<Sound> sound = _sounds.TryGetValue(soundId);
    if (!sound) return;
    _sounds.Remove(soundId);
    Timers().OnStopTimer(sound->endTimer);
    if (!sound->source) return;
    Empty(*sound->source);
    _freeSources.push_back(sound->source);
}

void SoundManager::PauseSound(int soundId) {
    const Sound& sound = _sounds[soundId];
    if (sound.source) sound.source->Pause();
    Timers().OnPauseTimer(sound.endTimer);
}

void SoundManager::ResumeSound(int soundId) {
    const Sound& sound = _sounds[soundId];
    if (sound.source) sound.source->Resume();
    Timers().OnResumeTimer(sound.endTimer);
}

bool SoundManager::IsPlaying(int soundId) const {
    const AudioSource* source = _sounds[soundId].source;
    return source && source->IsPlaying();
}

float SoundManager::GetSoundVolume(int soundId) const {
    const AudioSource* source = _sounds[soundId].source;
    return source ? source->volume : 0;
}

void SoundManager::SetSoundVolumeById(int soundId, float volume) {
    if (AudioSource* source = _sounds[soundId].source) source->volume = volume;
}

void SoundManager::SetAllSoundVolume(float volume) {
    for (const auto& [id, sound] : _sounds) SetSoundVolumeById(id, volume);
}

void SoundManager::MuteAll(bool mute, bool includeBGM) {
    for (const auto& [id, sound] : _sounds) {
        if (sound.source) sound.source->mute = mute;
    }
    _isMuteSound = mute;
    if (includeBGM) MuteBGM(mute);
}

void SoundManager::PauseAllSound() {
    for (const auto& [id, sound] : _sounds) PauseSound(id);
    _bgm.Source().Pause();
}

void SoundManager::ResumeAllSound() {
    for (const auto& [id, sound] : _sounds) ResumeSound(id);
    _bgm.Source().Resume();
}

void SoundManager::StopAllSound() {
    // Goes over a list of the ids, since StopSound removes entries from the table itself.
    for (const int id : _sounds.KeyList()) StopSound(id);
    _bgm.Source().Stop();
    _bgm2.Source().Stop();
}

void SoundManager::Dispose() {
    _sounds.Clear();
    _freeSources.clear();
}

void SoundManager::OnCreated() {
    // Neither source goes to the free list later, so no sound can be given a channel's source.
    _bgm.source = TakeSource();
    _bgm2.source = TakeSource();
}

// The timers outlast the scene, and those of loops would run for ever.
void SoundManager::OnDestroyed() {
    // Not Timers(), since the timer manager may be gone before this component; then there is
    // nothing to stop.
    TimerManager* timers = TimerManager::Instance();
    if (!timers) return;
    // The second channel has no fade to stop: only TweenVolumeBGM starts one, and only on the
    // first.
    for (const int timer : {_bgm.endTimer, _bgm.fadeTimer, _bgm2.endTimer}) timers->OnStopTimer(timer);
    for (const auto& [id, sound] : _sounds) timers->OnStopTimer(sound.endTimer);
}

AudioSource* SoundManager::TakeSource() {
    // The source freed last is used first; entries whose source is gone are dropped on the way.
    while (!_freeSources.empty()) {
        AudioSource* source = _freeSources.back();
        _freeSources.pop_back();
        if (source) return source;
    }
    SceneObject* object = World::Create("SoundPlayer");
    object->transform->SetParent(transform, engine::Keep::WorldPose);
    return object->Add<AudioSource>();
}

int SoundManager::Play(Channel& channel, AudioClip* clip, float volume, bool loop, float delay, Callback callBack,
                       int preSoundID) {
    // Read before anything changes, so a callback without a clip throws while the channel still
    // plays as before.
    const float seconds = callBack ? Live(clip).length + delay : 0;
    channel.id = preSoundID == noId ? PreGetSoundID() : preSoundID;
    // Without a clip the source carries on with what it had, but under the new id and with the old
    // timers stopped.
    if (clip) Start(channel.Source(), *clip, volume, loop, delay);
    Timers().OnStopTimer(channel.fadeTimer);
    Timers().OnStopTimer(channel.endTimer);

    // The reference holds because the channels are members of the manager, and StartEndTimer
    // checks that the manager lives before it calls this.
    const auto finish = [&channel] {
        Empty(channel.Source());
        channel.id = noId;
    };
    // Without a callback there is no timer, so a channel that has played out keeps its clip and
    // id.
    channel.endTimer = callBack ? StartEndTimer(seconds, loop, finish, std::move(callBack)) : noId;
    return channel.id;
}

// `finish` runs only while the manager lives, and never for a loop.
int SoundManager::StartEndTimer(float seconds, bool loop, Callback finish, Callback callBack) {
    const auto end = [=, self = Weak(this)](float) {
        // Cleaning up comes first: after the callback it would empty whatever the callback had
        // just started under the same id or channel.
        if (self && !loop) finish();
        CallIfSet(callBack);
    };
    const int timer = Timers().GetUpdateTimer(seconds, end, /*oneTime=*/!loop, /*isFrame=*/false, /*scaledTime=*/false);
    Timers().OnStartTimer(timer);
    return timer;
}

void SoundManager::Pause(const Channel& channel, int index) {
    if (!channel.Has(index)) return;
    // The fade halts with the music, and Resume continues it from the same volume.
    Timers().OnPauseTimer(channel.fadeTimer);
    channel.Source().Pause();
}

void SoundManager::Resume(const Channel& channel, int index) {
    if (!channel.Has(index)) return;
    Timers().OnResumeTimer(channel.fadeTimer);
    channel.Source().Resume();
}

void SoundManager::Stop(const Channel& channel, int index) {
    if (!channel.Has(index)) return;
    // The fade's callback is dropped with it, while the end timer and the id stay as they are.
    Timers().OnStopTimer(channel.fadeTimer);
    Empty(channel.Source());
}

}  // namespace game
