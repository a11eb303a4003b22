/*
 * Implements the components that effect objects carry to play, tint, scale and time their particle
 * systems. They mostly gather their targets at creation or start, keep them in weak references,
 * and test those before use because a target can go away in between. The two tinting components
 * write colour and strength in their frame step, one to a renderer's properties and the other to a
 * material copy that several renderers share. ParticleFadeInOutState keeps no target and searches
 * for its effect at each state change.
 */
#include "ui/lists/animation/ParticleComponents.h"

#include "engine/animation/Animator.h"
#include "engine/core/Random.h"
#include "engine/scene/SceneObject.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

// The id is looked up at the first call and kept, so the frame steps below do not search by name
// again.
int TintColorId() {
    static const int id = engine::Shader::PropertyId("_TintColor");
    return id;
}

int ColorStrengthId() {
    static const int id = engine::Shader::PropertyId("_ColorStrength");
    return id;
}

}  // namespace

using engine::ParticleSystem;

// ---- ParticleSystemProxy

void ParticleSystemProxy::OnCreated() {
    // Index -1 stands for the object itself, 0 and up for its direct children. With two children
    // the loop visits -1, 0 and 1. A child without a system of its own adds nothing, whatever lies
    // beneath it.
    for (int i = -1; i < transform->ChildCount(); ++i) {
        const SceneObject& object = i < 0 ? *sceneObject : *transform->Child(i)->sceneObject;
        ParticleSystem* top = object.Get<ParticleSystem>();
        if (!top) continue;
        _tops.emplace_back(top);
        std::ranges::copy(object.AllBelow<ParticleSystem>(), std::back_inserter(_all));
    }
    if (!_tops.empty()) return;
    // Has to come before the throw, which leaves the method.
    SetEnabled(false);
    throw std::runtime_error("没有找到任何粒子系统！");
}

const ParticleSystem& ParticleSystemProxy::First() const {
    return Live(_tops.empty() ? nullptr : _tops.front().Get());
}

void ParticleSystemProxy::SetAll(bool ParticleSystem::*setting, bool value) {
    for (ParticleSystem* system : _all) {
        if (system) system->*setting = value;
    }
}

void ParticleSystemProxy::Apply(State state, const std::function<void(ParticleSystem&)>& action) {
    for (ParticleSystem* system : _tops) {
        if (system) action(*system);
        // Set inside the loop, so a proxy that found no systems stays Untouched whatever is called
        // on it.
        _state = state;
    }
}

void ParticleSystemProxy::Play() {
    Apply(State::Playing, [](ParticleSystem& system) { system.Play(); });
}

void ParticleSystemProxy::Stop() {
    Apply(State::Stopped, [](ParticleSystem& system) { system.Stop(/*withChildren=*/true, /*clear=*/true); });
}

void ParticleSystemProxy::Pause() {
    Apply(State::Paused, [](ParticleSystem& system) { system.Pause(); });
}

// Resume and Restart both end here. Zero seconds are simulated, so the two differ only in the
// restart flag.
void ParticleSystemProxy::PlayAfterSimulating(bool restart) {
    Apply(State::Playing, [restart](ParticleSystem& system) {
        system.Simulate(0, /*withChildren=*/true, restart);
        system.Play();
    });
}

// ---- Colours

void ParticleShaderAdjustColor::OnStarted() {
    if (!_renderer) _renderer = sceneObject->Get<engine::Renderer>();
}

void ParticleShaderAdjustColor::OnFrame() {
    if (_renderer) {
        _renderer->SetProperty(TintColorId(), color);
        _renderer->SetProperty(ColorStrengthId(), colorStrength);
    }
    // Runs even when no renderer was found. Enabling the component again applies the colour one
    // more time.
    if (updateColorOnce) SetEnabled(false);
}

// Without a material the renderers stay as OnCreated left them, disabled. Otherwise a colour set
// before the start is lost to the material's, while colorStrength is kept if the material has no
// such property.
void ParticleShaderBatchAdjustColor::OnStarted() {
    if (!sharedMaterial) return;
    _copy = MakeRef<engine::Material>(*sharedMaterial);
    color = _copy->values.Get<Colour>(TintColorId());
    if (_copy->Has(ColorStrengthId())) colorStrength = _copy->values.Get<float>(ColorStrengthId());
    GiveMaterial();
}

// Runs twice: at creation _copy is still null, which takes the material away and disables the
// renderers; at the start the copy exists, which enables them.
void ParticleShaderBatchAdjustColor::GiveMaterial() {
    for (engine::Renderer* renderer : renderers) {
        if (!renderer) continue;
        renderer->SetSharedMaterial(_copy.Get());
        renderer->SetEnabled(bool(_copy));
    }
}

void ParticleShaderBatchAdjustColor::OnFrame() {
    if (!_copy) return;
    _copy->values.Set(TintColorId(), color);
    _copy->values.Set(ColorStrengthId(), colorStrength);
    if (updateColorOnce) SetEnabled(false);
}

void ParticleShaderBatchAdjustColor::OnDestroyed() {
    if (!std::exchange(_copy, nullptr)) return;
    for (engine::Renderer* renderer : renderers) {
        if (renderer) renderer->SetSharedMaterial(nullptr);
    }
}

// ---- The small ones

void ScaleParticles::OnCreated() {
    for (ParticleSystem* system : sceneObject->AllBelow<ParticleSystem>()) {
        auto* renderer = system->sceneObject->Get<engine::ParticleRenderer>();
        // Kept from before any scaling, so that OnStarted multiplies the authored values. A system
        // without a particle renderer gets zeros, which are not read later.
        _authored.push_back({system, renderer, system->startSize, renderer ? renderer->lengthScale : 0,
                             renderer ? renderer->velocityScale : 0});
    }
}

void ScaleParticles::OnStarted() {
    transform->SetLocalScale(Vector3::One() * ScaleSize);
    // With ScaleSize 2 the scale is (2, 2, 2) and its length √12, about 3.46, so a start size of
    // 0.5 becomes about 1.73.
    const float factor = transform->LocalScale().Length();
    for (const Authored& authored : _authored) {
        if (authored.system) authored.system->startSize = authored.startSize * factor;
        if (!authored.renderer) continue;
        authored.renderer->lengthScale = authored.lengthScale * factor;
        authored.renderer->velocityScale = authored.velocityScale * factor;
    }
}

void ParticleRandomPlay::OnEnabled() {
    if (maxDelay <= 0) return Play();
    // The callback uses a bare this, so it relies on OnDisabled cancelling the timer.
    engine::Timer::Schedule(_delay, engine::Random::Float(0, maxDelay), [this] { Play(); });
}

ParticleSystem* ParticleFadeInOutState::EffectOf(const engine::Animator& animator) const {
    const SceneObject* object =
        CommonUtil::GetChildByName(animator.sceneObject.Get(), particleName, /*recursive=*/true);
    return object ? object->Get<ParticleSystem>() : nullptr;
}

void ParticleFadeInOutState::OnEnter(engine::Animator& animator, const engine::StateInfo& state) {
    const Weak effect = EffectOf(animator);
    const bool begins = state.Is(fromState);
    // A state that is neither of the two leaves the flag alone. If both names match, fromState
    // wins and the effect loops.
    if (effect && (begins || state.Is(toState))) effect->loop = begins;
    if (effect && begins) effect->sceneObject->SetActive(true);
}

void ParticleFadeInOutState::OnExit(engine::Animator& animator, const engine::StateInfo& state) {
    const ParticleSystem* effect = state.Is(fromState) ? EffectOf(animator) : nullptr;
    if (effect) effect->sceneObject->SetActive(false);
}

}  // namespace game
