#pragma once

#include "engine/core/Describe.h"

#include <filesystem>
#include <string>

namespace game {

class IPlatform;

enum class PlatformType { Non, WindowsEditor, OSXEditor, Android, IOS };
BOOST_DESCRIBE_ENUM(PlatformType, Non, WindowsEditor, OSXEditor, Android, IOS)

// Which platform this is, where its folders are, and how the application was built. Main thread only; once Init has
// run, any thread may read flags and paths.
class PlatformManager {
public:
    // The build flags, as the device release has them.
    static constexpr bool IsExtrant() { return true; }
    static constexpr bool IsDevelopTest() { return true; }
    static constexpr bool IsLoadPackageHotFix() { return true; }
    static constexpr bool IsReleasePackage() { return true; }
    static constexpr bool IsReleaseTest() { return false; }
    static constexpr bool IsReleaseTest2() { return false; }
    static constexpr bool IsReleaseIp() { return false; }
    static constexpr bool IsFaceBook() { return false; }
    static constexpr bool DevTest() { return false; }  // skips the calls to the Android side
    static constexpr bool IsShowLoginView() { return true; }
    static constexpr bool IsHotFix() { return true; }
    static constexpr bool IsOverAll() { return false; }
    static constexpr bool IsBundleMode() { return true; }
    static constexpr bool IsCloseAudio() { return false; }

    // Fixes the folders, the first time, and logs the package. On an unknown platform it only logs an error.
    static void Init();
    static void OnAfterInit();
    static void DebugPackageInfo();

    // As before the first use. The end of a run does it.
    static void Reset();

    static PlatformType platformType();
    static void EnterAndroidMode() { _platformType = PlatformType::Android; }

    // All false until platformType was asked for, which Init does.
    static bool IsEditor() { return _platformType == PlatformType::WindowsEditor || IsOSXEditor(); }
    static bool IsOSXEditor() { return _platformType == PlatformType::OSXEditor; }
    static bool IsBundleModeEditor() { return IsEditor(); }
    static bool IsAndroid() { return _platformType == PlatformType::Android; }
    static bool IsIOS() { return _platformType == PlatformType::IOS; }

    // Before Init the first is null, the second empty, and the others throw std::logic_error.
    static IPlatform* platform();
    static std::string persistentDataPath();
    static std::string name();
    static std::string streamingAssetsPath();
    static std::string streamingAssetsWWWPath();

    // The SDK's answer, asked for again as long as it is empty. Empty without an SDKManager.
    static std::string systemLanguage();
    static inline std::string (*askSdkForLanguage)() = nullptr;  // a hook, which SDKManager fills

    // Tries it with a file.
    static bool IsDirectoryWritable(const std::filesystem::path& path);

private:
    static inline PlatformType _platformType = PlatformType::Non;
    static inline std::string _systemLanguage;

    BOOST_DESCRIBE_CLASS(PlatformManager, (),
                         (IsExtrant, IsDevelopTest, IsLoadPackageHotFix, IsReleasePackage, IsReleaseTest,
                          IsReleaseTest2, IsReleaseIp, IsFaceBook, DevTest, IsShowLoginView, IsHotFix, IsOverAll,
                          IsBundleMode, IsCloseAudio, DebugPackageInfo, platformType, IsEditor, IsOSXEditor,
                          IsBundleModeEditor, IsAndroid, IsIOS, persistentDataPath, name, streamingAssetsPath,
                          streamingAssetsWWWPath, systemLanguage, IsDirectoryWritable),
                         (), ())
};

}  // namespace game
