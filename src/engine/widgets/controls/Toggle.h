#pragma once

#include "engine/widgets/controls/WiredCall.h"

namespace engine {

// Is on or off, and changes with a click. Of the enabled toggles of a group, one at most is on.
class Toggle : public Component {
public:
    bool GetValue() const { return value; }
    void SetValue(bool on);  // the one that it turns off is told first

    // Runs the callbacks as a change does.
    void Notify() { NotifyAs(*this, onChange, calls); }

    void OnClick();

    static inline Weak<Toggle> current;  // the one whose onChange is being raised

    int group = 0;           // 0: none
    bool mayBeNone = false;  // a click may turn off the one of its group that is on
    Weak<SceneObject> mark;  // active while it is on
    std::vector<WiredCall> calls;
    Event<> onChange;  // on a real change only

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static inline std::vector<Toggle*> _all;

    bool value = false;  // named as templates write it

    BOOST_DESCRIBE_CLASS(Toggle, (Component),
                         (GetValue, SetValue, Notify, OnClick, current, group, mayBeNone, mark, calls, onChange), (),
                         (value))
};

}  // namespace engine
