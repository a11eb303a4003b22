#include "publish/Release.h"

#include "engine/core/io/Files.h"
#include "engine/core/json/Json.h"

#include <fmt/ranges.h>
#include <zlib.h>

#include <charconv>
#include <map>
#include <set>

namespace release {
namespace {

namespace fs = std::filesystem;
using engine::Map;
using engine::Ref;
using engine::Value;

// Scripts are fetched from below here, and it is the second address of everything else.
constexpr std::string_view resources = "qrv2/client/res";
constexpr std::string_view common = "Config/Common";
constexpr std::string_view versionFile = "Config/android_config";
constexpr std::string_view localePrefix = "Locale_";
constexpr const char* versionKeys[] = {"meta_version", "locale_version", "hotfixDll_version"};

// What a new server announces beside the release. From then on all of that is the operator's.
constexpr std::string_view firstVersions = R"({"google_play": {"default": {
    "mainFrameVer": "1.0.0",
    "minVer": "1.0.0",
    "appurl": "https://store.example/game",
    "asset_version": "1"
}}})";

std::string Read(const fs::path& path) {
    std::optional<std::string> bytes = engine::ReadTextFile(path);
    if (!bytes) throw engine::FileError("there is no file " + path.string());
    return std::move(*bytes);
}

Ref<Map> ReadVersions(const fs::path& file) {
    const std::string text = engine::ReadTextFile(file).value_or(std::string(firstVersions));
    try {
        return engine::ValueFromJson(engine::ParseJson(text)).As<Ref<Map>>();
    } catch (const std::runtime_error& failure) {
        throw engine::FileError(fmt::format("{}: {}", file.string(), failure.what()));
    }
}

// Made when it is missing.
Ref<Map> ObjectIn(Map& members, const std::string& key) {
    if (const Value* held = members.Find(key)) {
        if (Map* object = held->If<Map>()) return Ref(object);
        throw engine::FileError(fmt::format("android_config: \"{}\" is no object", key));
    }
    const auto made = engine::MakeRef<Map>();
    members.Set(key, made);
    return made;
}

// For all builds that have none of their own.
Ref<Map> DefaultEntry(Map& versions) {
    return ObjectIn(*ObjectIn(versions, "google_play"), "default");
}

int64_t NewestVersion(const Map& entry) {
    int64_t newest = 0;
    for (const char* key : versionKeys) {
        const Value* announced = entry.Find(key);
        const std::string text = announced ? announced->ToText() : "";
        int64_t version = 0;
        std::from_chars(text.data(), text.data() + text.size(), version);
        newest = std::max(newest, version);
    }
    return newest;
}

std::set<std::string> LanguagesIn(const fs::path& content) {
    std::set<std::string> languages{"English"};  // the fallback of all
    for (const fs::directory_entry& file : fs::directory_iterator(content / common)) {
        const std::string name = file.path().stem();
        if (name.starts_with(localePrefix)) languages.insert(name.substr(localePrefix.size()));
    }
    return languages;
}

}  // namespace

Ref<Map> Announcement(const fs::path& content, const fs::path& scriptPackage, int version, const fs::path& server) {
    Ref<Map> versions = ReadVersions(server / versionFile);
    const Ref<Map> entry = DefaultEntry(*versions);
    for (const char* key : versionKeys) entry->Set(key, std::to_string(version));
    const std::string scripts = Read(scriptPackage);
    const auto checksum = crc32_z(0, reinterpret_cast<const Bytef*>(scripts.data()), scripts.size());
    entry->Set("hotfixdll_crc32", static_cast<int64_t>(checksum));
    entry->Set("langList", fmt::format("{}", fmt::join(LanguagesIn(content), ",")));
    return versions;
}

int64_t Publish(const fs::path& content, const fs::path& scriptPackage, int version, const fs::path& server) {
    // All is read before the first file is written.
    const int64_t before = NewestVersion(*DefaultEntry(*ReadVersions(server / versionFile)));
    const Ref<Map> versions = Announcement(content, scriptPackage, version, server);

    std::map<fs::path, std::string> files;
    const auto publish = [&](const fs::path& name) {
        files[server / common / name] = files[server / resources / common / name] = Read(content / common / name);
    };
    publish("Meta.bytes");
    for (const std::string& language : LanguagesIn(content)) publish(fmt::format("{}{}.bytes", localePrefix, language));
    files[server / resources / fmt::format("Config/Android/HotFixProjectDll.{}.bytes", version)] = Read(scriptPackage);

    const bool isNew =
        std::ranges::any_of(files, [](const auto& file) { return engine::ReadTextFile(file.first) != file.second; });
    for (const auto& [file, bytes] : files) engine::WriteFile(file, bytes);
    engine::WriteFile(server / versionFile, engine::ToJson(versions, true) + "\n");
    return version < before || (version == before && isNew) ? before : 0;
}

}  // namespace release
