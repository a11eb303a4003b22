#include "engine/core/types/TypeOf.h"
#include "engine/script/Domain.h"
#include "map/entities/bars/BaseMapEntityUIComponent.h"
#include "map/nodes/AllianceNodes.h"
#include "map/nodes/NodeKinds.h"
#include "scripting/adapters/MapAdapters.h"

namespace game {
namespace {

// clang-format off
class ICoordinateVOAdapter : public Adaptor<ICoordinateVO> {
    int x() const override { return Implement<int>(Own("x")); }
    int y() const override { return Implement<int>(Own("y")); }
    int type() const override { return OrMinusOne("type"); }
    int menuType() const override { return OrMinusOne("menuType"); }

    int OrMinusOne(const char* name) const { return Override(Marked(Marking::None, Own(name)), [] { return -1; }); }
};

class IUIContextFactoryAdapter : public Adaptor<BaseMapEntityUIComponent::IUIContextFactory> {
    Ref<UIComponentContext> GetContext(const Value& data) override {
        return Implement<Ref<UIComponentContext>>(Lasting("GetContext"), data);
    }
    void Clear() override { Implement(Lasting("Clear")); }
};

class BaseMapEntityUIComponentAdapter : public Adaptor<BaseMapEntityUIComponent> {
public:
    using Adaptor::Adaptor;

private:
    using Bar = BaseMapEntityUIComponent;

    uint8_t type() const override { return Override(Own("type"), [&] { return Bar::type(); }); }
    void set_type(uint8_t value) override { Override(Own("set_type"), [&] { Bar::set_type(value); }, value); }
    bool canShow() const override { return Implement<bool>(Lasting(Own("canShow"))); }
    bool refreshOnEntityAppear() const override { return Implement<bool>(Lasting(Own("refreshOnEntityAppear"))); }
    Value data() const override { return Override(Own("data"), [&] { return Bar::data(); }); }
    void set_data(const Value& value) override { Override(Own("set_data"), [&] { Bar::set_data(value); }, value); }
    bool initialized() const override { return Override(Own("initialized"), [&] { return Bar::initialized(); }); }
    void set_initialized(bool value) override {
        Override(Own("set_initialized"), [&] { Bar::set_initialized(value); }, value);
    }
    Transform* uiFollowTarget() const override {
        return Override(Own("uiFollowTarget"), [&] { return Bar::uiFollowTarget(); });
    }
    void set_uiFollowTarget(Transform* value) override {
        Override(Own("set_uiFollowTarget"), [&] { Bar::set_uiFollowTarget(value); }, value);
    }
    BaseScriptView* uiView() const override { return Override(Own("uiView"), [&] { return Bar::uiView(); }); }
    void set_uiView(BaseScriptView* value) override {
        Override(Own("set_uiView"), [&] { Bar::set_uiView(value); }, value);
    }

    void OnCreateComponentContex(const Value& data) override { Implement(Lasting("OnCreateComponentContex"), data); }
    Transform* GetViewParent() override { return Implement<Transform*>(Lasting("GetViewParent")); }
    Ref<BaseScriptView> CreateView(SceneObject& viewObj) override {
        return Implement<Ref<BaseScriptView>>(Lasting("CreateView"), viewObj);
    }
    // A script is given the component's data, not its context's.
    void RefreshView(const Value&) override { Implement(Lasting("RefreshView"), data()); }

    void OnAdd(LodEntity& level) override { Override("OnAdd", [&] { Bar::OnAdd(level); }, level); }
    void OnReinitialize(LodEntity& level) override {
        Override("OnReinitialize", [&] { Bar::OnReinitialize(level); }, level);
    }
    void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) override {
        Override("OnUpdateCameraDistance", [] {}, level, distance, lod);
    }
    void OnAppear() override { Override("OnAppear", [&] { Bar::OnAppear(); }); }
    void OnDisappear() override { Override("OnDisappear", [&] { Bar::OnDisappear(); }); }
    void AddGuide(Vector3 offset, int depth, const std::string& assetPath) override {
        Override("AddGuide", [&] { Bar::AddGuide(offset, depth, assetPath); }, offset, depth, assetPath);
    }
    void RemoveGuide() override { Override("RemoveGuide", [&] { Bar::RemoveGuide(); }); }
    void BeforeViewDispose() override { Override("BeforeViewDispose", [] {}); }
    void OnRecycle(LodEntity& level) override { Override("OnRecycle", [&] { Bar::OnRecycle(level); }, level); }
};
// clang-format on

}  // namespace

void AddMapBarAdapters(engine::Domain& domain) {
    using Factory = BaseMapEntityUIComponent::IUIContextFactory;
    domain.AddBase<ICoordinateVO, ICoordinateVOAdapter>();
    domain.AddBase<Factory, IUIContextFactoryAdapter>();
    domain.AddBase<BaseMapEntityUIComponent, BaseMapEntityUIComponentAdapter, void(), void(Ref<Factory>, uint8_t)>();

    domain.AddCallback<void(MapWorldEventVO*)>("WorldEventAction");
    domain.AddCallback<int(MapNodeAllianceCastleVO*, MapNodeAllianceCastleVO*)>("CastleComparison");
}

}  // namespace game
