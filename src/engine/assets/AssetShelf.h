#pragma once

#include "engine/assets/Assets.h"
#include "engine/core/io/Bytes.h"

#include <map>
#include <optional>
#include <set>

namespace engine {

// The files of one place, the packaged folder or a bundle, and which assets have been loaded from them.
class AssetShelf {
public:
    // Nothing for a file that isn't there.
    using Reader = std::function<std::optional<Bytes>(const std::string& file)>;
    using Finder = std::function<EngineObject*(std::string_view path, const AssetFilter&)>;

    // The place's name is for errors. `elsewhere` finds what its files refer to but it doesn't have.
    AssetShelf(std::string place, Reader read, Finder elsewhere = {});

    // As Assets::Load.
    EngineObject* Load(std::string_view path, const AssetFilter& fits);

    // By its name with the extension; null when no loader knows that.
    EngineObject* LoadFile(const std::string& file);

    void UnloadAll();

private:
    friend class AssetFile;

    EngineObject* LoadFile(const std::string& file, const AssetLoader& loader);

    std::string _place;
    Reader _read;
    Finder _elsewhere;
    std::map<std::string, Weak<EngineObject>> _loaded;  // by file
    std::set<std::string> _loading;
};

// A file while its loader reads it.
class AssetFile {
public:
    AssetFile(AssetShelf& shelf, const AssetLoader& loader, std::string path, Bytes bytes);

    // Another asset that this file names. Where there is none that fits, Find gives null and Resolve throws.
    EngineObject* Find(std::string_view other, const AssetFilter& fits) const;
    EngineObject& Resolve(std::string_view other, const AssetFilter& fits) const;

    // Names the asset after the file unless it has a name, and hands it to the store. A loader calls it before it
    // resolves anything if files may refer to each other in a circle; after an exception the asset is unloaded again.
    void Publish(Ref<EngineObject> asset);

    const std::string path;  // with its extension
    Bytes bytes;

private:
    AssetShelf& _shelf;
    const AssetLoader& _loader;
};

}  // namespace engine
