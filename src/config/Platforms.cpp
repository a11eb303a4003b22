#include "config/Platforms.h"

#include "config/PlatformManager.h"
#include "engine/assets/Assets.h"
#include "engine/device/Application.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>

#include <filesystem>

namespace game {

using engine::Application;

const std::string& IPlatform::ToString() {
    if (_logInfo.empty()) _logInfo = Information();
    return _logInfo;
}

void IPlatform::SetPaths(std::string persistent, const std::string& urlPrefix) {
    _persistentDataPath = std::move(persistent);
    _streamingAssetsPath = engine::Assets::PackagedFolder();
    _streamingAssetsWWWPath = urlPrefix + _streamingAssetsPath;
}

std::string IPlatform::Information() const {
    return fmt::format(
        "[CurrentPlatform]:{}\n[PersistentDataPath]:{}\n[StreamingAssetsPath]:{}\n[StreamingAssetsWWWPath]:{}", name(),
        _persistentDataPath, _streamingAssetsPath, _streamingAssetsWWWPath);
}

void EditorPlatform::Init() {
    SetPaths(Application::dataFolder, "file://");
}

void IOSPlatform::Init() {
    SetPaths(Application::dataFolder, "file:///");
}

std::string IOSPlatform::Information() const {
    return fmt::format(
        "[Current Platform]:{}\n[persistentDataPath]:{}\n[streamingAssetsPath]:{}\n[streamingAssetsWWWPath]:{}\n",
        name(), persistentDataPath(), streamingAssetsPath(), streamingAssetsWWWPath());
}

void AndroidPlatform::Init() {
    SetPaths(GetPersistentDataPath(), "");
}

std::string AndroidPlatform::GetPersistentDataPath() {
    OutputLogger::Log("Application.persistentDataPath:" + Application::dataFolder);
    return Application::dataFolder;
}

std::optional<std::string> AndroidPlatform::GetPersistentDataPath(const std::vector<std::string>& folders) {
    const std::filesystem::path path = fmt::format("/{}", fmt::join(folders, "/"));
    try {
        if (!std::filesystem::is_directory(path.parent_path())) return std::nullopt;
        std::filesystem::create_directory(path);
    } catch (const std::filesystem::filesystem_error& error) {
        OutputLogger::Error(error.what());
        return std::nullopt;
    }
    if (!PlatformManager::IsDirectoryWritable(path)) return std::nullopt;
    return path.string();
}

std::optional<std::string> AndroidPlatform::persistentDataPathInternal() {
    const std::string& id = Application::identifier;
    const auto shared = GetPersistentDataPath({"storage", "emulated", "0", "Android", "data", id, "files"});
    return shared ? shared : GetPersistentDataPath({"data", "data", id, "files"});
}

}  // namespace game
