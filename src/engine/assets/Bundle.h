#pragma once

#include "engine/assets/AssetShelf.h"
#include "engine/core/io/Zip.h"

namespace engine {

// Assets that are shipped or downloaded as one file: some bytes of anything, then a zip archive of asset files. Its
// name is the file's; its main asset is called like that without the extension. The store owns it.
//
// What its files refer to is looked for in the bundle, then in the other loaded bundles, then in the packaged content.
// Failures give null, after an error in the log. The asynchronous forms complete in a later frame: LoadAsync reads the
// file on another thread, GetAsync builds its asset from memory inside that frame.
class Bundle : public EngineObject {
public:
    // What the game's bundle files carry before their archive.
    static constexpr size_t headerSize = 17;

    // While it is loaded, a file gives the same bundle.
    static Bundle* Load(const std::filesystem::path& file, size_t offset = 0);
    static void LoadAsync(const std::filesystem::path& file, size_t offset, std::function<void(Bundle*)> done);

    // By its path in the bundle or its bare name, without the extension; the first form also takes a file's name with
    // it. Null when it has none.
    EngineObject* Get(std::string_view asset);
    template <class T>
    T* Get(std::string_view asset) {
        return dynamic_cast<T*>(Find(asset, IsA<T>));
    }
    void GetAsync(std::string_view asset, std::function<void(EngineObject*)> done);

    // In the order of the archive.
    template <class T>
    std::vector<T*> All() {
        std::vector<T*> all;
        for (const std::string& file : _archive.Names()) {
            if (T* asset = dynamic_cast<T*>(_shelf.LoadFile(file))) all.push_back(asset);
        }
        return all;
    }

    // Without the assets, they stay with the store until each is unloaded.
    void Unload(bool assetsToo);

private:
    Bundle(const std::filesystem::path& file, ZipReader archive);
    static Bundle* Open(const std::filesystem::path& file, const std::function<ZipReader()>& archive);

    EngineObject* Find(std::string_view asset, const AssetFilter& fits);
    std::optional<Bytes> Read(const std::string& file) const;
    EngineObject* FindElsewhere(std::string_view path, const AssetFilter& fits) const;

    std::filesystem::path _file;
    ZipReader _archive;
    std::set<std::string, std::less<>> _stems;  // the names of its files, without their extension
    AssetShelf _shelf;

    BOOST_DESCRIBE_CLASS(Bundle, (EngineObject), ((EngineObject * (std::string_view)) Get, Unload), (), ())
};

}  // namespace engine
