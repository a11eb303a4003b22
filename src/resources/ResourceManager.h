#pragma once

#include "collections/Singleton.h"
#include "resources/Resource.h"

#include <map>
#include <unordered_map>

namespace game {

// The one registry of resources by name. Main thread only.
//
// Every load takes one reference, whether it succeeds or fails, and the caller gives it back by one Unload. With the
// last one the asset goes; the empty handle stays parked under its name for a while. Type and storage count only when
// nothing of that name is loaded. A loaded resource that is handed over inside the call costs no allocation.
class ResourceManager : public Object, public Singleton<ResourceManager> {
public:
    static constexpr std::string_view PHONEMODEL = "IsPhoneModel";
    static constexpr float DelayUnloadTime = 15;

    Ref<Resource> Load(std::string_view name, ResourceType type,
                       ResourceStorageType storage = ResourceStorageType::Auto);

    // Loads of one name share one underlying load, and their callbacks run in order, each guarded alone, also after a
    // failure. For a loaded resource the callback waits for the TaskScheduler, unless `syncCallback` is set or it is a
    // template of the user interface.
    Ref<Resource> LoadAsync(std::string_view name, ResourceType type, Resource::Callback callback,
                            bool syncCallback = false, ResourceStorageType storage = ResourceStorageType::Auto);

    // Calls back inside the call whenever the storage can.
    Ref<Resource> LoadOptimize(std::string_view name, ResourceType type, Resource::Callback callback,
                               ResourceStorageType storage = ResourceStorageType::Auto);

    // Whether it was the last reference; callbacks that still wait are then dropped. A handle that isn't active, such
    // as one from before a Clear, has none to give.
    bool Unload(Resource& resource);

    bool Exists(std::string_view name) const;  // active and loaded

    // The references on each active name, for tools that look for what is never released.
    std::map<std::string, int32_t> ReferenceCounts() const;

    // Unloads and forgets the active resources, whatever their counts.
    void Clear();

    // Both throw std::invalid_argument: when there is one already, and when there is none.
    void AddFactory(ResourceStorageType storage, ResourceFactory factory);
    const ResourceFactory& GetFactory(ResourceStorageType storage) const;

    // Once per frame, before the facade's.
    void Update();

    void SaveLoadedResToTxt() {}

    const bool IsPhoneModel;

private:
    friend Singleton;

    struct Entry {
        Ref<Resource> resource;
        std::optional<std::vector<Resource::Callback>> waiting;  // there while an asynchronous load is wanted
    };
    using Entries = std::unordered_map<std::string_view, Entry>;  // the keys are the resources' own names

    ResourceManager();

    Entry& CreateOrRetrieve(std::string_view name, ResourceType type, ResourceStorageType storage);
    Entry* FindActive(const Resource& resource);
    void Request(Entry& entry, Resource::Callback callback, bool optimize);
    void OnLoadComplete(Resource& resource);

    Entries _active;
    Entries _parked;
    std::map<ResourceStorageType, ResourceFactory> _factories;

    BOOST_DESCRIBE_CLASS(ResourceManager, (Singleton<ResourceManager>), (Load, LoadAsync, LoadOptimize, Unload, Exists),
                         (), ())
};

}  // namespace game
