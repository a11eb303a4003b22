#pragma once

#include "engine/core/Describe.h"

#include <optional>

namespace engine {

// How a motion spends its time. Unset acts as OutQuad. Templates may hold the numbers, so the order stays.
// clang-format off
BOOST_DEFINE_ENUM_CLASS(EaseKind,
    Unset, Linear,
    InSine, OutSine, InOutSine,
    InQuad, OutQuad, InOutQuad,
    InCubic, OutCubic, InOutCubic,
    InQuart, OutQuart, InOutQuart,
    InQuint, OutQuint, InOutQuint,
    InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc,
    InElastic, OutElastic, InOutElastic,
    InBack, OutBack, InOutBack,
    InBounce, OutBounce, InOutBounce,
    OutFlash)
// clang-format on

// The share of the way after a share of the time: exactly 0 at 0, and exactly 1 at 1. The last argument is the
// overshoot of the Back kinds, and for OutFlash the number of swings between 0 and 1; an even one ends at 0.
float Eased(EaseKind kind, float progress, std::optional<float> overshootOrFlashes = {});

}  // namespace engine
