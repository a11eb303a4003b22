#include "boot/ContentFile.h"

#include "boot/ScriptCode.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/device/Prefs.h"
#include "foundation/log/Storage.h"

#include <fmt/format.h>

namespace game {
namespace {

using C = ClientConfig;

constexpr std::string_view enteredSetting = "EnteredVersions";

std::string ScriptsAndTables() {
    return fmt::format("{} {}", C::Local_HotfixDllVersion.Get(), C::Local_MetaVersion.Get());
}

std::string PackagedUrl(std::string_view path) {
    return fmt::format("{}/{}", PlatformManager::streamingAssetsWWWPath(), path);
}

std::string PackagedConfigUrl(std::string_view name) {
    return PackagedUrl(C::ConfigStorage().GetRelativePath(name));
}

}  // namespace

ContentFile ContentFile::Scripts() {
    return {C::HOTFIX_SCRIPTS_PATH() + ".bytes",
            PackagedUrl(fmt::format("{}.bytes", C::HOTFIXDLL_FILE_NAME)),
            C::Hotfix_Version,
            C::Cache_HotfixDllVersion,
            C::Local_HotfixDllVersion,
            C::hotfixVersion};
}

ContentFile ContentFile::Tables() {
    const std::string name(C::LOCAL_META_PATH);
    return {name, PackagedConfigUrl(name), C::Meta_Version, C::Cache_MetaVersion, C::Local_MetaVersion, C::metaVersion};
}

ContentFile ContentFile::Locale(std::string_view language) {
    const std::string name = C::LocalePath(C::LOCAL_LOCALE_PATH, language);
    return {name,
            PackagedConfigUrl(name),
            C::Locale_Version,
            C::Cache_LocaleVersion,
            C::Local_LocaleVersion,
            C::localeVersion};
}

std::array<ContentFile, 3> ContentFile::All() {
    return {Scripts(), Tables(), Locale(ChosenLanguage())};
}

std::string ContentFile::ChosenLanguage() {
    const std::string current = Language::currentLanguage();
    const bool supported = !C::supportLanguages || C::supportLanguages->contains(current);
    return supported && C::IsLanguageName(current) ? current : "English";
}

// Saved at once, since a process may be killed. Mostly nothing has changed, and a write would wait for the disk.
void ContentFile::NoteEntry() {
    if (FitTogether()) return;
    engine::Prefs::SetText(enteredSetting, ScriptsAndTables());
    engine::Guarded(engine::Prefs::Save);
}

bool ContentFile::FitTogether() {
    return engine::Prefs::GetText(enteredSetting) == ScriptsAndTables();
}

std::optional<Bytes> ContentFile::ReadCached() const {
    if (C::IsForceUseLocalConfig()) return std::nullopt;
    try {
        return C::ConfigStorage().ReadAllBytes(name);
    } catch (const std::runtime_error& failure) {
        engine::Log::Exception(failure);
        Discard();
        return std::nullopt;
    }
}

void ContentFile::Save(ByteSpan bytes) const {
    const auto record = [this](std::string version) {
        localVersion = std::move(version);
        C::SaveLocalVersion();
    };
    const std::string before = localVersion;
    try {
        // Two files can't be replaced at once. A start that finds version 0 deletes the copy, old or new.
        record("0");
        C::ConfigStorage().WriteAllBytes(name, bytes);
        record(wantedVersion);
    } catch (...) {
        localVersion = before;
        if (ScriptCode::Delete()) return Save(bytes);  // the device may be full, and can do without it
        throw;
    }
}

void ContentFile::ForgetIfLost() const {
    if (C::ConfigStorage().Exists(name)) return;
    cacheVersion = "0";
    localVersion = packageVersion;
}

void ContentFile::Discard() const {
    try {
        C::ConfigStorage().Delete(name);
    } catch (const std::runtime_error& failure) {
        engine::Log::Exception(failure);
    }
    cacheVersion = "0";
    localVersion = packageVersion;
}

std::string ContentFile::CachedText() const {
    return fmt::format("version {}, cached", localVersion.Get());
}

std::string ContentFile::PackagedText() const {
    return fmt::format("version {}, packaged", packageVersion);
}

std::string ContentFile::DownloadedText(size_t size, std::string_view url) const {
    return fmt::format("version {}, {:.1f} KiB downloaded\n{}", wantedVersion, double(size) / 1024, url);
}

}  // namespace game
