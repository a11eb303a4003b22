#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/controls/Button.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "puzzle/flow/screens/LimitDisplay.h"
#include "puzzle/flow/screens/dialogs/ZGameDialogBase.h"
#include "puzzle/flow/story/TimelineRevMsg.h"

namespace game {

// What a script has the story view show.
struct SmallPuzzleStoryData : Object {
    std::string name;
    int type = 0;
    int totalSeconds = 0, leftSeconds = 0;
    int completeCount = 0, totalTargetCount = 0;
    int eventId = 0;
    std::string targetIcon, timeline;
};
BOOST_DESCRIBE_STRUCT(SmallPuzzleStoryData, (),
                      (name, type, totalSeconds, leftSeconds, completeCount, totalTargetCount, eventId, targetIcon,
                       timeline))

// The display of a KING level: its progress, its limit, and a time line that the level's events move on. When the level
// is over, won or lost, it lets the time line run out and ends the game.
class SmallPuzzleStoryView : public ZGameDialogBase {
public:
    void Init(ZEraseRuntimeData& data);
    void InitData(ZEraseRuntimeData& data);  // for each page; it masks the board
    void OnChangePage(ZEraseRuntimeData& data) { InitData(data); }
    void InitEvent();
    void Refresh(const SmallPuzzleStoryData* data);

    void IncreaseTargetDisplay(ZLvTarget target);
    void MoveChanged();
    void OnTargetComplete();  // without a time line it closes in the next frame
    void OnClose() override;  // ends the game

    // Plays what the level's rows have for that SmallPuzzleEvent.
    void ParseEvent(int type, std::string args);
    void LoadTimeline(std::string path);  // below "Timeline/"; a missing one is logged
    void PlayTimeline(std::string_view clipdata);
    void PlayEffect(std::string_view name, std::string_view param);

    void SetMoveText(int value);
    void SetClockInfo(int totaltime, int leftTime);
    void SetTargetProcess(int total, int reached);
    void SetTargetImage(std::string_view name);
    void ShowExitBtn(bool show);
    void ShowMask(bool show);

    // Each starts a routine.
    engine::RoutineHandle OnEnablePuzzle();  // lifts the mask once the time line is in its window
    engine::RoutineHandle OnEffectEnd(int index, float delaytime);
    engine::RoutineHandle DelayShowGuide();
    engine::RoutineHandle StartGuide();

    // Scripts call these; there is nothing for them to do.
    void SetLayer(int) {}
    void PlayEffect(int) {}
    void TestOnSetClock() {}

    Weak<SceneObject> timeObject, moveStepObject;
    Weak<engine::Label> txtLeftTime, txtLeftMove, txtTargetCount;
    Weak<engine::SpriteWidget> clockHand, targetIcon;
    Weak<SceneObject> targetInfoObj;  // its parent is the panel of the targets
    Weak<Transform> targetProcess;    // a bar that is scaled
    Weak<engine::Button> btnReturn;   // its parent is shown or hidden
    Weak<engine::Widget> mapArea;     // where the board goes
    Weak<SceneObject> colliderMask;
    Weak<Transform> timelineParent;
    Weak<TimelineRevMsg> timelineMsg;
    Weak<SceneObject> _effectobject;  // carries the effects

    int from = -1;     // unless negative, the next change of the limit is counted up from here
    int current = -1;  // the target of this page that was completed last

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override { _moveChanged.End(); }

    ZEraseRuntimeData& Runtime() const;
    void ShowProgress();
    void TellProgress(int type, std::string args);
    static engine::Routine CloseAtTheEnd(Weak<SmallPuzzleStoryView> view);
    engine::Routine UnmaskInWindow();

    Ref<ZEraseRuntimeData> _runtime;
    Subscription _moveChanged;
    LimitDisplay _limit;
    float _originalY = 1;
    Weak<SceneObject> _currentTimelineobj;
    Weak<TimelineRevMsg> _bgTimeline;
    engine::RoutineHandle _gameOver;

    BOOST_DESCRIBE_CLASS(SmallPuzzleStoryView, (ZGameDialogBase),
                         (Init, InitData, OnChangePage, InitEvent, Refresh, IncreaseTargetDisplay, MoveChanged,
                          OnTargetComplete, ParseEvent, LoadTimeline, PlayTimeline,
                          (void(std::string_view, std::string_view))PlayEffect, SetMoveText, SetClockInfo,
                          SetTargetProcess, SetTargetImage, ShowExitBtn, ShowMask, OnEnablePuzzle, OnEffectEnd,
                          DelayShowGuide, StartGuide, SetLayer, (void(int))PlayEffect, TestOnSetClock, timeObject,
                          moveStepObject, txtLeftTime, txtLeftMove, txtTargetCount, clockHand, targetIcon,
                          targetInfoObj, targetProcess, btnReturn, mapArea, colliderMask, timelineParent, timelineMsg,
                          _effectobject, from, current),
                         (), ())
};

}  // namespace game
