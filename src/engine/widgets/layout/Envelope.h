#pragma once

#include "engine/scene/Transform.h"

namespace engine {

// Fits the widget on its object round the widgets below a target: when it starts, and whenever it is asked to. The
// widget itself must not lie below the target.
class Envelope : public Component {
public:
    void Execute();

    Weak<Transform> targetRoot;
    Vector2 padding;  // on each side

private:
    void OnStarted() override { Execute(); }

    BOOST_DESCRIBE_CLASS(Envelope, (Component), (Execute, targetRoot, padding), (), ())
};

}  // namespace engine
