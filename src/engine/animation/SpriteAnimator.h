#pragma once

#include "engine/animation/Animated.h"
#include "engine/assets/Sprite.h"

namespace engine {

// Flips through sprites on the SpriteRenderer beside it, from the first each time it is enabled.
class SpriteAnimator : public Animated {
public:
    std::vector<Weak<Sprite>> frames;
    float frameRate = 12;
    bool loop = true;  // else the last one stays

protected:
    void OnEnabled() override;
    void Advance(float seconds) override;

private:
    double _frame = 0;

    BOOST_DESCRIBE_CLASS(SpriteAnimator, (Animated), (frames, frameRate, loop), (), ())
};

}  // namespace engine
