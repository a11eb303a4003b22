#pragma once

#include "engine/widgets/Widget.h"
#include "engine/widgets/controls/WiredCall.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(BarDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// Shows a value from 0 to 1 as the part of a widget that is drawn; a filled sprite shows it by its own settings.
class ProgressBar : public Component {
public:
    float GetValue() const { return value; }
    void SetValue(float newValue);  // clamped, and moved to the nearest step

    // Shows the value now. Only needed after a change of its parts.
    void ForceUpdate();

    static inline Weak<ProgressBar> current;  // the one whose onChange is being raised

    Weak<Widget> foreground;  // as large as the full bar
    Weak<Widget> background;
    Weak<Transform> thumb;  // is kept at the end of what is drawn
    BarDirection direction = BarDirection::LeftToRight;
    int steps = 0;  // above 1: the number of values that it can have
    std::vector<WiredCall> calls;
    Event<> onChange;  // on a real change only

protected:
    void OnEnabled() override { ForceUpdate(); }
    void OnAfterFrame() override { PlaceThumb(); }  // the bar may have moved or grown

    // The part that is drawn, as shares of the way along its direction.
    virtual Vector2 DrawnSpan() const { return {0, value}; }

    int BarAxis() const { return direction >= BarDirection::BottomToTop; }
    bool IsReversed() const { return direction == BarDirection::RightToLeft || direction == BarDirection::TopToBottom; }

private:
    void PlaceThumb() const;

    float value = 1;  // named as templates write it

    BOOST_DESCRIBE_CLASS(ProgressBar, (Component),
                         (GetValue, SetValue, ForceUpdate, current, foreground, background, thumb, direction, steps,
                          calls, onChange),
                         (), (value))
};

// A bar that the player sets by touching its object.
class Slider : public ProgressBar {
public:
    void OnPress(bool pressed);
    void OnDrag(Vector2 delta);

    Event<> onDragFinished;

protected:
    void OnCreated() override { MakeTouchable(*sceneObject); }

    virtual float ValueAt(float share) const { return share; }

private:
    BOOST_DESCRIBE_CLASS(Slider, (ProgressBar), (OnPress, OnDrag, onDragFinished), (), ())
};

// A slider that draws a piece of its foreground, which travels with the value.
class ScrollBar : public Slider {
public:
    float BarSize() const { return barSize; }
    void SetBarSize(float share);

protected:
    Vector2 DrawnSpan() const override;
    float ValueAt(float share) const override;

private:
    float barSize = 1;  // named as templates write it

    BOOST_DESCRIBE_CLASS(ScrollBar, (Slider), (BarSize, SetBarSize), (), (barSize))
};

}  // namespace engine
