/*
 * Clamps a value, shows it through the foreground's drawRegion, then raises onChange.
 */
#include "engine/widgets/ProgressBar.h"

namespace engine {

void ProgressBar::SetValue(float newValue) {
    // NaN becomes 0, since it never equals itself and would count as a change each time.
    newValue = std::isnan(newValue) ? 0 : Clamp01(newValue);
    if (std::exchange(value, newValue) == newValue) return;
    Show();

    struct Restore {
        Weak<ProgressBar> outer;
        ~Restore() { current = outer; }
    } restore{std::exchange(current, this)};
    onChange.Raise();
}

void ProgressBar::Show() {
    if (foreground) foreground->drawRegion = {0, 0, value, 1};
}

}  // namespace engine
