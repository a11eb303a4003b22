#include "resources/ResourceFacade.h"

#include "engine/assets/Material.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/types/TypeInfo.h"
#include "engine/scene/DestroyedObjects.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Duplicate.h"
#include "engine/time/Timer.h"
#include "foundation/log/OutputLogger.h"
#include "resources/ResourceManager.h"
#include "resources/bundles/AssetBundleManager.h"

#include <fmt/format.h>

namespace game {

using engine::EngineObject;
using engine::World;

namespace {

// Prefix and path as one text, on the stack.
class FullName {
public:
    FullName(std::string_view prefix, std::string_view localPath) {
        _text.append(prefix);
        _text.append(localPath);
    }
    operator std::string_view() const { return {_text.data(), _text.size()}; }

private:
    fmt::memory_buffer _text;
};

template <class Test>
ResourceType KindOfClass(Test isIt) {
    static constexpr std::pair<const std::type_info*, ResourceType> kinds[] = {
        {&typeid(SceneObject), ResourceType::Template},    {&typeid(engine::Material), ResourceType::Material},
        {&typeid(engine::Shader), ResourceType::Shader},   {&typeid(engine::TextAsset), ResourceType::TextAsset},
        {&typeid(engine::Texture), ResourceType::Texture}, {&typeid(engine::AudioClip), ResourceType::AudioClip},
    };
    for (const auto& [type, kind] : kinds) {
        if (isIt(*type)) return kind;
    }
    return ResourceType::Other;
}

// A template is a scene object too, but one that all its users share.
bool IsInstance(const EngineObject& object) {
    const auto* sceneObject = dynamic_cast<const SceneObject*>(&object);
    return sceneObject && !sceneObject->IsTemplate();
}

// One of another class would be lost to the caller.
template <class T>
T* As(EngineObject* loaded) {
    T* wanted = dynamic_cast<T*>(loaded);
    if (!wanted) ResourceFacade::Destroy(loaded);
    return wanted;
}

}  // namespace

class ResourceFacade::AsyncResourceLoadRequest final : public IAsyncResourceRequest {
public:
    AsyncResourceLoadRequest(std::string fullName, ResourceType kind, bool instantiates)
        : name(std::move(fullName)), type(kind), create(instantiates) {}

    std::string id() const override { return name; }
    AsyncLoadCallback callback() const override { return _callback; }
    void set_callback(AsyncLoadCallback callback) override { _callback = std::move(callback); }
    bool isDone() const override { return done; }
    EngineObject* asset() const override { return _asset; }

    void Dispose() override {
        _asset = nullptr;
        _callback = nullptr;
    }

    bool HasCallback() const { return _callback != nullptr; }
    bool HasOneHolder() const { return Holders() == 1; }

    void Deliver(EngineObject* object) {
        _asset = object;
        engine::Guarded([this, call = _callback] { call(*this); });
        Dispose();
        missedCompletions = 0;
    }

    const std::string name;
    const ResourceType type;
    const bool create;
    bool done = false;
    int missedCompletions = 0;

private:
    AsyncLoadCallback _callback;
    Weak<EngineObject> _asset;
};

ResourceFacade::ResourceFacade() {
    engine::objectsDestroyed.Add(this, &ResourceFacade::GiveBackAll);
}

ResourceFacade::~ResourceFacade() {
    MainProjectDownloadMergeResGroupsWithUIID = nullptr;
    MainProjectDownloadMergeResGroupsWithUIArray = nullptr;
    MainProjectDownloadResCustomize = nullptr;
}

void ResourceFacade::Update() {
    // What completions queue meanwhile waits for the next frame.
    for (const auto& request : std::exchange(_queue, {})) {
        if (request->HasCallback()) {
            engine::Guarded([&] { Issue(request); });
        } else if (!request->HasOneHolder()) {  // else nobody is left to give it a callback
            _queue.push_back(request);
        }
    }
    GiveBackUnclaimed();
    AssetBundleManager::Instance().Tick();
}

EngineObject* ResourceFacade::LoadObject(std::string_view localPath, ResourceType type, std::string_view prefix,
                                         bool prewarm) {
    const Ref<Resource> resource = ResourceManager::Instance().Load(FullName(prefix, localPath), type);
    if (resource->State() == Resource::LoadingState::Loading) return nullptr;  // the shader bundle, which stays
    return HandOut(*resource, type == ResourceType::Template && !prewarm);
}

SceneObject* ResourceFacade::LoadTemplate(std::string_view localPath, bool prewarm) {
    return As<SceneObject>(LoadObject(localPath, ResourceType::Template, TEMPLATE_PATH, prewarm));
}

Component* ResourceFacade::LoadComponent(std::string_view localPath, std::string_view componentType) {
    SceneObject* object = LoadTemplate(localPath);
    Component* component = object ? object->Get(componentType) : nullptr;
    if (!component) Destroy(object);
    return component;
}

engine::LightProbes* ResourceFacade::LoadLightProbes(std::string_view localPath) {
    return As<engine::LightProbes>(LoadObject(localPath, ResourceType::Other));
}

engine::Texture2D* ResourceFacade::LoadTexture2D(std::string_view localPath) {
    return As<engine::Texture2D>(LoadObject(localPath, ResourceType::Texture));
}

engine::TextAsset* ResourceFacade::LoadTextAsset(std::string_view localPath) {
    return As<engine::TextAsset>(LoadObject(localPath, ResourceType::TextAsset));
}

engine::Material* ResourceFacade::LoadMaterial(std::string_view localPath) {
    return As<engine::Material>(LoadObject(localPath, ResourceType::Material));
}

EngineObject* ResourceFacade::TryAccquireDownloader(std::string_view localPath, ResourceType type) {
    ResourceManager::Instance().Load(FullName(type == ResourceType::Template ? TEMPLATE_PATH : "", localPath), type);
    return nullptr;
}

bool ResourceFacade::HasObject(std::string_view localPath, ResourceType, std::string_view prefix) const {
    return ResourceManager::Instance().Exists(FullName(prefix, localPath));
}

bool ResourceFacade::HasTemplate(std::string_view localPath) const {
    return HasObject(localPath, ResourceType::Template, TEMPLATE_PATH);
}

Ref<IAsyncResourceRequest> ResourceFacade::LoadObjectAsync(std::string_view localPath, std::type_index type,
                                                           std::string_view prefix, bool prewarm) {
    const ResourceType kind = KindOfClass([type](const std::type_info& known) { return type == known; });
    return Enqueue(std::string(prefix).append(localPath), kind, prewarm);
}

Ref<IAsyncResourceRequest> ResourceFacade::LoadObjectAsync(std::string_view localPath, std::string_view typeName,
                                                           std::string_view prefix, bool prewarm) {
    const ResourceType kind =
        KindOfClass([typeName](const std::type_info& known) { return engine::NameOf(known) == typeName; });
    return Enqueue(std::string(prefix).append(localPath), kind, prewarm);
}

Ref<IAsyncResourceRequest> ResourceFacade::LoadTemplateAsync(std::string_view localPath, bool prewarm,
                                                             std::string_view) {
    return LoadObjectAsync(localPath, typeid(SceneObject), TEMPLATE_PATH, prewarm);
}

EngineObject* ResourceFacade::CreateObject(Resource& resource) {
    if (!resource.Asset) {
        OutputLogger::Log("There is no asset to make an object of: " + resource.Name);
        return nullptr;
    }
    ResourceManager& manager = ResourceManager::Instance();
    return Instance().HandOut(*manager.Load(resource.Name, resource.ResType, resource.StorageType), true);
}

EngineObject* ResourceFacade::Instantiate(EngineObject& object) {
    const auto& references = Instance()._references;
    const auto found = references.find(object.Id());
    if (found == references.end()) return engine::Duplicate(object);
    const Ref<Resource> resource = found->second.resource;
    return CreateObject(*resource);
}

void ResourceFacade::Destroy(EngineObject* object) {
    if (!object || object->Destroyed()) return;
    auto& references = Instance()._references;
    const auto found = references.find(object->Id());
    const bool isCopy = found != references.end() ? found->second.isCopy : IsInstance(*object);
    if (isCopy) World::Destroy(object);
    Instance().GiveBack(*object);
}

void ResourceFacade::Destroy(EngineObject* object, float seconds) {
    if (seconds <= 0) return Destroy(object);
    engine::Timer::Schedule(seconds, [object = Weak(object)] { Destroy(object); });
}

void ResourceFacade::AddAutoUnloadObject(EngineObject* object) {
    if (object && !object->Destroyed() && HasInstance()) Instance()._autoUnloadList.emplace_back(object);
}

void ResourceFacade::RemoveAutoUnloadObject(EngineObject* object) {
    if (!object || !HasInstance()) return;
    auto& list = Instance()._autoUnloadList;
    const auto found = std::ranges::find(list, object, &Weak<EngineObject>::Get);
    if (found != list.end()) list.erase(found);
}

void ResourceFacade::ClearAutoUnloadObjects() {
    if (!HasInstance()) return;
    for (const Weak<EngineObject>& object : std::exchange(Instance()._autoUnloadList, {})) Destroy(object);
}

// The object takes over a reference that the caller has taken. Without an asset that goes back at once.
EngineObject* ResourceFacade::HandOut(Resource& resource, bool asCopy) {
    if (!resource.Asset) {
        ResourceManager::Instance().Unload(resource);
        return nullptr;
    }
    EngineObject* object = asCopy ? engine::Duplicate(*resource.Asset) : resource.Asset.Get();
    const auto [first, last] = _references.equal_range(object->Id());
    const auto held = std::find_if(first, last, [&](const auto& entry) { return entry.second.resource == &resource; });
    if (held != last) {
        ++held->second.count;
    } else {
        _references.emplace(object->Id(), Reference{&resource, asCopy});
    }
    return object;
}

// Gives back one of the references that the object stands for, and tells whether there was one.
bool ResourceFacade::GiveBack(const EngineObject& object) {
    const auto found = _references.find(object.Id());
    if (found == _references.end()) return false;
    const Ref<Resource> resource = found->second.resource;
    if (--found->second.count == 0) _references.erase(found);
    ResourceManager::Instance().Unload(*resource);
    return true;
}

// Instances go with their parents, without anyone telling the facade.
void ResourceFacade::GiveBackAll(std::span<const Ref<EngineObject>> destroyed) {
    for (const Ref<EngineObject>& object : destroyed) {
        while (GiveBack(*object)) {
        }
    }
}

void ResourceFacade::LoadAndHandOut(std::string_view localPath, std::function<void(EngineObject*)> done) {
    const auto arrive = [self = Weak<ResourceFacade>(this), done = std::move(done)](Resource& resource) {
        if (self) done(self->HandOut(resource, false));
    };
    ResourceManager::Instance().LoadAsync(FullName(TEMPLATE_PATH, localPath), ResourceType::Template, arrive);
}

Ref<IAsyncResourceRequest> ResourceFacade::Enqueue(std::string name, ResourceType type, bool prewarm) {
    const bool create = type == ResourceType::Template && !prewarm;
    engine::MainThread::Wake();
    return _queue.emplace_back(MakeRef<AsyncResourceLoadRequest>(std::move(name), type, create));
}

void ResourceFacade::Issue(const Ref<AsyncResourceLoadRequest>& request) {
    const auto arrive = [self = Weak<ResourceFacade>(this), request](Resource& resource) {
        if (self) self->Complete(*request, resource);
    };
    ResourceManager::Instance().LoadAsync(request->name, request->type, arrive);
}

void ResourceFacade::Complete(AsyncResourceLoadRequest& request, Resource& resource) {
    request.done = true;
    if (request.HasCallback()) {
        EngineObject* object = HandOut(resource, request.create);
        if (request.HasCallback()) return request.Deliver(object);
        return Destroy(object);  // its own components have disposed the request
    }

    _unclaimed.push_back({&request, &resource});
    if (++request.missedCompletions > 1)
        return engine::Log::Error("OnAsyncLoadComplete callback is null res 2:" + resource.Name);
    _queue.emplace_back(&request);
}

void ResourceFacade::GiveBackUnclaimed() {
    for (Unclaimed& load : std::exchange(_unclaimed, {})) {
        if (load.request) {
            _unclaimed.push_back(std::move(load));
        } else {
            ResourceManager::Instance().Unload(*load.resource);
        }
    }
}

}  // namespace game
