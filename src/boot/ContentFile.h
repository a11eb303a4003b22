#pragma once

#include "foundation/Engine.h"

#include <array>
#include <optional>
#include <string>

namespace game {

class SharedText;

// A file that ships in the package and is replaced by newer downloads: its cached copy, and its versions in
// ClientConfig, which are kept true to that copy. Main thread only.
struct ContentFile {
    static ContentFile Scripts();
    static ContentFile Tables();
    static ContentFile Locale(std::string_view language);

    static std::array<ContentFile, 3> All();  // the locale in the language to use

    // Of the locale file to use: the current one if the server supports it, else English.
    static std::string ChosenLanguage();

    // Whether the game was last entered with these scripts and tables. An update that was cut off leaves some of one
    // release, and some of another. The texts are no part of it, as each language has its own.
    static bool FitTogether();
    static void NoteEntry();

    // Nothing when there is none, or it can't be read.
    std::optional<Bytes> ReadCached() const;

    // Makes the bytes the cached copy, of the wanted version. Whenever the process ends, the version file claims
    // no version for bytes of another. Throws what the storage throws.
    void Save(ByteSpan bytes) const;

    // Without a cached copy the device has the package's version, whatever the version file says.
    void ForgetIfLost() const;

    // Deletes the cached copy, and forgets its version. A failure is only logged.
    void Discard() const;

    // For the launch report.
    std::string CachedText() const;
    std::string PackagedText() const;
    std::string DownloadedText(size_t size, std::string_view url) const;

    std::string name;  // in the Config storage
    std::string packagedUrl;

    const std::string& packageVersion;
    std::string& cacheVersion;
    SharedText& localVersion;
    std::string& onlineVersion;
    std::string wantedVersion = onlineVersion;  // by a download that begins now
};

}  // namespace game
