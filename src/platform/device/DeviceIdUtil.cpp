/*
 * Settles one device identity at start and replaces it on request. The preferences are asked
 * first, then the Android side, and a new id is made only when both are empty.
 */
#include "platform/device/DeviceIdUtil.h"

#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/device/Device.h"
#include "engine/device/Prefs.h"
#include "foundation/text/DateTime.h"
#include "foundation/text/NumberText.h"
#include "platform/IPlatformFacade.h"
#include "platform/android/AndroidUtil.h"

namespace game {
namespace {

using engine::Prefs;

constexpr std::string_view identityKey = "deviceUniqueId";
constexpr std::string_view advertisingIdKey = "GooglePlayAdIdKey";

std::string SettleIdentity() {
    std::string id = Prefs::GetText(identityKey);
    if (!id.empty()) return id;

    id = AndroidUtil::readUUID();
    if (id.empty()) {
        id = DeviceIdUtil::newId();
        // Only a new id is written to Android; one read from there is in place already.
        AndroidUtil::SaveUUID(id);
    }
    // This also restores an id that came from Android, so the next start needn't ask there.
    Prefs::SetText(identityKey, id);
    return id;
}

}  // namespace

void DeviceIdUtil::InitDeviceInfo() {
    ClientConfig::uniqueDeviceId = SettleIdentity();
    // This is the platform's bare identifier, whichever identity was settled above.
    ClientConfig::biUniqueDeviceId = engine::device.identifier;

    const std::string adId = Prefs::GetText(advertisingIdKey);
    if (!adId.empty()) PlatformFacade::instance().active().OnCommitAdId(adId);
}

std::string DeviceIdUtil::newId() {
    return engine::device.identifier + FormatNumber(DateTime::UtcNow().EpochMilliseconds());
}

void DeviceIdUtil::updateId(const std::string& id) {
    AndroidUtil::SaveUUID(id);
    Prefs::SetText(identityKey, id);
    ClientConfig::uniqueDeviceId = id;
    DataCountUtils::SetDeviceId();
    Prefs::Save();  // last: when it throws, all still agree on the identity
}

}  // namespace game
