#pragma once

#include "engine/core/EngineObject.h"
#include "foundation/Engine.h"

namespace engine {
class Bundle;
}

namespace game {

BOOST_DEFINE_ENUM_CLASS(AssetBundleLoadState, NotLoaded, AssetBundleLoading, AssetBundleLoaded, AssetLoading, Loaded,
                        UnLoaded, LoadError)

// The record of one bundle file, which loads that file and its main asset. AssetBundleManager owns all records, and
// alone changes them.
class AssetBundleInfo : public Object {
public:
    explicit AssetBundleInfo(std::string bundleId) : id(std::move(bundleId)) {}

    bool IsNotLoaded() const;
    std::vector<std::string> dependence() const;  // the ids of `dependencies`
    std::string ToString() const;

    // All that it needs, each once and depth first; never itself, whatever circles the list has.
    std::vector<AssetBundleInfo*> DistinctDependencies() const;

    const std::string id;
    bool dynamic = false;
    bool extractFromPackage = false;
    std::string url;
    std::string bundleFileName;
    std::string bundleMainAssetName;

    // All that it needs, directly or not. One may stand here several times, and is then counted as often.
    std::vector<AssetBundleInfo*> dependencies;

    AssetBundleLoadState loadState = AssetBundleLoadState::NotLoaded;
    int32_t refCount = 0;  // its own references and those of its dependents
    Weak<engine::Bundle> bundle;
    Weak<engine::EngineObject> asset;

private:
    friend class AssetBundleManager;

    bool Is(AssetBundleLoadState state) const { return loadState == state; }
    bool Needs(const AssetBundleInfo& other) const;
    bool HasDependencyIn(AssetBundleLoadState state) const;

    void LoadBundle();
    void LoadBundleAsync();
    void TakeBundle(engine::Bundle* loaded);
    const std::string& MainAssetName();
    void LoadAsset();
    void LoadAssetAsync();
    void UnloadBundle(bool assetsToo);

    BOOST_DESCRIBE_CLASS(AssetBundleInfo, (),
                         (IsNotLoaded, dependence, ToString, id, dynamic, extractFromPackage, url, bundleFileName), (),
                         ())
};

}  // namespace game
