/*
 * Hands engine::Types the erase flow, its messages, the board helpers and the animation classes,
 * one Add call for each theme. The lists are template arguments, so they are fixed when the
 * program is compiled and the function needs no data.
 */
#include "puzzle/flow/RuleTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/tween/Sequence.h"
#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/flow/messages/ZMsgUtil.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/flow/rules/ZEraseFlow.h"
#include "puzzle/flow/rules/ZStableUtil.h"
#include "puzzle/flow/rules/ZSwapOverUtil.h"
#include "puzzle/flow/targeting/ZMapPickeUtil.h"
#include "puzzle/flow/timeline/ZTimelineSegmentBase.h"
#include "puzzle/view/anim/ZAnimationEvent.h"
#include "puzzle/view/anim/ZAnimationPlayer.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"
#include "puzzle/view/anim/ZTweenAnim.h"
#include "puzzle/view/board/ZEraseMapBoard.h"
#include "puzzle/view/effects/WindAnimPlayer.h"

namespace game {

void AddPuzzleRuleTypes() {
    using engine::Types;
    Types::Add<ZEraseFlow, EraseEndType, IEraseFlowListener, ZTimelineExecutor, ETimelineSegmentType>();
    // A nested name such as ZEraseMsgResponse::SwapType can be used only where the owner's full
    // definition is visible, so a forward declaration in place of the include would not do.
    Types::Add<ZEraseMsg, ZEraseMsgResponse, ZEraseMsgResponse::SwapType, ZEraseMsgResponse::GenData,
               ZEraseMsgResponse::ModifyData, ZEraseMsgResponse::BlockCellData>();
    Types::Add<ZMsgUtil, ZSwapOverUtil, ZStableUtil, ZPatternHelper, ZPatternHelper::Sweep, ZPatternHelper::Blast,
               ZPatternHelper::Rays, ZMapPickeUtil, ZMapPickeUtil::ColorCells, ZMapPickeUtil::NewIce>();
    Types::Add<IEraseAnim, ZTweenAnim, ZAnimationPlayer, ZAnimationEvent, IGameDisplay, ZPredefinedAnim,
               ZPredefinedAnim::Flight, ZPredefinedAnim::Strike>();
}

}  // namespace game
