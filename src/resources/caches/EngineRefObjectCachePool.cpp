/*
 * Keeps two maps in step: entries by name, and names by object id. Cache and Retrieve add users,
 * Release takes one away, and Tick runs down the life of entries that have none. An entry leaves
 * both maps before its object is destroyed, so a destroy callback that uses the pool doesn't meet
 * it again.
 */
#include "resources/caches/EngineRefObjectCachePool.h"

#include "resources/ResourceFacade.h"

namespace game {

using engine::EngineObject;

void EngineRefObjectCachePool::Entry::Destroy() const {
    onDestroy ? onDestroy(object.Get()) : ResourceFacade::Destroy(object.Get());
}

void EngineRefObjectCachePool::Cache(EngineObject& object, std::string_view name, float life,
                                     DestroyDelegate onDestroy) {
    // The name's present object gains a user; the object, life and callback passed in are dropped.
    if (Entry* named = FindAlive(name); named && !named->Ageing()) {
        ++named->referCount;
        return;
    }
    if (const auto known = _namesById.find(object.Id()); known != _namesById.end()) {
        // An object still in use under another name stays there, and the new name isn't entered.
        if (!_entries[known->second].Ageing()) return;
        Take(known->second);  // or its old entry would expire under its new users
    }

    // If the same object was ageing under this same name, it has been taken out above. Nothing is
    // replaced then, and the object isn't destroyed while it is being cached again.
    const std::optional<Entry> replaced =
        _entries.contains(name) ? std::optional(Take(std::string(name))) : std::nullopt;
    _entries.Set(std::string(name), {&object, std::move(onDestroy), life, life, 1});
    _namesById[object.Id()] = name;
    if (replaced) replaced->Destroy();
}

EngineObject* EngineRefObjectCachePool::Retrieve(std::string_view name) {
    Entry* entry = FindAlive(name);
    if (!entry) return nullptr;
    ++entry->referCount;
    entry->remainingLife = entry->life;
    return entry->object.Get();
}

void EngineRefObjectCachePool::Release(const EngineObject& object) {
    const auto known = _namesById.find(object.Id());
    if (known == _namesById.end()) return;
    Entry& entry = *_entries.Find(known->second);
    // With a life above 0, the count stops at 0, as the entry is ageing from then on.
    if (!entry.Ageing()) --entry.referCount;
}

void EngineRefObjectCachePool::Tick(float seconds) {
    for (int i = 0; i < _entries.Count(); ++i) {
        if (Entry& entry = _entries.At(i); entry.Ageing()) entry.remainingLife -= seconds;
    }
    // A life of 12 in ticks of 5 goes to 7, 2 and -3, so the third tick destroys the object.
    DestroyWhere([](const Entry& entry) { return entry.Ageing() && entry.remainingLife <= 0; });
}

void EngineRefObjectCachePool::Dispose() {
    DestroyWhere(&Entry::Ageing);
    DestroyWhere([](const Entry&) { return true; });
}

// An object that somebody else has destroyed doesn't keep its name taken.
EngineRefObjectCachePool::Entry* EngineRefObjectCachePool::FindAlive(std::string_view name) {
    Entry* entry = _entries.Find(name);
    if (!entry || !entry->object->Destroyed()) return entry;
    Take(std::string(name));
    return nullptr;
}

// The name must have an entry. It is passed by value because Cache hands over the string inside
// _namesById, which is erased here.
EngineRefObjectCachePool::Entry EngineRefObjectCachePool::Take(std::string name) {
    Entry entry = std::move(*_entries.Find(name));
    _entries.Remove(name);
    _namesById.erase(entry.object->Id());
    return entry;
}

void EngineRefObjectCachePool::DestroyWhere(const std::function<bool(const Entry&)>& isDue) {
    // Each is looked up anew, since a destroy callback may use the cache.
    for (const std::string& name : _entries.KeyList()) {
        if (const Entry* entry = FindAlive(name); entry && isDue(*entry)) Take(name).Destroy();
    }
}

}  // namespace game
