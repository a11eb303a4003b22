/*
 * Spawns pooled particles through one loop, TakeParticles, to which the Allocator overloads lead.
 * Those that return a single object ask for a count of 1 and take the front of the list. The path
 * overloads first load the template, and use its path as the cache name too.
 */
#include "ui/lists/effects/particles/ParticleAllocator.h"

#include "resources/AssetLease.h"
#include "ui/lists/effects/SceneObjectPool2.h"

namespace game {
namespace {

using ParticleEffect::Particles;
using ParticleEffect::SceneObjectAction;

Particles TakeParticles(Weak<SceneObject> source, int count, std::string_view cacheName,
                        const SceneObjectAction& initializer, bool autoActive) {
    Particles particles;
    // source is tested on each turn, since an initializer could destroy the template. The loop
    // also ends when the pool gives nothing, so the list may be shorter than count; a count of 0
    // or less gives an empty one.
    for (int i = 0; source && i < count; ++i) {
        SceneObject* particle = SceneObjectPool2::Instance().Spawn(*source, count, autoActive, cacheName);
        if (!particle) break;
        particles.emplace_back(particle);
        if (initializer) initializer(particle);
    }
    return particles;
}

SceneObject* FirstOf(const Particles& particles) {
    return particles.empty() ? nullptr : particles.front().Get();
}

}  // namespace

Particles ParticleAllocator::Allocator(SceneObject* source, int count, Initializer initializer) {
    return TakeParticles(source, count, {}, initializer, true);
}

SceneObject* ParticleAllocator::Allocator(SceneObject* source, Initializer initializer, bool autoActive) {
    return Allocator(source, Text(), std::move(initializer), autoActive);
}

SceneObject* ParticleAllocator::Allocator(SceneObject* source, Text cacheName, Initializer initializer,
                                          bool autoActive) {
    return FirstOf(TakeParticles(source, 1, cacheName, initializer, autoActive));
}

SceneObject* ParticleAllocator::Allocator(Text templatePath, Initializer initializer, bool autoActive) {
    return FirstOf(Allocator(templatePath, 1, std::move(initializer), autoActive));
}

Particles ParticleAllocator::Allocator(Text templatePath, int count, Initializer initializer, bool autoActive) {
    // The lease is a local, so it holds the template until the last copy has been spawned.
    const AssetLease source(ResourceFacade::Instance().LoadTemplateWithoutInstantiate(templatePath));
    return TakeParticles(source.Get(), count, templatePath, initializer, autoActive);
}

void ParticleAllocator::Recyle(SceneObject* go) {
    SceneObjectPool2::Instance().Recycle(go);
}

void ParticleAllocator::Recyle(const Particles& goList, bool moveToPoolParent) {
    for (SceneObject* go : goList) SceneObjectPool2::Instance().Recycle(go, moveToPoolParent);
}

}  // namespace game
