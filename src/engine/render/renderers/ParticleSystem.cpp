/*
 * Runs the clocks of particle effects and draws them as sprites computed from the clock alone.
 * Play puts a system on the playing list, AdvanceAll moves the listed ones on by the frame's time
 * and drops those that no longer play, and the renderer reads the elapsed time when it fills a
 * batch. No state is kept for a shard: its course follows from its index, the renderer's id and
 * the time, so drawing the same moment twice gives the same picture.
 */
#include "engine/render/renderers/ParticleSystem.h"

#include "engine/render/Draw.h"
#include "engine/render/frame/Batch.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"

namespace engine {
namespace {

std::vector<Weak<ParticleSystem>> playingSystems;

constexpr float widestPulse = 1.1f;
constexpr int mostShards = 100;

// Spreads whole numbers evenly from 0 to 1.
float Scattered(int number) {
    // Steps by the golden ratio, so neighbours land far apart: 1, 2 and 3 give about 0.62, 0.24
    // and 0.85.
    return std::fmod(0.618034f * static_cast<float>(number), 1.0f);
}

}  // namespace

template <class Action>
void ParticleSystem::ForEach(bool withChildren, Action action) {
    action(*this);
    if (!withChildren) return;
    for (ParticleSystem* system : sceneObject->AllBelow<ParticleSystem>()) {
        if (system != this) action(*system);
    }
}

void ParticleSystem::Play(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) {
        if (!system.ActiveAndEnabled()) return;
        if (system.IsStopped()) system._elapsed = 0;
        system._state = State::Playing;
        // A paused or stopped system stays listed until the next AdvanceAll. The flag keeps one
        // that is played again before then from being listed, and so advanced, twice.
        if (!std::exchange(system._listed, true)) playingSystems.emplace_back(&system);
    });
}

void ParticleSystem::Pause(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) {
        if (system.IsPlaying()) system._state = State::Paused;
    });
}

void ParticleSystem::Stop(bool withChildren, bool clear) {
    ForEach(withChildren, [clear](ParticleSystem& system) {
        system._state = State::Stopped;
        system._elapsed = 0;
        if (clear) system.particles.clear();
    });
}

void ParticleSystem::Clear(bool withChildren) {
    ForEach(withChildren, [](ParticleSystem& system) { system.particles.clear(); });
}

void ParticleSystem::Simulate(float seconds, bool withChildren, bool restart) {
    if (restart) Stop(withChildren, true);
    ForEach(withChildren, [seconds](ParticleSystem& system) {
        // Must come before Advance, which may stop a system that doesn't loop; that one then stays
        // stopped instead of paused.
        system._state = State::Paused;
        system.Advance(std::max(0.0f, seconds));
    });
}

float ParticleSystem::Time() const {
    // Stays at 0 during the delay and at the full duration while the last particles live out their
    // time.
    return Clamp(_elapsed - startDelay, 0, duration);
}

void ParticleSystem::Emit(int count) {
    // Negative when maxParticles was lowered below what is already there; then nothing is added
    // and nothing taken away.
    const int64_t room = std::max<int64_t>(std::min(maxParticles, 1'000'000) - std::ssize(particles), 0);
    particles.resize(particles.size() + Clamp<int64_t>(count, 0, room));
}

void ParticleSystem::AdvanceAll() {
    std::erase_if(playingSystems, [](const Weak<ParticleSystem>& system) {
        if (!system) return true;
        if (system->IsPlaying()) system->Advance(Clock::Delta());
        // Read after Advance, since that may have stopped the system.
        system->_listed = system->IsPlaying();
        return !system->_listed;
    });
}

void ParticleSystem::OnEnabled() {
    // Without the children, as each system below gets its own OnEnabled and has its own setting.
    if (playWhenCreated) Play(false);
}

void ParticleSystem::OnDisabled() {
    Stop(false, true);
}

void ParticleSystem::Advance(float seconds) {
    _elapsed += seconds;
    const float time = _elapsed - startDelay;
    if (!loop && time >= Length()) Stop(false, true);
    // Keeps the delay in the clock so that it isn't waited for again. With a delay of 1 and a
    // duration of 5, an elapsed 7.5 is 6.5 into the effect, wraps to 1.5 and is stored as 2.5. A
    // duration of 0 holds the clock at the end of the delay.
    if (loop && time >= duration) _elapsed = startDelay + (duration > 0 ? std::fmod(time, duration) : 0);
}

void ParticleRenderer::Fill(Batch& batch, Vector3) const {
    const ParticleSystem* system = System();
    if (!sprite || !system) return;
    const float time = system->_elapsed - system->startDelay;
    const float share = InverseLerp(0, system->loop ? system->duration : system->Length(), time);
    const auto add = [&](float size, float alpha, float degrees, Vector2 place) {
        // The batch may already hold other sprites, so only the vertices added from here on are
        // turned and moved.
        const size_t first = batch.vertices.size();
        batch.AddSprite(*sprite, system->startColour * Colour{1, 1, 1, alpha},
                        Vector2::One() * (system->startSize * size));
        const Quaternion turn = Quaternion::Euler({0, 0, degrees + system->rotationOverTime * time * RadiansToDegrees});
        for (Vertex& vertex : std::span(batch.vertices).subspan(first))
            vertex.position = turn * vertex.position + ToVector3(place);
    };
    // The root makes it swell quickly at first: at a quarter of its age it is already halfway, 0.9
    // with the default 0.6 to 1.2.
    const auto sizeAt = [this](float age) { return Lerp(swell.x, swell.y, std::sqrt(age)); };
    // Swings between 0.9 and 1.1 of the size and ends where it began, so the loop has no visible
    // seam.
    if (shards < 1 && system->loop) return add(1 + (widestPulse - 1) * Sin(2 * Pi * share), 1, 0, {});
    if (shards < 1) return add(sizeAt(share), 1 - share * share, 0, {});

    const int count = std::min(shards, mostShards);
    for (int i = 0; i < count; ++i) {
        // The id makes effects that play side by side differ, while each shard keeps its value
        // from frame to frame.
        const float luck = Scattered(i + Id() % 97);
        // In a loop the shards are spread over all ages and start again one by one; otherwise they
        // share one age and fly off together.
        const float age = system->loop ? std::fmod(share + luck, 1.0f) : share;
        // Each shard has its own slice of the circle and luck places it within: of 4 shards,
        // number 1 with luck 0.5 flies at 135 degrees.
        const float angle = 2 * Pi * (static_cast<float>(i) + luck) / static_cast<float>(count);
        // Outward the flight slows down, with three quarters of the way done at half the age.
        // Inward it runs evenly from the full reach to 0. Luck shortens the way by up to half.
        const float way = (reach < 0 ? 1 - age : 1 - (1 - age) * (1 - age)) * std::abs(reach) * (1 - luck / 2);
        const Vector2 place = Vector2{Cos(angle), Sin(angle)} * way + drift * (age * age);
        add(sizeAt(age) * (0.6f + 0.4f * luck), 1 - age * age * age, angle * RadiansToDegrees, place);
    }
}

Bounds ParticleRenderer::LocalBounds() const {
    if (!sprite || !System()) return {};
    const Bounds plain = sprite->LocalBounds();
    const float size = std::abs(_system->startSize) * std::max({swell.x, swell.y, widestPulse});
    // Adds up the farthest that each part can go, in whatever direction: the sprite's far corner
    // at its largest size, the full reach and the full drift. It is doubled because the box is
    // centred and takes whole sides.
    const float side = 2 * ((plain.centre.Length() + plain.extents.Length()) * size + std::abs(reach) + drift.Length());
    return {{}, {side, side, 0}};
}

bool ParticleRenderer::Shows(DrawItem& item) const {
    const ParticleSystem* system = System();
    item.sprite = sprite;
    return sprite && system && !system->IsStopped() && system->emissionEnabled &&
           system->_elapsed >= system->startDelay;
}

const ParticleSystem* ParticleRenderer::System() const {
    // Looked up on first need, and again whenever the weak reference has become empty.
    if (!_system) _system = sceneObject->Get<ParticleSystem>();
    return _system;
}

}  // namespace engine
