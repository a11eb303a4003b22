#include "puzzle/PuzzleTypes.h"

#include "engine/core/TypeOf.h"
#include "puzzle/audio/ZAudioLogic.h"
#include "puzzle/audio/ZAudioManager.h"

namespace game {

void AddPuzzleTypes() {
    engine::Types::Add<ZAudioManager, ZAudioLogic>();
}

}  // namespace game
