#include "ui/widgets/buttons/ComButtonStyle.h"

#include "ui/util/Parts.h"

namespace game {
namespace {

struct ComButtonLook {
    std::string_view background;
    engine::Colour32 text, effect;
};

const ComButtonLook& LookOf(ComButtonColor colour) {
    static constexpr ComButtonLook looks[] = {
        {"Ui_common_button_QRV_002", {236, 208, 166}, {114, 67, 38}},
        {"Ui_common_button_QRV_005", {213, 222, 154}, {49, 72, 1}},
        {"Ui_common_button_QRV_003", {255, 192, 178}, {116, 35, 34}},
        {"Ui_common_button_QRV_004", {255, 240, 113}, {147, 85, 3}},
        {"Ui_common_button_QRV_004", {213, 222, 154}, {49, 72, 1}},  // any other
    };
    return looks[std::min(static_cast<size_t>(colour), std::size(looks) - 1)];
}

}  // namespace

std::string_view ComButtonStyle::GetBgSpriteName(ComButtonColor colour) {
    return LookOf(colour).background;
}

Colour ComButtonStyle::GetTextColor(ComButtonColor colour) {
    return engine::ToColour(LookOf(colour).text);
}

Colour ComButtonStyle::GetEffectColor(ComButtonColor colour) {
    return engine::ToColour(LookOf(colour).effect);
}

void ComButtonStyle::Apply(ComButtonColor colour, engine::SpriteWidget* background,
                           std::initializer_list<engine::Label*> labels) {
    SetPartSprite(background, GetBgSpriteName(colour));
    for (engine::Label* label : labels) {
        if (!label) continue;
        label->colour = GetTextColor(colour);
        label->effectColour = GetEffectColor(colour);
    }
}

}  // namespace game
