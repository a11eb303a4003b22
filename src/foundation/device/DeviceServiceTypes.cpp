#include "foundation/device/DeviceServiceTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "foundation/device/BiUtil.h"
#include "foundation/device/CountryManager.h"
#include "foundation/device/DataCountUtils.h"
#include "foundation/device/DeviceIdUtil.h"
#include "foundation/device/DeviceLevelManager.h"
#include "foundation/device/GameMain.h"
#include "foundation/device/PrivacyAgreementUtils.h"
#include "foundation/device/debug/DebugDrawUtil.h"
#include "foundation/device/debug/DebugHelper.h"
#include "foundation/device/debug/Overlays.h"
#include "foundation/device/debug/ScriptRuntimePerf.h"

namespace game {

void AddDeviceServiceTypes() {
    engine::Types::Add<DeviceLevelManager, DeviceIdUtil, CountryManager, PrivacyAgreementUtils,
                       PrivacyAgreementUtils::ESRBString, GameMain>();
    engine::Types::Add<DataCountUtils, DataCountUtils::DataCountContext, BiUtil, AdvertisementUtils>();
    engine::Types::Add<DebugHelper, DebugDrawUtil, ShowFPS, Whosyourdaddy, ScriptRuntimePerf, PerfItem, ProfilerUtil>();
}

}  // namespace game
