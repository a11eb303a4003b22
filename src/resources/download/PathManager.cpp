#include "resources/download/PathManager.h"

#include "collections/Singleton.h"
#include "config/PlatformManager.h"
#include "engine/assets/Assets.h"
#include "engine/device/Application.h"

#include <fmt/format.h>

namespace game {
namespace {

using engine::Application;

struct Paths : Singleton<Paths> {
    std::string persistent = Application::dataFolder;
    std::string unpackList;
    std::string needPackList;
    bool updated = false;
};

std::string Downloaded(const char* name) {
    return Paths::Instance().updated ? PathManager::downLoadABPath() + name : "";
}

}  // namespace

std::string PathManager::streamingAssetsPath() {
    return engine::Assets::PackagedFolder();
}

std::string PathManager::persistentDataPath() {
    return Paths::Instance().persistent;
}

void PathManager::set_persistentDataPath(std::string path) {
    Paths::Instance().persistent = std::move(path);
}

std::string PathManager::GetRootDataPath() {
    std::filesystem::create_directories(Application::dataFolder);
    return Application::dataFolder;
}

void PathManager::OnUpdate() {
    Paths::Instance().updated = true;
}

std::string PathManager::GetPDABPath() {
    return Downloaded("/max/");
}

std::string PathManager::GetPDDepInfoPath() {
    return Downloaded("/dps.txt");
}

std::string PathManager::GetPDManifestPath() {
    return Downloaded("/max/max");
}

void PathManager::UpdatePersistentDataUnpackLuaPath(const std::string& appVersion) {
    Paths::Instance().unpackList = Application::dataFolder + "/AB_" + appVersion + "/unpack_lua.txt";
}

void PathManager::UpdatePersistentDataNeedPackLuaPath(const std::string& appVersion) {
    Paths::Instance().needPackList = Application::dataFolder + "/AB_" + appVersion + "/need_pack_lua.txt";
}

std::string PathManager::GetPersistentDataUnpackLuaPath() {
    return Paths::Instance().unpackList;
}

std::string PathManager::GetPersistentDataNeedPackLuaPath() {
    return Paths::Instance().needPackList;
}

std::string ResourceUtils::GetAssetURL(std::string_view cdnPrefix, std::string_view relativeURL,
                                       std::string_view version) {
    const size_t dot = std::min(relativeURL.rfind('.'), relativeURL.size());
    return fmt::format("{}Assets/{}/{}.{}{}", cdnPrefix, PlatformManager::IsIOS() ? "IOS" : "Android",
                       relativeURL.substr(0, dot), version, relativeURL.substr(dot));
}

}  // namespace game
