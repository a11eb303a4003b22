#include "puzzle/PuzzleTypes.h"

#include "engine/core/types/TypeOf.h"
#include "puzzle/audio/ZAudioLogic.h"
#include "puzzle/audio/ZAudioManager.h"
#include "puzzle/core/PuzzleCoreTypes.h"
#include "puzzle/events/EventTypes.h"
#include "puzzle/flow/LevelTypes.h"
#include "puzzle/flow/RuleTypes.h"
#include "puzzle/flow/ScreenTypes.h"
#include "puzzle/view/ViewTypes.h"

namespace game {

void AddPuzzleTypes() {
    AddPuzzleCoreTypes();
    AddEventCatalogue();
    AddPuzzleRuleTypes();
    AddPuzzleLevelTypes();
    AddPuzzleViewTypes();
    AddPuzzleScreenTypes();
    engine::Types::Add<ZAudioManager, AudioType, WhereAudioPlay, ZAudioLogic, GameEvents::ButtonSound>();
}

}  // namespace game
