#pragma once

// Components that size or place things by a text.

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "foundation/Engine.h"

namespace game {

// Puts its children, such as an icon and a label, in one row that is centred on its object.
class LabelSpriteCentering : public Component {
public:
    void Execute();  // first sizes the label to its text; nothing without one

    Weak<engine::SpriteWidget> iconSprite;  // these two: else the first below
    Weak<engine::Label> label;
    bool shrinkIfOverFlow = true;  // at labelMaxWidth the font shrinks; else the text breaks
    int labelMaxWidth = 0;
    int labelMaxLine = 1;
    Vector3 centerOffset;
    Vector2 padding;
    bool recalcOnEnable = false;

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    void SizeLabel() const;
    void LineUp() const;
    void Centre() const;

    BOOST_DESCRIBE_CLASS(LabelSpriteCentering, (Component),
                         (Execute, iconSprite, label, shrinkIfOverFlow, labelMaxWidth, labelMaxLine, centerOffset,
                          padding, recalcOnEnable),
                         (), ())
};

// Sets a label's text so that the widgets anchored to it follow inside the call.
class UpdateAnchorsWhenTextChange : public Component {
public:
    std::string text() const { return label->Text(); }
    void set_text(std::string_view value) const;

    Weak<engine::Label> label;
    std::vector<Weak<engine::Widget>> bgs;

    BOOST_DESCRIBE_CLASS(UpdateAnchorsWhenTextChange, (Component), (text, set_text, label, bgs), (), ())
};

// A player's card on a canvas.
class PvpPlayerInfoAutoSize : public Component {
public:
    void ReSize() const;  // texts and name panel, by the longer of the two lengths

    // Scripts call it; the card's owner writes the parts.
    void SetContent(Value /*imageId*/, Value /*avatarInfo*/, int /*medalLevel*/, std::string_view /*name*/,
                    std::string_view /*allianceName*/) const {}

    Weak<engine::CanvasImage> bg, icon, pin, medalLvImg;
    Weak<engine::RectTransform> namePanel;
    Weak<engine::CanvasText> nameText, allianceNameText;
    int nameLength = 0, allianceLength = 0;

    BOOST_DESCRIBE_CLASS(PvpPlayerInfoAutoSize, (Component),
                         (ReSize, SetContent, bg, icon, pin, medalLvImg, namePanel, nameText, allianceNameText,
                          nameLength, allianceLength),
                         (), ())
};

}  // namespace game
