#pragma once

#include "foundation/text/DateTime.h"

namespace game {

// The puzzle's clock.
class ZTimeUtils {
public:
    // Whole seconds of the device's local time since 1970.
    static int GetLocalNowTime() { return static_cast<int>(DateTime::Now().EpochSeconds()); }
};

}  // namespace game
