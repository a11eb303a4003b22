/*
 * Copies a packed content folder and a script package into the folder layout of a content server,
 * then writes the version file that clients read to find them. Everything is gathered in memory
 * first, so a missing input stops the work before the server's folder has changed.
 */
#include "loopback/Release.h"

#include "engine/core/io/Files.h"

#include <fmt/ranges.h>
#include <zlib.h>

#include <map>
#include <set>

namespace loopback {
namespace {

namespace fs = std::filesystem;

// Scripts are fetched from below here, and it is the second address of everything else.
constexpr std::string_view resources = "qrv2/client/res";
constexpr std::string_view common = "Config/Common";
constexpr std::string_view localePrefix = "Locale_";

// A format string for fmt: doubled braces come out as single ones, and {0} puts the same version
// in three places.
constexpr std::string_view versionFile = R"({{
  "google_play": {{
    "default": {{
      "mainFrameVer": "1.0.0",
      "minVer": "1.0.0",
      "appurl": "https://store.example/game",
      "asset_version": "1",
      "meta_version": "{0}",
      "locale_version": "{0}",
      "hotfixDll_version": "{0}",
      "hotfixdll_crc32": {1},
      "langList": "{2}"
    }}
  }}
}}
)";

std::string Read(const fs::path& path) {
    std::optional<std::string> bytes = engine::ReadTextFile(path);
    if (!bytes) throw engine::FileError("there is no file " + path.string());
    return std::move(*bytes);
}

}  // namespace

void Publish(const fs::path& content, const fs::path& scriptPackage, int version, const fs::path& server) {
    std::map<fs::path, std::string> files;  // all are read before the first is written
    const auto publish = [&](const fs::path& name) {
        // One read serves both addresses, so the two copies can't differ.
        files[server / common / name] = files[server / resources / common / name] = Read(content / common / name);
    };
    publish("Meta.bytes");

    std::set<std::string> languages;
    for (const fs::directory_entry& file : fs::directory_iterator(content / common)) {
        // The stem lacks the extension: "Locale_en.bytes" gives "Locale_en", and so the language
        // "en".
        const std::string name = file.path().stem();
        if (!name.starts_with(localePrefix)) continue;
        languages.insert(name.substr(localePrefix.size()));
        publish(file.path().filename());
    }

    const std::string scripts = Read(scriptPackage);
    files[server / resources / fmt::format("Config/Android/HotFixProjectDll.{}.bytes", version)] = scripts;
    for (const auto& [file, bytes] : files) engine::WriteFile(file, bytes);

    // Taken over the same bytes that were written as the package, since the version file announces
    // both together.
    const auto checksum = crc32_z(0, reinterpret_cast<const Bytef*>(scripts.data()), scripts.size());
    // Written last, so that a version is not announced before its files are in place.
    engine::WriteFile(server / "Config/android_config",
                      fmt::format(versionFile, version, checksum, fmt::join(languages, ",")));
}

}  // namespace loopback
