#include "foundation/text/TextTypes.h"

#include "engine/assets/Mesh.h"
#include "engine/core/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "foundation/text/CommonUtil.h"
#include "foundation/text/CommonUtils.h"
#include "foundation/text/TimeUtil.h"
#include "foundation/text/TimeUtils.h"

namespace game {

void AddTextTypes() {
    engine::Types::Add<DateTimeKind, DateTime, Uri, CommonUtil, CommonUtils, TimeUtil::TimeStyle, TimeUtil,
                       TimeUtils>();
}

}  // namespace game
