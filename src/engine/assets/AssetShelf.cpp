/*
 * Finds assets by path in one place and remembers them by file name, so that a second request
 * gives the same object. Load tries the path with the extension of each loader, first among what
 * is loaded and then through the reader. LoadFile wraps the bytes in an AssetFile and calls the
 * loader, which may come back to the shelf for other files. Publish enters the result in the shelf
 * and hands it to the store, which owns it; the shelf holds only weak references.
 */
#include "engine/assets/AssetShelf.h"

#include "engine/assets/AssetLoaders.h"
#include "engine/assets/Sprite.h"
#include "engine/core/Log.h"

#include <fmt/format.h>

namespace engine {
namespace {

// Of files that name files that name files: each level takes stack.
constexpr size_t nestingLimit = 64;

}  // namespace

AssetShelf::AssetShelf(std::string place, Reader read, Finder elsewhere)
    : _place(std::move(place)), _read(std::move(read)), _elsewhere(std::move(elsewhere)) {}

EngineObject* AssetShelf::Load(std::string_view path, const AssetFilter& fits) {
    // "ui#ok" loads the atlas "ui" and then takes its sprite "ok". The filter given to the inner
    // call admits nothing but an atlas, which the static_cast relies on.
    if (const size_t mark = path.find('#'); mark != path.npos) {
        auto* atlas = static_cast<Atlas*>(Load(path.substr(0, mark), IsA<Atlas>));
        Sprite* sprite = atlas ? atlas->GetSprite(path.substr(mark + 1)) : nullptr;
        return sprite && fits(*sprite) ? sprite : nullptr;
    }
    if (path.empty()) return nullptr;

    const std::string stem = std::filesystem::path(path).lexically_normal().string();
    for (const AssetLoader& loader : AssetLoaders()) {  // what is loaded first, since that needs no disk
        const auto known = _loaded.find(stem + loader.extension);
        if (known != _loaded.end() && known->second && fits(*known->second)) return known->second;
    }
    try {
        // A file that doesn't fit is still loaded and stays so: a request for the material "wood"
        // also loads wood.png, whose loader comes earlier. An exception from the reader ends the
        // whole search, not just the try of one extension.
        for (const AssetLoader& loader : AssetLoaders()) {
            EngineObject* asset = LoadFile(stem + loader.extension, loader);
            if (asset && fits(*asset)) return asset;
        }
    } catch (const std::exception& error) {
        Log::Error(fmt::format("{}: {}", _place, error.what()));
    }
    return nullptr;
}

EngineObject* AssetShelf::LoadFile(const std::string& file) {
    const std::string extension = std::filesystem::path(file).extension().string();
    const auto loader = std::ranges::find(AssetLoaders(), extension, &AssetLoader::extension);
    try {
        if (loader != AssetLoaders().end()) return LoadFile(file, *loader);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("{}: {}", _place, error.what()));
    }
    return nullptr;
}

// Throws when the file can't be read; what is wrong inside it is logged here.
EngineObject* AssetShelf::LoadFile(const std::string& file, const AssetLoader& loader) {
    if (const auto known = _loaded.find(file); known != _loaded.end() && known->second) return known->second;
    // The file is being loaded further up the stack and hasn't been published, so there is no
    // object to give yet. Breaking off here ends the circle.
    if (_loading.contains(file)) return nullptr;
    // Read before the file is entered in _loading: an exception from here passes to the caller and
    // would otherwise leave the entry behind.
    std::optional<Bytes> bytes = _read(file);
    if (!bytes) return nullptr;

    _loading.insert(file);
    try {
        // The count includes this file, so 64 files may be open at once and the 65th fails.
        if (_loading.size() > nestingLimit) throw std::runtime_error("assets refer to each other too deeply");
        AssetFile opened(*this, loader, file, std::move(*bytes));
        // For a loader that has already published its asset this second call changes nothing.
        opened.Publish(loader.load(opened));
    } catch (const std::exception& error) {
        // A half-filled asset may have been published. Unloading it turns the shelf's reference to
        // null, which is then the result below; if nothing was published, the entry is null
        // already.
        Assets::Unload(_loaded[file]);
        Log::Error(fmt::format("{}/{}: {}", _place, file, error.what()));
    }
    _loading.erase(file);
    return _loaded[file];
}

void AssetShelf::UnloadAll() {
    // The map is emptied first, because Unload runs discard callbacks, and these must not change
    // what is being iterated.
    for (const auto& [file, asset] : std::exchange(_loaded, {})) Assets::Unload(asset);
}

AssetFile::AssetFile(AssetShelf& shelf, const AssetLoader& loader, std::string path, Bytes bytes)
    : path(std::move(path)), bytes(std::move(bytes)), _shelf(shelf), _loader(loader) {}

EngineObject* AssetFile::Find(std::string_view other, const AssetFilter& fits) const {
    EngineObject* asset = _shelf.Load(other, fits);
    // Only references from inside a file go on to the other places; a direct Load stays in this
    // shelf.
    return asset || !_shelf._elsewhere ? asset : _shelf._elsewhere(other, fits);
}

EngineObject& AssetFile::Resolve(std::string_view other, const AssetFilter& fits) const {
    EngineObject* asset = Find(other, fits);
    if (!asset) throw std::runtime_error(fmt::format("there is no asset \"{}\" of the kind that is needed", other));
    return *asset;
}

void AssetFile::Publish(Ref<EngineObject> asset) {
    if (asset->name.empty()) asset->name = std::filesystem::path(path).stem().string();
    _shelf._loaded[path] = asset;
    Assets::Adopt(std::move(asset), _loader.discard);
}

}  // namespace engine
