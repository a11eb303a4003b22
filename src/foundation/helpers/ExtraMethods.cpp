/*
 * Resets transforms and converts between dates and whole seconds since the epoch.
 */
#include "foundation/helpers/ExtraMethods.h"

#include "engine/scene/Transform.h"
#include "foundation/geometry/RoundChecked.h"

namespace game {

void ExtraMethods::Reset(Transform& trans) {
    trans.SetLocalPosition(Vector3::Zero());
    trans.SetLocalRotation(Quaternion::Identity());
    trans.SetLocalScale(Vector3::One());
}

int ExtraMethods::ToUnixTime(DateTime date) {
    constexpr double ticksPerSecond = 1e7;
    // ToDateTime(0) supplies the epoch, so both directions agree on it. 16000000 ticks after it
    // are 1.6 seconds, hence 2.
    return RoundChecked(static_cast<double>(date.Ticks() - ToDateTime(0).Ticks()) / ticksPerSecond);
}

DateTime ExtraMethods::ToDateTime(int seconds) {
    return DateTime::FromEpochSeconds(seconds);
}

}  // namespace game
