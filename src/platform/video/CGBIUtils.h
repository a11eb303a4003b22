#pragma once

#include "foundation/Engine.h"

namespace game {

// The analytics events of the opening video. Play times are seconds. Main thread only.
class CGBIUtils {
public:
    // Events carry the device's facts as of the last start that was sent before them: in a run's first they are empty.
    static void SendPlayStart();
    static void SendDirChange(float playTime);
    static void SendCGSkip(float playTime);
    static void SendPlayEnd();
    static void SetCGABTestEvent(const Value& value);

    static Ref<engine::Map> GetCGBIBaseInfo();
    static int DeviceOrientation();  // 0 portrait, 1 any other
    static bool CanPlayCG() { return true; }
    static void CopyDictionary(const engine::Map& source, engine::Map& target);

    BOOST_DESCRIBE_CLASS(CGBIUtils, (),
                         (SendPlayStart, SendDirChange, SendCGSkip, SendPlayEnd, SetCGABTestEvent, GetCGBIBaseInfo,
                          DeviceOrientation, CanPlayCG),
                         (), ())
};

}  // namespace game
