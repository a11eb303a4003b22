#include "foundation/log/StorageManager.h"

namespace game {

StorageManager& StorageManager::Instance() {
    static auto& instance = *new StorageManager;  // never freed: the logger writes while the process ends
    return instance;
}

void StorageManager::Add(eStorageTypes key, std::string_view baseName, const std::filesystem::path& basePath) {
    const std::lock_guard lock(_mutex);
    if (!_storages.contains(key)) _storages.emplace(key, ShareLibs::FactoryStorage::createStorage(baseName, basePath));
}

bool StorageManager::IsInit(eStorageTypes key) const {
    const std::lock_guard lock(_mutex);
    return _storages.contains(key);
}

engine::Ref<ShareLibs::IStorage> StorageManager::Get(eStorageTypes key) const {
    const std::lock_guard lock(_mutex);
    const auto found = _storages.find(key);
    if (found == _storages.end()) throw std::runtime_error("The Storage is not exited.");
    return found->second;
}

void StorageManager::Reset() {
    const std::lock_guard lock(_mutex);
    _storages.clear();
}

}  // namespace game
