/*
 * Turns a folder of sources into bundle files and the two lists that describe them. All sources
 * are read into a map sorted by bundle id, and a bundle's place in that map is also its position
 * in the asset list. Dependencies can therefore be given as positions before the later nodes
 * exist. Each bundle is packed in memory first, so that its size, checksum and hash come from the
 * very bytes that are stored.
 */
#include "resources/bundles/BundlePacker.h"

#include "engine/assets/Bundle.h"
#include "engine/core/io/Files.h"
#include "engine/core/json/Json.h"
#include "foundation/io/codecs/CRC32Util.h"
#include "foundation/io/codecs/Md5.h"
#include "resources/ResList.h"
#include "resources/bundles/AssetList.h"

#include <fmt/format.h>

#include <map>
#include <set>

namespace game {

namespace {

using std::filesystem::path;

// The assertion stops the build when a change to this text gives it another length than the
// engine's bundle declares.
constexpr std::string_view header = "Asset bundle 1.0\n";
static_assert(header.size() == engine::Bundle::headerSize);

// Its paths are relative to the source folder that was read, without the group's name.
struct SourceBundle {
    path assetPath;
    std::string group;  // empty when it ships with the application
    std::map<path, Bytes> files;
};
using SourceBundles = std::map<std::string, SourceBundle>;  // by id

// With the extension under which resources of its kind are asked for.
path StoredName(path file) {
    // "icon.png" and "icon.jpg" in one folder both become "icon.tex", which ReadFolder rejects as
    // a duplicate.
    if (file.extension() == ".png" || file.extension() == ".jpg") return file.replace_extension(".tex");
    if (file.extension() == ".txt" || file.extension() == ".json") return file.replace_extension(".bytes");
    return file;
}

// The file itself, or the first folder above it that is named like one.
path BundleOf(const path& file) {
    // "ui/hero.prefab/body.mesh" belongs to "ui/hero.prefab", while "ui/icon.tex" is a bundle of
    // its own. A dot in any folder's name ends the path there: "ui.v2/icon.tex" gives "ui.v2".
    path bundle;
    for (const path& part : file) {
        bundle /= part;
        if (part.has_extension()) break;
    }
    return bundle;
}

void ReadFolder(const path& folder, const std::string& group, SourceBundles& bundles) {
    if (!is_directory(folder)) return;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        const path file = StoredName(entry.path().lexically_relative(folder));
        const path assetPath = BundleOf(file);
        // The id is the file name alone, so "a/icon.tex" and "b/icon.tex" clash, even between
        // groups. try_emplace leaves an earlier bundle as it is, and the test below then compares
        // that one with what this file expects.
        SourceBundle& bundle =
            bundles.try_emplace(assetPath.filename(), SourceBundle{assetPath, group, {}}).first->second;
        if (bundle.assetPath != assetPath || bundle.group != group || bundle.files.contains(file)) {
            throw std::invalid_argument(
                fmt::format("{} has the id of {}", entry.path().string(), bundle.assetPath.string()));
        }
        bundle.files[file] = engine::ReadFile(entry.path()).value();
    }
}

SourceBundles ReadSources(const path& sources) {
    SourceBundles bundles;
    ReadFolder(sources / "Bundle_A", "", bundles);
    if (is_directory(sources / "Bundle_C")) {
        // Each folder here is a group named after itself. A loose file is passed over, since
        // ReadFolder returns at once for what isn't a folder.
        for (const auto& group : std::filesystem::directory_iterator(sources / "Bundle_C")) {
            ReadFolder(group.path(), group.path().filename(), bundles);
        }
    }
    if (bundles.empty()) {
        throw std::invalid_argument(fmt::format("there is nothing in Bundle_A or Bundle_C of {}", sources.string()));
    }
    return bundles;
}

void CollectPaths(const boost::json::value& json, std::set<std::string>& paths) {
    if (const auto* text = json.if_string()) {
        // "ui/hero#body" counts as "ui/hero"; without a "#" the whole text is taken. Names of
        // object members are not looked at, only their values.
        paths.emplace(text->subview(0, text->find('#')));
    } else if (const auto* array = json.if_array()) {
        for (const auto& element : *array) CollectPaths(element, paths);
    } else if (const auto* object = json.if_object()) {
        for (const auto& member : *object) CollectPaths(member.value(), paths);
    }
}

// Any text of a record may name an asset. One that only looks like it costs a needless dependency, no more.
std::set<std::string> PathsNamedBy(const SourceBundle& bundle) {
    std::set<std::string> paths;
    for (const auto& [file, bytes] : bundle.files) {
        // These hold image or plain data under a changed extension. Every other file has to parse
        // as JSON.
        if (file.extension() == ".tex" || file.extension() == ".bytes") continue;
        try {
            CollectPaths(engine::ParseJson(engine::AsText(bytes)), paths);
        } catch (const engine::JsonError& error) {
            throw engine::JsonError(file.string() + ": " + error.what());
        }
    }
    return paths;
}

// The position of each asset's bundle, by the path that other assets know it by.
std::multimap<std::string, int> PositionsOf(const SourceBundles& bundles) {
    // "ui/icon.tex" in the fourth bundle is entered as "ui/icon" with 3. Several bundles can share
    // such a path, as "ui/icon.tex" and "ui/icon.prefab" do, and whoever names it then depends on
    // both.
    std::multimap<std::string, int> positions;
    for (int position = 0; const auto& [id, bundle] : bundles) {
        for (const auto& [file, bytes] : bundle.files) positions.emplace(path(file).replace_extension(), position);
        ++position;
    }
    return positions;
}

std::vector<int> DependenciesOf(const SourceBundle& bundle, int own, const std::multimap<std::string, int>& positions) {
    std::set<int> needed;
    for (const std::string& named : PathsNamedBy(bundle)) {
        for (auto [at, end] = positions.equal_range(named); at != end; ++at) needed.insert(at->second);
    }
    // A bundle whose files name each other must not depend on itself. Positions 3, 1 and 3 with an
    // own position of 1 leave just 3; the set has dropped the repeat and put the rest in order.
    needed.erase(own);
    return {needed.begin(), needed.end()};
}

Bytes FileOf(const SourceBundle& bundle) {
    engine::ZipWriter archive;
    // The map's order decides the order in the archive, so the bytes don't vary with the order in
    // which the disk lists the files.
    for (const auto& [file, bytes] : bundle.files) archive.Add(file, bytes);
    Bytes packed = archive.Finish();
    const ByteSpan start = engine::AsBytes(header);
    packed.insert(packed.begin(), start.begin(), start.end());
    return packed;
}

}  // namespace

void PackBundles(const path& sources, const path& content) {
    const SourceBundles bundles = ReadSources(sources);
    const auto positions = PositionsOf(bundles);
    AssetConfig config{"1", {}};
    std::vector<AssetNode>& nodes = config.assetList.nodes;
    ResList list;
    for (const auto& [id, bundle] : bundles) {
        const bool packaged = bundle.group.empty();
        const std::string fileName = id + ".bytes";
        const Bytes file = FileOf(bundle);
        const path target = content / (packaged ? "Bundles" : "Downloads") / fileName;
        // A target that doesn't exist yet also compares as different, and is written.
        if (engine::ReadFile(target) != file) engine::WriteFile(target, file);  // each write waits for the disk

        auto& listed = packaged ? list.ListBundle_A : list.DicBundle_C.GetOrAdd(bundle.group);
        listed.push_back({fileName, Md5::HexOf(file), std::ssize(file)});
        // The size is read before the node is added, so it is this node's own position. It agrees
        // with PositionsOf only because both walk the same map and neither skips a bundle.
        nodes.push_back({.url = "Bundles/" + fileName,
                         .version = config.version,
                         .uncompressedSize = std::ssize(file),
                         .compressedSize = std::ssize(file),
                         .dependIndexes = DependenciesOf(bundle, static_cast<int>(nodes.size()), positions),
                         .crc32 = CRC32Util::Compute(file),
                         .id = bundle.assetPath,
                         .extractFromPackage = packaged});
    }
    // The lists come last: a fault in any bundle leaves the earlier lists untouched.
    engine::WriteFile(content / "Config/Common/AssetList.bytes", config.Encode());
    engine::WriteFile(content / "Config/Common/ResList.json", engine::ToJson(list, true));
}

}  // namespace game
