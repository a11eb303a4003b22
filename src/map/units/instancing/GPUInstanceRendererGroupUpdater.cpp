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

int PlaceOfClip(std::span<const AnimationInfo> clips, std::string_view name) {
    const auto found =
        std::ranges::find_if(clips, [name](auto& clip) { return engine::EqualsIgnoringCase(clip.name, name); });
    return found == clips.end() ? -1 : static_cast<int>(found - clips.begin());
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
    if (_cullingIdx >= 0) LeaveGroup();
    if (!TakeClips(*asset)) return;
    if (!asset->GetUsableGroup().Add(this)) return engine::World::Destroy(sceneObject);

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
    for (const AnimationInfo& clip : asset.animationInfos) {
        if (&asset.animationInfos[PlaceOfClip(asset.animationInfos, clip.name)] != &clip) {
            ReportFigureError("存在name:" + clip.name);
            return false;
        }
        if (clip.isDefault && defaultAnimationName.empty()) defaultAnimationName = _defaultClipName = clip.name;
    }
    return true;
}

// A C++ method of the name that scripts know would hide the one by which a Ref lets go.
void GPUInstanceRendererGroupUpdater::CompleteFacts(engine::TypeInfo::Facts& facts) {
    if (*facts.id != typeid(GPUInstanceRendererGroupUpdater)) return;
    static auto& methods = *new std::vector(facts.methods.begin(), facts.methods.end());
    std::ranges::find(methods, "LeaveGroup", &engine::MethodInfo::name)->name = "Release";
    facts.methods = methods;
}

void GPUInstanceRendererGroupUpdater::LeaveGroup() {
    if (_rendererGroup) _rendererGroup->Remove(this);
    if (_cullingIdx >= 0) OnRemoved();  // a disposed group tells nobody
    _rendererReady = false;
}

// The clock starts ahead by chance, so that figures that join together don't move in step.
void GPUInstanceRendererGroupUpdater::OnAdded(GPUInstanceRendererGroup& group, int cullingIdx) {
    _rendererGroup = &group;
    _cullingIdx = cullingIdx;
    InGroup()->transform = transform.Get();
    InGroup()->unplayed = engine::Random::Float(0, 2);
    TellSettings();
}

void GPUInstanceRendererGroupUpdater::OnRemoved() {
    _rendererGroup = nullptr;
    _cullingIdx = -1;
    defaultAnimationName.clear();
}

GPUInstanceRendererGroup::Figure* GPUInstanceRendererGroupUpdater::InGroup() const {
    return _rendererGroup ? _rendererGroup->FigureAt(_cullingIdx) : nullptr;
}

void GPUInstanceRendererGroupUpdater::set_isPlaying(bool value) {
    _isPlaying = value;
    TellSettings();
}

void GPUInstanceRendererGroupUpdater::set_speed(float value) {
    _speed = value;
    TellSettings();
}

void GPUInstanceRendererGroupUpdater::set_cullingType(AnimationCullingType value) {
    _cullingType = value;
    TellSettings();
}

void GPUInstanceRendererGroupUpdater::TellSettings() const {
    GPUInstanceRendererGroup::Figure* figure = InGroup();
    if (!figure) return;
    figure->rate = _isPlaying ? _speed : 0;
    figure->animatesUnseen = _cullingType == AnimationCullingType::AlwaysAnimate;
}

void GPUInstanceRendererGroupUpdater::OnDisabled() {
    if (const auto clip = CurrentAnimInfo()) _animationBeforeDisable = clip->name;
    LeaveGroup();
}

void GPUInstanceRendererGroupUpdater::OnDestroyed() {
    LeaveGroup();
    _animationBeforeDisable.clear();
}

// Before the figure is ready, the name is also kept for when it is.
int GPUInstanceRendererGroupUpdater::FindClip(const std::string& clipName) {
    if (!_rendererReady) _animationBeforeDisable = clipName;
    return InGroup() && _rendererAsset ? PlaceOfClip(_rendererAsset->animationInfos, clipName) : -1;
}

void GPUInstanceRendererGroupUpdater::SetTrigger(std::string triggerName) {
    const int clip = FindClip(triggerName);
    if (clip < 0) return;
    set_isPlaying(true);
    InGroup()->clock.Trigger(_rendererAsset->animationInfos, clip, triggerName);
}

void GPUInstanceRendererGroupUpdater::Play(std::string triggerName, float normalizedTime) {
    const int clip = FindClip(triggerName);
    if (clip < 0) return;
    set_isPlaying(true);
    InGroup()->clock.Play(clip, engine::Clamp01(normalizedTime) * _rendererAsset->animationInfos[clip].length);
}

void GPUInstanceRendererGroupUpdater::Stop() {
    set_isPlaying(false);
    if (InGroup()) InGroup()->clock.Stop();
}

GPUInstanceRendererGroupUpdater::AnimationStatus GPUInstanceRendererGroupUpdater::animationStatus() const {
    const auto* figure = InGroup();
    if (!figure || !figure->clock.HasClip()) return AnimationStatus::None;
    return figure->clock.Fades() ? AnimationStatus::Transition : AnimationStatus::Normal;
}

std::optional<std::vector<AnimationInfo>> GPUInstanceRendererGroupUpdater::AnimationList() const {
    return _rendererAsset ? std::optional(_rendererAsset->animationInfos) : std::nullopt;
}

std::optional<AnimationInfo> GPUInstanceRendererGroupUpdater::CurrentAnimInfo() const {
    const AnimationInfo* clip =
        InGroup() && _rendererAsset ? InGroup()->clock.HeadsFor(_rendererAsset->animationInfos) : nullptr;
    return clip ? std::optional(*clip) : std::nullopt;
}

void GPUInstanceRendererGroupUpdater::TellFinished(std::string clipName) {
    if (const auto tell = OnAnimFinished) engine::Guarded([&] { tell(clipName); });
}

}  // namespace game
