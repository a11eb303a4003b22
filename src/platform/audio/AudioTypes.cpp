/*
 * Hands the audio classes, their enums and the shared sound names to the engine's type registry in
 * one call; a new type must join this list.
 */
#include "platform/audio/AudioTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "platform/audio/AudioFacade.h"
#include "platform/audio/AudioSourcePlayerScript.h"
#include "platform/audio/CommonAudioConst.h"
#include "platform/audio/SoundManager.h"

namespace game {

void AddAudioTypes() {
    engine::Types::Add<AudioFacade, AudioSourceData, GameAudioType, LongAudioStatus, CommonAudioConst, SoundManager,
                       AudioSourcePlayerScript>();
}

}  // namespace game
