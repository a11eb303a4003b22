#pragma once

#include "puzzle/core/elements/ZEraseKinds.h"

namespace game {

// How kinds of piece count for level targets. NONE where there is no answer.
class ZTargetHelper {
public:
    static ZLvTarget GetTarget(ZElementName kind);
    static ZElementLayer GetTargetLayer(ZLvTarget target);
    static ZElementName GetTargetName(ZLvTarget target);  // of the six colours only

    static bool IsCounted(ZLvTarget target);  // by any kind
    static bool IsUnlimitedTarget(ZLvTarget target);
    static bool TargetNeedFlyAnim(ZLvTarget target);
    static bool TargetNeedPlayDiffuseFx(ZLvTarget target);

    BOOST_DESCRIBE_CLASS(ZTargetHelper, (),
                         (GetTarget, GetTargetLayer, GetTargetName, IsUnlimitedTarget, TargetNeedFlyAnim,
                          TargetNeedPlayDiffuseFx),
                         (), ())
};

}  // namespace game
