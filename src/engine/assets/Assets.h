#pragma once

#include "engine/core/EngineObject.h"

#include <filesystem>
#include <functional>
#include <string_view>

namespace engine {

class AssetFile;
class TypeInfo;

// Says whether an asset is of the kind that is wanted.
using AssetFilter = std::function<bool(EngineObject&)>;

template <class T>
bool IsA(EngineObject& asset) {
    return dynamic_cast<T*>(&asset) != nullptr;
}

// How the files of one extension become assets.
struct AssetLoader {
    std::string extension;                              // with its point
    std::function<Ref<EngineObject>(AssetFile&)> load;  // throws on damage
    std::function<void(EngineObject&)> discard;         // ends what belongs to the asset; may be empty
};

// The store: loads the packaged assets, and owns them as well as those of bundles and those made at run time.
//
// A path leaves out the extension; "atlas#name" is a sprite of an atlas. While an asset is loaded its path gives the
// same object. The result is null when there is no such file or it holds another type, and also, after an error in
// the log that names the file, when it is damaged or the path leaves the content.
class Assets {
public:
    template <class T>
    static T* Load(std::string_view path) {
        return dynamic_cast<T*>(Load(path, IsA<T>));
    }
    static EngineObject* Load(const TypeInfo& type, std::string_view path);
    static EngineObject* Load(std::string_view path, const AssetFilter& fits);

    // An asset of no file, which lives until it is unloaded.
    template <class T, class... Args>
    static T* Make(Args&&... args) {
        const Ref<T> asset = MakeRef<T>(std::forward<Args>(args)...);
        Adopt(asset);
        return asset.Get();
    }
    static void Adopt(Ref<EngineObject> asset, std::function<void(EngineObject&)> discard = {});

    // Every Weak to it reads null from now on; its memory lasts for this frame. What the store doesn't own is left
    // alone. Not for templates.
    static void Unload(EngineObject* asset);

    // The oldest that the store owns and that fits.
    static EngineObject* FindLoaded(const AssetFilter& fits);

    static std::string PackagedFolder();
    static std::string PackagedUrl();  // "file://…", for web requests

    // Replaces the loader of that extension. Files of one name are tried in the order in which loaders were added.
    static void AddLoader(AssetLoader loader);

    // For the engine's start and end. Closing unloads everything.
    static void Open(const std::filesystem::path& content);
    static void Close();
};

}  // namespace engine
