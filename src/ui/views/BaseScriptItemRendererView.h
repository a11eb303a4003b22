#pragma once

#include "ui/lists/ListContract.h"
#include "ui/views/BaseScriptView.h"

namespace engine {
class Widget;
}

namespace game {

// A script view that is one row of a list. Each touch that its skin passes on is raised to the host, while there is one
// and the object is active, and then given to a hook.
class BaseScriptItemRendererView : public BaseScriptView, public virtual IItemRenderer {
public:
    void Replace(SceneObject& viewObj) override;  // takes over the skin's six callbacks
    void Dispose() override { BaseScriptView::Dispose(); }

    SceneObject* viewObject() const override { return sceneObject(); }
    Value data() const override { return _data; }
    void set_data(Value data) override { _data = std::move(data); }
    int index() const override { return _index; }
    void set_index(int index) override { _index = index; }
    bool selected() const override { return _selected; }
    void set_selected(bool selected) override { _selected = selected; }
    IItemRendererHost* host() const override { return _host; }
    void set_host(IItemRendererHost* host) override { _host = host; }

    Vector3 center() override;  // of the widget that the object had when first asked, else the object's position
    void MarkSizeDirty() final { _size.reset(); }
    Vector2 size() override;  // of all its widgets, as of the first question after MarkSizeDirty

    void Refresh() override {}
    void OnUpdate() override {}

protected:
    virtual void DoPress(bool /*pressed*/) {}
    virtual void DoDragStart(SceneObject*) {}
    virtual void DoDrag(Vector2 /*delta*/) {}
    virtual void DoDragEnd(SceneObject*) {}
    virtual void DoScroll(float /*delta*/) {}
    virtual void DoClick() {}

private:
    void Report(std::string_view eventName, Value param);
    void HandlePress(bool pressed);
    void HandleDragStart();
    void HandleDrag(Vector2 delta);
    void HandleDragEnd();
    void HandleScroll(float delta);
    void HandleClick();

    Value _data;
    int _index = 0;
    bool _selected = false;
    Weak<IItemRendererHost> _host;
    std::optional<Weak<engine::Widget>> _widget;
    std::optional<Vector2> _size;

    BOOST_DESCRIBE_CLASS(BaseScriptItemRendererView, (BaseScriptView, IItemRenderer),
                         (Replace, Dispose, viewObject, data, set_data, index, set_index, selected, set_selected, host,
                          set_host, center, MarkSizeDirty, size, Refresh, OnUpdate),
                         (DoPress, DoDrag, DoScroll, DoClick), ())
};

// Makes renderers of one class, which is a BaseScriptView too, each on an active copy of the template.
class MainGenericItemRendererFactory : public IItemRendererFactory {
public:
    explicit MainGenericItemRendererFactory(std::function<Ref<Object>()> makeRenderer)
        : _makeRenderer(std::move(makeRenderer)) {}

    template <class Renderer>
    static Ref<MainGenericItemRendererFactory> Of() {
        return MakeRef<MainGenericItemRendererFactory>([] { return MakeRef<Renderer>(); });
    }
    static Ref<MainGenericItemRendererFactory> Make(std::string rendererClass);

    Ref<IItemRenderer> CreateItem(SceneObject* itemTemplate) override;
    void DestroyItem(IItemRenderer* renderer) override;

private:
    std::function<Ref<Object>()> _makeRenderer;

    BOOST_DESCRIBE_CLASS(MainGenericItemRendererFactory, (IItemRendererFactory), (Make), (), ())
};

}  // namespace game
