#pragma once

// How a list, its renderers and the factory that makes them talk to each other.

#include "engine/scene/SceneObject.h"
#include "foundation/Engine.h"
#include "foundation/IDisposable.h"

namespace game {

class IItemRendererHost;

// Shows one entry of a list's data. It is disposed of before its object is destroyed.
class IItemRenderer : public virtual IDisposable {
public:
    virtual SceneObject* viewObject() const = 0;

    virtual Value data() const = 0;  // none while it is spare
    virtual void set_data(Value data) = 0;
    virtual int index() const = 0;
    virtual void set_index(int index) = 0;
    virtual bool selected() const = 0;
    virtual void set_selected(bool selected) = 0;
    virtual IItemRendererHost* host() const = 0;
    virtual void set_host(IItemRendererHost* host) = 0;

    virtual Vector3 center() = 0;  // in the world
    virtual void MarkSizeDirty() = 0;
    virtual Vector2 size() = 0;  // in its parent's units

    virtual void Refresh() = 0;   // redraws from the data
    virtual void OnUpdate() = 0;  // once a frame, while it has data

    BOOST_DESCRIBE_CLASS(IItemRenderer, (IDisposable),
                         (viewObject, data, set_data, index, set_index, selected, set_selected, host, set_host, center,
                          MarkSizeDirty, size, Refresh, OnUpdate),
                         (), ())
};

// For the lists that keep only what is in view.
class IReusableItemRenderer : public virtual IItemRenderer {
public:
    virtual float GetSize() = 0;  // along the way that the list scrolls

    BOOST_DESCRIBE_CLASS(IReusableItemRenderer, (IItemRenderer), (GetSize), (), ())
};

// A list as its renderers see it.
class IItemRendererHost : public virtual Object {
public:
    virtual void Reposition(bool asyncMode) = 0;  // with `asyncMode` the layout may wait for the next frame
    virtual void OnItemEventRaised(IItemRenderer* render, std::string_view eventName, Value param) = 0;
    virtual Value context() const = 0;

    BOOST_DESCRIBE_CLASS(IItemRendererHost, (), (Reposition, OnItemEventRaised, context), (), ())
};

class IItemRendererFactory : public virtual Object {
public:
    virtual Ref<IItemRenderer> CreateItem(SceneObject* itemTemplate) = 0;  // may give null
    virtual void DestroyItem(IItemRenderer* renderer) = 0;                 // disposes of it, and destroys its object

    BOOST_DESCRIBE_CLASS(IItemRendererFactory, (), (CreateItem, DestroyItem), (), ())
};

// What renderers raise, each with its parameter.
struct ItemRendererEventNames {
    static constexpr std::string_view PRESS = "Press";              // bool: false for the release
    static constexpr std::string_view CLICK = "Click";              // none
    static constexpr std::string_view DOUBLECLICK = "DoubleClick";  // left to scripts
    static constexpr std::string_view DRAG = "Drag";                // Vector2: this step's move
    static constexpr std::string_view DRAGSTART = "DragStart";      // the view object
    static constexpr std::string_view DRAGEND = "DragEnd";          // the view object
    static constexpr std::string_view SCROLL = "Scroll";            // float
};
BOOST_DESCRIBE_STRUCT(ItemRendererEventNames, (), (PRESS, CLICK, DOUBLECLICK, DRAG, DRAGSTART, DRAGEND, SCROLL))

class ItemEventArgs : public Object {
public:
    ItemEventArgs(Value content, int count) : body(std::move(content)), quantity(count) {}
    static Ref<ItemEventArgs> Make(Value body, int quantity) { return MakeRef<ItemEventArgs>(body, quantity); }

    Value body;
    int quantity;

    BOOST_DESCRIBE_CLASS(ItemEventArgs, (), (Make, body, quantity), (), ())
};

// The base of the list components; one finds the list that encloses it by this class.
class AbstractListComponent : public Component, public IItemRendererHost {
public:
    virtual void set_context(Value context) = 0;
    virtual void OnItemEventMasked(std::string_view /*eventName*/) {}  // a list inside keeps that event for itself

    BOOST_DESCRIBE_CLASS(AbstractListComponent, (Component, IItemRendererHost), (set_context, OnItemEventMasked), (),
                         ())
};

}  // namespace game
