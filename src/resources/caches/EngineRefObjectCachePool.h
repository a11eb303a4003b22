/*
 * Declares a pool that counts the users of named engine objects and destroys those left without
 * users for their whole life.
 */
#pragma once

#include "collections/ILDictionary.h"
#include "engine/core/EngineObject.h"
#include "foundation/Engine.h"

namespace game {

// RefCacheFacade's objects of one kind. A name has at most one entry, and so has an object.
class EngineRefObjectCachePool {
public:
    using DestroyDelegate = std::function<void(engine::EngineObject*)>;

    void Cache(engine::EngineObject& object, std::string_view name, float life, DestroyDelegate onDestroy);
    engine::EngineObject* Retrieve(std::string_view name);
    void Release(const engine::EngineObject& object);
    void Tick(float seconds);
    void Dispose();

private:
    struct Entry {
        // An entry with a life of 0 or less never ages, so Tick leaves it alone even without
        // users.
        bool Ageing() const { return referCount < 1 && life > 0; }
        void Destroy() const;

        Ref<engine::EngineObject> object;
        DestroyDelegate onDestroy;
        float life = 0;
        // Falls only while the entry ages; Retrieve sets it back to the full life.
        float remainingLife = 0;
        int32_t referCount = 0;
    };

    Entry* FindAlive(std::string_view name);
    Entry Take(std::string name);
    void DestroyWhere(const std::function<bool(const Entry&)>& isDue);

    ILDictionary<std::string, Entry> _entries;
    // Must name an existing entry for each id, since Release uses the entry it finds without a
    // test.
    std::unordered_map<int32_t, std::string> _namesById;
};

}  // namespace game
