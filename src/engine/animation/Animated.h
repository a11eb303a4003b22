#pragma once

#include "engine/scene/Component.h"

namespace engine {

// The base of what has a clock of its own: it moves by the scaled frame step, after the tweens, while it is active and
// enabled. Who overrides OnEnabled or OnDisabled calls the base's.
class Animated : public Component {
public:
    // For the frame loop: in the order in which they were made, each guarded alone.
    static void AdvanceAll();

protected:
    virtual void Advance(float seconds) = 0;

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(Animated, (Component), (), (), ())
};

}  // namespace engine
