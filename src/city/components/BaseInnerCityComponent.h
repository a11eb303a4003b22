#pragma once

#include "city/model/InnerCityNodeBaseVO.h"
#include "map/views/EntityComponentView.h"

namespace game {

// A component that scripts have configured for a node of the city: a bubble, a scaffold, an effect. It binds the
// configuration's view to an instance of a template, or without a path to nothing, and shows it while the node's
// condition holds. It serves one binding of its entity.
class BaseInnerCityComponent : public MapEntityComponent {
public:
    BaseInnerCityComponent(BaseComponentConfig* config, uint8_t type, std::string viewPath, bool refreshOnAppear,
                           bool defaultCondition, EntityComponentView* view);
    static Ref<BaseInnerCityComponent> Make(BaseComponentConfig* config, uint8_t type, std::string viewPath,
                                            bool refreshOnAppear, bool defaultCondition, EntityComponentView* view);

    // One for each of the node's configurations.
    static void AddConfigured(LodEntity& level, const InnerCityNodeBaseVO& node);

    uint8_t type() const override { return _type; }
    bool refreshOnEntityAppear() const override { return _refreshOnAppear; }
    bool canShow() const override;

    // Whether it is the explore bubble of the area that comes next, and that needs the hall or the defence centre.
    bool IsNextUnLock(const std::string& metaID) const;

    // It takes a display record, and gives its node.
    Value data() const override { return _node; }
    void set_data(const Value& value) override;

    void OnAdd(LodEntity& level) override { _level = &level; }
    void OnReinitialize(LodEntity& level) override;  // again, it binds the view that it has now
    void OnUpdateCameraDistance(LodEntity& level, float distance, int lod) override;
    void OnAppear() override;
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    void Refesh() const;  // throws without a view
    void SendNotification(const std::string& msg, const Value& body) const;

    const Ref<BaseComponentConfig> config;
    Ref<EntityComponentView> view;
    Weak<SceneObject> viewObject;

private:
    void DoOnResourceLoaded();
    void Tell(void (EntityComponentView::*operation)()) const;
    void ShowView() const;

    const uint8_t _type;
    const bool _refreshOnAppear, _defaultCondition;
    std::string _viewPath;
    Weak<LodEntity> _level;
    Ref<InnerCityNodeBaseVO> _node;
    InstanceLease _instance;
    bool _loadCompleted = false, _visible = false;

    BOOST_DESCRIBE_CLASS(BaseInnerCityComponent, (MapEntityComponent),
                         (Make, IsNextUnLock, Refesh, SendNotification, config, view, viewObject), (), ())
};

}  // namespace game
