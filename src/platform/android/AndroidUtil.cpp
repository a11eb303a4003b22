/*
 * Carries questions and commands from the game to static methods of a utility class on Android,
 * and a few to the running activity. Many members only name the Android method and its result
 * type; the header's templates then check Skipped(), make the call and turn a failure into a
 * default value. The overloads that take a list of Values do the same for scripts, whose arguments
 * are known only at run time. Nothing is cached here.
 */
#include "platform/android/AndroidUtil.h"

#include "config/PlatformManager.h"
#include "engine/text/Text.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Format.h"

namespace game {

using android::Handle;

std::string AndroidUtil::GetPersistentDataPath() {
    return CallAndroidUtilStatic<std::string>("GetPersistentDataPath");
}

std::string AndroidUtil::GetLastSessionId(bool resetToNull) {
    return CallAndroidUtilStatic<std::string>("GetLastSessionId", resetToNull);
}

void AndroidUtil::RestartApp(std::string_view sessionId) {
    CallAndroidUtilStatic("RestartApp", sessionId);
}

void AndroidUtil::ForceQuitApp() {
    CallAndroidUtilStatic("ForceQuitApp");
}

void AndroidUtil::RegisterPushNotify(std::string_view account) {
    CallAndroidUtilStatic("RegisterPushNotify", account);
}

std::string AndroidUtil::GetAppVersion() {
    return CallAndroidUtilStatic<std::string>("GetAppVersion");
}

int AndroidUtil::GetAndroidSDKVersion() {
    return CallAndroidUtilStatic<int>("GetAndroidSDKVersion");
}

std::string AndroidUtil::readUUID() {
    return CallAndroidUtilStatic<std::string>("readUUID");
}

// The quoted name is looked up on the Android side as spelled, so its lower-case start must stay
// although the C++ name differs.
void AndroidUtil::SaveUUID(std::string_view uuid) {
    CallAndroidUtilStatic("saveUUID", uuid);
}

std::string AndroidUtil::UuidBI() {
    return CallAndroidUtilStatic<std::string>("uuidBI");
}

std::string AndroidUtil::SystemBiInfo() {
    return CallAndroidUtilStatic<std::string>("systemBiInfo");
}

int AndroidUtil::GetScreenWidth() {
    return CallAndroidUtilStatic<int>("GetScreenWidth");
}

int AndroidUtil::GetScreenHeight() {
    return CallAndroidUtilStatic<int>("GetScreenHeight");
}

// An empty optional means skipped or failed, which keeps it apart from a file that was read and
// has no bytes.
std::optional<Bytes> AndroidUtil::ReadStreamingAsset(std::string_view path, bool isStreamingAsset) {
    return CallAndroidUtilStatic<std::optional<Bytes>>("ReadStreamingAsset", path, isStreamingAsset);
}

bool AndroidUtil::HasPermission(std::string_view permission) {
    return CallAndroidUtilStatic<bool>("hasPermission", permission);
}

void AndroidUtil::TryRequestPermission(std::string_view permission, int requestCode) {
    CallAndroidUtilStatic("tryRequestPermission", permission, requestCode);
}

void AndroidUtil::TryRequestPermission(std::string_view permission, int requestCode, std::string_view title,
                                       std::string_view content, std::string_view postiveButton) {
    CallAndroidUtilStatic("tryRequestPermission", permission, requestCode, title, content, postiveButton);
}

// Upper-casing comes after the default is applied: "de" gives "DE", and a skipped or failed call
// stays empty.
std::string AndroidUtil::GetSimISOCountry() {
    return engine::ToUpper(CallAndroidUtilStatic<std::string>("GetSimISOCountryCode"));
}

std::optional<std::vector<std::string>> AndroidUtil::ListPackageFiles(std::string_view path) {
    if (Skipped()) return std::nullopt;
    // Reading the field and listing are both inside the guard, so a failure of either gives
    // nothing. The static-call helpers wouldn't do, as list is called on the object held in the
    // field.
    return android::OrDefault([path] {
        const Handle assets = android::Get(utilClass, "assetManager");
        return android::Call<std::optional<std::vector<std::string>>>(assets, "list", path);
    });
}

void AndroidUtil::PlayServiceCheck(bool showErrorUI) {
    CallStatic(googleServiceClass, "PlayServiceCheck", showErrorUI);
}

bool AndroidUtil::PlayServiceCheck2() {
    return CallStatic<bool>(googleServiceClass, "PlayServiceCheck2");
}

std::string AndroidUtil::GetPackageName() {
    return Skipped() ? std::string() : android::Call<std::string>(android::activity, "getPackageName");
}

void AndroidUtil::SetSharedPreference(std::string_view key, std::string_view value) {
    constexpr int privateMode = 0;
    const auto preferences = android::Call<Handle>(android::activity, "getPreferences", privateMode);
    const auto editor = android::Call<Handle>(preferences, "edit");
    // putString only stages the value in the editor; commit on the same editor writes it to
    // storage before it returns.
    android::Call(editor, "putString", key, value);
    android::Call(editor, "commit");
}

bool AndroidUtil::SupportGooglePlayGame() {
    const auto packages = android::Call<Handle>(android::activity, "getPackageManager");
    // Android answers null when the package isn't installed or has nothing to launch. TryCall
    // makes a failure of this query count as null too, while a failure to get the package manager
    // still reaches the caller.
    return android::TryCall<Handle>(packages, "getLaunchIntentForPackage", "com.google.android.play.games") != nullptr;
}

Value AndroidUtil::CallAndroidUtilStatic(std::string_view method, const std::vector<Value>& arguments) {
    if (Skipped()) return {};
    return android::OrDefault([&] { return android::Target(utilClass).Open()->Invoke(method, arguments); });
}

Value AndroidUtil::CallStatic(std::string_view className, std::string_view method,
                              const std::vector<Value>& arguments) {
    // Logged before the skip check, so a development-test build still shows which calls would have
    // been made.
    LogCall(className, method);
    if (Skipped()) return {};
    return android::OrDefault([&] { return android::Target(className).Open()->Invoke(method, arguments); });
}

Handle AndroidUtil::GetStatic(std::string_view className, std::string_view field) {
    return android::OrDefault([&] { return android::Get(className, field); });
}

Handle AndroidUtil::GetStatic(Handle openClass, std::string_view field) {
    return android::OrDefault([&] { return android::Get(openClass, field); });
}

bool AndroidUtil::Skipped() {
    return PlatformManager::DevTest();
}

void AndroidUtil::LogCall(std::string_view className, std::string_view method) {
    OutputLogger::Log(Format("call android static:{0} {1}", className, method));
}

}  // namespace game
