#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

inline constexpr std::string_view greyButtonSprite = "Ui_common_button_QRV_005";

// Gives a button's label the grey colours, or these again. A shadow keeps its colour; a missing label is skipped.
void ShowButtonLabel(engine::Label* label, bool grey, Colour origin, Colour originEffect);

// Turns a group of labels and sprites grey, and back.
class EasyGray : public Component {
public:
    // Its label counts, or else its sprite. The colours are the label's in the normal look.
    struct Node {
        Weak<engine::Label> label;
        Weak<engine::SpriteWidget> sprite;
        Colour originColor = Colour::White();
        Colour originEffectColor;

        BOOST_DESCRIBE_CLASS(Node, (), (label, sprite, originColor, originEffectColor), (), ())
    };

    bool Gray() const { return gray; }
    void set_Gray(bool value);  // also when it is the same

    std::vector<Node> allNodes;
    bool gray = false;

    BOOST_DESCRIBE_CLASS(EasyGray, (Component), (Gray, set_Gray, allNodes, gray), (), ())
};

}  // namespace game
