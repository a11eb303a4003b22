#include "puzzle/core/PuzzleCoreTypes.h"

#include "engine/assets/Bundle.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/Pointer.h"
#include "engine/core/types/TypeOf.h"
#include "foundation/components/BehaviourExt.h"
#include "puzzle/core/board/Ranking.h"
#include "puzzle/core/board/ZEraseMap.h"
#include "puzzle/core/board/ZPatternUtil.h"
#include "puzzle/core/board/ZSegmentConfig.h"
#include "puzzle/core/elements/SpecialElements.h"
#include "puzzle/core/elements/ZTargetHelper.h"
#include "puzzle/core/framework/GameUtils.h"
#include "puzzle/core/framework/PuzzleMiniConfig.h"
#include "puzzle/core/framework/ZGameTableTools.h"
#include "puzzle/core/framework/ZGameUtils.h"
#include "puzzle/core/framework/ZLocalizationManager.h"
#include "puzzle/core/framework/ZLogicBase.h"
#include "puzzle/core/framework/ZPath.h"
#include "puzzle/core/framework/ZTimeUtils.h"
#include "puzzle/core/framework/ZTimerManager.h"
#include "puzzle/core/level/ZEraseRandom.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"
#include "puzzle/core/tables/ZTableManager.h"

namespace game {

void AddPuzzleCoreTypes() {
    using engine::Types;
    Types::Add<ZElementName, ZElementGroup, ZElementLayer, ZLvTarget, ZCellShape, PatternName, ZEraseMsgHandleType,
               ZEraseActionType, ZDirection, ZEraseDefine, ZTargetHelper>();

    Types::Add<ZTableManager, ZTableM3Element, ZTableM3Swap, ZTableM3Msg, ZTableM3Goal, ZTableBooster, ZTableAudio,
               ZTableGameConfig, ZTable_WindAnim, ZTableM3Praise>();
    Types::Add<M3ElementRow, M3SwapRow, M3MsgRow, M3GoalRow, BoosterRow, AudioRow, GameConfigRow, WindAnimRow,
               M3PraiseRow>();

    Types::Add<ElementEquality, ZEraseElement, ZEraseElement::CommonIntKey, ZEraseElementFactory, ZDropInfo,
               ZEraseDropType, ZDataParseUtil, ZEraseEnergyBombElement, ZEraseSafeBoxElement, ZEraseCollection1Element,
               ZEraseDishElement, ZEraseTowelElement, ZEraseCurtainElement, ZEraseFlapElement, ZEraseRopeElement,
               ZEraseRopeElement::EraseRope, ZEraseMouseHoleElement, ZEraseMouseHoleElement::HoleState,
               ZEraseLoggersElement, ZEraseUniversalGenElement>();

    Types::Add<ZMapUtil<int>, ZCoordinate, ZEraseCell, ZEraseMapBase, ZEraseMap, ZCellDropState, ZEraseTopType,
               HintMove, ZPatternUtil, ZErasePattern, PatternSet, match3::tools::MathUtil, ZSegmentConfig, ZM3Config,
               ZEraseConfig>();

    Types::Add<ZEraseMapData, ZEraseMapExtraData, ZMapMode, ZMapLevelType, ZGameMode, CreatorType, ZEraseGoal,
               ZLevelTargetData, ItemSpadeTarget, ZEraseRuntimeData, CreatorItem, CreatorNormal, CreatorCollection,
               ZEraseElementCreator, ZEraseRandom, ZConsistentRandom>();

    Types::Add<ZEraseMapData::LevelProperty, ZEraseMapData::propItem, ZEraseMapData::LayerData,
               ZEraseMapData::PrePlaceList, ZEraseMapData::KeyValue, ZEraseMapData::CreatorData, ZEraseMapData::GenPos,
               ZEraseMapData::Target, ZEraseMapData::CollectionTarget, ZEraseMapData::CoordinatePair,
               ZEraseMapData::ItemBoosterConfig, ZEraseMapData::MapElement, ZEraseMapData::ExtraConfig,
               ZEraseMapData::RopeData, ZEraseElementCreator::Drop, ZEraseMap::Feeder, ZDropInfo::Move,
               ZEraseRopeElement::RopeCellInfo>();

    Types::Add<ZTimeUtils, QelSDK::ZTimerManager, QelSDK::LoopedCallback, BehaviourExt, ZLogicBase, ZGame::GameUtils,
               QelSDK::ZGameUtils, ZGameTableTools, ZPath, PuzzleMiniConfig, ZLocalizationManager, ZGameConfig>();
}

}  // namespace game
