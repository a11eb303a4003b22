#pragma once

#include "engine/core/Describe.h"

#include <vector>

namespace engine {

// Tangents are slopes, value per time. An infinite one holds the value until the next key.
struct CurveKey {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;

    friend bool operator==(const CurveKey&, const CurveKey&) = default;
};
BOOST_DESCRIBE_STRUCT(CurveKey, (), (time, value, inTangent, outTangent))

// A cubic Hermite curve through its keys: flat outside them, 0 without any.
struct Curve {
    std::vector<CurveKey> keys;  // by rising time

    static Curve Linear(float startTime, float startValue, float endTime, float endValue);
    static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    float Evaluate(float time) const;

    friend bool operator==(const Curve&, const Curve&) = default;
};
BOOST_DESCRIBE_STRUCT(Curve, (), (keys))

}  // namespace engine
