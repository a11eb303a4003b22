#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Turns what WidgetEvents sends to its object into events. Some callers replace all handlers of one (Clear, then Add),
// others join in.
class WidgetListener : public Component {
public:
    // The object's own, added if need be.
    static WidgetListener* Get(SceneObject* object) { return object ? object->GetOrAdd<WidgetListener>() : nullptr; }

    void OnPress(bool pressed) {
        onPress.Raise(sceneObject, pressed);
        if (sceneObject) (pressed ? onDown : onUp).Raise(sceneObject);
    }
    void OnClick() { onClick.Raise(sceneObject); }
    void OnDragStart() { onDragStart.Raise(sceneObject); }
    void OnDrag(Vector2 delta) { onDrag.Raise(sceneObject, delta); }
    void OnDragEnd() { onDragEnd.Raise(sceneObject); }
    void OnHover(bool over) { (over ? onEnter : onExit).Raise(sceneObject); }
    void OnScroll(float delta) { onScroll.Raise(sceneObject, delta); }
    void OnSelect(bool selected) { onSelect.Raise(sceneObject, selected); }

    Event<SceneObject*> onClick, onDown, onUp, onEnter, onExit, onDragStart, onDragEnd;
    Event<SceneObject*, bool> onPress, onSelect;
    Event<SceneObject*, Vector2> onDrag;
    Event<SceneObject*, float> onScroll;

private:
    BOOST_DESCRIBE_CLASS(WidgetListener, (Component),
                         (Get, OnPress, OnClick, OnDragStart, OnDrag, OnDragEnd, OnHover, OnScroll, OnSelect, onClick,
                          onDown, onUp, onEnter, onExit, onDragStart, onDragEnd, onPress, onSelect, onDrag, onScroll),
                         (), ())
};

}  // namespace engine
