#pragma once

#include "engine/widgets/WidgetEvents.h"

namespace engine {

// Passes the selection on when its object gets an arrow key; Tab counts as down.
class KeyNavigation : public Component {
public:
    void OnKey(Key key) {
        SceneObject* next = key == Key::UpArrow ? onUp : key == Key::DownArrow || key == Key::Tab ? onDown : nullptr;
        if (Enabled() && next && next->ActiveInHierarchy()) WidgetEvents::Select(next);
    }

    Weak<SceneObject> onUp, onDown;

    BOOST_DESCRIBE_CLASS(KeyNavigation, (Component), (OnKey, onUp, onDown), (), ())
};

}  // namespace engine
