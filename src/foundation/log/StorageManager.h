#pragma once

#include "foundation/log/Storage.h"

#include <map>
#include <mutex>

namespace game {

// The game's folders on the device, one of each kind, registered at start-up. Any thread.
class StorageManager {
public:
    enum class eStorageTypes { Config, Log, Cache };

    static StorageManager& Instance();

    // Does nothing when that kind is already registered.
    void Add(eStorageTypes key, std::string_view baseName, const std::filesystem::path& basePath);

    bool IsInit(eStorageTypes key) const;

    // Throws when that kind isn't registered.
    engine::Ref<ShareLibs::IStorage> Get(eStorageTypes key) const;

    // Forgets all registrations, for another run of the game in this process.
    void Reset();

private:
    mutable std::mutex _mutex;  // guards _storages
    std::map<eStorageTypes, engine::Ref<ShareLibs::IStorage>> _storages;
};

}  // namespace game
