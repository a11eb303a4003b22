#pragma once

#include "engine/core/Describe.h"

#include <string>

namespace game {

// Where files lie in the packaged ("SA") and in the writable ("PD") folder. Main thread only.
class PathManager {
public:
    static constexpr std::string_view PACKAGE_FILE_SIGN = "RirarirUdaz";
    static constexpr std::string_view PathBundle_A = "BundleResources/Bundle_A";
    static constexpr std::string_view PathBundle_C = "BundleResources/Bundle_C";

    static std::string streamingAssetsPath();
    static std::string StreamingAssetsVersionPath() { return streamingAssetsPath() + "/version.json"; }
    static std::string GetSAABPath() { return streamingAssetsPath() + "/max"; }
    static std::string GetSADepInfoPath() { return streamingAssetsPath() + "/dps.txt"; }
    static std::string GetSAManifestPath() { return streamingAssetsPath() + "/max/max"; }
    static std::string SALocaleLanguage() { return streamingAssetsPath() + "/Config/Common/Locale_{0}.bytes"; }
    static std::string SADllBytesPath() { return streamingAssetsPath() + "/HotFixProject.bytes"; }
    static std::string SADllPDBPath() { return streamingAssetsPath() + "/HotFixProject.pdb"; }
    static std::string SAMetaPath() { return streamingAssetsPath() + "/Config/Common/Meta.bytes"; }
    static std::string SAVersionPath() { return streamingAssetsPath() + "/version.path"; }

    // The engine's writable folder until a script sets another, which changes no other entry.
    static std::string persistentDataPath();
    static void set_persistentDataPath(std::string path);

    // The engine's writable folder, made when it is missing.
    static std::string GetRootDataPath();

    // The three getters are empty before OnUpdate. Despite their names they then lie in the packaged folder.
    static void OnUpdate();
    static std::string downLoadABPath() { return streamingAssetsPath(); }
    static std::string GetPDABPath();
    static std::string GetPDDepInfoPath();
    static std::string GetPDManifestPath();

    // Each is empty before its Update.
    static void UpdatePersistentDataUnpackLuaPath(const std::string& appVersion);
    static void UpdatePersistentDataNeedPackLuaPath(const std::string& appVersion);
    static std::string GetPersistentDataUnpackLuaPath();
    static std::string GetPersistentDataNeedPackLuaPath();

    BOOST_DESCRIBE_CLASS(PathManager, (),
                         (PACKAGE_FILE_SIGN, PathBundle_A, PathBundle_C, streamingAssetsPath,
                          StreamingAssetsVersionPath, GetSAABPath, GetSADepInfoPath, GetSAManifestPath,
                          SALocaleLanguage, SADllBytesPath, SADllPDBPath, SAMetaPath, SAVersionPath, persistentDataPath,
                          set_persistentDataPath, GetRootDataPath, OnUpdate, downLoadABPath, GetPDABPath,
                          GetPDDepInfoPath, GetPDManifestPath, UpdatePersistentDataUnpackLuaPath,
                          UpdatePersistentDataNeedPackLuaPath, GetPersistentDataUnpackLuaPath,
                          GetPersistentDataNeedPackLuaPath),
                         (), ())
};

class ResourceUtils {
public:
    // "ui/icon.png" in version 12 is prefix + "Assets/Android/ui/icon.12.png".
    static std::string GetAssetURL(std::string_view cdnPrefix, std::string_view relativeURL, std::string_view version);

    BOOST_DESCRIBE_CLASS(ResourceUtils, (), (GetAssetURL), (), ())
};

}  // namespace game
