/*
 * Hands engine::Types the types of the match's entry, the user interface, the dialogs, the prompts
 * and the story. Each Add call holds one group, and nested types stand beside the class that owns
 * them. The function takes no data and returns nothing; its whole content is the lists of template
 * arguments.
 */
#include "puzzle/flow/ScreenTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/render/Camera.h"
#include "puzzle/flow/level/MatchManager.h"
#include "puzzle/flow/level/ZEraseGameLogic.h"
#include "puzzle/flow/level/ZEraseLogic.h"
#include "puzzle/flow/screens/MiniPuzzleBoardEffect.h"
#include "puzzle/flow/screens/ZCommonPromptLayer.h"
#include "puzzle/flow/screens/ZIntroMask.h"
#include "puzzle/flow/screens/ZLocalizeLabel.h"
#include "puzzle/flow/screens/ZUIManager.h"
#include "puzzle/flow/screens/dialogs/ZEraseGameDialog.h"
#include "puzzle/flow/screens/dialogs/ZM3ContinueBaseDialog.h"
#include "puzzle/flow/screens/dialogs/ZM3GameSuccessDialog.h"
#include "puzzle/flow/screens/dialogs/ZM3GameTargetDisplayDialog.h"
#include "puzzle/flow/story/MatchItemBoard.h"
#include "puzzle/flow/story/SmallPuzzleStoryControl.h"
#include "puzzle/flow/story/SmallPuzzleStoryView.h"

namespace game {

void AddPuzzleScreenTypes() {
    using engine::Types;
    Types::Add<MatchManager, EraseEvent, ZEraseGameLogic>();
    Types::Add<ZUIManager, UIResolution, UIResolutionType, DialogParentType, ZGameDialogBase, ZBackButton, ZUICamera>();
    Types::Add<ZEraseGameDialog, M3Target, ZM3BoosterBtn, ZM3BoosterGuidPage>();
    // Target here is the nested type of ZM3GameTargetDisplayDialog, distinct from the M3Target
    // listed with the game dialog above.
    Types::Add<ZM3GameTargetDisplayDialog, ZM3GameTargetDisplayDialog::Target, ZM3GameSuccessDialog,
               ZM3ContinueBaseDialog, ZGameGoldLevelAddTimeDialog>();
    // The nested prompt types need the full definition of ZCommonPromptLayer, which must therefore
    // be included and not just declared.
    Types::Add<ZLocalizeLabel, ZIntroMask, ZCommonPromptLayer, ZCommonPromptLayer::PromptUnit,
               ZCommonPromptLayer::ScreenFadeType, ZCommonPromptLayer::ScreenFadeConfig, ZFlyResIcon>();
    Types::Add<MiniPuzzleBoardEffectSkin, MiniPuzzleBoardEffectSequence, MiniPuzzleBoardEffect,
               MiniPuzzleBoardEffectType, MiniPuzzleBoardEffectQueueType>();
    Types::Add<SmallPuzzleStoryControl, SmallPuzzleEvent, SmallPuzzleStoryView, SmallPuzzleStoryData, TimelineRevMsg,
               EffectInfo, EffectType>();
    Types::Add<SysModelHotProxy, SupportHotProxy, MatchItemHotProxy, CommonAttackItemHotProxy>();
}

}  // namespace game
