/*
 * Turns a share of the time into a share of the way. A kind's place in the enum gives a family,
 * whose In curve is computed, and a side, which says how that curve is mirrored. Linear and
 * OutFlash are dealt with before this, and so are the ends, which rounding in a curve could
 * otherwise shift.
 */
#include "engine/tween/Ease.h"

#include "engine/core/math/Scalar.h"

namespace engine {
namespace {

// Both enums follow the order of EaseKind, whose numbers are converted straight into them.
enum class Family { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Elastic, Back, Bounce };
enum class Side { In, Out, InOut };

float InElastic(float t, float period) {
    // At t = 1 the sine stands at -Pi / 2, which gives 1; each tenth before that halves the swing.
    return -Exp2(10 * (t - 1)) * Sin((t - 1 - period / 4) * 2 * Pi / period);
}

// Four parabolas, each with a quarter of the height of the one before.
float OutBounce(float t) {
    // The lowest arc is the one that counts: t = 0.5 puts `at` at 1.375, where the second gives
    // 0.765625.
    const auto arc = [at = t * 2.75f](float middle, float depth) { return (at - middle) * (at - middle) + 1 - depth; };
    return std::min({arc(0, 1), arc(1.5f, 0.25f), arc(2.25f, 0.0625f), arc(2.625f, 0.015625f)});
}

// Out and InOut are made by mirroring this.
float In(Family family, float t, float overshoot, float period) {
    switch (family) {
        case Family::Sine: return 1 - Cos(t * Pi / 2);
        case Family::Quad: return t * t;
        case Family::Cubic: return t * t * t;
        case Family::Quart: return t * t * t * t;
        case Family::Quint: return t * t * t * t * t;
        case Family::Expo: return Exp2(10 * (t - 1));
        case Family::Circ: return 1 - std::sqrt(1 - t * t);
        case Family::Elastic: return InElastic(t, period);
        case Family::Back: return t * t * ((overshoot + 1) * t - overshoot);
        case Family::Bounce: return 1 - OutBounce(1 - t);
    }
    return t;
}

float OutFlash(float progress, int flashes) {
    // Odd swings run back. With 3 flashes, 0.5 is halfway through the second swing; OutQuad makes
    // that 0.75, and the result is 0.25.
    const float swings = progress * static_cast<float>(flashes);
    const float share = Eased(EaseKind::OutQuad, swings - std::floor(swings));
    return Floor(swings) % 2 == 0 ? share : 1 - share;
}

}  // namespace

float Eased(EaseKind kind, float progress, std::optional<float> overshootOrFlashes) {
    progress = Clamp01(progress);
    if (kind == EaseKind::OutFlash) return OutFlash(progress, std::max(1, Round(overshootOrFlashes.value_or(1))));
    if (kind == EaseKind::Linear || progress == 0 || progress == 1) return progress;
    if (kind < EaseKind::InSine || kind > EaseKind::InOutBounce) kind = EaseKind::OutQuad;

    // InOutQuad comes 5 after InSine: 5 / 3 is Quad, and 5 % 3 is InOut.
    const int index = static_cast<int>(kind) - static_cast<int>(EaseKind::InSine);
    const auto family = static_cast<Family>(index / 3);
    const auto side = static_cast<Side>(index % 3);
    const float overshoot = overshootOrFlashes.value_or(1.70158f);
    if (side == Side::In) return In(family, progress, overshoot, 0.3f);
    if (side == Side::Out) return 1 - In(family, 1 - progress, overshoot, 0.3f);

    // Each half has half the way, so it swings wider to look the same.
    const float half = In(family, 2 * std::min(progress, 1 - progress), overshoot * 1.525f, 0.45f) / 2;
    // InOutQuad at 0.75 takes the In curve at 0.5, which is 0.25, halves it to 0.125 and gives
    // 0.875.
    return progress < 0.5f ? half : 1 - half;
}

}  // namespace engine
