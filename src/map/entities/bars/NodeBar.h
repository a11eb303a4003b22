#pragma once

// What the native bars share.

#include "engine/tween/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "map/entities/bars/BaseMapEntityUIComponent.h"
#include "map/entities/components/DisplayComponent.h"

namespace game {

// Keeps one context, which it fills anew for each data. The view's data is the display record's context.
class BarFactory : public BaseMapEntityUIComponent::IUIContextFactory {
public:
    Ref<UIComponentContext> GetContext(const Value& data) override;
    void Clear() override;

protected:
    BarFactory(std::string_view viewPath, std::string_view targetName, Vector3 offset = {})
        : _offset(offset), _viewPath(viewPath), _targetName(targetName) {}

    virtual void Adjust(UIComponentContext& /*context*/, MapDisplayData* /*display*/) {}

    Vector3 _offset;

private:
    const std::string_view _viewPath, _targetName;  // constants
    Ref<UIComponentContext> _context;

    BOOST_DESCRIBE_CLASS(BarFactory, (BaseMapEntityUIComponent::IUIContextFactory), (), (), ())
};

// The view of a bar. One that names widgets to fade begins opaque, whatever the last user of its object left.
class BarSkin : public BaseScriptView {
public:
    using Label = engine::Label;
    using Sprite = engine::SpriteWidget;

    using BaseScriptView::BaseScriptView;

    // Each does nothing when it was the last of the two, unless the alpha is another.
    void Appear(float alpha = 1);
    void Disappear();

    float AlphaGetter() const { return _alpha; }
    void AlphaSetter(float alpha);

    void Dispose() override;

protected:
    void Fade(std::initializer_list<engine::Widget*> widgets);  // for a constructor; some may be missing

private:
    void FadeTo(float alpha, float seconds);
    void StopFading();

    std::vector<Weak<engine::Widget>> _fading;
    Ref<engine::Tween> _tween;
    float _alpha = 1, _goal = 1;
    bool _appeared = false;

    BOOST_DESCRIBE_CLASS(BarSkin, (BaseScriptView), (Appear, Disappear, AlphaGetter, AlphaSetter), (), ())
};

// A bar in the HUD's container for the map, or for the city if its context says so.
class MapBar : public BaseMapEntityUIComponent {
public:
    using BaseMapEntityUIComponent::BaseMapEntityUIComponent;

    void SetScale(int lod);  // to one, at any level

protected:
    Transform* GetViewParent() override;

    static Transform* MapContainer();
    static int CameraLevel();
    static bool CameraWithin(int lowest, int highest) { return lowest <= CameraLevel() && CameraLevel() <= highest; }

    BOOST_DESCRIBE_CLASS(MapBar, (BaseMapEntityUIComponent), (SetScale), (), ())
};

// One that shows a Node on a Skin.
template <class Node, class Skin>
class NodeBar : public MapBar {
public:
    using MapBar::MapBar;

    Skin* skin() const { return dynamic_cast<Skin*>(uiView()); }  // null until the view has arrived

protected:
    virtual void Fill(Node& node, Skin& skin) = 0;

    Weak<Node> _node;  // null for data of another kind

private:
    void OnCreateComponentContex(const Value& data) final { _node = NodeOf<Node>(data.If<MapDisplayData>()); }
    Ref<BaseScriptView> CreateView(SceneObject& viewObj) final { return MakeRef<Skin>(viewObj); }
    void RefreshView(const Value&) final {
        if (_node && skin()) Fill(*_node, *skin());
    }
};

}  // namespace game
