#pragma once

// What effect templates carry beside their particle systems.

#include "engine/animation/AnimatorController.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/time/Timer.h"
#include "foundation/Engine.h"

namespace game {

// Works the particle systems of its object and of its direct children, and all below those, as one. Without any it
// disables itself, with an error.
class ParticleSystemProxy : public Component {
public:
    void Play();
    void Stop();  // and clears the particles
    void Pause();
    void Resume() { PlayAfterSimulating(/*restart=*/false); }
    void Restart() { PlayAfterSimulating(/*restart=*/true); }

    // As the last of those left it.
    bool IsPlaying() const { return _state == State::Playing; }
    bool IsPaused() const { return _state == State::Paused; }
    bool IsStopped() const { return _state == State::Stopped; }

    // Read from the first system, and written to all.
    bool Loop() const { return First().loop; }
    bool Prewarm() const { return First().prewarm; }
    bool PlayOnAwake() const { return First().playWhenCreated; }
    void set_Loop(bool value) { SetAll(&engine::ParticleSystem::loop, value); }
    void set_Prewarm(bool value) { SetAll(&engine::ParticleSystem::prewarm, value); }
    void set_PlayOnAwake(bool value) { SetAll(&engine::ParticleSystem::playWhenCreated, value); }

    float destroyOnTime = 0;  // stored only

protected:
    void OnCreated() override;

private:
    enum class State { Untouched, Playing, Paused, Stopped };

    const engine::ParticleSystem& First() const;
    void SetAll(bool engine::ParticleSystem::*setting, bool value);
    void Apply(State state, const std::function<void(engine::ParticleSystem&)>& action);
    void PlayAfterSimulating(bool restart);

    std::vector<Weak<engine::ParticleSystem>> _tops, _all;
    State _state = State::Untouched;

    BOOST_DESCRIBE_CLASS(ParticleSystemProxy, (Component),
                         (Play, Stop, Pause, Resume, Restart, IsPlaying, IsPaused, IsStopped, Loop, Prewarm,
                          PlayOnAwake, set_Loop, set_Prewarm, set_PlayOnAwake, destroyOnTime),
                         (), ())
};

// Tints one renderer in each frame, and leaves its material alone.
class ParticleShaderAdjustColor : public Component {
public:
    Colour color = Colour::White();
    float colorStrength = 1;
    bool updateColorOnce = false;
    Weak<engine::Renderer> _renderer;  // else its object's

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    BOOST_DESCRIBE_CLASS(ParticleShaderAdjustColor, (Component), (color, colorStrength, updateColorOnce, _renderer), (),
                         ())
};

// Tints several renderers in each frame, through one copy of a material. They are hidden until its start, when it takes
// colour and strength from the material.
class ParticleShaderBatchAdjustColor : public Component {
public:
    Colour color = Colour::White();
    float colorStrength = 1;
    bool updateColorOnce = false;
    std::vector<Weak<engine::Renderer>> renderers;
    Weak<engine::Material> sharedMaterial;

protected:
    void OnCreated() override { GiveMaterial(); }
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void GiveMaterial();

    Ref<engine::Material> _copy;

    BOOST_DESCRIBE_CLASS(ParticleShaderBatchAdjustColor, (Component),
                         (color, colorStrength, updateColorOnce, renderers, sharedMaterial), (), ())
};

// At its start scales its object, and the particles below by the length of that scale: √3 times ScaleSize.
class ScaleParticles : public Component {
public:
    float ScaleSize = 1;

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    struct Authored {
        Weak<engine::ParticleSystem> system;
        Weak<engine::ParticleRenderer> renderer;
        float startSize, lengthScale, velocityScale;
    };

    std::vector<Authored> _authored;

    BOOST_DESCRIBE_CLASS(ScaleParticles, (Component), (ScaleSize), (), ())
};

// Plays a system a random time after it is enabled.
class ParticleRandomPlay : public Component {
public:
    void Play() { ps->Play(); }

    Weak<engine::ParticleSystem> ps;
    float maxDelay = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override { _delay.Cancel(); }

private:
    engine::TimerHandle _delay;

    BOOST_DESCRIBE_CLASS(ParticleRandomPlay, (Component), (Play, ps, maxDelay), (), ())
};

// The effect of that name below the animator loops and is shown during one state, and stops looping in another. Without
// such an effect it does nothing.
class ParticleFadeInOutState : public engine::StateBehaviour {
public:
    void OnEnter(engine::Animator& animator, const engine::StateInfo& state) override;
    void OnExit(engine::Animator& animator, const engine::StateInfo& state) override;

    std::string fromState, toState, particleName;

private:
    engine::ParticleSystem* EffectOf(const engine::Animator& animator) const;

    BOOST_DESCRIBE_CLASS(ParticleFadeInOutState, (engine::StateBehaviour), (fromState, toState, particleName), (), ())
};

// Settings for scripts.
class ParticleController : public Component {
public:
    Weak<engine::ParticleSystem> particle;
    float duration = 0;

    BOOST_DESCRIBE_CLASS(ParticleController, (Component), (particle, duration), (), ())
};

}  // namespace game
