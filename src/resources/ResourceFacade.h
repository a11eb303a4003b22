#pragma once

#include "collections/Singleton.h"
#include "engine/scene/SceneObject.h"
#include "resources/IAsyncResourceRequest.h"
#include "resources/ResList.h"
#include "resources/Resource.h"

#include <span>
#include <typeindex>
#include <unordered_map>

namespace engine {
class LightProbes;
class Material;
class TextAsset;
class Texture2D;
}  // namespace engine

namespace game {

class AssetBundleInfo;
class WWWResponse;

// The game's way to its assets. Main thread only.
//
// Whoever loads something owns one reference on its resource, and gives it back by Destroy: an asset that was loaded
// twice is released twice. Every copy has a reference of its own, so that it outlives the original. What is destroyed
// otherwise gives its references back when it goes, and a load that fails does at once.
class ResourceFacade : public Object, public Singleton<ResourceFacade> {
public:
    using EngineObject = engine::EngineObject;

    static constexpr std::string_view TEMPLATE_PATH = game::TEMPLATE_PATH;

    static ResourceFacade& instance() { return Instance(); }
    ~ResourceFacade() override;

    // Once per frame, after the resource manager's: issues the queued requests, then ticks the bundles.
    void Update();

    // A template gives a new instance, or with `prewarm` itself. Null after a failure, and for another class.
    EngineObject* LoadObject(std::string_view localPath, ResourceType type, std::string_view prefix = {},
                             bool prewarm = false);
    SceneObject* LoadTemplate(std::string_view localPath, bool prewarm = false);
    SceneObject* LoadTemplateWithoutInstantiate(std::string_view localPath) { return LoadTemplate(localPath, true); }
    Component* LoadComponent(std::string_view localPath, std::string_view componentType);
    engine::LightProbes* LoadLightProbes(std::string_view localPath);
    engine::Texture2D* LoadTexture2D(std::string_view localPath);
    engine::TextAsset* LoadTextAsset(std::string_view localPath);
    engine::Material* LoadMaterial(std::string_view localPath);

    // Loads for good, records nothing and gives null.
    EngineObject* TryAccquireDownloader(std::string_view localPath, ResourceType type);

    // Whether it is loaded.
    bool HasObject(std::string_view localPath, ResourceType type, std::string_view prefix = {}) const;
    bool HasTemplate(std::string_view localPath) const;

    // The class, as typeid or by its name, must be exactly that of a kind: Texture2D, for one, means Other.
    Ref<IAsyncResourceRequest> LoadObjectAsync(std::string_view localPath, std::type_index type,
                                               std::string_view prefix = {}, bool prewarm = false);
    Ref<IAsyncResourceRequest> LoadObjectAsync(std::string_view localPath, std::string_view typeName,
                                               std::string_view prefix, bool prewarm);
    Ref<IAsyncResourceRequest> LoadTemplateAsync(std::string_view localPath, bool prewarm = false,
                                                 std::string_view activityName = {});

    // Not queued. The callback gets the template itself; with `prewarm` it isn't called.
    template <class T>
    void LoadResAsync(std::string_view localPath, bool prewarm, std::function<void(T*)> callback) {
        LoadAndHandOut(localPath, [prewarm, callback = std::move(callback)](EngineObject* asset) {
            if (!prewarm && callback) callback(dynamic_cast<T*>(asset));
        });
    }

    static EngineObject* CreateObject(Resource& resource);

    // Of a recorded object, a new copy of its resource's asset; of any other, a plain copy.
    static EngineObject* Instantiate(EngineObject& object);

    // Gives one reference back. Copies and other scene objects are destroyed; an asset goes with its last reference,
    // and one from elsewhere is left alone. The delay is in scaled seconds.
    static void Destroy(EngineObject* object);
    static void Destroy(EngineObject* object, float seconds);
    void Unload(EngineObject* object) { Destroy(object); }

    // Objects that are released together.
    static void AddAutoUnloadObject(EngineObject* object);
    static void RemoveAutoUnloadObject(EngineObject* object);
    static void ClearAutoUnloadObjects();

    // Scripts call these; there is nothing for them to do.
    void UnloadPrewarmedTemplate(std::string_view) {}
    static void GC(bool /*clearPrewarmResources*/) {}
    static void StartRecordSceneObjects() {}
    static void StopRecordSceneObjects() {}
    void Dispose() {}
    void Tick() {}

    // Read the downloaded and the packaged list. When they throw, the previous one stays; until then each is empty.
    void InitResList(WWWResponse& response);
    void InitResListLocal();

    // Whether the downloaded list has the file in none of its groups.
    bool IsInResListBundleA(std::string_view fileName) const;
    bool IsInResListBundleA(const AssetBundleInfo& bundle) const;

    // As ResList::FolderOf, on the packaged list.
    std::string GetResPathfromResList(std::string_view fileName, std::string_view extension) const;

    // Whether a bundle and all that it needs are packaged, or lie intact in `savePath`. What no list knows is logged
    // and counts as present.
    bool CheckResDownLoadReady(std::string_view path, ResourceType type, std::string_view savePath) const;
    bool CheckResDownLoadReady(std::string_view realFileName, std::string_view savePath) const;

    // The files that these bundles need and the application doesn't ship, each once, dependencies first.
    std::vector<GameUpdate::UpdateFileInfo> GetUpdateInfoListByResFileName(const std::vector<std::string>& ids) const;

    Ref<ResList> _resList;

    // Scripts set and call these to start downloads.
    using DownloadProgress = std::function<void(float, int64_t, const Value&)>;
    using DownloadFinish = std::function<void(GameUpdate::Result, int64_t, const Value&)>;
    template <class What>
    using DownloadHook = std::function<bool(What, DownloadProgress, DownloadFinish, Value)>;
    static inline DownloadHook<int32_t> MainProjectDownloadMergeResGroupsWithUIID;
    static inline DownloadHook<std::vector<std::string>> MainProjectDownloadMergeResGroupsWithUIArray;
    static inline DownloadHook<std::vector<std::string>> MainProjectDownloadResCustomize;

private:
    friend Singleton;
    class AsyncResourceLoadRequest;

    struct Reference {
        Ref<Resource> resource;
        bool isCopy;  // of its asset; such an object has but one
        int count = 1;
    };

    // The reference of a load whose request was disposed before it arrived.
    struct Unclaimed {
        Weak<IAsyncResourceRequest> request;
        Ref<Resource> resource;
    };

    ResourceFacade();

    EngineObject* HandOut(Resource& resource, bool asCopy);
    bool GiveBack(const EngineObject& object);
    void GiveBackAll(std::span<const Ref<EngineObject>> destroyed);
    void LoadAndHandOut(std::string_view localPath, std::function<void(EngineObject*)> done);
    Ref<IAsyncResourceRequest> Enqueue(std::string name, ResourceType type, bool prewarm);
    void Issue(const Ref<AsyncResourceLoadRequest>& request);
    void Complete(AsyncResourceLoadRequest& request, Resource& resource);
    void GiveBackUnclaimed();

    bool IsPackaged(const AssetBundleInfo& bundle) const;
    const GameUpdate::UpdateFileInfo* ListedFile(const AssetBundleInfo& bundle) const;
    bool CheckHaveDownLoad(const AssetBundleInfo& bundle, std::string_view savePath) const;

    Ref<ResList> _resListLocal;
    std::unordered_multimap<int32_t, Reference> _references;  // by the id of the object that stands for them
    std::vector<Ref<AsyncResourceLoadRequest>> _queue;
    std::vector<Unclaimed> _unclaimed;
    std::vector<Weak<EngineObject>> _autoUnloadList;

    // clang-format off
    BOOST_DESCRIBE_CLASS(ResourceFacade, (),
                         (instance, TEMPLATE_PATH, LoadObject, LoadTemplate, LoadTemplateWithoutInstantiate, LoadComponent,
                          LoadLightProbes, LoadTexture2D, LoadTextAsset, LoadMaterial, TryAccquireDownloader, HasObject,
                          HasTemplate,
                          (Ref<IAsyncResourceRequest> (std::string_view, std::string_view, std::string_view, bool))
                              LoadObjectAsync,
                          LoadTemplateAsync, Instantiate, (void (EngineObject*)) Destroy,
                          (void (EngineObject*, float)) Destroy, Unload, AddAutoUnloadObject, RemoveAutoUnloadObject,
                          ClearAutoUnloadObjects, UnloadPrewarmedTemplate, GC, StartRecordSceneObjects,
                          StopRecordSceneObjects, Dispose, Tick, InitResList, InitResListLocal,
                          (bool (std::string_view) const) IsInResListBundleA,
                          (bool (const AssetBundleInfo&) const) IsInResListBundleA, GetResPathfromResList,
                          (bool (std::string_view, ResourceType, std::string_view) const) CheckResDownLoadReady,
                          (bool (std::string_view, std::string_view) const) CheckResDownLoadReady,
                          GetUpdateInfoListByResFileName, _resList, MainProjectDownloadMergeResGroupsWithUIID,
                          MainProjectDownloadMergeResGroupsWithUIArray, MainProjectDownloadResCustomize),
                         (), ())
    // clang-format on
};

class ResourceFacadeSelfDriver : public Component {
public:
    void SetFacade(ResourceFacade* facade) { _facade = facade; }

private:
    Weak<ResourceFacade> _facade;

    BOOST_DESCRIBE_CLASS(ResourceFacadeSelfDriver, (Component), (SetFacade), (), ())
};

}  // namespace game
