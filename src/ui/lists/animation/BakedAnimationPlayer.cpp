/*
 * Plays animation by swapping whole meshes on a holder, driven by one shared manager that raises
 * an event each frame. The first update picks the default clip; after that, time moves on by the
 * clip's runtime speed, is turned into a frame index, and that frame's mesh is built if need be
 * and shown. Play, Stop and the like only change the state that the next update reads, save that
 * choosing a clip may show its first frame at once. The sequence component sits on top and
 * switches the player's clip when its time is up.
 */
#include "ui/lists/animation/BakedAnimationPlayer.h"

#include "engine/assets/Assets.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"

namespace game {
namespace {

engine::Mesh* BuildBakedMesh(const BakedFrameInfo& frame, const BakedAnimationModel& model) {
    engine::Mesh* mesh = engine::Assets::Make<engine::Mesh>();
    mesh->vertices = frame.vertices;
    mesh->uvs = model.uv;
    for (const SubMeshTriangle& part : model.subMeshTriangles) mesh->submeshes.push_back(part.triangles);
    // A model without submeshes still needs one, made of its plain triangle list.
    if (mesh->submeshes.empty()) mesh->submeshes.push_back(model.triangles);
    mesh->RecalculateBounds();
    // Listed here so that ClearAllMesh can find and destroy it.
    BakedAnimationUpdateFacade::allMeshes.emplace_back(mesh);
    return mesh;
}

}  // namespace

void BakedAnimationPlayer::OnCreated() {
    SetEnabled(true);
    // The first player makes the manager and later ones share it. As it outlives scene changes,
    // each player has to take its handler off again in OnDestroyed.
    if (!_updateManager) {
        SceneObject& manager = *engine::World::Create("BakedAnimationUpdateManager");
        engine::World::KeepAcrossScenes(manager);
        _updateManager = manager.Add<BakedAnimationUpdateFacade>();
    }
    _updateManager->updateEvent.Add(this, &BakedAnimationPlayer::Update);
}

void BakedAnimationPlayer::OnDestroyed() {
    if (_updateManager) _updateManager->updateEvent.Remove(this, &BakedAnimationPlayer::Update);
    _currentClip = _shownClip = nullptr;
}

void BakedAnimationPlayer::Initialise() {
    _initialised = true;
    if (defaultClip.empty() && !clips.empty() && clips.front()) defaultClip = clips.front()->clipName;
    Choose(GetClip(defaultClip));
}

void BakedAnimationPlayer::Choose(BakedAnimationClip* clip) {
    _currentClip = clip;
    if (!clip) return;
    // Choosing a clip, even the current one, puts its own speed back and so discards a factor set
    // earlier.
    _speeds[clip->clipName] = clip->speed;
    // Only the first choice with a model gets past this line, to fetch the holder and show a frame
    // at once. Later choices leave the picture to the next Update.
    if (_holder || !model) return;
    _holder = sceneObject->Get<engine::MeshHolder>();
    if (!clip->frames.empty()) ShowFrame(0);
}

void BakedAnimationPlayer::Play(const std::string& clipName, float time) {
    _currentTime = time;
    _isPlaying = true;
    if (_initialised) return Choose(GetClip(clipName));
    // Clips aren't looked up yet, so the name waits here for Initialise. The time set above is
    // kept.
    defaultClip = clipName;
}

void BakedAnimationPlayer::Stop() {
    _isPlaying = false;
    _currentTime = 0;
}

void BakedAnimationPlayer::Update(float seconds) {
    if (!Enabled()) return;
    if (!_initialised) Initialise();
    if (!_currentClip || !model || !_isPlaying || _currentClip->frames.empty()) return;
    _currentTime += GetRuntimeClipSpeed(_currentClip->clipName) * seconds;
    // Time 1.25 at 10 fps gives frame 12. In a clip of 8 frames, looping shows frame 4 and
    // otherwise the last, 7, stays. The added count brings negative frames into range when the
    // speed is below 0: -3 becomes 5.
    const int64_t frame = engine::Truncate(_currentTime * _currentClip->fps), count = std::ssize(_currentClip->frames);
    ShowFrame(_currentClip->loop ? (frame % count + count) % count : engine::Clamp(frame, 0, count - 1));
}

void BakedAnimationPlayer::ShowFrame(size_t index) {
    BakedFrameInfo& frame = _currentClip->frames[index];
    _shownClip = _currentClip;
    _shownFrame = index;
    if (!frame.mesh) frame.mesh = BuildBakedMesh(frame, *model);
    if (_holder && _holder->mesh != frame.mesh) _holder->mesh = frame.mesh;
}

std::optional<BakedFrameInfo> BakedAnimationPlayer::currentFrame() const {
    // The clip's frames can have changed since the index was stored, so it is checked again.
    if (!_shownClip || _shownFrame >= _shownClip->frames.size()) return std::nullopt;
    return _shownClip->frames[_shownFrame];
}

BakedAnimationClip* BakedAnimationPlayer::GetClip(std::string_view clipName) const {
    const auto found =
        std::ranges::find_if(clips, [&](const auto& clip) { return clip && clip->clipName == clipName; });
    return found == clips.end() ? nullptr : found->Get();
}

void BakedAnimationPlayer::SetRuntimeClipSpeed(const std::string& clipName, float speed) {
    // The product is stored, not the factor: a clip of speed 2 with factor 1.5 runs at 3. Repeated
    // calls don't pile up, as each starts from the clip's own speed.
    if (const BakedAnimationClip* clip = GetClip(clipName)) _speeds[clipName] = clip->speed * speed;
}

float BakedAnimationPlayer::GetRuntimeClipSpeed(const std::string& clipName) const {
    const auto found = _speeds.find(clipName);
    return found == _speeds.end() ? 1 : found->second;
}

float BakedAnimationPlayer::GetRuntimeClipLength(const std::string& clipName) const {
    const BakedAnimationClip* clip = GetClip(clipName);
    return clip ? clip->length() / GetRuntimeClipSpeed(clipName) : 0;
}

void SequencePlayAnimationComponent::SwitchTo(size_t index) {
    if (animationQueue.empty()) return;
    _index = index % animationQueue.size();
    _elapsed = 0;
    player->Play(animationQueue[_index]);
    // Read after Play, which can reset the speed that the length depends on. 20 frames at 10 fps
    // and speed 2 last 1 s, so 6 cycles take 6 s. An unknown clip gives 0, and the next frame
    // moves on.
    _total = player->GetRuntimeClipLength(animationQueue[_index]) * cyclePerAction;
}

void SequencePlayAnimationComponent::OnFrame() {
    if (!player || !player->Enabled()) return;
    if (_elapsed >= _total) return SwitchTo(_index + 1);
    _elapsed += engine::Clock::SmoothDelta();
}

}  // namespace game
