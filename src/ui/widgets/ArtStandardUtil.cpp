/*
 * Applies fixed fonts, colours and sprite names to tabs, toggles and buttons. Tabs and toggles
 * share FormatTabLabel, while buttons take their look from a table.
 */
#include "ui/widgets/ArtStandardUtil.h"

#include "ui/widgets/buttons/Tabs.h"

namespace game {
namespace {

void FormatTabLabel(engine::Label* label) {
    if (!label) return;
    label->fontSize = 36;
    label->effect = engine::TextEffect::Shadow;
    label->effectColour = ArtStandardUtil::toggleEffectColor;
}

}  // namespace

void ArtStandardUtil::FormatToggleLabelSprite(engine::Label* label, engine::SpriteWidget* sprite, bool select) {
    FormatTabLabel(label);
    if (label) label->colour = select ? toggleSelectColor : toggleUnselectColor;
    // Outside the label's test, so a toggle without a label still changes its sprite.
    SetPartSprite(sprite, select ? "tab_selected" : "tab_normal");
}

void ArtStandardUtil::FormatTabComponent(const TabComponent* tab) {
    if (tab) FormatTabLabel(tab->label);
}

void ArtStandardUtil::FormatButtonLabelSprite(int buttonColor, engine::Label* label, engine::SpriteWidget* sprite) {
    // The rows must stay in the order of ButtonColor, whose value is the index: Blue is 2 and
    // takes the third row. In each row the text colour comes before the shadow's.
    static const ButtonLayoutSetting settings[] = {
        {"Btn_red_big", HexColour(0x6D1A1A), HexColour(0xDF6464)},
        {"Btn_green_big", HexColour(0x287A20), HexColour(0x8CF884)},
        {"Btn_bule_big", HexColour(0x1A75B7), HexColour(0x4DCDFD)},
        {"Btn_yellow_big", HexColour(0xA26816), HexColour(0xFDCB45)},
    };
    // With four rows, -1 and 4 both end here.
    if (buttonColor < 0 || buttonColor >= std::ssize(settings)) return;
    const ButtonLayoutSetting& setting = settings[buttonColor];
    SetPartSprite(sprite, setting.spriteName);
    if (!label) return;
    label->effect = engine::TextEffect::Shadow;
    label->effectColour = setting.textEffectColor;
    label->colour = setting.textColor;
}

}  // namespace game
