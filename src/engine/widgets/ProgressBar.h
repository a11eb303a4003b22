#pragma once

#include "engine/core/Event.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows a value from 0 to 1 as the part of a widget that is drawn, from the left.
class ProgressBar : public Component {
public:
    float GetValue() const { return value; }
    void SetValue(float newValue);  // clamped

    static inline Weak<ProgressBar> current;  // the one whose onChange is being raised

    Weak<Widget> foreground;
    Event<> onChange;  // on a real change only

protected:
    void OnEnabled() override { Show(); }

private:
    void Show();

    float value = 1;  // named as templates write it

    BOOST_DESCRIBE_CLASS(ProgressBar, (Component), (GetValue, SetValue, current, foreground, onChange), (), (value))
};

}  // namespace engine
