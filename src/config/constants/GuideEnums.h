#pragma once

// The codes in the tables of the tutorial guide.

#include "engine/core/Describe.h"

namespace game {

enum class TutorialType : int32_t {
    Dialog,
    Npc,
    Sequence,
    UIAnimation,
    Introduce,
    TimeLine,
    CityNpcVisible,
    CartoonStory,
};
BOOST_DESCRIBE_ENUM(TutorialType, Dialog, Npc, Sequence, UIAnimation, Introduce, TimeLine, CityNpcVisible, CartoonStory)

// What starts a guide.
enum class TutorialTrigger : int32_t {
    Sequence,
    Building,
    Task,
    OpenView,
    FirstAttackNpc,
    StationHero,
    BuildingLevelUp,
    FirstSoldierTrainning,
    UnlockLand,
    UnRepairedCityHall,
    ChapterTaskComplete,
    Match3Level,
    UnlockFog,
    InCityCollected,
    CheckArmyWorkQueue,
};
BOOST_DESCRIBE_ENUM(TutorialTrigger, Sequence, Building, Task, OpenView, FirstAttackNpc, StationHero, BuildingLevelUp,
                    FirstSoldierTrainning, UnlockLand, UnRepairedCityHall, ChapterTaskComplete, Match3Level, UnlockFog,
                    InCityCollected, CheckArmyWorkQueue)

// What a step points at.
enum class TutorialTargetType : int32_t {
    None,
    Npc,
    PointBuilding,
    Collect,
    UnlockArea = 6,
    Building = 8,
    TilePoint = 11,
    CameraArea,
    WorldPos,
    CameraScale,
    Timeline = 16,
};
BOOST_DESCRIBE_ENUM(TutorialTargetType, None, Npc, PointBuilding, Collect, UnlockArea, Building, TilePoint, CameraArea,
                    WorldPos, CameraScale, Timeline)

enum class TutorialSequenceSkipType : int32_t { None, ViewName, Delay };
BOOST_DESCRIBE_ENUM(TutorialSequenceSkipType, None, ViewName, Delay)

enum class TutorialSequenceFinishType : int32_t { None, Building, Task, ClearCover, CutTress, ArriveTile };
BOOST_DESCRIBE_ENUM(TutorialSequenceFinishType, None, Building, Task, ClearCover, CutTress, ArriveTile)

enum class UIArrowDirection : int32_t {
    Invalid = -1,
    UpToDown,
    DownToUp,
    LeftToRight,
    RightToLeft,
    TopRight,
    BottomRight,
    TopLeft,
    BottomLeft,
};
BOOST_DESCRIBE_ENUM(UIArrowDirection, Invalid, UpToDown, DownToUp, LeftToRight, RightToLeft, TopRight, BottomRight,
                    TopLeft, BottomLeft)

enum class TutorialSequnceClickType : int32_t { None = -1, AnyThing, Collider };
BOOST_DESCRIBE_ENUM(TutorialSequnceClickType, None, AnyThing, Collider)

// What a step does with a time line.
enum class TutorialTimelineType : int32_t {
    Create = 1,
    Pause,
    Resume,
    Remove,
    ResumeAndRemove,
    PlayAll,
    Warm,
    PlayWithCameraMove,
    PlayWithRTCameraMove,
};
BOOST_DESCRIBE_ENUM(TutorialTimelineType, Create, Pause, Resume, Remove, ResumeAndRemove, PlayAll, Warm,
                    PlayWithCameraMove, PlayWithRTCameraMove)

// What a step does.
enum class GuideType : int32_t {
    Talk = 1,
    Click = 2,
    SendNotificationMsg = 3,
    Usher = 4,
    DelayTime = 12,
    Callback = 15,
    ClickCityLand = 16,
    MoveToCityLand = 17,
    OpenView = 18,
    UISlider = 19,
    ClickCityNpc = 20,
    RemoveAllPopView = 21,
    HeroBuildingWork = 23,
    ClickAndFollowHero = 24,
    VisibleUI = 25,
    PlayMapEntityEff = 26,
    NPCMoveTargetPos = 28,
    TransferWorldSpace = 29,
    OpenPanelView = 30,
    CameraMoveToWorldPos = 31,
    PlayCityLand3DEffect = 33,
    HideBuildingBubble = 34,
    HideMapLandBuilding = 35,
    SearchNpc = 36,
    UIAnimtionView = 38,
    NpcCollectLand = 39,
    HideLandZombie = 40,
    ExploreLandFog = 41,
    NpcIsShow = 42,
    ControlTimeline = 43,
    CueWords = 44,
    ListenNotification = 46,
    NpcMovePos = 47,
    ExploreFogPerformance = 48,
    ClickAnySkip = 49,
    CtrSceneCityUI = 50,
    CityFogCtrl = 51,
    PlayVideo = 53,
    HideMapLandCover = 54,
    Match3Move = 55,
    CommonGuideTip = 56,
    MoveMiniGuide = 57,
    FinishMiniGuide = 58,
    StoryLineGuide = 59,
    FlyToChapter = 61,
    FinishMatchGuide = 62,
    BlackMask = 63,
    SetMatchHero = 64,
    AnimationGuideShow = 65,
    WaitForTimelineButtonClick = 66,
    InCityHeroStopCollect = 67,
    InCityHeroStartCollect = 68,
    ControlAnimator = 999,
};
BOOST_DESCRIBE_ENUM(GuideType, Talk, Click, SendNotificationMsg, Usher, DelayTime, Callback, ClickCityLand,
                    MoveToCityLand, OpenView, UISlider, ClickCityNpc, RemoveAllPopView, HeroBuildingWork,
                    ClickAndFollowHero, VisibleUI, PlayMapEntityEff, NPCMoveTargetPos, TransferWorldSpace,
                    OpenPanelView, CameraMoveToWorldPos, PlayCityLand3DEffect, HideBuildingBubble, HideMapLandBuilding,
                    SearchNpc, UIAnimtionView, NpcCollectLand, HideLandZombie, ExploreLandFog, NpcIsShow,
                    ControlTimeline, CueWords, ListenNotification, NpcMovePos, ExploreFogPerformance, ClickAnySkip,
                    CtrSceneCityUI, CityFogCtrl, PlayVideo, HideMapLandCover, Match3Move, CommonGuideTip, MoveMiniGuide,
                    FinishMiniGuide, StoryLineGuide, FlyToChapter, FinishMatchGuide, BlackMask, SetMatchHero,
                    AnimationGuideShow, WaitForTimelineButtonClick, InCityHeroStopCollect, InCityHeroStartCollect,
                    ControlAnimator)

}  // namespace game
