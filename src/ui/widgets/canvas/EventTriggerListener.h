#pragma once

#include "ui/widgets/canvas/PassThrough.h"

namespace game {

// Turns the touches on a canvas object into callbacks.
class EventTriggerListener : public engine::PointerTrigger {
public:
    using PointerData = engine::PointerData;
    using Callback = std::function<void(SceneObject*, PointerData)>;

    // The object's own, added if need be.
    static EventTriggerListener* Get(SceneObject& object) { return object.GetOrAdd<EventTriggerListener>(); }

    // Whether the nearest raycaster above finds an object of that name there.
    bool IsPointPressSceneObject(const PointerData& data, std::string_view objectName) const;

    void UnregisterAllEvents();  // all but onDown and onClick

    void OnPointerDown(const PointerData& data) override;
    void OnPointerUp(const PointerData& data) override;
    void OnPointerClick(const PointerData& data) override;  // the template's calls don't run for it
    void OnBeginDrag(const PointerData& data) override;
    void OnDrag(const PointerData& data) override;
    void OnEndDrag(const PointerData& data) override;

    Callback onDown, onUp, onBeginDrag, onDraging, onEndDrag;
    Callback onClick;         // when press and release lie less than 5/96 of an inch apart
    bool penetrable = false;  // presses and drags go on to what lies behind

private:
    PassThrough _press, _drag;

    BOOST_DESCRIBE_CLASS(EventTriggerListener, (engine::PointerTrigger),
                         (Get, IsPointPressSceneObject, UnregisterAllEvents, onDown, onUp, onBeginDrag, onDraging,
                          onEndDrag, onClick, penetrable),
                         (), ())
};

}  // namespace game
