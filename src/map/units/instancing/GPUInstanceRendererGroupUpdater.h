#pragma once

#include "engine/scene/Component.h"
#include "map/units/instancing/BakedClipClock.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(AnimationCullingType, AlwaysAnimate, BasedOnRenderers)

// One instanced figure. It has no renderer: while enabled it is in a group of its asset, which draws it. Clips go by
// name, in any case; one that is asked for before the figure has joined begins when it does. Main thread only.
class GPUInstanceRendererGroupUpdater : public Component {
public:
    enum class AnimationStatus { None, Normal, Transition };
    BOOST_DESCRIBE_NESTED_ENUM(AnimationStatus, None, Normal, Transition)

    // Joins, if the global renderer exists. With an asset that this doesn't know the component disables itself.
    void Setup();
    void OnAssetLoadReady(GPUInstanceRendererAsset* asset);
    void LeaveGroup();
    bool RendererReady() const { return _rendererReady; }

    void SetTrigger(std::string triggerName);  // with the fade that the clip has
    void CrossFade(std::string stateName, float /*normalizedTransitionDuration*/) { SetTrigger(std::move(stateName)); }
    void Play(std::string triggerName, float normalizedTime);
    void Pause(bool pause) { isPlaying = !pause; }
    void Stop();

    AnimationStatus animationStatus() const;
    std::optional<std::vector<AnimationInfo>> AnimationList() const;
    std::optional<AnimationInfo> CurrentAnimInfo() const;  // in a fade, the one that comes
    const std::string& DefaultClipName() const { return _defaultClipName; }

    GPUInstanceRendererAsset* rendererAsset() const { return _rendererAsset; }
    GPUInstanceRendererGroup* rendererGroup() const { return _rendererGroup; }
    int dataIdx() const { return _dataIdx; }  // both -1 outside a group
    int cullingIdx() const { return _cullingIdx; }
    bool instanceVisible() const { return _instanceVisible; }

    std::string assetName;
    std::string defaultAnimationName;  // else the asset's default clip; emptied when it leaves its group
    std::function<void(const std::string&)> OnAnimFinished;  // at every step that a clip stands at its end
    std::function<void()> OnAnimatorReady;                   // once
    bool playAutomatically = true;
    bool applyRootMotion = false;  // stored only
    bool isPlaying = true;
    float speed = 1;
    AnimationCullingType cullingType = AnimationCullingType::BasedOnRenderers;

protected:
    void OnEnabled() override { Setup(); }
    void OnStarted() override { Setup(); }
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    friend class GPUInstanceRendererGroup;

    void OnFrame() override;
    void OnAdded(GPUInstanceRendererGroup& group, int dataIdx, int cullingIdx);
    void OnRemoved();

    bool TakeClips(GPUInstanceRendererAsset& asset);
    const AnimationInfo* FindClip(const std::string& clipName);
    void SyncCulling(GPUInstanceRendererGroup& group, const engine::Matrix4& toWorld) const;
    void UpdateAnimation();

    // What every frame reads stands together.
    Weak<GPUInstanceRendererGroup> _rendererGroup;
    int _dataIdx = -1, _cullingIdx = -1;
    bool _instanceVisible = false;
    bool _rendererReady = false;
    bool _knowsClips = false;
    float _unplayed = 0;  // seconds by which the clock is behind; they pile up out of view
    Vector3 _boundingCenter;
    float _boundingRadius = 0;
    BakedPose _pose;
    BakedClipClock _clock;

    Weak<GPUInstanceRendererAsset> _rendererAsset;
    std::string _animationBeforeDisable;
    std::string _defaultClipName;

    BOOST_DESCRIBE_CLASS(GPUInstanceRendererGroupUpdater, (Component),
                         (Setup, OnAssetLoadReady, LeaveGroup, RendererReady, SetTrigger, CrossFade, Play, Pause, Stop,
                          animationStatus, AnimationList, CurrentAnimInfo, rendererAsset, rendererGroup, dataIdx,
                          cullingIdx, instanceVisible, assetName, defaultAnimationName, OnAnimFinished, OnAnimatorReady,
                          playAutomatically, applyRootMotion, isPlaying, speed, cullingType),
                         (), ())
};

}  // namespace game
