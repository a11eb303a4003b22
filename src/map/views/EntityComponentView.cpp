#include "map/views/EntityComponentView.h"

#include "engine/scene/World.h"
#include "foundation/components/UIFollowTarget.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/helpers/ExtraMethods.h"
#include "foundation/scene/Live.h"

namespace game {
namespace {

using engine::Keep;

struct FreeComponentContexts : Singleton<FreeComponentContexts> {
    std::vector<Ref<UIComponentContext>> stack;
};

}  // namespace

void EntityComponentView::BindSkin(SceneObject* viewObj, LodEntity* lodEntity) {
    _guideEffectContainer = viewObj;
    _lodEntity = lodEntity;
    onGuide = false;
    if (!IsMissing(viewObj)) Replace(*viewObj);
    AfterBindSkin();
}

void EntityComponentView::AfterBindSkin() {
    _viewRoot = GetViewRoot();
    if (!sceneObject()) return;
    sceneObject()->transform->SetParent(_viewRoot, Keep::LocalPose);
    ExtraMethods::Reset(*sceneObject()->transform);
}

void EntityComponentView::SetDisplayDate(MapElement* displayData) {
    if (displayData == _data.Get()) return;
    _data = displayData;
    OnDataChange();
}

void EntityComponentView::OnAppear() {
    if (sceneObject()) sceneObject()->SetActive(true);
}

void EntityComponentView::OnDisappear() {
    if (sceneObject()) sceneObject()->SetActive(false);
    RemoveGuide();
}

void EntityComponentView::Dispose() {
    const Ref<EntityComponentView> self(this);
    _data = nullptr;
    onGuide = false;
    RemoveGuide();
    if (_guide.Pending()) _guide.Remove();  // whatever an override did
    if (sceneObject()) engine::World::DestroyNow(sceneObject()->Get<UIFollowTarget>());
    if (const Transform* anchor = std::exchange(uiFollowTarget, nullptr))
        SceneObjectPool::instance().Recycle(anchor->sceneObject);
    BeforeViewDispose();
    BaseScriptView::Dispose();
}

void EntityComponentView::AddFollowTarget(Transform* targetParent, std::string targetName) {
    if (uiFollowTarget) return;
    const Weak<SceneObject> view = &Live(sceneObject());
    const Weak<SceneObject> anchor = SceneObjectPool::instance().Get();
    uiFollowTarget = anchor->transform.Get();
    uiFollowTarget->SetParent(targetParent, Keep::LocalPose);
    anchor->name = std::move(targetName);
    ResetFollowTarget();
    anchor->SetActive(true);
    CommonUtil::AddFollowComponent(*view, uiFollowTarget, nullptr)->ForceUpdate();
}

void EntityComponentView::ResetFollowTarget() {
    if (uiFollowTarget) ExtraMethods::Reset(*uiFollowTarget);
}

void EntityComponentView::AddGuide(Vector3 offset, int depth, const std::string& assetPath) {
    if (!sceneObject()) return;
    _guide.Add(offset, depth, assetPath, [this]() -> SceneObject* {
        if (!sceneObject()) return nullptr;
        return _guideEffectContainer ? _guideEffectContainer.Get() : sceneObject();
    });
}

Ref<UIComponentContext> UIComponentContext::Allcocate() {
    auto& stack = FreeComponentContexts::Instance().stack;
    if (stack.empty()) return MakeRef<UIComponentContext>();
    const Ref<UIComponentContext> context = std::move(stack.back());
    stack.pop_back();
    *context = UIComponentContext();
    return context;
}

void UIComponentContext::Recycle(UIComponentContext* context) {
    if (context) FreeComponentContexts::Instance().stack.emplace_back(context);
}

}  // namespace game
