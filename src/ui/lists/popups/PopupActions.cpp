#include "ui/lists/popups/PopupActions.h"

#include "engine/core/Log.h"
#include "engine/core/types/Shape.h"
#include "engine/time/Timer.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/scene/Live.h"
#include "resources/ResourceFacade.h"

namespace game {
namespace {

void PassMaskClickOn(SceneObject* clicked) {
    const Transform* parent = clicked ? clicked->transform->Parent() : nullptr;
    const MaskContext* mask = parent ? parent->sceneObject->Get<MaskContext>() : nullptr;
    const Ref<IPopupView> view = mask ? mask->view.Lock() : nullptr;
    if (view && view->maskInteractive()) CallIfSet(view->onMaskClick());
}

}  // namespace

void AddMaskPopupAction::ExecuteBeforeShow(Transform* popupRoot, IPopupView* view, PopupParam* popupParam) {
    if (!view || !popupRoot) return;
    const Value wish = popupParam ? popupParam->GetExternalParam(mode) : Value();
    const MaskPanelBgContext entry{view->popupId(), view, (popupParam ? popupParam->popDepth : 0) - ZMaskIncrement(),
                                   wish.IsNone() || wish.As<bool>()};
    const bool isFirst = _depthList.empty();
    if (isFirst) FetchMask(*popupRoot);
    _depthList.insert(std::ranges::upper_bound(_depthList, entry.depth, {}, &MaskPanelBgContext::depth), entry);
    if (isFirst) OnMaskFirstShow();
    ServeTopmost();
}

void AddMaskPopupAction::ExecuteAfterHide(Transform*, IPopupView* view, PopupParam*) {
    const auto isIts = [view](const MaskPanelBgContext& entry) { return entry.popupId == view->popupId(); };
    if (!view || std::erase_if(_depthList, isIts) == 0) return;
    if (!_depthList.empty()) return ServeTopmost();
    if (!_context) return;
    engine::Guarded([this] { OnMaskFinalHide(); });
    if (_context && !_token && _depthList.empty()) ParkMask();
}

void AddMaskPopupAction::Refresh(IPopupView* view, PopupParam*) {
    if (view && !_depthList.empty() && _depthList.back().popupId == view->popupId()) ServeTopmost();
}

void AddMaskPopupAction::FetchMask(Transform& popupRoot) {
    const Ref<ResourceToken> token = std::exchange(_token, nullptr);
    if (_context) {
        if (token) ResourceReleaseFacade::Instance().Acquire(*token);
        return _context->sceneObject->SetActive(true);
    }
    const Weak<SceneObject> mask = ResourceFacade::Instance().LoadTemplate(_maskPath);
    MaskContext* context = mask ? mask->Get<MaskContext>() : nullptr;
    if (!context || !dynamic_cast<engine::Panel*>(context->rect.Get())) {
        ResourceFacade::Destroy(mask);
        throw std::runtime_error("there is no popup mask at " + _maskPath);
    }
    _context = context;
    mask->name = maskPanelName();
    mask->transform->SetParent(&popupRoot, engine::Keep::LocalPose);
    mask->transform->SetLocalPosition({0, 0, PopupConfig::INITIALIZE_POPUP_Z});
    mask->transform->SetLocalScale(Vector3::One());
    _context->resId = _maskPath;
    _context->rect->Anchor(popupRoot.sceneObject, 0, 0, 0, 0);
}

void AddMaskPopupAction::ParkMask() {
    TakeClicks(false);
    const auto release = [self = Weak(this), mask = Weak<SceneObject>(_context->sceneObject)](IResourceUnit*,
                                                                                              ResourceToken* token) {
        ResourceFacade::Destroy(mask);
        if (!self || self->_token != token) return;
        self->_context = nullptr;
        self->_token = nullptr;
    };
    _token = ResourceReleaseFacade::Instance().Recycle(*_context, release);
    _context->sceneObject->SetActive(false);
}

void AddMaskPopupAction::ServeTopmost() const {
    if (!_context || _depthList.empty()) return;
    const MaskPanelBgContext& entry = _depthList.back();
    const SceneObject* object = entry.view ? entry.view->sceneObject() : nullptr;
    Live(dynamic_cast<engine::Panel*>(_context->rect.Get())).depth = entry.depth;
    _context->view = entry.view;
    _context->syncZView = object ? object->transform.Get() : nullptr;
    _context->FollowZ();
    TakeClicks(entry.clickHide);
}

void AddMaskPopupAction::TakeClicks(bool taken) const {
    auto* listener = engine::WidgetListener::Get(_context->clickArea);
    if (!listener) return;
    for (Event<SceneObject*>* event : {&listener->onClick, &listener->onDragStart}) {
        event->Clear();
        if (taken) event->Add(PassMaskClickOn).Keep();
    }
}

void AutoHidePopupAction::ExecuteAfterShow(Transform*, IPopupView* view, PopupParam* popupParam) {
    const Value wish = popupParam ? popupParam->GetExternalParam(mode) : Value();
    const float seconds = wish.IsNone() ? 0 : wish.Number<float>("PopupMode::Timed");
    if (!(seconds > 0)) return;
    const auto timer = MakeRef<engine::TimerHandle>();
    engine::Timer::Schedule(*timer, seconds, [manager = popupManagerDelegate, view = Weak(view)] {
        if (manager) manager.Lock()->RemovePopup(view.Lock().Get(), false);
    });
    popupParam->SetInternalParamMap(mode, timer);
}

void AutoHidePopupAction::ExecuteAfterHide(Transform*, IPopupView*, PopupParam* popupParam) {
    auto* timer = popupParam ? popupParam->GetInternalParam(mode).If<engine::TimerHandle>() : nullptr;
    if (!timer) return;
    timer->Cancel();
    popupParam->SetInternalParamMap(mode, {});
}

}  // namespace game
