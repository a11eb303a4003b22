#pragma once

#include "engine/animation/Animated.h"
#include "engine/assets/Sprite.h"
#include "engine/tween/Tween.h"

namespace engine {

// Flips through sprites on the SpriteRenderer beside it, from the first each time it is enabled.
class SpriteAnimator : public Animated {
public:
    static constexpr std::string_view DEFAULT_COLOR_PROP = "_Color";

    // A colour for one property of that renderer alone. It is written only when it changes.
    Colour GetColor() const { return _colour; }
    void SetColorParamName(std::string_view name);
    void SetColorOnShot(Colour colour, std::string_view propertyName = DEFAULT_COLOR_PROP);
    void ConsecutiveSetColor(Colour colour);
    Ref<Tween> DOColor(Colour endValue, float duration);

    // Of the material that the renderer shares. It also enables the animator, and writes the colour.
    void SetRenderQueue(int order);

    std::vector<Weak<Sprite>> frames;
    float frameRate = 12;
    bool loop = true;  // else the last one stays

protected:
    void OnEnabled() override;
    void Advance(float seconds) override;

private:
    void WriteColour() const;

    double _frame = 0;
    Colour _colour = Colour::White();
    std::optional<int> _colourId;

    BOOST_DESCRIBE_CLASS(SpriteAnimator, (Animated),
                         (DEFAULT_COLOR_PROP, GetColor, SetColorParamName, SetColorOnShot, ConsecutiveSetColor, DOColor,
                          SetRenderQueue, frames, frameRate, loop),
                         (), ())
};

}  // namespace engine
