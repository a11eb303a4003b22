#include "resources/ResourceManager.h"

#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/device/Prefs.h"
#include "engine/time/Clock.h"
#include "foundation/threading/Scheduler.h"
#include "resources/LocalResource.h"
#include "resources/WebResource.h"
#include "resources/bundles/BundleResource.h"

#include <fmt/format.h>

namespace game {

namespace {

template <class T>
Ref<Resource> MakeResource(std::string name, ResourceType type) {
    return MakeRef<T>(std::move(name), type);
}

ResourceStorageType Resolved(ResourceStorageType storage) {
    if (storage != ResourceStorageType::Auto) return storage;
    return PlatformManager::IsBundleMode() ? ResourceStorageType::AssetBundle : ResourceStorageType::Local;
}

bool IsInterfaceTemplate(std::string_view name) {
    return name.starts_with(TEMPLATE_PATH) && name.substr(TEMPLATE_PATH.size()).starts_with("UI/");
}

}  // namespace

ResourceManager::ResourceManager() : IsPhoneModel(engine::Prefs::GetInt(PHONEMODEL) == 1) {
    AddFactory(ResourceStorageType::Local, MakeResource<LocalResource>);
    AddFactory(ResourceStorageType::AssetBundle, MakeResource<BundleResource>);
    AddFactory(ResourceStorageType::Web, MakeResource<WebResource>);
}

Ref<Resource> ResourceManager::Load(std::string_view name, ResourceType type, ResourceStorageType storage) {
    const Ref<Resource> resource = CreateOrRetrieve(name, type, storage).resource;
    resource->Load();
    return resource;
}

Ref<Resource> ResourceManager::LoadAsync(std::string_view name, ResourceType type, Resource::Callback callback,
                                         bool syncCallback, ResourceStorageType storage) {
    Entry& entry = CreateOrRetrieve(name, type, storage);
    const Ref<Resource> resource = entry.resource;
    if (!resource->IsLoaded()) {
        Request(entry, std::move(callback), false);
    } else if (callback && (syncCallback || IsInterfaceTemplate(name))) {
        callback(*resource);
    } else if (callback) {
        TaskScheduler::instance().ScheduleHigh([resource, callback = std::move(callback)] { callback(*resource); });
    }
    return resource;
}

Ref<Resource> ResourceManager::LoadOptimize(std::string_view name, ResourceType type, Resource::Callback callback,
                                            ResourceStorageType storage) {
    Entry& entry = CreateOrRetrieve(name, type, storage);
    const Ref<Resource> resource = entry.resource;
    if (!resource->IsLoaded()) {
        Request(entry, std::move(callback), true);
    } else if (callback) {
        callback(*resource);
    }
    return resource;
}

bool ResourceManager::Unload(Resource& resource) {
    Entry* entry = FindActive(resource);
    if (!entry) return false;
    resource.Unreference();
    if (resource.ReferenceCount() != 0) return false;

    // They end last: what they hold may come back here.
    const auto dropped = std::exchange(entry->waiting, std::nullopt);
    resource.UnloadDelayTime = 0;
    _parked.insert(_active.extract(resource.Name));
    if (!dropped) resource.Unload();  // else its completion does
    return true;
}

bool ResourceManager::Exists(std::string_view name) const {
    const auto found = _active.find(name);
    return found != _active.end() && found->second.resource->IsLoaded();
}

std::map<std::string, int32_t> ResourceManager::ReferenceCounts() const {
    std::map<std::string, int32_t> counts;
    for (const auto& [name, entry] : _active) counts.emplace(name, entry.resource->ReferenceCount());
    return counts;
}

void ResourceManager::Clear() {
    for (const auto& [name, entry] : std::exchange(_active, {})) entry.resource->Unload();
}

void ResourceManager::AddFactory(ResourceStorageType storage, ResourceFactory factory) {
    if (_factories.try_emplace(storage, std::move(factory)).second) return;
    throw std::invalid_argument(fmt::format("The {}ResourceFactory is exsited.", engine::EnumName(storage)));
}

const ResourceFactory& ResourceManager::GetFactory(ResourceStorageType storage) const {
    const auto found = _factories.find(storage);
    if (found != _factories.end()) return found->second;
    throw std::invalid_argument(fmt::format("The {}ResourceFactory is not exsited.", engine::EnumName(storage)));
}

void ResourceManager::Update() {
    std::erase_if(_parked, [](const Entries::value_type& parked) {
        Resource& resource = *parked.second.resource;
        resource.UnloadDelayTime += engine::Clock::Delta();
        // A running load has yet to unload what it brings.
        return resource.UnloadDelayTime >= DelayUnloadTime && !resource.IsLoadRunning();
    });
}

ResourceManager::Entry& ResourceManager::CreateOrRetrieve(std::string_view name, ResourceType type,
                                                          ResourceStorageType storage) {
    const auto isOther = [type](const Entry& entry) { return entry.resource->ResType != type; };
    auto place = _active.find(name);
    if (place != _active.end() && isOther(place->second) && !place->second.waiting &&
        place->second.resource->State() == Resource::LoadingState::Failed) {
        // Or it would fail again, for as long as anybody holds it.
        const Ref<Resource> failed = _active.extract(place).mapped().resource;
        while (failed->ReferenceCount() > 0) failed->Unreference();  // its holders can't any more
        place = _active.end();
    }
    if (place == _active.end()) {
        auto parked = _parked.extract(name);
        if (parked && !isOther(parked.mapped())) place = _active.insert(std::move(parked)).position;
    }
    if (place == _active.end()) {
        const Ref<Resource> made = GetFactory(Resolved(storage))(std::string(name), type);
        place = _active.try_emplace(made->Name, Entry{made, {}}).first;
    }
    place->second.resource->Reference();
    return place->second;
}

ResourceManager::Entry* ResourceManager::FindActive(const Resource& resource) {
    const auto found = _active.find(resource.Name);
    return found != _active.end() && found->second.resource == &resource ? &found->second : nullptr;
}

void ResourceManager::Request(Entry& entry, Resource::Callback callback, bool optimize) {
    const bool first = !entry.waiting;
    if (first) entry.waiting.emplace();
    if (callback) entry.waiting->push_back(std::move(callback));
    if (!first) return;

    const auto notify = [self = Weak<ResourceManager>(this)](Resource& resource) {
        if (self) self->OnLoadComplete(resource);
    };
    entry.resource->LoadAsync(notify, optimize);
}

void ResourceManager::OnLoadComplete(Resource& resource) {
    Entry* entry = FindActive(resource);
    if (!entry) return resource.Unload();

    // Nobody waits when it was released and then taken again by a synchronous load.
    const auto waiting = std::exchange(entry->waiting, std::nullopt);
    if (!waiting) return;
    for (const Resource::Callback& callback : *waiting) engine::Guarded([&] { callback(resource); });
}

}  // namespace game
