/*
 * Runs effects that end by themselves. Spawn lists an entity and requests its instance, which the
 * callback puts under the manager's root once it is there. Update drops the entities whose time is
 * over, and Clear gives back all of them and the root. Initialize must come before Spawn.
 */
#include "map/framework/effects/EffectManager.h"

#include "engine/time/Clock.h"
#include "foundation/device/GameMain.h"

namespace game {

void EffectEntity::Initialize(std::string_view assetPath, Vector3 place, float scale, float seconds) {
    position = place;
    // The time counts from the request, so loading is part of it: of 3 seconds, an instance that
    // takes 1 to load shows for 2.
    startTime = engine::Clock::RealNow();
    lifecycle = seconds;
    _instance.Request(assetPath, [this, scale](SceneObject* instance) {
        if (!instance) return;
        const SceneObject* root = EffectManager::instance().root();
        Transform& transform = *instance->transform;
        transform.SetParent(root ? root->transform.Get() : nullptr, engine::Keep::LocalPose);
        transform.SetPosition(position);
        transform.SetLocalRotation({});
        transform.SetLocalScale(Vector3::One() * scale);
    });
}

void EffectManager::Initialize() {
    // A repeated Initialize thus gives back the former root and effects first.
    Clear();
    _frames = GameMain::EachFrame([this] { Update(); });
    _root = SceneObjectPool::instance().Get();
    _root->name = "EffectRoot";
    _root->SetActive(true);
}

void EffectManager::Clear() {
    _frames.End();
    SceneObject* root = std::exchange(_root, nullptr);
    for (const Ref<EffectEntity>& effect : std::exchange(_actives, {})) effect->Recycle();
    if (root) SceneObjectPool::instance().Recycle(root);
}

void EffectManager::Spawn(std::string_view assetPath, Vector3 position, float scale, float seconds) {
    if (!_root) throw std::logic_error("the EffectManager is not initialised");
    const Ref<EffectEntity> effect = _actives.emplace_back(Get());
    effect->Initialize(assetPath, position, scale, seconds);
}

void EffectManager::Update() {
    std::vector<Ref<EffectEntity>> over;  // recycled after the walk, since that may spawn others
    std::erase_if(_actives, [&, now = engine::Clock::RealNow()](const Ref<EffectEntity>& effect) {
        // An effect that starts at 10 with a lifetime of 3 goes in the first update after 13.
        const bool isOver = effect->startTime + effect->lifecycle < now;
        if (isOver) over.push_back(effect);
        return isOver;
    });
    for (const Ref<EffectEntity>& effect : over) effect->Recycle();
}

}  // namespace game
