#include "engine/widgets/controls/Toggle.h"

#include "engine/widgets/Widget.h"

namespace engine {

void Toggle::SetValue(bool on) {
    if (std::exchange(value, on) == on) return;
    if (mark) mark->SetActive(on);
    if (on && group != 0) {
        for (Toggle* other : std::vector(_all)) {
            if (other != this && other->group == group) other->SetValue(false);
        }
    }
    if (value == on) Notify();  // unless one of those has turned it off again
}

void Toggle::OnClick() {
    if (Enabled() && (!value || group == 0 || mayBeNone)) SetValue(!value);
}

void Toggle::OnEnabled() {
    _all.push_back(this);
    MakeTouchable(*sceneObject);
    if (mark) mark->SetActive(value);
}

void Toggle::OnDisabled() {
    std::erase(_all, this);
}

}  // namespace engine
