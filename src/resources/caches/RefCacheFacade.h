#pragma once

#include "collections/Singleton.h"
#include "engine/scene/Component.h"
#include "engine/time/Timer.h"
#include "foundation/IDisposable.h"
#include "resources/caches/EngineRefObjectCachePool.h"

namespace game {

BOOST_DEFINE_ENUM_CLASS(EngineObjectType, Mesh, Texture, Materal, Config, Aduio, Other, None)

// Keeps engine objects that are costly to make under a name, counts their users, and destroys one only when it has been
// without users for its life. Beside them it keeps disposable objects for a fixed time. Mistakes are logged, and change
// nothing. Main thread only.
class RefCacheFacade : public Object, public Singleton<RefCacheFacade> {
public:
    using DestroyDelegate = EngineRefObjectCachePool::DestroyDelegate;
    using DisposeDelegate = std::function<void(IDisposable*)>;

    static constexpr float TICK_INTERVAL = 5;

    static RefCacheFacade& instance() { return Instance(); }

    // The caller is the first user; under a name that is in use, one more user of what is there. A life of 0 or less
    // never ends. Without a callback the object is released through the resource facade.
    void SaveCache(engine::EngineObject* object, std::string_view cacheName, float remainLife,
                   DestroyDelegate destroyCallback = {});

    // Adds a user, without an allocation. Null when there is no such object.
    engine::EngineObject* RetrieveCache(EngineObjectType kind, std::string_view cacheName);
    void ReleaseCache(engine::EngineObject* object);

    // Its life runs from now, in real seconds. The callback is called instead of the object's Dispose.
    void AddObjectToAutoDisposePool(IDisposable* disposable, std::string_view cacheName, float remainLife,
                                    DisposeDelegate destroyCallback = {});

    // Both take it out without disposing of it.
    Ref<IDisposable> RetrieveObjectFromDiposePool(std::string_view cacheName);
    void ReleaseObjectInPool(std::string_view cacheName) { _disposables.Remove(cacheName); }

    // Runs by itself every TICK_INTERVAL scaled seconds. For engine objects, each call counts as so many.
    void Tick();

    // Destroys all that is cached, in use or not.
    void Dispose();

private:
    friend Singleton;

    struct Disposable {
        Ref<IDisposable> object;
        DisposeDelegate onDestroy;
        int64_t startTime = 0;  // milliseconds
        float life = 0;
    };

    RefCacheFacade();

    void DisposeWhere(const std::function<bool(const Disposable&)>& isDue);

    // Shared, so that a pool outlasts a Dispose from one of its own callbacks.
    ILDictionary<EngineObjectType, std::shared_ptr<EngineRefObjectCachePool>> _pools;
    ILDictionary<std::string, Disposable> _disposables;
    engine::TimerHandle _ageing;

    BOOST_DESCRIBE_CLASS(RefCacheFacade, (),
                         (instance, SaveCache, RetrieveCache, ReleaseCache, AddObjectToAutoDisposePool,
                          RetrieveObjectFromDiposePool, ReleaseObjectInPool, Tick, Dispose),
                         (), ())
};

class CacheObjectNode : public Component {
public:
    Value cacheObject;

private:
    BOOST_DESCRIBE_CLASS(CacheObjectNode, (Component), (cacheObject), (), ())
};

}  // namespace game
