#include "platform/video/VideoTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "platform/video/CGBIUtils.h"
#include "platform/video/CNewPlayCG_Util.h"
#include "platform/video/GameCG.h"
#include "platform/video/JovVideoPlayerDemo.h"

namespace game {

void AddVideoTypes() {
    using namespace Plugins::JovVideoPlayer;
    engine::Types::Add<GameCG, CGBIUtils, CNewPlayCG_Util, JovVideoPlayer, JovVideoPlayerAPI, JovVideoPlayerDemo>();
}

}  // namespace game
