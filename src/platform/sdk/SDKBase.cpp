/*
 * Carries SDK calls over to the running Android activity, turning a failure into a log entry and,
 * where text is expected, an empty result.
 */
#include "platform/sdk/SDKBase.h"

#include "platform/android/AndroidCall.h"

namespace game {
namespace {

void LogFailure(const std::exception& failure) {
    engine::Log::Error(failure.what());
}

}  // namespace

SDKForAndroid::SDKForAndroid() {
    engine::Log::Error("!!! SDKForAndroid");
}

void SDKForAndroid::SDKInit() {
    engine::Log::Error("!!! SDKInit");
    // Call is private to the base, so this uses the hook directly.
    AndroidCall("SDKInit", {});
}

void SDKForAndroid::AndroidCall(Text method, std::span<const Value> arguments) {
    const auto call = [&] {
        // Fetched inside the guarded lambda, so a failure here is logged too.
        const android::Handle activity = engine::Android::Activity();
        engine::Log::Error(activity ? "!!!  m_androidObj != null" : "!!!  m_androidObj == null");
        android::Target(activity).Open()->Invoke(method, arguments);
    };
    android::OrDefault(call, LogFailure);
}

std::string SDKForAndroid::AndroidCallRetStr(Text method) {
    return android::OrDefault([&] { return android::Call<std::string>(android::activity, method); }, LogFailure);
}

}  // namespace game
