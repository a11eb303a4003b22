#include "city/components/BaseInnerCityComponent.h"

#include "city/grid/CityConst.h"
#include "city/grid/SelfCity.h"
#include "foundation/events/ApplicationFacade.h"
#include "map/nodes/MapComponentType.h"

namespace game {

BaseInnerCityComponent::BaseInnerCityComponent(BaseComponentConfig* config, uint8_t type, std::string viewPath,
                                               bool refreshOnAppear, bool defaultCondition, EntityComponentView* view)
    : config(config),
      view(view),
      _type(type),
      _refreshOnAppear(refreshOnAppear),
      _defaultCondition(defaultCondition),
      _viewPath(std::move(viewPath)) {}

Ref<BaseInnerCityComponent> BaseInnerCityComponent::Make(BaseComponentConfig* config, uint8_t type,
                                                         std::string viewPath, bool refreshOnAppear,
                                                         bool defaultCondition, EntityComponentView* view) {
    return MakeRef<BaseInnerCityComponent>(config, type, std::move(viewPath), refreshOnAppear, defaultCondition, view);
}

void BaseInnerCityComponent::AddConfigured(LodEntity& level, const InnerCityNodeBaseVO& node) {
    for (const Ref<BaseComponentConfig>& one : node.compConfigs.ToList()) {
        if (!one) continue;
        level.AddComponent(*Make(one.Get(), one->compType, one->viewPath, one->refreshOnAppear, one->defaultCondition,
                                 one->view.As<EntityComponentView*>()));
    }
}

bool BaseInnerCityComponent::canShow() const {
    const Ref<InnerCityNodeBaseVO> node = _node;
    return node && (node->IsCompConditionComplete(_type, _defaultCondition) || IsNextUnLock(node->metaId));
}

bool BaseInnerCityComponent::IsNextUnLock(const std::string& metaID) const {
    if (_type != MapEntityComponentType::EXPLORE_BUBBLE || metaID.empty()) return false;
    const InnermapMeta* area = InnermapMeta::Get(metaID);
    return area && SelfCityDataBrdige::DesignateNextUnLockMetaID() == metaID &&
           (area->exploreNeedBuilding == CityConst::BuildingGroup::City ||
            area->exploreNeedBuilding == CityConst::BuildingGroup::DefenseCenter);
}

void BaseInnerCityComponent::set_data(const Value& value) {
    const auto* display = value.If<MapDisplayData>();
    if (!display) return;
    _node = display->context().If<InnerCityNodeBaseVO>();
    if (view) Ref(view)->SetDisplayDate(_node.Get());
}

void BaseInnerCityComponent::OnReinitialize(LodEntity& level) {
    _level = &level;
    if (_viewPath.empty() || _instance.Get()) return DoOnResourceLoaded();
    if (_instance.Pending()) return;
    _instance.Request(_viewPath, [this](SceneObject* instance) {
        if (!instance) return;
        viewObject = instance;
        DoOnResourceLoaded();
    });
}

// Each call of the view may run a script that recycles the component.
void BaseInnerCityComponent::DoOnResourceLoaded() {
    const Ref<BaseInnerCityComponent> self(this);
    if (view && _level && _level->sceneObject) Ref(view)->BindSkin(viewObject, _level);
    Tell(&EntityComponentView::OnLoadComplete);
    ShowView();
    _loadCompleted = view != nullptr;
}

void BaseInnerCityComponent::Tell(void (EntityComponentView::*operation)()) const {
    if (const Ref<EntityComponentView> told = view) (*told.*operation)();
}

void BaseInnerCityComponent::ShowView() const {
    if (!_visible) return Tell(&EntityComponentView::OnDisappear);
    Tell(&EntityComponentView::OnAppear);
    Tell(&EntityComponentView::Refresh);
}

void BaseInnerCityComponent::OnUpdateCameraDistance(LodEntity& level, float distance, int lod) {
    if (view) Ref(view)->OnUpdateCameraDistance(level, distance, lod);
}

void BaseInnerCityComponent::OnAppear() {
    _visible = true;
    if (_loadCompleted) ShowView();
}

void BaseInnerCityComponent::OnDisappear() {
    _visible = false;
    if (_loadCompleted) ShowView();
}

void BaseInnerCityComponent::OnRecycle(LodEntity&) {
    _loadCompleted = _visible = false;
    _level = nullptr;
    _node = nullptr;
    _viewPath.clear();
    if (const auto last = std::exchange(view, nullptr)) last->Dispose();
    viewObject = nullptr;
    _instance.End();
}

void BaseInnerCityComponent::Refesh() const {
    if (!view) throw std::logic_error(fmt::format("the city's component {} has no view", _type));
    Tell(&EntityComponentView::Refresh);
}

void BaseInnerCityComponent::SendNotification(const std::string& msg, const Value& body) const {
    ApplicationFacade::instance().SendNotification(msg, body);
}

}  // namespace game
