#pragma once

#include "engine/render/Camera.h"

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
};

}  // namespace engine
