#include "puzzle/view/ViewTypes.h"

#include "engine/core/types/TypeOf.h"
#include "puzzle/core/framework/PluzleConfLoadFacade.h"
#include "puzzle/view/anim/ZPredefinedAnim.h"
#include "puzzle/view/board/Checkerboard.h"
#include "puzzle/view/board/ZEraseMapBoard.h"
#include "puzzle/view/effects/EffectParts.h"
#include "puzzle/view/effects/FlyElements.h"
#include "puzzle/view/effects/LoadUtil.h"
#include "puzzle/view/effects/ZEraseTweenExtension.h"
#include "puzzle/view/elements/SimpleViews.h"
#include "puzzle/view/elements/ZEraseCollection1View.h"
#include "puzzle/view/elements/ZEraseCurtainElementView.h"
#include "puzzle/view/elements/ZEraseLoggersElementView.h"
#include "puzzle/view/elements/ZEraseRainbowCakeView.h"
#include "puzzle/view/elements/ZEraseRopeView.h"
#include "puzzle/view/elements/ZEraseSpecialElementView.h"
#include "puzzle/view/elements/ZEraseUniversalGenElementView.h"
#include "puzzle/view/pools/PluzzleAssetManager.h"
#include "puzzle/view/pools/PuzzleParticePool.h"
#include "puzzle/view/pools/ZEraseElementPool.h"

namespace game {

void AddPuzzleViewTypes() {
    using engine::Types;
    Types::Add<ZEraseMapBoard, ZEraseMapGrid, ZEraseDropDriver, ZEraseInputBoard, ZGestureRecognizer2d,
               ZGestureRecognizer2d::GestureType, Checkerboard, ZEraseGroundView, ZEraseGroundMesh,
               ZEraseSpliceElementLayer, IUVAdapter, ZUVGroundAdapter, ZUVElementAdapter, ZEraseWormHoleView,
               ZEraseCollectorPointView, ZEraseSpecialCreatorView>();
    Types::Add<ZEraseBaseView, ZEraseElementView, ZEraseElementRigidBody, ZErasePlainElementView,
               ZEraseCurrencyElementView, ZEraseHasGroundElementView, ZEraseFlapView, ZEraseGardenElementView,
               ZEraseColorBoxView, ZEraseMedicalKitView, ZEraseMouseHoleView, ZEraseBubbleMachineView, ZEraseDishView,
               ZEraseNumView, ZEraseEnergyBombView, ZEraseSpecialElementView, ZEraseUniversalGenElementView,
               ZEraseRopeView, ZEraseLoggersElementView, ZEraseCurtainElementView, ZEraseCurtainRopeAnim,
               ZEraseCollection1View, ZEraseCollection1View::AnimProbs, Collection1AnimType, GirlAnim, GirlIdleState,
               ZEraseRainbowCakeView>();
    Types::Add<ZEraseFlyElement, ZEraseFlyElementKit, ZEraseFlyCollection1Element, RainBowColor, ZEraseTweenExtension,
               ZEraseCellFlash, ZErasePlaneElement, EffectSuperBoom, ZRawImageConverter, match3::tools::LoadUtil,
               FrameAnim::WindAnimPlayer, FrameAnim::WindAnimPlayer::EnwindAnimType, FrameAnim::FrameAnimation,
               FrameAnim::MultiFrameAnimation, FrameAnim::SingleFrameAnimation>();
    Types::Add<ZEraseElementPool, PuzzleParticePool, ParticlePoolItem, PuzzlePoolAutoRecyle, PluzzleAssetManager,
               Hot_Project::PluzzlePool, ObjectDictionary, IconType, AssetType, PluzleConfLoadFacade>();
}

}  // namespace game
