/*
 * Ties a resource to the bundle manager. References, loads and unloads are passed on under one id,
 * which is settled in the constructor. A loaded main asset goes back to the base class through its
 * completion calls; a null one goes the same way, after Checked has logged it.
 */
#include "resources/bundles/BundleResource.h"

#include "engine/core/io/Files.h"
#include "foundation/log/OutputLogger.h"
#include "resources/bundles/AssetBundleManager.h"
#include "resources/bundles/BundleShaderCollection.h"

namespace game {

namespace {

AssetBundleManager& Bundles() {
    return AssetBundleManager::Instance();
}

// "ui/icon" with the extension ".tex" becomes "./ui/icon.tex" and then "icon.tex". The "./" in
// front keeps a name that starts with a slash from being an absolute path.
std::string PathIdOf(const std::string& name, ResourceType type) {
    const std::string path = "./" + name + std::string(Resource::GetFileExtension(type));
    const bool staysInside = engine::TrySafeJoin(BundleResource::PROJECT_DYNAMIC_RESOURCE_ROOT, path).has_value();
    return staysInside ? AssetBundleManager::IdOf(path) : path;
}

}  // namespace

BundleResource::BundleResource(std::string name, ResourceType type)
    : Resource(std::move(name), type, ResourceStorageType::AssetBundle), _pathId(PathIdOf(Name, type)) {}

void BundleResource::LoadAllShader() const {
    if (engine::Bundle* bundle = Bundles().GetAllShader(_pathId)) BundleShaderCollection::WarmUp(*bundle);
}

void BundleResource::OnReference() {
    Bundles().Reference(_pathId);
}

void BundleResource::OnUnreference() {
    Bundles().Unreference(_pathId);
}

void BundleResource::OnLoad() {
    if (Name.find("AllShaders") != Name.npos) return LoadAllShader();
    OnLoadComplete(Checked(Bundles().Load(_pathId)));
}

void BundleResource::OnLoadAsync() {
    _assetRequest = Bundles().LoadAsync(_pathId)->completed.Add(
        [this](AssetAsyncRequest& request) { OnAsyncLoadComplete(Checked(request.asset())); });
}

void BundleResource::OnLoadOptimize() {
    // Joins a load that is under way rather than starting a synchronous one beside it. Otherwise
    // the asset is fetched at once, yet reported as an asynchronous load would be.
    if (Bundles().IsLoading(_pathId)) return OnLoadAsync();
    _assetRequest.End();  // or an earlier load would report a second time, perhaps after the release
    OnAsyncLoadComplete(Checked(Bundles().Load(_pathId)));
}

void BundleResource::OnAfterUnload() {
    // This frees every bundle without references, not just this one, which itself stays while
    // others count on it.
    Bundles().Unload();
}

engine::EngineObject* BundleResource::Checked(engine::EngineObject* asset) const {
    if (!asset) OutputLogger::Log("Load resource " + Name + " failed.", LoggingTarget::Resource);
    return asset;
}

}  // namespace game
