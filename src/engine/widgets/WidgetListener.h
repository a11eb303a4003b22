#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Turns what is sent to its object into events.
class WidgetListener : public Component {
public:
    // The object's own, added if need be.
    static WidgetListener* Get(SceneObject* object) { return object ? object->GetOrAdd<WidgetListener>() : nullptr; }

    void OnClick() { onClick.Raise(sceneObject); }

    Event<SceneObject*> onClick;

private:
    BOOST_DESCRIBE_CLASS(WidgetListener, (Component), (Get, OnClick, onClick), (), ())
};

}  // namespace engine
