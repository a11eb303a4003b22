#include "ui/lists/popups/DefaultPopupFacadeImplement.h"

#include "engine/core/Log.h"
#include "engine/core/RaisedFlag.h"
#include "engine/core/types/TypeOf.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

void LoggingFailures(const std::function<void()>& step, std::string_view before = {}, std::string_view after = {}) {
    try {
        step();
    } catch (const std::exception& failure) {
        engine::Log::Error(fmt::format("ExceptionMessage : {}{}, StackMessage :{}{}", before, failure.what(),
                                       engine::StackTraceOf(failure), after));
    }
}

void ShiftPanels(const IPopupView& view, int depth, int z) {
    if (depth != 0) {
        for (engine::Panel* panel : view.panels()) panel->depth += depth;
    }
    Transform& main = *Live(view.mainPanel()).transform;
    main.SetLocalPosition(main.LocalPosition() + Vector3{0, 0, static_cast<float>(z)});
}

void StopAnimationOf(IPopupView& view) {
    if (const Ref<BasePopupAnimation> animation = view.popupAnimation()) animation->StopAnimation();
}

bool ClosesByAnimation(IPopupView& view) {
    const BasePopupAnimation* animation = view.popupAnimation();
    return animation && animation->isPlayingReverse();
}

}  // namespace

DefaultPopupFacadeImplement::DefaultPopupFacadeImplement(engine::Panel& popPanel, Actions actionList,
                                                         uint32_t animatedModeFlag, IUpdateFacade& updateFacade)
    : _popupRoot(popPanel.transform),
      _actionList(std::move(actionList)),
      _animatedModeFlag(animatedModeFlag),
      _updateFacade(&updateFacade) {
    for (const Ref<BasePopupAction>& action : _actionList) {
        if (!action) throw std::invalid_argument("a popup action is missing");
        action->popupManagerDelegate = this;
    }
}

// ---- Opening

void DefaultPopupFacadeImplement::AddPopup(IPopupView& view, uint32_t popupMode, PopupQueueMode queueMode,
                                           Ref<engine::Map> paramDic) {
    AddPopup(*_popupRoot, view, popupMode, queueMode, std::move(paramDic));
}

void DefaultPopupFacadeImplement::AddPopup(Transform& parent, IPopupView& view, uint32_t popupMode,
                                           PopupQueueMode queueMode, Ref<engine::Map> paramDic) {
    if (Find(&view)) throw std::invalid_argument("a popup panel can not be added again without removing first.");
    const Ref<IPopupFacade> self = this;
    const auto record = MakeRef<Record>();
    record->popupView = record->view = &view;
    record->externalActionParamMap = std::move(paramDic);
    record->popupMode = popupMode;
    record->popQueueMode = queueMode;
    record->panelName = Live(view.mainPanel()).sceneObject->name;

    const Weak<SceneObject> object = view.sceneObject();
    view.mainPanel()->ClearAnchors();
    object->SetActive(false);
    object->transform->SetParent(&parent, engine::Keep::LocalPose);
    CommonUtil::ResetTransform(object->transform);
    _records.push_back(record);

    if (queueMode == PopupQueueMode::NoQueue) return Show(*record);
    if (_currentPopup) return Enqueue(*record);
    _currentPopup = record;
    Show(*record);
}

void DefaultPopupFacadeImplement::Enqueue(Record& record) {
    const Ref<Record> current = _currentPopup;
    const PopupQueueMode mode = record.popQueueMode;
    const bool interrupts =
        mode == PopupQueueMode::QueueFrontShow && current->onStack && !current->isHiding && !current->leaving;
    if (interrupts) {
        std::erase(_popupQueue, current);
        _popupQueue.push_front(current);
    }
    if (mode == PopupQueueMode::QueueBack) _popupQueue.emplace_back(&record);
    if (mode == PopupQueueMode::QueueFront || mode == PopupQueueMode::QueueFrontShow)
        _popupQueue.emplace_front(&record);
    if (interrupts) Hide(*current, false);
}

void DefaultPopupFacadeImplement::Show(Record& record) {
    IPopupView& view = *record.view;
    const auto stillOpening = [&record] { return record.onStack && !record.isHiding; };
    const auto show = [&] {
        Deal(record);
        if (stillOpening()) Execute(&BasePopupAction::ExecuteBeforeShow, record);
        if (stillOpening()) view.BeforeEnter();
        if (!stillOpening()) return;

        const Ref<BasePopupAnimation> animation = AnimationOf(record);
        if (animation && animation->animationType() != PopupAnimationType::CloseOnly) {
            return Animate(record, false, &DefaultPopupFacadeImplement::CompleteOpen);
        }
        if (const Ref<BasePopupAnimation> unused = view.popupAnimation()) {
            unused->StopAnimation();
            unused->BeforeShowView(view);
        }
        CompleteNextFrame(record, &PopupParam::delayOpenHandle, &DefaultPopupFacadeImplement::CompleteOpen);
    };
    LoggingFailures(show, {}, ", PopupName:" + view.popupName());
}

// A view that was disposed of while it waited is passed over: nobody could ever close it.
void DefaultPopupFacadeImplement::ShowNext() {
    while (!_currentPopup && !_popupQueue.empty()) {
        const Ref<Record> next = std::move(_popupQueue.front());
        _popupQueue.pop_front();
        if (next->view->sceneObject()) {
            _currentPopup = next;
            Show(*next);
        } else {
            Unregister(*next);
        }
    }
}

void DefaultPopupFacadeImplement::Deal(Record& record) {
    engine::Panel& main = Live(record.view->mainPanel());
    SceneObject& object = Live(record.view->sceneObject());
    main.anchorUpdate = engine::AnchorUpdate::OnEnable;
    main.Anchor(Live(object.transform->Parent()).sceneObject, 0, 0, 0, 0);

    record.popDepth = _popupDepth += PopupConfig::DEPTH_INCREMENT;
    record.popZ = _popupZ += PopupConfig::Z_INCREAMENT;
    ShiftPanels(*record.view, record.popDepth, record.popZ);
    record.alpha = main.alpha;
    record.onStack = true;
    object.SetActive(true);
}

void DefaultPopupFacadeImplement::CompleteOpen(Record& record) {
    if (!record.onStack) return;
    LoggingFailures([&] {
        if (const SceneObject* object = record.view->sceneObject()) object->transform->SetLocalScale(Vector3::One());
        record.view->AfterEnter();
        if (record.onStack) Execute(&BasePopupAction::ExecuteAfterShow, record);
    });
}

// ---- Closing

void DefaultPopupFacadeImplement::RemovePopup(IPopupView* view, bool removeNow) {
    if (!view) return;
    const Ref<IPopupFacade> self = this;
    const Ref<Record> record = Find(view);
    if (!record) {
        throw std::invalid_argument(fmt::format("a target (parent) panel not found. {}", Value(view).TypeName()));
    }
    std::erase(_popupQueue, record);
    if (record->leaving) return;

    if (!record->onStack) {
        LoggingFailures([&] { RemoveAtOnce(*record); });
        Unregister(*record);
        if (_currentPopup != record) return;
        _currentPopup = nullptr;
        return ShowNext();
    }
    const bool isHidden = view->sceneObject() && !view->sceneObject()->ActiveSelf();
    if (view->popupAnimation() ? !ClosesByAnimation(*view) : !isHidden) Hide(*record, removeNow);
}

void DefaultPopupFacadeImplement::Hide(Record& record, bool removeNow) {
    AnnounceExit(record);
    if (!record.onStack) return;
    record.isHiding = true;

    IPopupView& view = *record.view;
    const Ref<BasePopupAnimation> animation = view.sceneObject() ? AnimationOf(record) : nullptr;
    if (animation && animation->animationType() != PopupAnimationType::OpenOnly && !removeNow) {
        return Animate(record, true, &DefaultPopupFacadeImplement::CompleteClose);
    }
    if (animation) animation->BeforeHideView(view);
    StopAnimationOf(view);
    Cancel(record.delayCloseHandle);
    if (!record.popupView)
        return OutputLogger::Error(fmt::format("popupParam.view is null with id:{}", view.popupId()));
    CompleteNextFrame(record, &PopupParam::delayCloseHandle, &DefaultPopupFacadeImplement::CompleteClose);
}

void DefaultPopupFacadeImplement::AnnounceExit(Record& record) const {
    const engine::RaisedFlag leaving(record.leaving);
    if (const engine::Panel* main = record.view->mainPanel()) record.alpha = std::max(record.alpha, main->alpha);
    Execute(&BasePopupAction::ExecuteBeforeHide, record);
    if (record.registered) record.view->BeforeExit();
}

void DefaultPopupFacadeImplement::CompleteClose(Record& record) {
    if (!record.onStack || !record.isHiding) return;
    if (ClosesByAnimation(*record.view)) StopAnimationOf(*record.view);  // a second removal has started it
    Undeal(record);
    if (!record.registered) return;

    // One that was only interrupted waits in the queue as if it had just been added, and keeps its record.
    if (std::ranges::count(_popupQueue, Ref(&record)) == 0) {
        Unregister(record);
    } else if (const SceneObject* object = record.view->sceneObject()) {
        CommonUtil::ResetTransform(object->transform);
    }
    ResetPopupDepth();
    LoggingFailures([&] { record.view->AfterExit(); });
    if (_currentPopup == &record && !record.onStack) _currentPopup = nullptr;
    ShowNext();
}

void DefaultPopupFacadeImplement::Undeal(Record& record) {
    record.onStack = false;
    record.leaving = true;
    const std::string name = record.panelName + " ";
    const auto tellActions = [&] {
        Cancel(record.delayOpenHandle);
        Cancel(record.delayCloseHandle);
        Execute(&BasePopupAction::ExecuteAfterHide, record);
    };
    const auto takeAway = [&] {
        engine::Panel& main = Live(record.view->mainPanel());
        main.ClearAnchors();
        main.alpha = record.alpha;
        ShiftPanels(*record.view, -record.popDepth, -record.popZ);
        Live(record.view->sceneObject()).SetActive(false);
    };
    LoggingFailures(tellActions, name);
    LoggingFailures(takeAway, name);
    record.popDepth = record.popZ = 0;
    record.isHiding = record.leaving = false;
}

void DefaultPopupFacadeImplement::Unregister(Record& record) {
    const Ref<Record> held = &record;
    record.registered = false;
    record.popupView = nullptr;
    std::erase(_records, held);
    std::erase(_popupQueue, held);
}

void DefaultPopupFacadeImplement::ForceRemoveHidingPanel(IPopupView* view, bool withExitNotify) {
    const Ref<IPopupFacade> self = this;
    const Ref<Record> record = Find(view);
    if (!IsHiding(view) || !record->onStack) return;
    StopAnimationOf(*view);
    Undeal(*record);
    Unregister(*record);
    ResetPopupDepth();
    if (_currentPopup == record) _currentPopup = nullptr;
    if (withExitNotify) view->AfterExit();
}

void DefaultPopupFacadeImplement::RemoveAtOnce(Record& record) {
    if (!record.isHiding && !record.leaving) AnnounceExit(record);
    if (!record.registered) return;
    if (record.onStack) {
        StopAnimationOf(*record.view);
        Undeal(record);
    }
    Unregister(record);
    record.view->AfterExit();
}

// The views' hooks may add new popups, so it takes several passes.
void DefaultPopupFacadeImplement::RemoveAll(bool dispose) {
    const Ref<IPopupFacade> self = this;
    const auto removeEach = [&] {
        for (const Ref<Record>& record : std::vector(_records)) {
            if (!record->registered) continue;
            RemoveAtOnce(*record);
            if (dispose) record->view->Dispose();
        }
    };
    int passes = 0;
    do {
        _popupQueue.clear();
        engine::Guarded(removeEach);
        _popupDepth = PopupConfig::INITIALIZE_POPUP_DEPTH;
        _popupZ = PopupConfig::INITIALIZE_POPUP_Z;
    } while (!_records.empty() && ++passes < 3);
    _currentPopup = nullptr;
    if (!_records.empty()) engine::Log::Error("_paramDic count is not 0.");
}

// Those that remain keep their depths, and move back in z, where room is scarce.
void DefaultPopupFacadeImplement::ResetPopupDepth() {
    _popupDepth = PopupConfig::INITIALIZE_POPUP_DEPTH;
    _popupZ = PopupConfig::INITIALIZE_POPUP_Z;
    _cachedSortList.clear();
    for (const Ref<Record>& record : _records) {
        if (!record->onStack || !record->view->mainPanel()) continue;
        const auto place = std::ranges::upper_bound(_cachedSortList, record->popZ, std::greater(), &Record::popZ);
        _cachedSortList.insert(place, record.Get());
    }
    for (Record* record : _cachedSortList) {
        _popupDepth = std::max(_popupDepth, record->popDepth);
        ShiftPanels(*record->view, 0, _popupZ - record->popZ);
        record->popZ = _popupZ;
        _popupZ += PopupConfig::Z_INCREAMENT;
    }
}

// ---- The top

Ref<DefaultPopupFacadeImplement::Record> DefaultPopupFacadeImplement::Top(bool atRest, const IPopupView* except) const {
    const auto isInTransition = [this](const Record& record) {
        const Ref<BasePopupAnimation> animation = AnimationOf(record);
        return animation ? animation->isPlaying() || animation->isPlayingReverse()
                         : record.delayOpenHandle || record.delayCloseHandle;
    };
    Ref<Record> top;
    for (const Ref<Record>& record : std::vector(_records)) {
        if (!record->onStack || record->isHiding || record->view == except) continue;
        if ((!top || record->popDepth > top->popDepth) && !(atRest && isInTransition(*record))) top = record;
    }
    return top;
}

IPopupView* DefaultPopupFacadeImplement::GetTopView() {
    const Ref<Record> top = Top(false);
    return top ? top->view.Get() : nullptr;
}

bool DefaultPopupFacadeImplement::IsTopView(IPopupView* view) {
    const Ref<Record> top = Top(true);
    return top && top->view == view;
}

bool DefaultPopupFacadeImplement::CloseTopView(IPopupView* except) {
    const Ref<Record> top = Top(true, except);
    if (!top) return false;
    if (const auto close = top->view->onMaskClick()) {
        close();
    } else {
        RemovePopup(top->view.Get());
    }
    return true;
}

void DefaultPopupFacadeImplement::SetViewAsTop(IPopupView* view) {
    const Ref<Record> record = Find(view), top = Top(false);
    if (!record || !record->onStack || !top || top == record) return;
    _popupDepth += PopupConfig::DEPTH_INCREMENT;
    _popupZ += PopupConfig::Z_INCREAMENT;
    const engine::Panel& main = Live(view->mainPanel());
    const int rise = _popupDepth - main.depth;
    if (rise < 1) return;
    record->popDepth = _popupDepth;
    record->popZ = _popupZ;
    ShiftPanels(*view, rise, _popupZ - engine::Truncate(main.transform->LocalPosition().z));
}

// ---- The rest

Ref<DefaultPopupFacadeImplement::Record> DefaultPopupFacadeImplement::Find(const IPopupView* view) const {
    for (const Ref<Record>& record : _records) {
        if (view && record->view->popupId() == view->popupId()) return record;
    }
    return nullptr;
}

bool DefaultPopupFacadeImplement::HasPopup(IPopupView& view, bool includeHiding) {
    return Find(&view) && (includeHiding || !ClosesByAnimation(view));
}

bool DefaultPopupFacadeImplement::IsHiding(IPopupView* view) {
    const Ref<Record> record = Find(view);
    return record && record->isHiding && view->sceneObject();
}

void DefaultPopupFacadeImplement::RefreshPopupAction(IPopupView& view, uint32_t popupMode, Value actionParam) {
    const Ref<IPopupFacade> self = this;
    const Ref<Record> record = Find(&view);
    if (!record) return;
    record->SetExternalParam(popupMode, std::move(actionParam));
    for (const Ref<BasePopupAction>& action : _actionList) {
        if (action->mode & popupMode) action->Refresh(&view, record.Get());
    }
}

void DefaultPopupFacadeImplement::Execute(Phase phase, Record& record) const {
    for (const Ref<BasePopupAction>& action : _actionList) {
        if (phase == &BasePopupAction::ExecuteBeforeShow && !record.onStack) return;  // an earlier one has removed it
        if (action->mode & record.popupMode) (*action.*phase)(_popupRoot, record.view.Get(), &record);
    }
}

Ref<BasePopupAnimation> DefaultPopupFacadeImplement::AnimationOf(const Record& record) const {
    return record.popupMode & _animatedModeFlag ? record.view->popupAnimation() : nullptr;
}

void DefaultPopupFacadeImplement::Animate(Record& record, bool reverse, Completion completion) {
    const auto complete = [self = Weak(this), record = Weak(&record), completion](IPopupView*, PopupParam*) {
        if (self && record) (*self.Lock().*completion)(*record.Lock());
    };
    StartAnimation(*record.view, reverse, complete, record, reverse ? Value(false) : Value());
}

void DefaultPopupFacadeImplement::StartAnimation(IPopupView& view, bool reverse,
                                                 BasePopupAnimation::AnimationDelegate endDelegate,
                                                 PopupParam& popupParam, Value delegateParam) const {
    const Ref<BasePopupAnimation> animation = view.popupAnimation();
    if (!animation) throw std::invalid_argument("this popup has no animation: " + view.popupName());
    const Value given = popupParam.GetExternalParam(_animatedModeFlag);
    const auto wish = given.IsNone() ? PopupAnimationDTO::defaultDTO : engine::FromValue<PopupAnimationDTO>(given);
    animation->onAnimationEnds = std::move(endDelegate);
    animation->popupParam = &popupParam;
    animation->endParam = std::move(delegateParam);
    animation->StartAnimation(view, wish.duration > 0 ? wish.duration : animation->defaultDuration(), reverse);
}

void DefaultPopupFacadeImplement::CompleteNextFrame(Record& record, Ref<ILimitUpdator> PopupParam::*handle,
                                                    Completion completion) {
    const auto complete = [self = Weak(this), record = Weak(&record), handle, completion](const Value&) {
        if (!self || !record) return;
        *record.*handle = nullptr;
        (*self.Lock().*completion)(*record.Lock());
    };
    record.*handle = _updateFacade->CallOnceMethod(1, complete, {});
}

void DefaultPopupFacadeImplement::Cancel(Ref<ILimitUpdator>& handle) const {
    if (const Ref<ILimitUpdator> pending = std::exchange(handle, nullptr)) {
        _updateFacade->RemoveLimitUpdatorMethod(pending.Get());
    }
}

void DefaultPopupFacadeImplement::LogPanelInfo(std::string_view functionName, IPopupView* view, const Value& param1,
                                               const Value& param2) const {
    const std::string panel = view ? Live(view->mainPanel()).sceneObject->name : "";
    engine::Log::Info(
        fmt::format("{} called, at panel: {},  {}, {}", functionName, panel, param1.ToText(), param2.ToText()));
}

}  // namespace game
