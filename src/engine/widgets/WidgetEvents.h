#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace engine {

struct WidgetTouch {
    Vector2 position;  // pixels from the bottom left
};

// Stands on the UI camera, and tells what the widgets' events are about.
class WidgetEvents : public Component {
public:
    // Null outside an event.
    static inline WidgetTouch* currentTouch = nullptr;
    static inline Weak<Camera> currentCamera;

    // A change sends OnSelect(false) to the old object, then OnSelect(true) to the new. Either may be null.
    static SceneObject* Selected() { return _selected; }
    static void Select(SceneObject* object);

private:
    static inline Weak<SceneObject> _selected;
};

}  // namespace engine
