#pragma once

#include "engine/render/renderers/Renderer.h"

namespace engine {

struct Particle {
    Vector3 position;
};
BOOST_DESCRIBE_STRUCT(Particle, (), (position))

// The clock and the settings of a particle effect. The clock is real and scaled; particles are only what was emitted or
// set by hand, and don't move. "With children" means every system on the active objects below too.
class ParticleSystem : public Component {
public:
    // Goes on after a pause, else starts from 0; a playing one plays on. Nothing plays on an inactive object.
    void Play(bool withChildren = true);
    void Pause(bool withChildren = true);
    void Stop(bool withChildren = true, bool clear = false);
    void Clear(bool withChildren = true);  // the particles

    // Moves the clock on, from 0 with `restart`, and leaves it paused.
    void Simulate(float seconds, bool withChildren = true, bool restart = true);

    // One that doesn't loop stops when its last particle would end: after delay, duration and lifetime.
    bool IsPlaying() const { return _state == State::Playing; }
    bool IsPaused() const { return _state == State::Paused; }
    bool IsStopped() const { return _state == State::Stopped; }
    float Time() const;  // within the duration

    void Emit(int count);  // up to maxParticles
    std::vector<Particle> particles;

    // For the frame loop.
    static void AdvanceAll();

    float duration = 5;
    bool loop = true;
    bool playWhenCreated = true;  // and whenever its object becomes active again
    float startDelay = 0;
    float startLifetime = 5;
    float startSize = 1;
    Colour startColour = Colour::White();
    int maxParticles = 1000;
    bool emissionEnabled = true;
    float rotationOverTime = 0;  // about z, in radians a second

    // Recorded.
    bool prewarm = false;
    float emissionRate = 10;
    Vector3 shapeScale = Vector3::One();
    Vector3 velocity;
    bool forceEnabled = false;
    Vector3 force;
    Weak<Transform> customSpace;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class ParticleRenderer;

    enum class State : uint8_t { Stopped, Playing, Paused };

    template <class Action>
    void ForEach(bool withChildren, Action action);
    void Advance(float seconds);
    float Length() const { return duration + startLifetime; }

    State _state = State::Stopped;
    bool _listed = false;
    float _elapsed = 0;  // with the delay; a loop takes whole durations off

    BOOST_DESCRIBE_CLASS(ParticleSystem, (Component),
                         (Play, Pause, Stop, Clear, Simulate, IsPlaying, IsPaused, IsStopped, Time, Emit, duration,
                          loop, playWhenCreated, startDelay, startLifetime, startSize, startColour, maxParticles,
                          emissionEnabled, rotationOverTime, prewarm, emissionRate, shapeScale, velocity, forceEnabled,
                          force, customSpace),
                         (), ())
};

// Shows the ParticleSystem beside it as one sprite, from the end of its delay until it stops: in its start size and
// colour, pulsing while it loops, else swelling and fading. With shards it shows that many instead, which fly apart,
// once or in each loop. Their course is reckoned only when they are drawn.
class ParticleRenderer : public Renderer {
public:
    void Fill(Batch& batch, Vector3) const override;

    Weak<Sprite> sprite;
    Vector2 swell{0.6f, 1.2f};  // factors of the size, at the start and at the end
    int shards = 0;
    float reach = 0;  // how far the fastest shard flies; below 0 they come in from there
    Vector2 drift;    // and where all of them are carried meanwhile, ever faster

    // Recorded.
    Weak<Material> trailMaterial;
    float lengthScale = 2;
    float velocityScale = 0;

protected:
    Bounds LocalBounds() const override;
    bool Shows(DrawItem& item) const override;

private:
    const ParticleSystem* System() const;

    mutable Weak<ParticleSystem> _system;

    BOOST_DESCRIBE_CLASS(ParticleRenderer, (Renderer),
                         (sprite, swell, shards, reach, drift, trailMaterial, lengthScale, velocityScale), (), ())
};

}  // namespace engine
