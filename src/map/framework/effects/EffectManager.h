#pragma once

#include "map/framework/pools/InstanceLease.h"

namespace game {

// An instance of a template that shows for a while.
class EffectEntity : public Object {
public:
    void Initialize(std::string_view assetPath, Vector3 place, float scale, float seconds);
    void Recycle() { _instance.End(); }

    SceneObject* sceneObject() const { return _instance.Get(); }  // null while it loads

    Vector3 position;
    double startTime = 0;  // real seconds, as is the lifetime: a paused game doesn't lengthen it
    float lifecycle = 0;

private:
    InstanceLease _instance;

    BOOST_DESCRIBE_CLASS(EffectEntity, (), (Initialize, Recycle, sceneObject, position, startTime, lifecycle), (), ())
};

// Shows effects in the world, and takes each away when its time is over. Main thread only.
class EffectManager : public Object, public Singleton<EffectManager> {
public:
    static EffectManager& instance() { return Instance(); }

    // In between, Update runs each frame; else Spawn throws.
    void Initialize();
    void Clear();

    void Spawn(std::string_view assetPath, Vector3 position, float scale, float seconds);
    void Update();

    Ref<EffectEntity> Get() const { return MakeRef<EffectEntity>(); }
    void Recycle(EffectEntity& effect) const { effect.Recycle(); }

    SceneObject* root() const { return _root; }

private:
    friend Singleton;

    EffectManager() = default;

    std::vector<Ref<EffectEntity>> _actives;
    Weak<SceneObject> _root;
    Subscription _frames;

    BOOST_DESCRIBE_CLASS(EffectManager, (), (instance, Initialize, Clear, Spawn, Update, Get, Recycle, root), (), ())
};

}  // namespace game
