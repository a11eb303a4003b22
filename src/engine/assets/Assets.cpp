/*
 * Keeps the owning reference to each adopted asset and passes requests for packaged content to one
 * shelf. Open creates that shelf; before it and after Close, Load gives null. Assets arrive
 * through Adopt and leave through Disown, which both Unload and Close use.
 */
#include "engine/assets/Assets.h"

#include "engine/assets/AssetLoaders.h"
#include "engine/assets/AssetShelf.h"
#include "engine/core/MainThread.h"
#include "engine/core/io/Files.h"
#include "engine/core/types/TypeInfo.h"

#include <map>

namespace engine {
namespace {

struct Owned {
    Ref<EngineObject> asset;
    std::function<void(EngineObject&)> discard;
};

std::filesystem::path contentFolder;
std::optional<AssetShelf> packaged;
std::map<int32_t, Owned> owned;  // by id, so the oldest comes first

Ref<EngineObject> Disown(std::map<int32_t, Owned>::iterator place) {
    // The entry leaves the map before the callback runs, so a callback that unloads the same asset
    // again finds nothing. The asset is marked as destroyed only afterwards, so discard still sees
    // it alive.
    const Owned entry = std::move(owned.extract(place).mapped());
    if (entry.discard) entry.discard(*entry.asset);
    entry.asset->MarkDestroyed();
    return entry.asset;
}

}  // namespace

EngineObject* Assets::Load(const TypeInfo& type, std::string_view path) {
    return Load(path, [&type](const Object& asset) { return type.AddressOf(asset) != nullptr; });
}

EngineObject* Assets::Load(std::string_view path, const AssetFilter& fits) {
    return packaged ? packaged->Load(path, fits) : nullptr;
}

void Assets::Adopt(Ref<EngineObject> asset, std::function<void(EngineObject&)> discard) {
    const int32_t id = asset->Id();
    // An id that is already there keeps its first entry, so adopting an asset twice does no harm.
    owned.try_emplace(id, std::move(asset), std::move(discard));
}

void Assets::Unload(EngineObject* asset) {
    const auto place = asset ? owned.find(asset->Id()) : owned.end();
    // The task does nothing when it runs. It is there for the Ref in its capture, which holds the
    // memory until the queue drops the task.
    if (place != owned.end()) MainThread::Post([keptForThisFrame = Disown(place)] {});
}

EngineObject* Assets::FindLoaded(const AssetFilter& fits) {
    for (const auto& [id, entry] : owned) {
        if (!entry.asset->Destroyed() && fits(*entry.asset)) return entry.asset.Get();
    }
    return nullptr;
}

std::string Assets::PackagedFolder() {
    return contentFolder.string();
}

std::string Assets::PackagedUrl() {
    return "file://" + PackagedFolder();
}

void Assets::AddLoader(AssetLoader loader) {
    std::vector<AssetLoader>& loaders = AssetLoaders();
    // A replaced loader keeps its place in the order, a new one goes to the end. The vector may
    // move as it grows, so this must not be called while a file is loading: its AssetFile refers
    // to the loader in there.
    const auto known = std::ranges::find(loaders, loader.extension, &AssetLoader::extension);
    (known == loaders.end() ? loaders.emplace_back() : *known) = std::move(loader);
}

void Assets::Open(const std::filesystem::path& content) {
    contentFolder = std::filesystem::absolute(content);
    packaged.emplace(PackagedFolder(), [](const std::string& file) { return ReadFile(SafeJoin(contentFolder, file)); });
}

void Assets::Close() {
    // The newest goes first. The last entry is looked up anew each round, so a discard callback
    // may unload others.
    packaged.reset();
    while (!owned.empty()) Disown(std::prev(owned.end()));
}

}  // namespace engine
