/*
 * Opens a zip archive, from disk or through the archive thread, and serves the assets in it. Both
 * ways meet in Open, which gives the loaded bundle for a known file or builds one and hands it to
 * the store. The bundle's shelf gets bytes from Read and turns to FindElsewhere for what the
 * bundle lacks. Names pass through Find, which makes a full path of a bare name.
 */
#include "engine/assets/Bundle.h"

#include "engine/assets/ArchiveThread.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/io/Files.h"

#include <fmt/format.h>

namespace engine {
namespace {

// In the order of loading.
std::vector<Weak<Bundle>> bundles;

// May run on the archive thread, so it touches nothing but the file. What it throws is caught and
// logged in Open, in the asynchronous case by way of the future.
ZipReader ReadArchive(const std::filesystem::path& file, size_t offset) {
    std::optional<Bytes> bytes = ReadFile(file);
    if (!bytes) throw std::runtime_error("there is no such file");
    if (bytes->size() < offset) throw std::runtime_error("the file ends before its archive begins");
    bytes->erase(bytes->begin(), bytes->begin() + offset);
    return ZipReader(std::move(*bytes));
}

std::string_view StemOf(std::string_view file) {
    // Cuts at the last point: "ui/icon.big.png" gives "ui/icon.big". Without a point the whole
    // name comes back, since npos as a length means the rest.
    return file.substr(0, file.rfind('.'));
}

using Arrival = std::shared_ptr<std::future<ZipReader>>;

// Looks once a frame.
void WhenThere(const Arrival& arrival, const std::function<void()>& use) {
    // Waiting for zero seconds only asks for the state. An unfinished reading posts the same check
    // again, so the main thread isn't held up by the disk.
    MainThread::Post([arrival, use] {
        arrival->wait_for(std::chrono::seconds(0)) == std::future_status::ready ? use() : WhenThere(arrival, use);
    });
}

}  // namespace

Bundle::Bundle(const std::filesystem::path& file, ZipReader archive)
    : _file(file),
      _archive(std::move(archive)),
      _shelf(file.string(), std::bind_front(&Bundle::Read, this), std::bind_front(&Bundle::FindElsewhere, this)) {
    name = file.filename().string();
    for (const std::string& entry : _archive.Names()) _stems.emplace(StemOf(entry));
}

Bundle* Bundle::Load(const std::filesystem::path& file, size_t offset) {
    return Open(file, [&] { return ReadArchive(file, offset); });
}

void Bundle::LoadAsync(const std::filesystem::path& file, size_t offset, std::function<void(Bundle*)> done) {
    std::packaged_task<ZipReader()> reading([file, offset] { return ReadArchive(file, offset); });
    // A std::function must be copyable and a future isn't, so the future is shared by pointer.
    const auto arrival = std::make_shared<Arrival::element_type>(ArchiveThread::Add(std::move(reading)));
    // Open calls get only if the bundle isn't loaded yet, and there an exception from the reading
    // is rethrown inside its try.
    WhenThere(arrival, [file, arrival, done = std::move(done)] { done(Open(file, [&] { return arrival->get(); })); });
}

Bundle* Bundle::Open(const std::filesystem::path& file, const std::function<ZipReader()>& archive) {
    const std::filesystem::path normal = file.lexically_normal();
    // Drops the bundles that have been unloaded, so that their files can be opened afresh.
    std::erase(bundles, nullptr);
    for (Bundle* bundle : bundles) {
        // The offset isn't compared: a second request with another offset gets the bundle that is
        // there.
        if (bundle->_file == normal) return bundle;
    }
    try {
        const auto bundle = Ref<Bundle>::Adopt(new Bundle(normal, archive()));
        Assets::Adopt(bundle);
        return bundles.emplace_back(bundle);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("{}: {}", file.string(), error.what()));
        return nullptr;
    }
}

EngineObject* Bundle::Get(std::string_view asset) {
    // Of several files of one name, such as a template and its picture, the main one is built from the others: its
    // loader comes last.
    std::vector<EngineObject*> namesakes;
    // The filter refuses everything and only takes notes, so the shelf goes on through its
    // loaders. Assets that were loaded before are noted twice, but the second pass is in loader
    // order too, so the last note is the right one. With chest.png and chest.mat the material
    // wins.
    Find(asset, [&namesakes](EngineObject& found) {
        namesakes.push_back(&found);
        return false;
    });
    if (!namesakes.empty()) return namesakes.back();

    for (const std::string& file : _archive.Names()) {
        // Reached for names with an extension, which match no stem. For a file outside any folder
        // rfind gives npos, and adding 1 makes that 0, so the whole name is compared.
        if (!Destroyed() && (file == asset || file.substr(file.rfind('/') + 1) == asset)) return _shelf.LoadFile(file);
    }
    return nullptr;
}

void Bundle::GetAsync(std::string_view asset, std::function<void(EngineObject*)> done) {
    // The bundle may be unloaded before the task runs; the Weak then reads null and so does the
    // result.
    MainThread::Post([self = Weak<Bundle>(this), asset = std::string(asset), done = std::move(done)] {
        done(self ? self->Get(asset) : nullptr);
    });
}

void Bundle::Unload(bool assetsToo) {
    if (assetsToo) _shelf.UnloadAll();
    Assets::Unload(this);
}

EngineObject* Bundle::Find(std::string_view asset, const AssetFilter& fits) {
    if (Destroyed()) return nullptr;
    std::string path(asset);
    for (const std::string_view file : _archive.Names()) {
        const std::string_view stem = StemOf(file);
        if (stem == asset) return _shelf.Load(asset, fits);
        // The first file with that bare name is noted, but the search goes on, as a full path
        // beats it. With ui/icon.png and fx/icon.png in this order, "icon" becomes "ui/icon",
        // unless there is also an icon.png at the top.
        if (path == asset && stem.substr(stem.rfind('/') + 1) == asset) path = stem;
    }
    return _shelf.Load(path, fits);
}

std::optional<Bytes> Bundle::Read(const std::string& file) const {
    const std::optional<size_t> index = _archive.Find(file);
    // All goes straight to the shelf, so it is this check that keeps an unloaded bundle from
    // reading further files.
    if (!index || Destroyed()) return std::nullopt;
    return _archive.Read(*index);
}

EngineObject* Bundle::FindElsewhere(std::string_view path, const AssetFilter& fits) const {
    // A shelf tries every kind of file, so only those are asked that have one of the name.
    const std::string stem = std::filesystem::path(path.substr(0, path.find('#'))).lexically_normal().string();
    // Iterates over a copy, since loading an asset runs code that may open bundles and change the
    // list. The entries are weak, so a bundle unloaded meanwhile reads null.
    for (Bundle* other : std::vector(bundles)) {
        if (!other || other == this || !other->_stems.contains(stem)) continue;
        // A shelf's Load doesn't look elsewhere by itself, so two bundles can't pass a missing
        // path back and forth.
        if (EngineObject* asset = other->_shelf.Load(path, fits)) return asset;
    }
    return Assets::Load(path, fits);
}

}  // namespace engine
