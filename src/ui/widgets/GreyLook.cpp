/*
 * Greys labels and sprites and brings their own look back, from colours kept by the caller or in
 * the nodes.
 */
#include "ui/widgets/GreyLook.h"

namespace game {
namespace {

void PaintTextAndOutline(engine::Label& label, Colour text, Colour outline) {
    label.colour = text;
    // Effects that rank below Outline keep their colour.
    if (label.effect >= engine::TextEffect::Outline) label.effectColour = outline;
}

}  // namespace

void ShowButtonLabel(engine::Label* label, bool grey, Colour origin, Colour originEffect) {
    constexpr Colour greyText{0.92f, 0.91f, 0.91f}, greyOutline{0.25f, 0.25f, 0.25f};
    if (label) PaintTextAndOutline(*label, grey ? greyText : origin, grey ? greyOutline : originEffect);
}

void EasyGray::set_Gray(bool value) {
    gray = value;
    const auto shown = [value](Colour own) {
        // The weights add up to 1, so white stays white, while pure red becomes a grey of 0.299.
        // Starting from the stored colours keeps repeated calls from drifting.
        const float light = 0.299f * own.r + 0.587f * own.g + 0.114f * own.b;
        return value ? Colour{light, light, light, own.a} : own;
    };
    for (const Node& node : allNodes) {
        // A node with both parts has only its label painted.
        if (node.label) {
            PaintTextAndOutline(*node.label, shown(node.originColor), shown(node.originEffectColor));
        } else if (node.sprite) {
            node.sprite->SetDisabled(value);
        }
    }
}

}  // namespace game
