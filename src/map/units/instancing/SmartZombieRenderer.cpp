#include "map/units/instancing/SmartZombieRenderer.h"

#include "engine/animation/Animator.h"
#include "engine/scene/World.h"
#include "engine/text/Text.h"
#include "map/units/PlaceUnder.h"
#include "map/units/instancing/GPUInstanceGlobalRenderer.h"
#include "map/units/instancing/GPUInstanceHelper.h"

namespace game {

void SmartZombieRenderer::OnStarted() {
    if (!_model.Get()) SetupZombie(std::exchange(_zombieName, {}));
}

void SmartZombieRenderer::OnDestroyed() {
    UnloadResource();
    _onAnimationFinished = nullptr;
}

void SmartZombieRenderer::SetupZombie(std::string zombieName) {
    if (zombieName.empty() || zombieName == _zombieName) return;
    _zombieName = std::move(zombieName);
    const auto paths = GPUInstanceHelper::TryGetTemplatePathData(_zombieName);
    if (!paths) return engine::World::Destroy(sceneObject);

    // Tables write "none" in many short ways.
    const bool instanced = GPUInstanceGlobalRenderer::SupportStatus() == RendererSupportStatus::Support &&
                           engine::Utf16Length(paths->gpuInstancePath) > 3;
    _rendererType = instanced ? ZombieRendererType::GPUInstancing : ZombieRendererType::CustomSkinnedMeshRenderer;
    LoadRendererInstance(instanced ? paths->gpuInstancePath : paths->customSkinPath);
}

void SmartZombieRenderer::LoadRendererInstance(std::string_view path) {
    UnloadResource();
    const auto arrived = [this](SceneObject* model) {
        if (model) OnInstanceLoaded(*model);
    };
    _model.Request(path, arrived, InstantiatedCachedType::Never);
}

void SmartZombieRenderer::UnloadResource() {
    KeepTrigger();
    _gpuAnimator = nullptr;
    _skeletonAnimator = nullptr;
    _model.End();
}

void SmartZombieRenderer::OnInstanceLoaded(SceneObject& model) {
    const Ref<SmartZombieRenderer> self(this);
    model.name = "instance";
    PlaceUnder(transform, model);
    if (_rendererType == ZombieRendererType::CustomSkinnedMeshRenderer) {
        _skeletonAnimator = model.FirstBelow<engine::Animator>(true);
    } else if (!TakeInstancedModel(model)) {
        return;
    }
    AutoResetAnimation();
}

bool SmartZombieRenderer::TakeInstancedModel(SceneObject& model) {
    _gpuAnimator = model.FirstBelow<GPUInstanceRendererGroupUpdater>(true);
    if (!_gpuAnimator) return false;
    if (_onAnimationFinished) _gpuAnimator->OnAnimFinished = _onAnimationFinished;
    if (!OnAnimatorReady) return true;
    if (_gpuAnimator->RendererReady()) {
        std::exchange(OnAnimatorReady, nullptr)();
    } else {
        _gpuAnimator->OnAnimatorReady = OnAnimatorReady;
    }
    return true;
}

void SmartZombieRenderer::SetAnimTrigger(std::string trigger) {
    if (trigger == _currentTriggerType) return _autoSetAnimationType.clear();
    if (_gpuAnimator) {
        _gpuAnimator->SetTrigger(trigger);
    } else if (_skeletonAnimator) {
        _skeletonAnimator->SetTrigger(trigger);
    } else {
        if (!trigger.empty()) _autoSetAnimationType = std::move(trigger);
        return;
    }
    _currentTriggerType = std::move(trigger);
    _autoSetAnimationType.clear();
}

void SmartZombieRenderer::AutoResetAnimation() {
    if (!_autoSetAnimationType.empty()) SetAnimTrigger(_autoSetAnimationType);
}

void SmartZombieRenderer::KeepTrigger() {
    if (!_currentTriggerType.empty()) _autoSetAnimationType = std::exchange(_currentTriggerType, {});
}

void SmartZombieRenderer::set_OnAnimationFinished(std::function<void(const std::string&)> finished) {
    (_gpuAnimator ? _gpuAnimator->OnAnimFinished : _onAnimationFinished) = std::move(finished);
}

void SmartZombieRenderer::set_Speed(float value) {
    if (_gpuAnimator) _gpuAnimator->set_speed(value);
}

void SmartZombieRenderer::set_ApplyRootMotion(bool value) {
    if (_gpuAnimator) _gpuAnimator->applyRootMotion = value;
}

AnimationCullingType SmartZombieRenderer::AnimationCullingType() const {
    return _gpuAnimator ? _gpuAnimator->cullingType() : game::AnimationCullingType::BasedOnRenderers;
}

void SmartZombieRenderer::set_AnimationCullingType(game::AnimationCullingType value) {
    if (_gpuAnimator) _gpuAnimator->set_cullingType(value);
}

std::optional<std::vector<AnimationInfo>> SmartZombieRenderer::AnimationInfos() const {
    return _gpuAnimator ? _gpuAnimator->AnimationList() : std::nullopt;
}

std::optional<AnimationInfo> SmartZombieRenderer::CurrentAnimationInfo() const {
    return _gpuAnimator ? _gpuAnimator->CurrentAnimInfo() : std::nullopt;
}

int SmartZombieRenderer::GetClipCount() const {
    const auto clips = AnimationInfos();
    return clips ? static_cast<int>(clips->size()) : 0;
}

void SmartZombieRenderer::Pause(bool pause) {
    if (_gpuAnimator) _gpuAnimator->Pause(pause);
}

void SmartZombieRenderer::Play(std::string stateName, float normalizedTime) {
    if (_gpuAnimator) _gpuAnimator->Play(std::move(stateName), normalizedTime);
}

void SmartZombieRenderer::Stop() {
    if (_gpuAnimator) _gpuAnimator->Stop();
}

void SmartZombieRenderer::CrossFade(std::string stateName, float normalizedTransitionDuration) {
    if (_gpuAnimator) _gpuAnimator->CrossFade(std::move(stateName), normalizedTransitionDuration);
}

}  // namespace game
