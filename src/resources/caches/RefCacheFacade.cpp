/*
 * Sorts engine objects by kind into pools, each made when its kind is first saved, and keeps
 * disposable objects in a table of their own. A timer started in the constructor drives Tick,
 * which ages the pools by a fixed step but measures the disposables against the real clock.
 * Callbacks may call back into the facade, so loops that can run them walk copies of the lists.
 */
#include "resources/caches/RefCacheFacade.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Material.h"
#include "engine/assets/Mesh.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"
#include "foundation/text/NumberText.h"
#include "foundation/threading/timers/RealTimer.h"

#include <fmt/format.h>

namespace game {

using engine::EngineObject;
using engine::Log;

namespace {

// Logs an object of no kind.
EngineObjectType KindOf(EngineObject* object) {
    using engine::IsA;
    // The first row that fits decides. Data assets, components and scene objects share one kind,
    // and so one pool and one set of names.
    static constexpr std::pair<bool (*)(EngineObject&), EngineObjectType> kinds[] = {
        {IsA<engine::Material>, EngineObjectType::Materal}, {IsA<engine::Texture>, EngineObjectType::Texture},
        {IsA<engine::Mesh>, EngineObjectType::Mesh},        {IsA<engine::TextAsset>, EngineObjectType::Config},
        {IsA<engine::AudioClip>, EngineObjectType::Aduio},  {IsA<engine::DataAsset>, EngineObjectType::Other},
        {IsA<Component>, EngineObjectType::Other},          {IsA<SceneObject>, EngineObjectType::Other},
    };
    for (const auto& [isIt, kind] : kinds) {
        // Null and destroyed objects fit no row; they are logged below and end as None.
        if (object && !object->Destroyed() && isIt(*object)) return kind;
    }
    Log::Error("Unknown cache type: " + Value(object).ToText());
    return EngineObjectType::None;
}

}  // namespace

RefCacheFacade::RefCacheFacade() {
    engine::Timer::Schedule(
        _ageing, TICK_INTERVAL, [this] { Tick(); }, 0, TICK_INTERVAL);
}

void RefCacheFacade::SaveCache(EngineObject* object, std::string_view cacheName, float remainLife,
                               DestroyDelegate destroyCallback) {
    const EngineObjectType kind = KindOf(object);
    if (kind == EngineObjectType::None) return;
    if (!_pools.contains(kind)) _pools.Set(kind, std::make_shared<EngineRefObjectCachePool>());
    // A copy of the pointer, not a reference into _pools: Cache may run a destroy callback, and a
    // Dispose from there clears the map while the pool is still at work.
    const auto pool = _pools[kind];
    pool->Cache(*object, cacheName, remainLife, std::move(destroyCallback));
}

EngineObject* RefCacheFacade::RetrieveCache(EngineObjectType kind, std::string_view cacheName) {
    const auto& pool = _pools[kind];
    return pool ? pool->Retrieve(cacheName) : nullptr;
}

void RefCacheFacade::ReleaseCache(EngineObject* object) {
    // Tested before KindOf, which would log such an object as an unknown type.
    if (!object || object->Destroyed()) return Log::Error("Object you want to release is null!");
    const EngineObjectType kind = KindOf(object);
    if (kind == EngineObjectType::None) return;
    const auto& pool = _pools[kind];
    if (!pool) return Log::Error(fmt::format("Cache pool doesn't exist: {}", engine::EnumName(kind)));
    pool->Release(*object);
}

void RefCacheFacade::AddObjectToAutoDisposePool(IDisposable* disposable, std::string_view cacheName, float remainLife,
                                                DisposeDelegate destroyCallback) {
    // Written as a negation so that a life that is not a number is refused too; "remainLife <= 0"
    // would let it through.
    if (!disposable || !(remainLife > 0)) {
        return Log::Error(fmt::format("Argument is error: {} {}", cacheName, FormatNumber(remainLife)));
    }
    // The first object keeps the name, with its start time and life; a second one is ignored
    // without a log.
    if (_disposables.contains(cacheName)) return;
    _disposables.Set(std::string(cacheName),
                     {disposable, std::move(destroyCallback), RealTimer::elapsedMilliseconds(), remainLife});
}

Ref<IDisposable> RefCacheFacade::RetrieveObjectFromDiposePool(std::string_view cacheName) {
    // Takes its own reference before the removal, which may drop the last other one.
    Ref<IDisposable> object = _disposables[cacheName].object;
    _disposables.Remove(cacheName);
    return object;
}

void RefCacheFacade::Tick() {
    for (const auto& pool : _pools.ToList()) pool->Tick(TICK_INTERVAL);
    const int64_t now = RealTimer::elapsedMilliseconds();
    // Started at 1000 and seen at 31000 milliseconds, an object with a life of 30 is due. Tests
    // come only with a Tick, so a life of 7 that begins right after one ends at the second, after
    // 10 seconds at normal speed.
    DisposeWhere(
        [now](const Disposable& entry) { return static_cast<float>(now - entry.startTime) / 1000 >= entry.life; });
}

void RefCacheFacade::Dispose() {
    for (const auto& pool : _pools.ToList()) pool->Dispose();
    _pools.Clear();
    DisposeWhere([](const Disposable&) { return true; });
}

void RefCacheFacade::DisposeWhere(const std::function<bool(const Disposable&)>& isDue) {
    for (const std::string& name : _disposables.KeyList()) {
        // Looked up again for each name, as an earlier callback may have taken the object out. The
        // copy keeps the object alive once its entry is gone.
        const std::optional<Disposable> entry = _disposables.TryGetValue(name);
        if (!entry || !isDue(*entry)) continue;
        // Removed before the callback runs, so that the callback can put a new object under the
        // same name, and a nested Dispose doesn't dispose of this one twice.
        _disposables.Remove(name);
        engine::Guarded([&] { entry->onDestroy ? entry->onDestroy(entry->object.Get()) : entry->object->Dispose(); });
    }
}

}  // namespace game
