#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/geometry/ColorUtil.h"

namespace game {

class TabComponent;

BOOST_DEFINE_ENUM_CLASS(ButtonColor, Red, Green, Blue, Yellow)

struct ButtonLayoutSetting {
    static ButtonLayoutSetting Make(std::string spriteName, Colour textColor, Colour textEffectColor) {
        return {std::move(spriteName), textColor, textEffectColor};
    }

    std::string spriteName;
    Colour textColor, textEffectColor;
};
BOOST_DESCRIBE_STRUCT(ButtonLayoutSetting, (), (Make, spriteName, textColor, textEffectColor))

// Gives tabs, toggles and buttons the standard look. Missing parts are skipped.
class ArtStandardUtil {
public:
    static constexpr Colour toggleSelectColor = HexColour(0x64441B);
    static constexpr Colour toggleUnselectColor = HexColour(0x432B0D);
    static constexpr Colour toggleEffectColor = HexColour(0xFFFFFF, 80 / 255.0f);

    static void FormatToggleLabelSprite(engine::Label* label, engine::SpriteWidget* sprite, bool select);
    static void FormatTabComponent(const TabComponent* tab);  // the label's colour is left to the tab

    // A number that is no ButtonColor changes nothing.
    static void FormatButtonLabelSprite(int buttonColor, engine::Label* label, engine::SpriteWidget* sprite);

    BOOST_DESCRIBE_CLASS(ArtStandardUtil, (),
                         (toggleSelectColor, toggleUnselectColor, toggleEffectColor, FormatToggleLabelSprite,
                          FormatTabComponent, FormatButtonLabelSprite),
                         (), ())
};

}  // namespace game
