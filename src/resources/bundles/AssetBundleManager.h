#pragma once

#include "collections/ILDictionary.h"
#include "collections/Singleton.h"
#include "resources/bundles/AssetBundleInfo.h"

namespace game {

struct AssetConfig;
struct AssetList;
struct AssetNode;

// The wait for one bundle's main asset, shared by all who ask for it meanwhile.
class AssetAsyncRequest : public Object {
public:
    explicit AssetAsyncRequest(std::string bundleId) : id(std::move(bundleId)) {}

    engine::EngineObject* asset() const { return _asset; }  // only while `completed` is raised; null after a failure

    void OnAssetLoadComplete(engine::EngineObject* loaded);
    void Dispose();

    const std::string id;
    Event<AssetAsyncRequest&> completed;
    bool isDone = false;

private:
    Weak<engine::EngineObject> _asset;
};

// Knows every bundle of the asset list, loads each with all that it needs, and counts references on them. Ids without
// a record fail to load, and are ignored otherwise. Main thread only.
class AssetBundleManager : public Object, public Singleton<AssetBundleManager> {
public:
    // The text after the last slash.
    static std::string IdOf(std::string_view path);

    // A record that is there already keeps its state, bundle and count. References that are held count on what the
    // new list adds too, and on what it drops until the last of them is given back.
    void InitAssetConfig(const AssetConfig& config);
    AssetBundleInfo* GetAssetBundleInfo(std::string_view id) const;

    // In "Bundles" of the packaged or the persistent folder. Empty for a file name that would lead out of there.
    static std::string GetBundleTruePathByBundleURL(const AssetBundleInfo& record);

    engine::EngineObject* Load(std::string_view id);        // the main asset
    engine::Bundle* GetAllShader(std::string_view id);      // the bundle, without loading an asset
    Ref<AssetAsyncRequest> LoadAsync(std::string_view id);  // completed by a later Tick
    bool IsLoading(std::string_view id) const;              // its file, or one that it needs

    // The facade calls it once per frame.
    void Tick();

    // Each counts on the bundle and on all that it needs.
    void Reference(std::string_view id);
    void Unreference(std::string_view id);

    // Frees, with their assets, the bundles whose count has fallen to zero. One that a load still needs goes when that
    // has ended.
    void Unload();

    // Closes the bundle and those that it needs, whatever their counts. Their assets stay.
    void UnloadAssetBundle(std::string_view id);

    // Forgets all records and requests.
    void Dispose();

private:
    friend Singleton;

    // The references on one id, which needn't have a record yet.
    struct Hold {
        int32_t count = 0;
        std::vector<AssetBundleInfo*> counted;  // what each of them counts on
    };

    AssetBundleManager() = default;

    void Extend(Hold& hold, std::string_view id) const;
    AssetBundleInfo& RecordOf(const AssetNode& node);
    void ReadNode(const AssetNode& node, const AssetList& list);
    bool Advance(const AssetAsyncRequest& request) const;
    bool IsUnused(const AssetBundleInfo& record) const;

    ILDictionary<std::string, Ref<AssetBundleInfo>> _records;
    ILDictionary<std::string, Hold> _holds;
    std::vector<Ref<AssetAsyncRequest>> _requests;  // the oldest first
    std::vector<AssetBundleInfo*> _recycleList;

    BOOST_DESCRIBE_CLASS(AssetBundleManager, (Singleton<AssetBundleManager>),
                         (InitAssetConfig, GetAssetBundleInfo, IsLoading), (), ())
};

}  // namespace game
