#include "resources/loaders/AssetLoadController.h"

#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"
#include "engine/web/WebRequest.h"
#include "foundation/events/CallIfSet.h"
#include "resources/package/UxPackageManagerEX.h"

#include <fmt/format.h>

namespace game::Pylon::CM {

using engine::Bundle;
using engine::EngineObject;
using engine::Routine;

namespace {

static_assert(UxPackageManagerEX::bundleOffSize == Bundle::headerSize, "all bundle files have one form");

using Callback = AssetLoadController::OnCallBackSObject;

// Where the engine leaves a result, whether or not the routine is still there to take it.
using Arrival = std::shared_ptr<std::optional<Weak<EngineObject>>>;

Arrival MakeArrival() {
    return std::make_shared<Arrival::element_type>();
}

Routine Report(Arrival arrival, std::string path, Callback callback) {
    co_await engine::Until([&arrival] { return arrival->has_value(); });
    if (callback) callback(path, arrival->value());
}

// Calls what the slot holds by then. The slot is the component's, whose routines end with it.
Callback Through(const Callback& slot) {
    return [&slot](const std::string& path, EngineObject* result) { CallIfSet(slot, path, result); };
}

Routine ReadTexture(std::string path, AssetLoadController::OnCallBackSTexture2D callback) {
    const auto request = engine::WebRequest::Get(path);
    request->Send();
    co_await request;
    if (callback) callback(path, request->Picture());
}

}  // namespace

AssetTypeInfoAttribute AssetTypeInfoAttribute::Of(AssetType type) {
    static constexpr const char* extensions[] = {"",          ".bytes",    ".asset",    ".tex",      ".tex",
                                                 ".tex",      ".template", ".template", ".template", ".template",
                                                 ".template", ".asset",    ".asset",    ".asset"};
    const std::string_view folder = engine::EnumName(type);
    if (folder.empty()) throw std::invalid_argument("There is no such category of assets");
    return {fmt::format("GameAssets/{}/{{0}}", folder), extensions[static_cast<int>(type)]};
}

int AssetLoadController::LoadResourceAsync(std::string filePath, std::string_view) {
    const Arrival nothing = MakeArrival();
    nothing->emplace();
    return Start(Report(nothing, std::move(filePath), Through(_onResCallBack)));
}

Bundle* AssetLoadController::LoadAssetBundleSync(std::string_view assetBundlePath) {
    return Bundle::Load(assetBundlePath, Bundle::headerSize);
}

int AssetLoadController::LoadAssetBundleAsync(std::string assetBundlePath) {
    return LoadAssetBundleAsyncWithCallBack(std::move(assetBundlePath), Through(_onABCallBack));
}

int AssetLoadController::LoadAssetBundleAsyncWithCallBack(std::string assetBundlePath, Callback callback) {
    const Arrival arrival = MakeArrival();
    Bundle::LoadAsync(assetBundlePath, Bundle::headerSize, [arrival](Bundle* bundle) { arrival->emplace(bundle); });
    return Start(Report(arrival, std::move(assetBundlePath), std::move(callback)));
}

int AssetLoadController::PreLoadAssetBundleAsync(std::string assetBundlePath, Callback callback) {
    return LoadAssetBundleAsyncWithCallBack(std::move(assetBundlePath), std::move(callback));
}

EngineObject* AssetLoadController::OnLoadAssetSync(Bundle& assetBundle, std::string_view assetName) {
    return assetBundle.Get(assetName);
}

int AssetLoadController::LoadAssetAsync(Bundle* assetBundle, std::string assetName, std::string assetPath) {
    if (!assetBundle) {
        engine::Log::Error(fmt::format("error:LoadAB is null __assetName:{}  path:{}", assetName, assetPath));
        return ++_idIndex;
    }
    const Arrival arrival = MakeArrival();
    assetBundle->GetAsync(assetName, [arrival](EngineObject* asset) { arrival->emplace(asset); });
    return Start(Report(arrival, std::move(assetPath), Through(_onABAssetCallBack)));
}

int AssetLoadController::ReadPersistentDataPathTexture(std::string path, OnCallBackSTexture2D callback) {
    return Start(ReadTexture(std::move(path), std::move(callback)));
}

void AssetLoadController::StopRoutineByIndex(int index) {
    if (const auto stopped = _routines.extract(index)) stopped.mapped().Stop();
}

void AssetLoadController::OnStopAllRoutines() {
    StopRoutines();
}

void AssetLoadController::Clear() {
    StopRoutines();
    _routines.clear();
    _onResCallBack = _onABCallBack = _onABAssetCallBack = nullptr;
}

int AssetLoadController::Start(Routine routine) {
    std::erase_if(_routines, [](const auto& entry) { return !entry.second.Running(); });
    const int index = ++_idIndex;
    _routines[index] = StartRoutine(std::move(routine));
    return index;
}

}  // namespace game::Pylon::CM
