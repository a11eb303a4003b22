#pragma once

#include "platform/android/AndroidCall.h"

namespace game {

// Facts and actions of the application's utility class on the Android side. Main thread only.
//
// Unless said otherwise, a failure is logged and gives the default: empty, nothing, false or 0. A development-test
// build skips the calls.
class AndroidUtil {
public:
    static constexpr std::string_view utilClass = "com.vorna.android.AndroidUtil";
    static constexpr std::string_view googleServiceClass = "com.veyra.android.util.GoogleServiceUtils";

    // The package id, after which other bridges name their classes.
    static inline std::string bundleID = "com.veyra.QRV.gp";

    static std::string GetPersistentDataPath();
    static std::string GetLastSessionId(bool resetToNull);
    static void RestartApp(std::string_view sessionId);
    static void ForceQuitApp();
    static void RegisterPushNotify(std::string_view account);

    static std::string GetAppVersion();
    static int GetAndroidSDKVersion();
    static std::string GetAndroidId() { return "123456798"; }
    static std::string readUUID();
    static void SaveUUID(std::string_view uuid);
    static std::string UuidBI();
    static std::string SystemBiInfo();
    static int GetScreenWidth();
    static int GetScreenHeight();
    static std::string GetSimISOCountry();  // in upper case

    static std::optional<Bytes> ReadStreamingAsset(std::string_view path, bool isStreamingAsset);
    static std::optional<std::vector<std::string>> ListPackageFiles(std::string_view path);

    // The answer to a request arrives later, with its code.
    static bool HasPermission(std::string_view permission);
    static void TryRequestPermission(std::string_view permission, int requestCode);
    static void TryRequestPermission(std::string_view permission, int requestCode, std::string_view title,
                                     std::string_view content, std::string_view postiveButton);

    static void PlayServiceCheck(bool showErrorUI);
    static bool PlayServiceCheck2();

    // These ask the running activity, whose failures reach the caller. Only the first is ever skipped.
    static std::string GetPackageName();
    static void SetSharedPreference(std::string_view key, std::string_view value);
    static bool SupportGooglePlayGame();

    // Any static method of the utility class, or of another class.
    template <class Result = void, class... Arguments>
    static Result CallAndroidUtilStatic(std::string_view method, const Arguments&... arguments) {
        return Skipped() ? Result() : android::TryCall<Result>(utilClass, method, arguments...);
    }
    template <class Result = void, class... Arguments>
    static Result CallStatic(std::string_view className, std::string_view method, const Arguments&... arguments) {
        LogCall(className, method);
        return Skipped() ? Result() : android::TryCall<Result>(className, method, arguments...);
    }

    // The same for scripts, with any arguments and whatever the method answers.
    static Value CallAndroidUtilStatic(std::string_view method, const std::vector<Value>& arguments);
    static Value CallStatic(std::string_view className, std::string_view method, const std::vector<Value>& arguments);

    // A static field of a class, given by name or open. Never skipped.
    static android::Handle GetStatic(std::string_view className, std::string_view field);
    static android::Handle GetStatic(android::Handle openClass, std::string_view field);

private:
    static bool Skipped();
    static void LogCall(std::string_view className, std::string_view method);

    using Text = std::string_view;
    BOOST_DESCRIBE_CLASS(AndroidUtil, (),
                         (bundleID, GetPersistentDataPath, GetLastSessionId, RestartApp, ForceQuitApp,
                          RegisterPushNotify, GetAppVersion, GetAndroidSDKVersion, GetAndroidId, readUUID, SaveUUID,
                          UuidBI, SystemBiInfo, GetScreenWidth, GetScreenHeight, GetSimISOCountry, ReadStreamingAsset,
                          ListPackageFiles, HasPermission, (void(Text, int))TryRequestPermission,
                          (void(Text, int, Text, Text, Text))TryRequestPermission, PlayServiceCheck, PlayServiceCheck2,
                          GetPackageName, SetSharedPreference, SupportGooglePlayGame,
                          (Value(Text, const std::vector<Value>&))CallAndroidUtilStatic,
                          (Value(Text, Text, const std::vector<Value>&))CallStatic,
                          (android::Handle(Text, Text))GetStatic, (android::Handle(android::Handle, Text))GetStatic),
                         (), ())
};

// The counterparts for iOS, which have nothing to do on Android.
class iOSUtil {
public:
    static std::string GetAdvertisingIdentifier() { return {}; }
    static std::string GetDeviceVendorIdentifier() { return {}; }
    static void SendLocalNotification(std::string_view /*title*/, std::string_view /*content*/, double /*delaySec*/) {}
    static void CancelLocalNotification() {}

    BOOST_DESCRIBE_CLASS(iOSUtil, (),
                         (GetAdvertisingIdentifier, GetDeviceVendorIdentifier, SendLocalNotification,
                          CancelLocalNotification),
                         (), ())
};

}  // namespace game
