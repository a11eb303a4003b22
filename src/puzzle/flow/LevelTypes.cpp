/*
 * Hands engine::Types the types of the mini battle, the erase level and the bot, as template
 * arguments of two Add calls. Nested types such as ZBotAI::AIMove are listed by their own names
 * beside their owners.
 */
#include "puzzle/flow/LevelTypes.h"

#include "engine/core/types/TypeOf.h"
#include "puzzle/flow/bot/ZAiDecision.h"
#include "puzzle/flow/level/PuzzleMiniBattleInitData.h"
#include "puzzle/flow/level/ZEraseLogic.h"
#include "puzzle/flow/level/ZEraseManager.h"
#include "puzzle/flow/story/SmallPuzzleStoryView.h"
#include "puzzle/view/board/ZEraseMapBoard.h"

namespace game {

void AddPuzzleLevelTypes() {
    engine::Types::Add<PuzzleMiniBattleType, PuzzleMiniBattleInitData, PuzzleMiniBattleEndData, ZEraseManager,
                       ZEraseLogic, ZEraseMapController, ZEraseMapController::State>();
    engine::Types::Add<ZBotAI, ZBotAI::AIMove, ZBotAI::AIMoveType, ZAiDecisionFlow, ZAiDecision,
                       ZAiDecision::AiDecisionType, ZAiTarget, ZAiObstacle, ZAiLinkSpecial, ZAiNearColorErase>();
}

}  // namespace game
