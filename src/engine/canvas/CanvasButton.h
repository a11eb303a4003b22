#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace engine {

// A button of the canvas.
class CanvasButton : public Component {
public:
    Event<> onClick;

    BOOST_DESCRIBE_CLASS(CanvasButton, (Component), (onClick), (), ())
};

}  // namespace engine
