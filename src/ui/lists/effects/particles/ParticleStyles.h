#pragma once

// The styles that scripts may register. Their parameters, with the defaults, stand at the head of each Plan. Positions
// are local ones unless said otherwise.

#include "ui/lists/effects/particles/ParticleMotion.h"

namespace game {

#define PARTICLE_STYLE(Class, name)                                                                 \
    class Class final : public ParticleEffect::ParticleStyle {                                      \
    public:                                                                                         \
        std::string type() const override {                                                         \
            return name;                                                                            \
        }                                                                                           \
                                                                                                    \
    private:                                                                                        \
        Launcher Plan(const ParticleEffect::StyleParameters& given, float duration) const override; \
        BOOST_DESCRIBE_CLASS(Class, (ParticleEffect::BaseParticleAnimation), (), (), ())            \
    };

// ---- Flights to a target (FlyingStyles.cpp)

// These burst into a row, stay, and fly on one by one. The first takes world positions, and may have a moving end; the
// last may have an end for each, and a target there that pulses.
PARTICLE_STYLE(EmitFlyToUIParticleAnimation, "EmitFlyTo")
PARTICLE_STYLE(EmitAndFlyToUIParticleAnimation, "EmitAndFlyToUI")
PARTICLE_STYLE(EmitFlyToPunchUIParticleAnimation, "EmitFlyToPunchUI")

// These scatter in the scene, and fly to an end that may move. Positions are the world's unless "useLocal".
PARTICLE_STYLE(EmitAndFlyToSceneParticleAnimation, "EmitAndFlyToScene")
PARTICLE_STYLE(CollectResourceParticleAnimation, "CollectResourceParticleAnimation")

PARTICLE_STYLE(ComplexStraightFlyToUIParticleAnimation, "ComUIStraightFlyTo")  // in turn, swaying; from a world start
PARTICLE_STYLE(StraightFlyToUIParticleAnimation, "UIStraightFlyTo")            // all together

// ---- In place, or over a short way (LocalStyles.cpp). The first five may ride on a "followTarget" of the scene.

PARTICLE_STYLE(GoUpAndFadeUIParticleAnimation, "GoUpAndFade")
PARTICLE_STYLE(GoUpAndShrinkUIParticleAnimation, "GoUpAndShrink")
PARTICLE_STYLE(PunchAndShrinkUIParticleAnimation, "PunchAndShrink")  // at a world position
PARTICLE_STYLE(PunchJumpAndFadeUIParticleAnimation, "PunchJumpAndFade")
PARTICLE_STYLE(ShakeAndFadeUIParticleAnimation, "UIShakeAndFade")
PARTICLE_STYLE(ExpandAndShrinkUIParticleAnimation, "ExpandAndShrink")  // where it is
PARTICLE_STYLE(ExpandFlyToAAndShrinkToBUIParticleAnimation, "ExpandFlyToAAndShrinkToB")
PARTICLE_STYLE(ExpandOnCenterAndFlyUIParticleAnimation, "ExpandOnCenter")  // from a world start, to a scale of 200
PARTICLE_STYLE(FallDownUIParticleAnimation, "FallDown")
PARTICLE_STYLE(FlowDownUIParticleAnimation, "FlowDown")

#undef PARTICLE_STYLE

}  // namespace game
