/*
 * Registers the time line's playable, asset, track and director types with Types, together in one
 * call.
 */
#include "engine/timeline/TimelineTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "engine/timeline/AnimationClipAsset.h"
#include "engine/timeline/Director.h"

namespace engine {

void AddTimelineTypes() {
    Types::Add<Playable, ClipAsset, AnimationClipAsset, TimelineClip, Track, TimelineAsset, Director>();
}

}  // namespace engine
