/*
 * Drives a bubble whose view and data arrive separately: the constructor requests the view, Init
 * brings the data, and whichever comes last makes RefreshView show something. RefreshView hangs
 * the view under the right HUD root, picks one of three faces by the data's type and sets the
 * follower on the target. Clicks leave as ApplicationFacade notifications. The factory keeps
 * bubbles that were given back, so their loaded views serve again.
 */
#include "map/bubbles/NPCBubble.h"

#include "config/tables/story/GuideTables.h"
#include "engine/widgets/WidgetListener.h"
#include "foundation/components/UIFollowTarget.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/helpers/CommonUtil.h"
#include "ui/root/HUDRoot.h"
#include "ui/util/Parts.h"

namespace game {

NPCBubbleView::NPCBubbleView(SceneObject& viewObj) : BaseScriptView(viewObj) {
    if (!dialogStation) return;
    _clicks = engine::WidgetListener::Get(dialogStation)->onClick.Add([this](SceneObject* clicked) {
        OnBubbleClick.Raise(clicked);
    });
}

void NPCBubbleView::Dispose() {
    OnBubbleClick.Clear();
    BaseScriptView::Dispose();
}

NPCBubble::NPCBubble() {
    // The request stands in the body, when all members are already initialised, so the callback
    // would find them ready even if it ran at once. A null instance leaves _view null, and
    // RefreshView then returns early.
    _instance.Request("UI/Npc/NpcBubble", [this](SceneObject* instance) {
        if (instance) OnLoaded(*instance);
    });
}

void NPCBubble::OnLoaded(SceneObject& instance) {
    // Stays hidden until RefreshView runs, since the view may arrive before Init or while the
    // bubble lies recycled.
    instance.SetActive(false);
    _view = MakeRef<NPCBubbleView>(instance);
    _view->OnBubbleClick.Add(this, &NPCBubble::OnStationClick);
    if (_view->progressBar) {
        engine::WidgetListener::Get(_view->progressBar->sceneObject)->onClick.Add(this, &NPCBubble::OnProgressClick);
    }
    // Makes up for an Init that came before the view, whose RefreshView had nothing to show. After
    // Recycle _data is null, so a late view stays hidden.
    if (_data) RefreshView();
}

void NPCBubble::Init(Ref<BubbleVo> vo, Transform* followTarget, bool isArmyBubble) {
    // Must be cleared before RefreshView, which activates the instance only when this is false.
    _recycled = false;
    _data = std::move(vo);
    _followTarget = followTarget;
    _isArmyBubble = isArmyBubble;
    RefreshView();
}

void NPCBubble::SetCleanProgress(float progress) {
    // Kept even without a view, so that ShowFace can apply it once the icon face is shown.
    _cleanProgress = progress;
    if (_view && _view->progressBar) _view->progressBar->SetValue(progress);
}

void NPCBubble::Recycle() {
    _data = nullptr;
    _recycled = true;
    // Otherwise a bubble recycled at 0.7 would start its next use at 0.7.
    _cleanProgress = 0;
    ShowPart(_instance.Get(), false);
}

void NPCBubble::RefreshView() {
    // Holds the bubble through the whole refresh, in case a call on the way drops the last other
    // reference to it.
    const Ref<NPCBubble> self(this);
    const Weak<SceneObject> instance = _instance.Get();
    if (!instance || !_view) return;
    const SceneObject* root = _isArmyBubble ? HUDRoot::mapUIScaleRoot : HUDRoot::mainCityUIScaleRoot;
    instance->transform->SetParent(root ? root->transform.Get() : nullptr, engine::Keep::LocalPose);
    CommonUtil::ResetTransform(instance->transform);
    instance->SetActive(!_recycled);
    // The local reference keeps the data alive while ShowFace uses it, even if _data is replaced
    // meanwhile.
    if (const Ref data = _data) ShowFace(*data, *_view);
    UIFollowTarget* follower = CommonUtil::AddFollowComponent(*instance, _followTarget, nullptr);
    follower->SetEnabled(true);  // it stops when its last target goes
    follower->ForceUpdate();
}

void NPCBubble::ShowFace(const BubbleVo& data, const NPCBubbleView& view) const {
    const bool isText = data.type == BubbleType::Text, isIcon = data.type == BubbleType::Icon;
    ShowPart(view.dialogText, isText);
    ShowPart(view.context, isIcon);
    ShowPart(view.dialogStation, !isText && !isIcon);
    ShowPart(view.highlight, data.highlight);
    if (isText) {
        SetPartText(view.dialogText, data.text);
        if (view.dialogIconAni) view.dialogIconAni->SetTrigger("showUp");
    } else if (isIcon) {
        const auto* row = BubbleConditionMeta::Get(static_cast<int>(data.heroBubbleType));
        if (row) SetPartSprite(view.bubbleIcon, row->icon);
        if (view.progressBar) view.progressBar->SetValue(_cleanProgress);
    } else {
        ShowPart(view.stationIcon, false);
        ShowPart(view.statusIcon, true);
        // Goes out on each refresh that shows the station's face, so another RefreshView sends it
        // again.
        ApplicationFacade::instance().SendNotification("PlayAudio", MakeRef<engine::List>(std::vector<Value>{"92"}));
    }
}

void NPCBubble::OnProgressClick(SceneObject*) {
    IBubbleLand* land = _data ? _data->targetLand.Get() : nullptr;
    if (land && land->GetEventTableMeta()) ApplicationFacade::instance().SendNotification("ShowStationNpcView", land);
}

void NPCBubble::OnStationClick(SceneObject*) {
    if (!_data || _data->heroId.empty() || _data->skillVo.IsNone()) return;
    ApplicationFacade::instance().SendNotification(
        "ShowStationNpcView", MakeRef<engine::List>(std::vector<Value>{1, _data->heroId, _data->skillVo}));
}

Ref<NPCBubble> NPCBubbleFactory::Get() {
    if (_caches.empty()) return MakeRef<NPCBubble>();
    // Copied before the pop, which would otherwise drop the cache's reference while the bubble is
    // still needed.
    const Ref bubble = _caches.back();
    _caches.pop_back();
    return bubble;
}

void NPCBubbleFactory::Recycle(NPCBubble& bubble) {
    bubble.Recycle();
    // A second entry for the same bubble would let two later calls of Get hand it to two users.
    if (std::ranges::count(_caches, &bubble, &Ref<NPCBubble>::Get) == 0) _caches.emplace_back(&bubble);
}

}  // namespace game
