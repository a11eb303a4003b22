#pragma once

#include "map/views/EntityComponentView.h"

namespace game {

// The HUD's containers for the bars of the map, as scripts have assigned them.
struct MapNodeUIBarContainer {
    static inline Weak<Transform> cityInfoContainer, armyInfoContainer;
};
BOOST_DESCRIBE_STRUCT(MapNodeUIBarContainer, (), (cityInfoContainer, armyInfoContainer))

// A bar or bubble of an entity: a view in the HUD that follows a point under the component's level. Its factory says
// which template and where; a subclass binds and fills the view, which may arrive at any time. Scripts derive from it.
class BaseMapEntityUIComponent : public MapEntityComponent {
public:
    class IUIContextFactory : public virtual Object {
    public:
        virtual Ref<UIComponentContext> GetContext(const Value& data) = 0;
        virtual void Clear() = 0;  // the component has let go of the context

        BOOST_DESCRIBE_CLASS(IUIContextFactory, (), (GetContext, Clear), (), ())
    };

    // Without a factory it has no context, and so asks for no view.
    BaseMapEntityUIComponent() = default;
    BaseMapEntityUIComponent(Ref<IUIContextFactory> factory, uint8_t type)
        : _factory(std::move(factory)), _type(type) {}

    uint8_t type() const override { return _type; }
    bool canShow() const override = 0;
    void set_data(const Value& value) override;  // the same again is ignored, unless forceUpdate is set

    void OnAdd(LodEntity& level) override { _level = &level; }
    void OnReinitialize(LodEntity& level) override;
    void OnAppear() override;  // each one fills the view anew
    void OnDisappear() override;
    void OnRecycle(LodEntity& level) override;

    // An effect that points at the view, if that is there. A second call only moves it.
    virtual void AddGuide(Vector3 offset, int depth, const std::string& assetPath);
    virtual void RemoveGuide() { _guide.Remove(); }

    virtual Transform* uiFollowTarget() const { return _uiFollowTarget; }
    virtual BaseScriptView* uiView() const { return _uiView.Get(); }

    void SendNotification(const std::string& msg, const Value& body);

    Weak<SceneObject> viewObject;
    bool forceUpdate = false;

protected:
    virtual void set_type(uint8_t value) { _type = value; }
    virtual void set_uiFollowTarget(Transform* value) { _uiFollowTarget = value; }
    virtual void set_uiView(BaseScriptView* value) { _uiView = value; }

    virtual void OnCreateComponentContex(const Value& data) = 0;  // for new data, before canShow is asked
    virtual Transform* GetViewParent() = 0;
    virtual Ref<BaseScriptView> CreateView(SceneObject& viewObj) = 0;
    virtual void RefreshView(const Value& viewData) = 0;
    virtual void OnViewShown() {}  // after that, when it both has its view and has appeared
    virtual void BeforeViewDispose() {}

    Ref<UIComponentContext> _context;
    bool _visible = false;

private:
    void OnResourceCompleted(SceneObject& instance);
    void MakeFollowTarget();
    void Refresh();

    const Ref<IUIContextFactory> _factory;
    uint8_t _type = 0;
    Weak<LodEntity> _level;
    InstanceLease _instance;
    Weak<Transform> _uiFollowTarget;
    Ref<BaseScriptView> _uiView;
    ViewGuide _guide;

    BOOST_DESCRIBE_CLASS(BaseMapEntityUIComponent, (MapEntityComponent),
                         (AddGuide, RemoveGuide, uiFollowTarget, uiView, SendNotification, viewObject, forceUpdate),
                         (set_type, set_uiFollowTarget, set_uiView, OnCreateComponentContex, GetViewParent, CreateView,
                          RefreshView, BeforeViewDispose, _context, _visible),
                         ())
};

}  // namespace game
