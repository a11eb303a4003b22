#include "engine/core/math/Curve.h"

#include <cmath>

namespace engine {

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    const float slope = startTime == endTime ? 0 : (endValue - startValue) / (endTime - startTime);
    return {{{startTime, startValue, 0, slope}, {endTime, endValue, slope, 0}}};
}

Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return {{{startTime, startValue}, {endTime, endValue}}};
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;

    // A plain search: curves have few keys, and those of a damaged file may be out of order.
    const auto next = std::ranges::find_if(keys, [time](const CurveKey& key) { return key.time > time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;

    const CurveKey& from = next[-1];
    const CurveKey& to = *next;
    if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) return from.value;

    const float span = to.time - from.time;
    const float t = (time - from.time) / span;
    const float rest = 1 - t;
    return from.value + (to.value - from.value) * t * t * (3 - 2 * t) +
           span * t * rest * (from.outTangent * rest - to.inTangent * t);
}

}  // namespace engine
