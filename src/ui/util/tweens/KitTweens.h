#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/widgets/controls/ProgressBar.h"
#include "engine/widgets/tweens/WidgetTween.h"
#include "foundation/Engine.h"

#include <map>

namespace game {

// Fades the widget or panel of its object, or else the first below, in step with the others: whichever is enabled takes
// the phase of the leader. There is one leader for all groups; a group only decides who succeeds it.
class SyncTweenAlpha : public engine::WidgetTween {
public:
    static SyncTweenAlpha* GetLeader(int group);

    float value() const;
    void set_value(float newAlpha);
    float alpha() const { return value(); }
    void set_alpha(float newAlpha) { set_value(newAlpha); }
    void SetStartToCurrentValue() { from = value(); }
    void SetEndToCurrentValue() { to = value(); }

    int syncGroup = 0;
    float from = 1, to = 1;

protected:
    void OnEnabled() override;
    void Show(float factor) override { set_value(engine::Lerp(from, to, factor)); }

private:
    engine::WidgetRect* Faded() const;

    static inline Weak<SyncTweenAlpha> _leader;
    static inline std::map<int, std::vector<Weak<SyncTweenAlpha>>> _groups;
    static inline const ResetAtEnd _reset{_groups};

    mutable Weak<engine::WidgetRect> _faded;

    BOOST_DESCRIBE_CLASS(SyncTweenAlpha, (engine::WidgetTween),
                         (GetLeader, value, set_value, alpha, set_alpha, SetStartToCurrentValue, SetEndToCurrentValue,
                          syncGroup, from, to),
                         (), ())
};

// Moves the progress bar beside it. Without one it reads 0.
class TweenProgress : public engine::WidgetTween {
public:
    float value() const;
    void set_value(float newValue);
    void SetStartToCurrentValue() { from = value(); }
    void SetEndToCurrentValue() { to = value(); }

    float from = 1, to = 1;

protected:
    void Show(float factor) override { set_value(engine::Lerp(from, to, factor)); }

private:
    BOOST_DESCRIBE_CLASS(TweenProgress, (engine::WidgetTween),
                         (value, set_value, SetStartToCurrentValue, SetEndToCurrentValue, from, to), (), ())
};

}  // namespace game
