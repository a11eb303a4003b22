#pragma once

#include "map/framework/pools/InstanceLease.h"
#include "map/units/instancing/GPUInstanceRendererGroupUpdater.h"

namespace engine {
class Animator;
}

namespace game {

BOOST_DEFINE_ENUM_CLASS(ZombieRendererType, CustomSkinnedMeshRenderer, GPUInstancing)

// An instanced figure, seen as an animation controller.
class IGPUInstancingAnimator : public virtual Object {
public:
    virtual bool IsPlaying() const = 0;
    virtual std::string DefaultClipName() const = 0;
    virtual bool PlayAutomatically() const = 0;
    virtual float Speed() const = 0;
    virtual void set_Speed(float value) = 0;
    virtual bool ApplyRootMotion() const = 0;
    virtual void set_ApplyRootMotion(bool value) = 0;
    virtual game::AnimationCullingType AnimationCullingType() const = 0;
    virtual void set_AnimationCullingType(game::AnimationCullingType value) = 0;
    virtual std::optional<std::vector<AnimationInfo>> AnimationInfos() const = 0;
    virtual std::optional<AnimationInfo> CurrentAnimationInfo() const = 0;
    virtual void Pause(bool pause) = 0;
    virtual void Play(std::string stateName, float normalizedTime) = 0;
    virtual void Stop() = 0;
    virtual void CrossFade(std::string stateName, float normalizedTransitionDuration) = 0;
    virtual int GetClipCount() const = 0;
    virtual Transform* GetBoneTransform(std::string_view bondTag) const = 0;

    BOOST_DESCRIBE_CLASS(IGPUInstancingAnimator, (),
                         (IsPlaying, DefaultClipName, PlayAutomatically, Speed, set_Speed, ApplyRootMotion,
                          set_ApplyRootMotion, AnimationCullingType, set_AnimationCullingType, AnimationInfos,
                          CurrentAnimationInfo, Pause, Play, Stop, CrossFade, GetClipCount, GetBoneTransform),
                         (), ())
};

// A zombie that loads its own model: the instanced one where that is supported, else the skinned one. A trigger that
// comes before the model is kept for it. The interface's members act on an instanced model only. Main thread only.
class SmartZombieRenderer : public Component, public IGPUInstancingAnimator {
public:
    // Its start calls this with the authored name. For a name that the GPUInstanceHelper lacks, the object is
    // destroyed.
    void SetupZombie(std::string zombieName);
    void LoadRendererInstance(std::string_view path);
    void UnloadResource();

    void SetAnimTrigger(std::string trigger);  // the one that was applied last isn't repeated
    void AutoResetAnimation();                 // applies the one that is kept
    void set_OnAnimationFinished(std::function<void(const std::string&)> finished);

    ZombieRendererType rendererType() const { return _rendererType; }
    SceneObject* instanceObj() const { return _model.Get(); }

    bool IsPlaying() const override { return _gpuAnimator && _gpuAnimator->isPlaying(); }
    std::string DefaultClipName() const override { return _gpuAnimator ? _gpuAnimator->DefaultClipName() : ""; }
    bool PlayAutomatically() const override { return _gpuAnimator && _gpuAnimator->playAutomatically; }
    float Speed() const override { return _gpuAnimator ? _gpuAnimator->speed() : 0; }
    void set_Speed(float value) override;
    bool ApplyRootMotion() const override { return _gpuAnimator && _gpuAnimator->applyRootMotion; }
    void set_ApplyRootMotion(bool value) override;
    game::AnimationCullingType AnimationCullingType() const override;
    void set_AnimationCullingType(game::AnimationCullingType value) override;
    std::optional<std::vector<AnimationInfo>> AnimationInfos() const override;
    std::optional<AnimationInfo> CurrentAnimationInfo() const override;
    void Pause(bool pause) override;
    void Play(std::string stateName, float normalizedTime) override;
    void Stop() override;
    void CrossFade(std::string stateName, float normalizedTransitionDuration) override;
    int GetClipCount() const override;
    Transform* GetBoneTransform(std::string_view) const override { return nullptr; }

    std::function<void()> OnAnimatorReady;  // once, when an instanced model has joined its group

protected:
    void OnStarted() override;
    void OnEnabled() override { AutoResetAnimation(); }
    void OnDisabled() override { KeepTrigger(); }
    void OnDestroyed() override;

private:
    void OnInstanceLoaded(SceneObject& model);
    bool TakeInstancedModel(SceneObject& model);
    void KeepTrigger();

    std::string _zombieName;
    std::string _currentTriggerType, _autoSetAnimationType;
    ZombieRendererType _rendererType = ZombieRendererType::CustomSkinnedMeshRenderer;
    Weak<engine::Animator> _skeletonAnimator;
    Weak<GPUInstanceRendererGroupUpdater> _gpuAnimator;
    std::function<void(const std::string&)> _onAnimationFinished;
    InstanceLease _model;

    BOOST_DESCRIBE_CLASS(SmartZombieRenderer, (Component, IGPUInstancingAnimator),
                         (SetupZombie, LoadRendererInstance, UnloadResource, SetAnimTrigger, AutoResetAnimation,
                          set_OnAnimationFinished, rendererType, instanceObj, OnAnimatorReady),
                         (), (_zombieName))
};

}  // namespace game
