#include "resources/bundles/AssetBundleManager.h"

#include "config/PlatformManager.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/io/Files.h"
#include "foundation/log/OutputLogger.h"
#include "resources/ResourceFacade.h"
#include "resources/bundles/AssetList.h"

#include <fmt/format.h>

namespace game {

using enum AssetBundleLoadState;

namespace {

void LogTwice(const std::string& text) {
    OutputLogger::Log(text);
    engine::Log::Error(text);
}

// Depth first, with repeats. Those double with every level of a chain, and never end in a circle; so a list that has
// grown past all reason names each bundle once instead.
std::vector<AssetBundleInfo*> Expanded(const AssetBundleInfo& record) {
    constexpr size_t limit = 1024;
    std::vector<AssetBundleInfo*> all;
    std::vector<AssetBundleInfo*> ahead(record.dependencies.rbegin(), record.dependencies.rend());
    while (!ahead.empty()) {
        if (all.size() + ahead.size() > limit) return record.DistinctDependencies();
        const AssetBundleInfo* next = all.emplace_back(ahead.back());
        ahead.pop_back();
        ahead.insert(ahead.end(), next->dependencies.rbegin(), next->dependencies.rend());
    }
    return all;
}

std::string RootFolder(bool packaged) {
    return packaged ? PlatformManager::streamingAssetsPath() : PlatformManager::persistentDataPath();
}

}  // namespace

void AssetAsyncRequest::OnAssetLoadComplete(engine::EngineObject* loaded) {
    const Ref<AssetAsyncRequest> self(this);
    isDone = true;
    _asset = loaded;
    engine::Guarded([this] { completed.Raise(*this); });
    Dispose();
}

void AssetAsyncRequest::Dispose() {
    completed.Clear();
    _asset = nullptr;
}

std::string AssetBundleManager::IdOf(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1));
}

void AssetBundleManager::InitAssetConfig(const AssetConfig& config) {
    for (const AssetNode& node : config.assetList.nodes) RecordOf(node);
    for (const AssetNode& node : config.assetList.nodes) ReadNode(node, config.assetList);
    for (const auto& [id, record] : _records) record->dependencies = Expanded(*record);
    for (const std::string& id : _holds.KeyList()) Extend(*_holds.Find(id), id);
}

AssetBundleInfo* AssetBundleManager::GetAssetBundleInfo(std::string_view id) const {
    return _records[id].Get();
}

std::string AssetBundleManager::GetBundleTruePathByBundleURL(const AssetBundleInfo& record) {
    const bool packaged = record.extractFromPackage && ResourceFacade::instance().IsInResListBundleA(record);
    const char* kind = packaged ? "bundleA" : record.extractFromPackage ? "bundleC" : "regeng";
    OutputLogger::Log(fmt::format("GetBundleTruePathByBundleURL: {} is {} resource", record.bundleFileName, kind));

    const auto file = engine::TrySafeJoin(RootFolder(packaged) + "/Bundles", record.bundleFileName);
    if (!file) {
        engine::Log::Error("A bundle's file name leaves its folder: " + record.bundleFileName);
        return {};
    }
    OutputLogger::Log("Final bunldePos: " + file->string());
    return file->string();
}

engine::EngineObject* AssetBundleManager::Load(std::string_view id) {
    AssetBundleInfo* record = GetAssetBundleInfo(id);
    if (!record) {
        LogTwice(fmt::format("Dont have AssetBundleInfo Id:{}", id));
        return nullptr;
    }
    GetAllShader(id);
    record->LoadAsset();
    return record->asset;
}

engine::Bundle* AssetBundleManager::GetAllShader(std::string_view id) {
    AssetBundleInfo* record = GetAssetBundleInfo(id);
    if (!record) return nullptr;
    for (AssetBundleInfo* needed : record->dependencies) needed->LoadBundle();
    record->LoadBundle();
    return record->bundle;
}

Ref<AssetAsyncRequest> AssetBundleManager::LoadAsync(std::string_view id) {
    if (AssetBundleInfo* record = GetAssetBundleInfo(id)) {
        for (AssetBundleInfo* needed : record->dependencies) needed->LoadBundleAsync();
        record->LoadBundleAsync();
        if (record->Is(Loaded) && !record->asset) record->loadState = AssetBundleLoaded;  // for another try
    } else {
        LogTwice(fmt::format("Load AssetBundle AssetBundleInfo Not Found res:{}", id));
    }
    engine::MainThread::Wake();  // for the next Tick
    const auto running = std::ranges::find(_requests, id, &AssetAsyncRequest::id);
    return running != _requests.end() ? *running : _requests.emplace_back(MakeRef<AssetAsyncRequest>(std::string(id)));
}

bool AssetBundleManager::IsLoading(std::string_view id) const {
    const AssetBundleInfo* record = GetAssetBundleInfo(id);
    return record && (record->Is(AssetBundleLoading) || record->HasDependencyIn(AssetBundleLoading));
}

void AssetBundleManager::Tick() {
    for (const Ref<AssetAsyncRequest>& request : std::vector(_requests)) {
        // It leaves the list first, so that a subscriber can free the bundle, or ask for it anew.
        if (!Advance(*request) || std::erase(_requests, request) == 0) continue;
        const AssetBundleInfo* record = GetAssetBundleInfo(request->id);
        request->OnAssetLoadComplete(record ? record->asset.Get() : nullptr);
    }
    if (!_recycleList.empty()) Unload();
}

void AssetBundleManager::Reference(std::string_view id) {
    Hold& hold = _holds.GetOrAdd(id);
    if (hold.count == 0) Extend(hold, id);
    ++hold.count;
    for (AssetBundleInfo* counted : hold.counted) ++counted->refCount;
}

void AssetBundleManager::Unreference(std::string_view id) {
    Hold* hold = _holds.Find(id);
    if (!hold) return;
    for (AssetBundleInfo* counted : hold->counted) {
        --counted->refCount;
        if (counted->refCount < 1 && !std::ranges::count(_recycleList, counted)) _recycleList.push_back(counted);
    }
    if (--hold->count == 0) _holds.Remove(id);
}

void AssetBundleManager::Unload() {
    for (AssetBundleInfo* record : std::exchange(_recycleList, {})) {
        if (IsUnused(*record)) {
            record->UnloadBundle(true);
        } else if (record->refCount < 1 && (record->bundle || record->Is(AssetBundleLoading))) {
            _recycleList.push_back(record);  // a load still needs it, or is bringing it
        }
    }
}

void AssetBundleManager::UnloadAssetBundle(std::string_view id) {
    AssetBundleInfo* record = GetAssetBundleInfo(id);
    if (!record) return;
    record->UnloadBundle(false);
    for (AssetBundleInfo* needed : record->dependencies) needed->UnloadBundle(false);
}

void AssetBundleManager::Dispose() {
    _requests.clear();
    _recycleList.clear();
    _holds.Clear();
    _records.Clear();
}

// Lets the references count on the id's bundle and on all that it needs, where they don't yet.
void AssetBundleManager::Extend(Hold& hold, std::string_view id) const {
    AssetBundleInfo* record = GetAssetBundleInfo(id);
    if (!record) return;
    const std::vector<AssetBundleInfo*> before = hold.counted;
    const auto add = [&](AssetBundleInfo* needed) {
        if (std::ranges::find(before, needed) != before.end()) return;
        hold.counted.push_back(needed);
        needed->refCount += hold.count;
    };
    std::ranges::for_each(record->dependencies, add);
    add(record);
}

AssetBundleInfo& AssetBundleManager::RecordOf(const AssetNode& node) {
    const std::string id = IdOf(node.id);
    Ref<AssetBundleInfo>& record = _records.GetOrAdd(id);
    if (!record) record = MakeRef<AssetBundleInfo>(id);
    return *record;
}

void AssetBundleManager::ReadNode(const AssetNode& node, const AssetList& list) {
    AssetBundleInfo& record = RecordOf(node);
    record.dynamic = node.dynamic;
    record.extractFromPackage = node.extractFromPackage;
    if (!node.dependIndexes.empty()) record.dependencies.clear();
    for (const int position : node.dependIndexes) {
        if (position >= 0 && position < std::ssize(list.nodes)) {
            record.dependencies.push_back(&RecordOf(list.nodes[position]));
        } else {
            OutputLogger::Log("assetNodeIndex >= nodeCount || assetNodeIndex < 0 val:" + record.url);
        }
    }
    record.url = node.dynamic ? node.url : RootFolder(node.extractFromPackage) + "/" + node.url;
    record.bundleFileName = IdOf(record.url);
}

// Takes the request's next step, and tells whether it is over.
bool AssetBundleManager::Advance(const AssetAsyncRequest& request) const {
    AssetBundleInfo* record = GetAssetBundleInfo(request.id);
    if (!record) return true;
    if (record->Is(AssetBundleLoaded) && !record->HasDependencyIn(AssetBundleLoading)) record->LoadAssetAsync();
    return record->Is(Loaded) || record->Is(LoadError) || record->IsNotLoaded();
}

bool AssetBundleManager::IsUnused(const AssetBundleInfo& record) const {
    if (record.refCount > 0 || !record.bundle || record.Is(AssetLoading)) return false;
    return std::ranges::none_of(_requests, [&](const Ref<AssetAsyncRequest>& request) {
        const AssetBundleInfo* wanted = GetAssetBundleInfo(request->id);
        return wanted && (wanted == &record || wanted->Needs(record));
    });
}

}  // namespace game
