#pragma once

// The copies of pieces that fly to the display. Others move them; they only show how high they are. Each lift is a
// tween whose target is the component.

#include "engine/time/Timer.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// Its names end those of the towels' sprites, by position: TOWELBlue is colour 1.
enum class RainBowColor { None = 1, Blue = 2, Yellow = 4, White = 8, Green = 16, Red = 32, Purple = 64 };
BOOST_DESCRIBE_ENUM(RainBowColor, None, Blue, Yellow, White, Green, Red, Purple)

class ZEraseFlyElement : public Component {
public:
    // A towel shows the colour of its common value COLOR.
    void SetElement(const ZEraseElement& piece);
    void SetCurrencyElement(const ZEraseElement& piece);
    void SetSortingOrder(std::string_view layer, int order);

    Ref<engine::Tween> FlyUpWithDuration(float seconds, float height);  // in a parabola
    // Along flyTargetHeightCurve; with `rotate` it leans a little.
    Ref<engine::Tween> TargetFlyUpWithDuration(float seconds, float height, bool rotate);

    Weak<engine::SpriteRenderer> mainIcon, shadowIcon;

private:
    void Show(engine::Sprite* sprite);

    engine::TimerHandle _leavesCake;

    BOOST_DESCRIBE_CLASS(ZEraseFlyElement, (Component),
                         (SetElement, SetCurrencyElement, SetSortingOrder, FlyUpWithDuration, TargetFlyUpWithDuration,
                          mainIcon, shadowIcon),
                         (), ())
};

// The same among widgets, which get the atlas of the pieces.
class ZEraseFlyElementKit : public Component {
public:
    void SetElement(const ZEraseElement& piece);
    void SetCurrencyElement(const ZEraseElement& piece);
    void SetSortingOrder(std::string_view, int) {}

    Ref<engine::Tween> FlyUpWithDuration(float seconds, float height);
    Ref<engine::Tween> TargetFlyUpWithDuration(float seconds, float height, bool rotate);  // only takes that time

    Weak<engine::SpriteWidget> mainIcon, shadowIcon;

private:
    void Show(engine::Atlas* atlas, std::string_view sprite);

    Ref<engine::Atlas> _currencyAtlas;

    BOOST_DESCRIBE_CLASS(ZEraseFlyElementKit, (Component),
                         (SetElement, SetCurrencyElement, SetSortingOrder, FlyUpWithDuration, TargetFlyUpWithDuration,
                          mainIcon, shadowIcon),
                         (), ())
};

// Carries a view of the template that is named like the piece's kind, until Recycle or the next piece.
class ZEraseFlyCollection1Element : public Component {
public:
    void SetNormalElement(ZEraseElement& piece);
    void FlyCollectWithDuration(float delay, float seconds, float height);
    Ref<engine::Tween> FlyUpWithDuration(float seconds, float height);
    void Recycle();

    Weak<ZEraseElementView> view;

    BOOST_DESCRIBE_CLASS(ZEraseFlyCollection1Element, (Component),
                         (SetNormalElement, FlyCollectWithDuration, FlyUpWithDuration, Recycle, view), (), ())
};

}  // namespace game
