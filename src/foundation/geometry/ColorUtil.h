#pragma once

#include "foundation/Engine.h"

#include <string>
#include <string_view>

namespace game {

// From 0xRRGGBB; higher bits are ignored.
constexpr Colour HexColour(uint32_t hex, float alpha = 1) {
    const auto channel = [hex](int shift) { return static_cast<uint8_t>(hex >> shift); };
    return engine::ToColour({channel(16), channel(8), channel(0)}).WithAlpha(alpha);
}

// The named colours of the interface, and colours from numbers and texts.
class ColorUtil {
public:
    static constexpr Colour WHITE = HexColour(0xFFFFFF);
    static constexpr Colour BLACK = HexColour(0x000000);
    static constexpr Colour RED = HexColour(0xFF0000);
    static constexpr Colour GREEN = HexColour(0x66FF99);
    static constexpr Colour PURPLE = HexColour(0xFF66FF);
    static constexpr Colour BLUE = HexColour(0x66CCFF);
    static constexpr Colour GOLD = HexColour(0xFF9900);
    static constexpr Colour ITEM_WHITE = HexColour(0x675C55);
    static constexpr Colour ITEM_GREEN = HexColour(0x275030);
    static constexpr Colour ITEM_BLUE = HexColour(0x345179);
    static constexpr Colour ITEM_PURPLE = HexColour(0x603656);
    static constexpr Colour ITEM_GOLD = HexColour(0x884D00);
    static constexpr Colour Color_BDB285FF = HexColour(0xBDB285);
    static constexpr Colour Color_66FF00FF = HexColour(0x66FF00);
    static constexpr Colour KINGDDOW_PEACE = HexColour(0x4CE044);
    static constexpr Colour KINGDDOW_FIGHT = HexColour(0xDC4040);
    static constexpr Colour KINGDDOW_FRIEND = HexColour(0x0D91F0);
    static constexpr Colour TextOnYellowBtnColor = HexColour(0xA26816);
    static constexpr Colour TextOnBlueBtnColor = HexColour(0x1A75B7);
    static constexpr Colour TextOnGreenBtnColor = HexColour(0x1D610C);
    static constexpr Colour TextOnGrayBtnColor = HexColour(0x5A5A5A);
    static constexpr Colour EasyYellow = HexColour(0xFFD426);
    static constexpr Colour EasyOrange = HexColour(0xFF8F2B);
    static constexpr Colour UrgencyRed = HexColour(0xFF2C2C);
    static constexpr Colour OffWhite = HexColour(0xE7DDBF);
    static constexpr Colour PureTransBlack = HexColour(0x000000, 0);
    static constexpr Colour Color_F5EFCC = HexColour(0xF5EFCC);
    static constexpr Colour Color_A1CAEC = HexColour(0xA1CAEC);
    static constexpr Colour PropertyNumberRed = HexColour(0xFF0000);
    static constexpr Colour PropertyNumberGreen = HexColour(0xADFF31);

    static Colour CreateColor(int r, int g, int b, float alpha);  // 255 is full; nothing is clamped
    static Colour CreateColor(int hex, float alpha) { return HexColour(hex, alpha); }

    // "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a basic HTML colour name. White for anything else.
    static Colour CreateColor(std::string_view value);

    BOOST_DESCRIBE_CLASS(ColorUtil, (),
                         (WHITE, BLACK, RED, GREEN, PURPLE, BLUE, GOLD, ITEM_WHITE, ITEM_GREEN, ITEM_BLUE, ITEM_PURPLE,
                          ITEM_GOLD, Color_BDB285FF, Color_66FF00FF, KINGDDOW_PEACE, KINGDDOW_FIGHT, KINGDDOW_FRIEND,
                          TextOnYellowBtnColor, TextOnBlueBtnColor, TextOnGreenBtnColor, TextOnGrayBtnColor, EasyYellow,
                          EasyOrange, UrgencyRed, OffWhite, PureTransBlack, Color_F5EFCC, Color_A1CAEC,
                          PropertyNumberRed, PropertyNumberGreen, (Colour(int, int, int, float))CreateColor,
                          (Colour(int, float))CreateColor, (Colour(std::string_view))CreateColor),
                         (), ())
};

// Colour codes in the text of labels.
class ColorExtensions {
public:
    // "rrggbbaa". Channels are cut, not rounded, and wrap outside 0 to 1.
    static std::string ToKitCode(Colour color);

    // Finds the first code "[rrggbb]" and puts colorString wherever that code stands, brackets included.
    static std::string ChangeBBcode(std::string_view oldString, std::string_view colorString);

    BOOST_DESCRIBE_CLASS(ColorExtensions, (), (ToKitCode, ChangeBBcode), (), ())
};

}  // namespace game
