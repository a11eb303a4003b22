#include "puzzle/flow/story/SmallPuzzleStoryView.h"

#include "engine/assets/Sprite.h"
#include "engine/core/Log.h"
#include "engine/widgets/WidgetEvents.h"
#include "foundation/components/BehaviourExt.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/io/PathUtil.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/text/Parse.h"
#include "puzzle/events/BoardEvents.h"
#include "puzzle/flow/level/MatchManager.h"
#include "puzzle/flow/screens/ScreenParts.h"
#include "puzzle/flow/story/SmallPuzzleStoryControl.h"
#include "resources/ResourceFacade.h"
#include "resources/loaders/ZResourceManager.h"
#include "ui/root/UIContainer.h"

namespace game {
namespace {

constexpr int storyGuideId = 101;

void ShowParentOf(const Transform* part, bool shown) {
    if (part) ShowPart(part->Parent(), shown);
}

}  // namespace

void SmallPuzzleStoryView::OnStarted() {
    if (targetProcess) _originalY = targetProcess->LocalScale().y;
    if (!timelineMsg && timelineParent) timelineMsg = timelineParent->sceneObject->FirstBelow<TimelineRevMsg>();
    if (const Transform* background = transform->Find("timeline_BG"))
        _bgTimeline = background->sceneObject->Get<TimelineRevMsg>();
    if (btnReturn) btnReturn->onClick.Add(this, &SmallPuzzleStoryView::OnClose);

    SmallPuzzleStoryControl::currentMask = colliderMask;
    HotFixUtilHelper::Tell("NoviceGuideUtils::StartGuideById", {storyGuideId});
    ShowMask(true);
    SmallPuzzleStoryControl::Instance().PlayBgMusic();
}

void SmallPuzzleStoryView::OnFrame() {
    if (_bgTimeline) timelineMsg && timelineMsg->bgStop ? _bgTimeline->Stop() : _bgTimeline->Play();
}

ZEraseRuntimeData& SmallPuzzleStoryView::Runtime() const {
    if (!_runtime) throw std::logic_error("The story view shows no level yet");
    return *_runtime;
}

void SmallPuzzleStoryView::Init(ZEraseRuntimeData& data) {
    InitData(data);
    InitEvent();
}

void SmallPuzzleStoryView::InitData(ZEraseRuntimeData& data) {
    _runtime = &data;
    current = -1;
    ShowPart(targetInfoObj, true);
    ShowPart(timeObject, data.mode() == ZMapMode::TIME);
    ShowPart(moveStepObject, data.mode() == ZMapMode::MOVE);
    if (const auto* level = SmallPuzzleStoryControl::Instance().CurrentMiniLevel_QRVMeta()) {
        if (targetInfoObj) ShowParentOf(targetInfoObj->transform, level->showTarget == 0);
        ShowExitBtn(level->button == 1);
        // The tables give a time line the id of an event that uses it.
        for (const int id : level->eventList) {
            const auto* behaviour = PuzzleMiniBehaviour_QRVMeta::Get(id);
            if (behaviour && behaviour->type == SmallPuzzleStoryControl::timelineStep) LoadTimeline(behaviour->param1);
        }
        SetTargetImage(level->targetIcon);
    }
    ShowProgress();
    SetMoveText(LimitDisplay::Left(data));
    ShowMask(true);
}

void SmallPuzzleStoryView::InitEvent() {
    using namespace GameEvents;
    _moveChanged = Runtime().MoveChangeEvent.Add([this] { MoveChanged(); });
    Hear<EraseIncreaseTargetDisplay>(*this, [this](auto& event) { IncreaseTargetDisplay(event.target); });
    Hear<EraseGamePageChanged>(*this, [this](auto& event) {
        if (event.runtime) InitData(*event.runtime);
    });
    Hear<EraseGameFinish>(*this, [this](auto&) { OnTargetComplete(); });
}

void SmallPuzzleStoryView::Refresh(const SmallPuzzleStoryData* data) {
    if (!data) return;
    SetTargetProcess(data->totalTargetCount, data->completeCount);
    SetClockInfo(data->totalSeconds, data->leftSeconds);
    SetTargetImage(data->targetIcon);
}

// Targets

void SmallPuzzleStoryView::IncreaseTargetDisplay(ZLvTarget target) {
    const int index = Runtime().goal->LastIndexOf(target);
    if (index < 0 || index == current) return;
    const Ref<ZLevelTargetData> goal = Runtime().goal->targets()[index];
    if (goal->isFinished()) {
        current = index;
        DelayShowGuide();
        TellProgress(SmallPuzzleEvent::CompleteTarget, std::string(engine::EnumName(target)));
    } else {
        TellProgress(SmallPuzzleEvent::GetTarget, fmt::format("{}:{}", engine::EnumName(target), goal->current));
    }
    ShowProgress();
}

void SmallPuzzleStoryView::ShowProgress() {
    int total = 0, reached = 0;
    for (const Ref<ZLevelTargetData>& goal : Runtime().goal->targets()) {
        goal->current = std::min(goal->current, goal->need);
        AddWrapping(total, goal->need);
        AddWrapping(reached, goal->current);
    }
    SetTargetProcess(total, reached);
}

void SmallPuzzleStoryView::SetTargetProcess(int total, int reached) {
    if (total < 1) return;
    reached = std::min(reached, total);
    SetPartText(txtTargetCount, fmt::format("{}/{}", reached, total));
    if (targetProcess) targetProcess->SetLocalScale({_originalY * float(reached) / float(total), 1, 1});
}

void SmallPuzzleStoryView::SetTargetImage(std::string_view name) {
    if (ZResourceManager::Instance().CreateSync<engine::Sprite>(name, false))
        SetPartSprite(targetIcon, PathUtil::GetFileNameWithoutExtension(name));
}

// The limit

void SmallPuzzleStoryView::MoveChanged() {
    _limit.Update(
        *this, Runtime(), from, [this](int value) { SetMoveText(value); },
        [this](LimitDisplay::Step step) { SetMoveText(step.from + step.index); });
}

void SmallPuzzleStoryView::SetMoveText(int value) {
    const ZEraseRuntimeData& runtime = Runtime();
    if (runtime.mode() == ZMapMode::TIME) {
        SetClockInfo(runtime.mapData().limit, value);
        TellProgress(SmallPuzzleEvent::time, fmt::format("{}:{}", int64_t(runtime.mapData().limit) - value, value));
    } else if (runtime.mode() == ZMapMode::MOVE && moveStepObject) {
        moveStepObject->SetActive(true);
        SetPartNumber(txtLeftMove, value);
        TellProgress(SmallPuzzleEvent::StepCount, fmt::format("{}:{}", runtime.moveUsed, value));
    }
}

void SmallPuzzleStoryView::SetClockInfo(int totaltime, int leftTime) {
    const int left = std::max(leftTime, 0);
    const float total = totaltime == 0 ? 1 : float(totaltime);
    if (clockHand) clockHand->transform->SetLocalAngles({0, 0, -360 * (total - float(left)) / total});
    SetPartText(txtLeftTime, fmt::format("{:02}:{:02}", left / 60, left % 60));
}

// The story

void SmallPuzzleStoryView::ParseEvent(int type, std::string args) {
    SmallPuzzleStoryControl::Instance().ParseEvent(type, std::move(args), [self = Weak(this)](std::string_view step) {
        if (!self) return;
        const size_t bar = step.find('|');
        bar == step.npos ? self->PlayTimeline(step) : self->PlayEffect(step.substr(0, bar), step.substr(bar + 1));
    });
}

// A piece of the last move may reach its counter only after the level's end, and would call the time line back from it.
void SmallPuzzleStoryView::TellProgress(int type, std::string args) {
    if (!_gameOver.Running()) ParseEvent(type, std::move(args));
}

void SmallPuzzleStoryView::LoadTimeline(std::string path) {
    if (_currentTimelineobj && _currentTimelineobj->name == path) return;
    SceneObject* timeline = ResourceFacade::Instance().LoadTemplate("Timeline/" + path);
    if (!timeline) return engine::Log::Error(fmt::format("The story's time line Timeline/{} is missing", path));
    MatchManager::InitObj(timelineParent, *timeline->transform);
    timeline->name = std::move(path);
    _currentTimelineobj = timeline;
    timelineMsg = timeline->Get<TimelineRevMsg>();
}

void SmallPuzzleStoryView::PlayTimeline(std::string_view clipdata) {
    if (timelineMsg) timelineMsg->Next(Parse<int>(clipdata));
}

// The carrier stays though an effect is missing, or none could follow.
void SmallPuzzleStoryView::PlayEffect(std::string_view name, std::string_view) {
    if (timelineMsg) timelineMsg->PlayEffect(name, _effectobject);
}

void SmallPuzzleStoryView::ShowExitBtn(bool show) {
    ShowParentOf(TransformOf(btnReturn), show);
}

void SmallPuzzleStoryView::ShowMask(bool show) {
    ShowPart(colliderMask, show);
}

engine::RoutineHandle SmallPuzzleStoryView::OnEnablePuzzle() {
    return StartRoutine(UnmaskInWindow());
}

engine::Routine SmallPuzzleStoryView::UnmaskInWindow() {
    co_await engine::Seconds(0.1f);
    do {
        co_await engine::Seconds(0.1f);
    } while (timelineMsg && !timelineMsg->IsInLoopClip());
    ShowMask(false);
}

engine::RoutineHandle SmallPuzzleStoryView::OnEffectEnd(int index, float delaytime) {
    return BehaviourExt::Delay(*this, delaytime, [this, index] { timelineMsg->OnPlayEffectEnd(index); });
}

engine::RoutineHandle SmallPuzzleStoryView::DelayShowGuide() {
    return BehaviourExt::Delay(*this, 0.3f, [this] {
        if (!Runtime().isInMainPage()) ApplicationFacade::instance().SendNotification("Finish_Mini_Guide");
    });
}

engine::RoutineHandle SmallPuzzleStoryView::StartGuide() {
    return BehaviourExt::Delay(*this, 1, [] {});
}

// The end

void SmallPuzzleStoryView::OnTargetComplete() {
    if (!_gameOver.Running()) _gameOver = Waiter().StartRoutine(CloseAtTheEnd(this));
    ParseEvent(SmallPuzzleEvent::Success, std::to_string(Runtime().currentPage() + 1));
}

// The scripts switch the kit's events on again when they have their own screen back.
engine::Routine SmallPuzzleStoryView::CloseAtTheEnd(Weak<SmallPuzzleStoryView> view) {
    co_await engine::NextFrame();  // a finish event reaches the others first
    while (view && view->timelineMsg && !view->timelineMsg->IsEndTime()) co_await engine::Seconds(0.3f);
    if (!view) co_return;
    if (engine::Camera* camera = UIContainer::mainCamera()) camera->SetEnabled(false);
    if (engine::WidgetEvents* events = engine::WidgetEvents::Current()) events->SetEnabled(false);
    view->OnClose();
}

void SmallPuzzleStoryView::OnClose() {
    const Ref<SmallPuzzleStoryView> self = this;
    ApplicationFacade::instance().SendNotification("OnMapLodChange");
    ApplicationFacade::instance().SendNotification("Finish_Mini_Guide");
    if (!Destroyed()) GetEventComp().Send(GameEvents::EraseExitGame::Create(_runtime));
    ResourceFacade::Destroy(sceneObject);
}

}  // namespace game
