#pragma once

#include "engine/core/types/TypeInfo.h"
#include "engine/scene/Component.h"
#include "map/units/instancing/GPUInstanceRendererGroup.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(AnimationCullingType, AlwaysAnimate, BasedOnRenderers)

// One instanced figure. It has no renderer: while enabled it is in a group of its asset, which moves and draws it.
// Clips go by name, in any case; one that is asked for before the figure has joined begins when it does. Main thread
// only.
class GPUInstanceRendererGroupUpdater : public Component {
public:
    enum class AnimationStatus { None, Normal, Transition };
    BOOST_DESCRIBE_NESTED_ENUM(AnimationStatus, None, Normal, Transition)

    ~GPUInstanceRendererGroupUpdater() override { LeaveGroup(); }  // on an object that was never active

    // Joins, if the global renderer exists. With an asset that this doesn't know the component disables itself.
    void Setup();
    void OnAssetLoadReady(GPUInstanceRendererAsset* asset);
    void LeaveGroup();  // to scripts, Release
    bool RendererReady() const { return _rendererReady; }

    void SetTrigger(std::string triggerName);  // with the fade that the clip has
    void CrossFade(std::string stateName, float /*normalizedTransitionDuration*/) { SetTrigger(std::move(stateName)); }
    void Play(std::string triggerName, float normalizedTime);
    void Pause(bool pause) { set_isPlaying(!pause); }
    void Stop();

    AnimationStatus animationStatus() const;
    std::optional<std::vector<AnimationInfo>> AnimationList() const;
    std::optional<AnimationInfo> CurrentAnimInfo() const;  // in a fade, the one that comes
    const std::string& DefaultClipName() const { return _defaultClipName; }

    GPUInstanceRendererAsset* rendererAsset() const { return _rendererAsset; }
    GPUInstanceRendererGroup* rendererGroup() const { return _rendererGroup; }
    int dataIdx() const { return InGroup() ? InGroup()->dataIdx : -1; }  // both -1 outside a group
    int cullingIdx() const { return _cullingIdx; }
    bool instanceVisible() const { return InGroup() && InGroup()->visible; }

    bool isPlaying() const { return _isPlaying; }
    void set_isPlaying(bool value);
    float speed() const { return _speed; }
    void set_speed(float value);
    AnimationCullingType cullingType() const { return _cullingType; }
    void set_cullingType(AnimationCullingType value);

    std::string assetName;
    std::string defaultAnimationName;  // else the asset's default clip; emptied when it leaves its group
    std::function<void(const std::string&)> OnAnimFinished;  // at every step that a clip stands at its end
    std::function<void()> OnAnimatorReady;                   // once
    bool playAutomatically = true;
    bool applyRootMotion = false;  // stored only

    // For engine::TypeOf.
    static void CompleteFacts(engine::TypeInfo::Facts& facts);

protected:
    void OnEnabled() override { Setup(); }
    void OnStarted() override { Setup(); }
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    friend class GPUInstanceRendererGroup;

    void OnAdded(GPUInstanceRendererGroup& group, int cullingIdx);
    void OnRemoved();
    void TellFinished(std::string clipName);

    GPUInstanceRendererGroup::Figure* InGroup() const;  // null while it is in none
    void TellSettings() const;
    bool TakeClips(GPUInstanceRendererAsset& asset);
    int FindClip(const std::string& clipName);

    Weak<GPUInstanceRendererGroup> _rendererGroup;
    int _cullingIdx = -1;
    bool _rendererReady = false;
    bool _isPlaying = true;
    float _speed = 1;
    AnimationCullingType _cullingType = AnimationCullingType::BasedOnRenderers;

    Weak<GPUInstanceRendererAsset> _rendererAsset;
    std::string _animationBeforeDisable;
    std::string _defaultClipName;

    BOOST_DESCRIBE_CLASS(GPUInstanceRendererGroupUpdater, (Component),
                         (Setup, OnAssetLoadReady, LeaveGroup, RendererReady, SetTrigger, CrossFade, Play, Pause, Stop,
                          animationStatus, AnimationList, CurrentAnimInfo, rendererAsset, rendererGroup, dataIdx,
                          cullingIdx, instanceVisible, isPlaying, set_isPlaying, speed, set_speed, cullingType,
                          set_cullingType, assetName, defaultAnimationName, OnAnimFinished, OnAnimatorReady,
                          playAutomatically, applyRootMotion),
                         (), (_isPlaying, _speed, _cullingType))
};

}  // namespace game
