#include "map/entities/bars/BaseMapEntityUIComponent.h"

#include "engine/scene/World.h"
#include "foundation/components/UIFollowTarget.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/helpers/ExtraMethods.h"
#include "map/framework/pools/SceneObjectPool.h"

namespace game {

void BaseMapEntityUIComponent::set_data(const Value& value) {
    if (!forceUpdate && value == MapEntityComponent::data()) return;
    MapEntityComponent::set_data(value);
    if (_factory) _context = _factory->GetContext(value);
    OnCreateComponentContex(value);
    forceUpdate = false;
}

void BaseMapEntityUIComponent::OnReinitialize(LodEntity& level) {
    _level = &level;
    if (!_context || _instance.Get()) return;
    _instance.Request(_context->viewPath, [this](SceneObject* instance) {
        if (instance) OnResourceCompleted(*instance);
    });
}

// Each virtual call may run a script that recycles the bar.
void BaseMapEntityUIComponent::OnResourceCompleted(SceneObject& instance) {
    const Ref<BaseMapEntityUIComponent> self(this);
    viewObject = &instance;
    if (!uiFollowTarget()) MakeFollowTarget();
    Transform* parent = GetViewParent();
    if (!viewObject) return;
    instance.transform->SetParent(parent, engine::Keep::LocalPose);
    ExtraMethods::Reset(*instance.transform);
    instance.SetActive(_visible);
    set_uiView(CreateView(instance).Get());
    Transform* target = uiFollowTarget();
    if (!viewObject) return;
    CommonUtil::AddFollowComponent(instance, target, nullptr)->ForceUpdate();
    Refresh();
}

void BaseMapEntityUIComponent::MakeFollowTarget() {
    SceneObject& target = *SceneObjectPool::instance().Get();
    target.SetActive(true);
    Transform* parent = _context ? _context->uifollowParent.Get() : nullptr;
    target.transform->SetParent(parent ? parent : _level->sceneObject->transform.Get(), engine::Keep::LocalPose);
    if (_context) {
        target.transform->SetLocalPosition(_context->offset);
        target.name = _context->targetName;
    }
    set_uiFollowTarget(target.transform);
}

void BaseMapEntityUIComponent::Refresh() {
    RefreshView(_context ? Value(_context->viewData) : Value());
    if (_visible) OnViewShown();
}

void BaseMapEntityUIComponent::OnAppear() {
    _visible = true;
    if (!viewObject) return;
    viewObject->SetActive(true);
    Refresh();
}

void BaseMapEntityUIComponent::OnDisappear() {
    _visible = false;
    if (viewObject) viewObject->SetActive(false);
    RemoveGuide();
}

void BaseMapEntityUIComponent::AddGuide(Vector3 offset, int depth, const std::string& assetPath) {
    const BaseScriptView* view = uiView();
    if (view && view->sceneObject()) _guide.Add(offset, depth, assetPath, [this] { return viewObject.Get(); });
}

void BaseMapEntityUIComponent::OnRecycle(LodEntity&) {
    const Ref<BaseMapEntityUIComponent> self(this);
    forceUpdate = false;
    RemoveGuide();
    _guide.Remove();  // whatever an override did
    BeforeViewDispose();
    if (const Ref<BaseScriptView> view = uiView()) {
        view->Dispose();
        set_uiView(nullptr);
    }
    if (const Transform* target = uiFollowTarget()) {
        SceneObjectPool::instance().Recycle(target->sceneObject);
        set_uiFollowTarget(nullptr);
    }
    if (const SceneObject* view = std::exchange(viewObject, nullptr)) {
        engine::World::DestroyNow(view->Get<UIFollowTarget>());
    }
    _instance.End();
    if (_factory) _factory->Clear();
    MapEntityComponent::set_data({});
    _context = nullptr;
    _visible = false;
}

void BaseMapEntityUIComponent::SendNotification(const std::string& msg, const Value& body) {
    ApplicationFacade::instance().SendNotification(msg, body);
}

}  // namespace game
