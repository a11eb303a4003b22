#include "resources/ResourceFacade.h"

#include "engine/assets/Material.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/types/TypeInfo.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Duplicate.h"
#include "foundation/log/OutputLogger.h"
#include "resources/ResourceManager.h"
#include "resources/bundles/AssetBundleManager.h"

#include <fmt/format.h>

namespace game {

using engine::EngineObject;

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

ResourceFacade::ResourceFacade() = default;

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
    Record(resource->Asset, *resource);
    return type == ResourceType::Template && !prewarm ? CreateObject(*resource) : resource->Asset.Get();
}

SceneObject* ResourceFacade::LoadTemplate(std::string_view localPath, bool prewarm) {
    return dynamic_cast<SceneObject*>(LoadObject(localPath, ResourceType::Template, TEMPLATE_PATH, prewarm));
}

Component* ResourceFacade::LoadComponent(std::string_view localPath, std::string_view componentType) {
    const SceneObject* object = LoadTemplate(localPath);
    return object ? object->Get(componentType) : nullptr;
}

engine::LightProbes* ResourceFacade::LoadLightProbes(std::string_view localPath) {
    return dynamic_cast<engine::LightProbes*>(LoadObject(localPath, ResourceType::Other));
}

engine::Texture2D* ResourceFacade::LoadTexture2D(std::string_view localPath) {
    return dynamic_cast<engine::Texture2D*>(LoadObject(localPath, ResourceType::Texture));
}

engine::TextAsset* ResourceFacade::LoadTextAsset(std::string_view localPath) {
    return dynamic_cast<engine::TextAsset*>(LoadObject(localPath, ResourceType::TextAsset));
}

engine::Material* ResourceFacade::LoadMaterial(std::string_view localPath) {
    return dynamic_cast<engine::Material*>(LoadObject(localPath, ResourceType::Material));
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
    EngineObject* copy = engine::Duplicate(*resource.Asset);
    Instance().Record(copy, resource);
    return copy;
}

EngineObject* ResourceFacade::Instantiate(EngineObject& object) {
    const auto& records = Instance()._records;
    const auto found = records.find(object.Id());
    if (found == records.end()) return engine::Duplicate(object);
    const Ref<Resource> resource = found->second.resource;
    return CreateObject(*resource);
}

void ResourceFacade::Destroy(EngineObject* object, float seconds) {
    if (!object || object->Destroyed()) return;
    if (IsInstance(*object)) engine::World::Destroy(object, std::max(seconds, 0.0f));

    auto& records = Instance()._records;
    const auto found = records.find(object->Id());
    if (found == records.end()) return;
    const Ref<Resource> resource = std::move(found->second.resource);
    records.erase(found);
    ResourceManager::Instance().Unload(*resource);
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

void ResourceFacade::Record(EngineObject* object, Resource& resource) {
    if (!object) return;

    // Templates go with their bundles, and instances with their parents, without anyone telling the facade.
    if (_records.size() >= _sweepAt) {
        erase_if(_records, [](const auto& record) { return !record.second.object; });
        _sweepAt = 2 * _records.size() + 64;
    }
    _records.insert_or_assign(object->Id(), Origin{object, &resource});
}

void ResourceFacade::LoadAndRecord(std::string_view localPath, std::function<void(EngineObject*)> done) {
    const auto arrive = [self = Weak<ResourceFacade>(this), done = std::move(done)](Resource& resource) {
        if (!self) return;
        self->Record(resource.Asset, resource);
        done(resource.Asset);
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
    Record(resource.Asset, resource);
    if (request.HasCallback()) {
        const bool instantiates = request.create && resource.Asset;
        EngineObject* object = instantiates ? CreateObject(resource) : resource.Asset.Get();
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
