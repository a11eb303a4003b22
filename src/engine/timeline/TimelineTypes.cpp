#include "engine/timeline/TimelineTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "engine/timeline/Director.h"

namespace engine {

void AddTimelineTypes() {
    Types::Add<Mark, TimelineAsset, Director>();
}

}  // namespace engine
