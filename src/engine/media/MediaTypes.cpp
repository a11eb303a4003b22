#include "engine/media/MediaTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/media/AudioSource.h"
#include "engine/media/VideoPlayer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void AddMediaTypes() {
    Types::Add<AudioSource, Rolloff, AudioListener, VideoPlayer>();
}

}  // namespace engine
