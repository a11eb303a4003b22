#include "map/units/instancing/GPUInstanceRendererGroupUpdater.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "map/units/instancing/GPUInstanceGlobalRenderer.h"
#include "map/units/instancing/GPUInstanceRendererGroup.h"

namespace game {
namespace {

const AnimationInfo* ClipNamed(std::span<const AnimationInfo> clips, std::string_view name) {
    const auto found =
        std::ranges::find_if(clips, [name](auto& clip) { return engine::EqualsIgnoringCase(clip.name, name); });
    return found == clips.end() ? nullptr : &*found;
}

void ReportFigureError(const std::string& text) {
    engine::Log::Error("[GPUInstanceRendererGroupUpdater]" + text);
}

}  // namespace

void GPUInstanceRendererGroupUpdater::Setup() {
    GPUInstanceGlobalRenderer* renderer = GPUInstanceGlobalRenderer::Instance();
    if (_rendererGroup || !renderer || assetName.empty()) return;
    GPUInstanceRendererAsset* asset = renderer->TryGetRendererAssetByName(assetName);
    asset ? OnAssetLoadReady(asset) : SetEnabled(false);
}

void GPUInstanceRendererGroupUpdater::OnAssetLoadReady(GPUInstanceRendererAsset* asset) {
    if (!asset) return ReportFigureError("实例化资源加载失败:" + (assetName.empty() ? "NULL" : assetName));
    if (_dataIdx >= 0) LeaveGroup();
    if (!TakeClips(*asset)) return;
    if (!asset->GetUsableGroup().Add(this)) return engine::World::Destroy(sceneObject);

    _clock = {};
    if (!_animationBeforeDisable.empty()) {
        SetTrigger(_animationBeforeDisable);
        _animationBeforeDisable.clear();
    } else if (!defaultAnimationName.empty() && playAutomatically) {
        SetTrigger(defaultAnimationName);
    }
    _rendererReady = true;
    if (const auto ready = std::exchange(OnAnimatorReady, nullptr)) ready();
}

bool GPUInstanceRendererGroupUpdater::TakeClips(GPUInstanceRendererAsset& asset) {
    _rendererAsset = &asset;
    _boundingCenter = asset.boundingCenter;
    _boundingRadius = asset.boundingRadius;
    for (const AnimationInfo& clip : asset.animationInfos) {
        if (ClipNamed(asset.animationInfos, clip.name) != &clip) {
            ReportFigureError("存在name:" + clip.name);
            return false;
        }
        if (clip.isDefault && defaultAnimationName.empty()) defaultAnimationName = _defaultClipName = clip.name;
    }
    return _knowsClips = true;
}

void GPUInstanceRendererGroupUpdater::LeaveGroup() {
    if (_rendererGroup) _rendererGroup->Remove(this);
    if (_dataIdx >= 0) OnRemoved();  // a disposed group tells nobody
    _rendererReady = false;
}

// The clock starts ahead by chance, so that figures that join together don't move in step.
void GPUInstanceRendererGroupUpdater::OnAdded(GPUInstanceRendererGroup& group, int dataIdx, int cullingIdx) {
    _rendererGroup = &group;
    _dataIdx = dataIdx;
    _cullingIdx = cullingIdx;
    _instanceVisible = false;
    _unplayed = engine::Random::Float(0, 2);
    if (transform) SyncCulling(group, transform->LocalToWorld());
}

void GPUInstanceRendererGroupUpdater::OnRemoved() {
    _rendererGroup = nullptr;
    _dataIdx = _cullingIdx = -1;
    _instanceVisible = _knowsClips = false;
    _clock = {};
    defaultAnimationName.clear();
}

void GPUInstanceRendererGroupUpdater::OnDisabled() {
    if (const AnimationInfo* clip = _clock.HeadsFor()) _animationBeforeDisable = clip->name;
    LeaveGroup();
}

void GPUInstanceRendererGroupUpdater::OnDestroyed() {
    LeaveGroup();
    _animationBeforeDisable.clear();
    OnAnimFinished = nullptr;
    OnAnimatorReady = nullptr;
}

// Before the figure is ready, the name is also kept for when it is.
const AnimationInfo* GPUInstanceRendererGroupUpdater::FindClip(const std::string& clipName) {
    if (!_rendererReady) _animationBeforeDisable = clipName;
    return _knowsClips && _rendererAsset ? ClipNamed(_rendererAsset->animationInfos, clipName) : nullptr;
}

void GPUInstanceRendererGroupUpdater::SetTrigger(std::string triggerName) {
    const AnimationInfo* clip = FindClip(triggerName);
    if (!clip) return;
    isPlaying = true;
    _clock.Trigger(*clip, triggerName);
}

void GPUInstanceRendererGroupUpdater::Play(std::string triggerName, float normalizedTime) {
    const AnimationInfo* clip = FindClip(triggerName);
    if (!clip) return;
    isPlaying = true;
    _clock.Play(*clip, engine::Clamp01(normalizedTime) * clip->length);
}

void GPUInstanceRendererGroupUpdater::Stop() {
    isPlaying = false;
    _clock.Stop();
}

GPUInstanceRendererGroupUpdater::AnimationStatus GPUInstanceRendererGroupUpdater::animationStatus() const {
    return _clock.next ? AnimationStatus::Transition : _clock.current ? AnimationStatus::Normal : AnimationStatus::None;
}

std::optional<std::vector<AnimationInfo>> GPUInstanceRendererGroupUpdater::AnimationList() const {
    return _rendererAsset ? std::optional(_rendererAsset->animationInfos) : std::nullopt;
}

std::optional<AnimationInfo> GPUInstanceRendererGroupUpdater::CurrentAnimInfo() const {
    return _clock.next ? _clock.next : _clock.current;
}

void GPUInstanceRendererGroupUpdater::OnFrame() {
    if (!_rendererGroup) return;
    SyncCulling(*_rendererGroup, transform->LocalToWorld());
    if (isPlaying) _unplayed += engine::Clock::Delta() * speed;
    if (!_instanceVisible && cullingType != AnimationCullingType::AlwaysAnimate) return;

    if (_clock.current) UpdateAnimation();
    if (GPUInstanceRendererGroup* group = _rendererGroup) {
        group->SetData(_dataIdx, transform->LocalToWorld(), _pose.vertical0, _pose.vertical1, _pose.lerp);
    }
}

void GPUInstanceRendererGroupUpdater::SyncCulling(GPUInstanceRendererGroup& group,
                                                  const engine::Matrix4& toWorld) const {
    const float scale = toWorld.columns[0].XYZ().Length();
    group.UpdateBoundingSpherePosition(_cullingIdx, toWorld.columns[3].XYZ() + _boundingCenter * scale,
                                       _boundingRadius * scale);
}

void GPUInstanceRendererGroupUpdater::UpdateAnimation() {
    const float seconds = std::exchange(_unplayed, 0.0f);
    if (!(seconds > std::numeric_limits<float>::denorm_min())) return;
    std::optional<std::string> finished;
    _pose = _clock.Advance(seconds, &finished);
    if (!finished) return;
    if (const auto tell = OnAnimFinished) tell(*finished);
}

}  // namespace game
