#include "config/PlatformManager.h"

#include "collections/ResetAtEnd.h"
#include "config/Platforms.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Format.h"

#include <memory>
#include <random>

namespace game {
namespace {

std::unique_ptr<IPlatform> thePlatform;
const ResetAtEnd platformReset{&PlatformManager::Reset};

IPlatform& RequirePlatform() {
    if (!thePlatform) throw std::logic_error("PlatformManager has no platform: Init didn't run, or failed");
    return *thePlatform;
}

PlatformType TypeOfRunning(engine::Platform running) {
    switch (running) {
        case engine::Platform::WindowsEditor: return PlatformType::WindowsEditor;
        case engine::Platform::MacEditor: return PlatformType::OSXEditor;
        case engine::Platform::Android: return PlatformType::Android;
        case engine::Platform::IPhone: return PlatformType::IOS;
        default: return PlatformType::Non;
    }
}

std::unique_ptr<IPlatform> MakePlatform(PlatformType type) {
    switch (type) {
        case PlatformType::Non: return nullptr;
        case PlatformType::Android: return std::make_unique<AndroidPlatform>();
        case PlatformType::IOS: return std::make_unique<IOSPlatform>();
        default: return std::make_unique<EditorPlatform>();
    }
}

}  // namespace

void PlatformManager::Init() {
    if (!thePlatform) {
        thePlatform = MakePlatform(platformType());
        if (!thePlatform) return engine::Log::Error("PlatformManager - Platform Init Failed!");
        thePlatform->Init();
    }
    OnAfterInit();
    DebugPackageInfo();
}

void PlatformManager::OnAfterInit() {
    if (platformType() == PlatformType::Android) engine::screen.sleepTimeout = engine::Screen::neverSleep;
}

void PlatformManager::DebugPackageInfo() {
    OutputLogger::Log("Plantform Information:");
    OutputLogger::Log(RequirePlatform().ToString());
    OutputLogger::Log(
        Format("[ReleasePackage]:{0}\n[IsReleaseTest]:{1}\n[IsShowLoginView]:{2}\n[BundleMode]:{3}\n[Facebook]:{4}",
               IsReleasePackage(), IsReleaseTest(), IsShowLoginView(), IsBundleMode(), IsFaceBook()));
}

void PlatformManager::Reset() {
    thePlatform.reset();
    _platformType = PlatformType::Non;
    _systemLanguage.clear();
}

PlatformType PlatformManager::platformType() {
    if (_platformType == PlatformType::Non) _platformType = TypeOfRunning(engine::Application::platform);
    return _platformType;
}

IPlatform* PlatformManager::platform() {
    return thePlatform.get();
}

std::string PlatformManager::persistentDataPath() {
    return thePlatform ? thePlatform->persistentDataPath() : "";
}

std::string PlatformManager::name() {
    return RequirePlatform().name();
}

std::string PlatformManager::streamingAssetsPath() {
    return RequirePlatform().streamingAssetsPath();
}

std::string PlatformManager::streamingAssetsWWWPath() {
    return RequirePlatform().streamingAssetsWWWPath();
}

std::string PlatformManager::systemLanguage() {
    if (_systemLanguage.empty() && askSdkForLanguage) _systemLanguage = askSdkForLanguage();
    return _systemLanguage;
}

bool PlatformManager::IsDirectoryWritable(const std::filesystem::path& path) {
    std::error_code unreadable;
    if (!std::filesystem::is_directory(path, unreadable)) return false;
    try {
        const auto probe = path / Format("{0:x8}.probe", std::random_device()());
        engine::WriteFile(probe, "");
        std::filesystem::remove(probe);
        return true;
    } catch (const std::runtime_error&) {
        OutputLogger::Log("Not Writable path:" + path.string());
        return false;
    }
}

}  // namespace game
