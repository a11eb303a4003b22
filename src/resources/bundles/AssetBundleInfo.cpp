#include "resources/bundles/AssetBundleInfo.h"

#include "engine/assets/Bundle.h"
#include "foundation/io/PathUtil.h"
#include "foundation/log/OutputLogger.h"
#include "resources/bundles/AssetBundleManager.h"

#include <fmt/format.h>

#include <unordered_set>

namespace game {

using engine::Bundle;
using enum AssetBundleLoadState;

bool AssetBundleInfo::IsNotLoaded() const {
    return Is(NotLoaded) || Is(UnLoaded);
}

std::vector<std::string> AssetBundleInfo::dependence() const {
    std::vector<std::string> ids;
    for (const AssetBundleInfo* needed : dependencies) ids.push_back(needed->id);
    return ids;
}

std::string AssetBundleInfo::ToString() const {
    return fmt::format("[id]:{}\n[dynamic]:{}\n[extractFromPackage]:{}\n[url]:{}\n[bundle]:{}\n[dependence list]:{}\n",
                       id, Value(dynamic).ToText(), Value(extractFromPackage).ToText(), url,
                       bundle ? bundle->name : "null", fmt::join(dependence(), ";"));
}

std::vector<AssetBundleInfo*> AssetBundleInfo::DistinctDependencies() const {
    std::vector<AssetBundleInfo*> found;
    std::unordered_set<const AssetBundleInfo*> seen{this};
    std::vector<AssetBundleInfo*> ahead(dependencies.rbegin(), dependencies.rend());
    while (!ahead.empty()) {
        AssetBundleInfo* next = ahead.back();
        ahead.pop_back();
        if (!seen.insert(next).second) continue;
        found.push_back(next);
        ahead.insert(ahead.end(), next->dependencies.rbegin(), next->dependencies.rend());
    }
    return found;
}

bool AssetBundleInfo::Needs(const AssetBundleInfo& other) const {
    return std::ranges::find(dependencies, &other) != dependencies.end();
}

bool AssetBundleInfo::HasDependencyIn(AssetBundleLoadState state) const {
    return std::ranges::find(dependencies, state, &AssetBundleInfo::loadState) != dependencies.end();
}

void AssetBundleInfo::LoadBundle() {
    if (bundle) return;
    const std::string file = AssetBundleManager::GetBundleTruePathByBundleURL(*this);
    TakeBundle(file.empty() ? nullptr : Bundle::Load(file, Bundle::headerSize));
}

void AssetBundleInfo::LoadBundleAsync() {
    if (bundle || Is(AssetBundleLoading)) return;
    const std::string file = AssetBundleManager::GetBundleTruePathByBundleURL(*this);
    if (file.empty()) return TakeBundle(nullptr);

    loadState = AssetBundleLoading;
    Bundle::LoadAsync(file, Bundle::headerSize, [self = Weak<AssetBundleInfo>(this)](Bundle* loaded) {
        if (self && self->bundle) return;  // a synchronous load has overtaken this one
        if (self && !self->Is(UnLoaded)) return self->TakeBundle(loaded);
        if (loaded) loaded->Unload(false);  // and that one was even freed again
    });
}

void AssetBundleInfo::TakeBundle(Bundle* loaded) {
    bundle = loaded;
    loadState = loaded ? AssetBundleLoaded : LoadError;
    if (!loaded) OutputLogger::Log("Load AssetBundle Error:" + id);
}

const std::string& AssetBundleInfo::MainAssetName() {
    if (bundleMainAssetName.empty()) bundleMainAssetName = PathUtil::GetFileNameWithoutExtension(bundle->name);
    return bundleMainAssetName;
}

void AssetBundleInfo::LoadAsset() {
    if (!bundle) return;
    if (!asset) asset = bundle->Get(MainAssetName());
    loadState = Loaded;
}

void AssetBundleInfo::LoadAssetAsync() {
    if (asset || !bundle) {
        loadState = bundle ? Loaded : LoadError;
        return;
    }
    loadState = AssetLoading;
    bundle->GetAsync(MainAssetName(), [self = Weak<AssetBundleInfo>(this)](engine::EngineObject* loaded) {
        if (!self || !self->Is(AssetLoading)) return;
        self->asset = loaded;
        self->loadState = Loaded;
    });
}

void AssetBundleInfo::UnloadBundle(bool assetsToo) {
    if (!bundle) return;
    loadState = UnLoaded;
    if (assetsToo) asset = nullptr;
    std::exchange(bundle, nullptr)->Unload(assetsToo);
}

}  // namespace game
