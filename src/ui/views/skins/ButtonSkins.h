#pragma once

// The standard buttons. Each takes its parts when it is made; a setter whose part is missing does nothing.

#include "engine/widgets/layout/Table.h"
#include "ui/util/Parts.h"
#include "ui/widgets/buttons/BaseComButton.h"
#include "ui/widgets/sprites/MultipleAtlasSpriteWrapper.h"

namespace game {

// What they share. Each has some of these parts, at places of its own in the skin.
class StandardButtonSkin : public BaseComButton {
public:
    void SetText(std::string_view text) { SetPartText(label, text); }
    void SetColorStyle(ComButtonColor colour) override { ComButtonStyle::Apply(colour, bg, {label, subLabel}); }

    Weak<engine::Label> label, subLabel;
    Weak<engine::SpriteWidget> bg, icon;
    Weak<engine::Table> table;  // holds the icon and the text beside it

protected:
    StandardButtonSkin(SceneObject& viewObj, std::initializer_list<std::string_view> parts);

    void SetInTable(engine::Label* line, std::string_view text) const;

private:
    BOOST_DESCRIBE_CLASS(StandardButtonSkin, (BaseComButton), (SetText, label, subLabel, bg, icon, table), (), ())
};

class ComButton1LineSkin : public StandardButtonSkin {
public:
    explicit ComButton1LineSkin(SceneObject& viewObj) : StandardButtonSkin(viewObj, {"label", "bg"}) {}
    static Ref<ComButton1LineSkin> Make(SceneObject& viewObj) { return MakeRef<ComButton1LineSkin>(viewObj); }

    BOOST_DESCRIBE_CLASS(ComButton1LineSkin, (StandardButtonSkin), (Make), (), ())
};

class ComButton1LineIconSkin : public StandardButtonSkin {
public:
    explicit ComButton1LineIconSkin(SceneObject& viewObj)
        : StandardButtonSkin(viewObj, {"bg", "table", "icon", "label"}) {}
    static Ref<ComButton1LineIconSkin> Make(SceneObject& viewObj) { return MakeRef<ComButton1LineIconSkin>(viewObj); }

    void SetText(std::string_view text) { SetInTable(label, text); }

    BOOST_DESCRIBE_CLASS(ComButton1LineIconSkin, (StandardButtonSkin), (Make, SetText), (), ())
};

class ComButton2LineSkin : public StandardButtonSkin {
public:
    explicit ComButton2LineSkin(SceneObject& viewObj) : StandardButtonSkin(viewObj, {"label", "subLabel", "bg"}) {}
    static Ref<ComButton2LineSkin> Make(SceneObject& viewObj) { return MakeRef<ComButton2LineSkin>(viewObj); }

    void SetSubText(std::string_view text) { SetPartText(subLabel, text); }

    BOOST_DESCRIBE_CLASS(ComButton2LineSkin, (StandardButtonSkin), (Make, SetSubText), (), ())
};

class ComButton2LineIconSkin : public StandardButtonSkin {
public:
    explicit ComButton2LineIconSkin(SceneObject& viewObj)
        : StandardButtonSkin(viewObj, {"label", "bg", "table", "icon", "subLabel"}) {}
    static Ref<ComButton2LineIconSkin> Make(SceneObject& viewObj) { return MakeRef<ComButton2LineIconSkin>(viewObj); }

    void SetSubText(std::string_view text) { SetInTable(subLabel, text); }
    virtual void SetIcon(std::string_view spriteName) { SetPartSprite(icon, spriteName); }

    BOOST_DESCRIBE_CLASS(ComButton2LineIconSkin, (StandardButtonSkin), (Make, SetSubText, SetIcon), (), ())
};

// The same with an icon from any of the item atlases.
class ComButtonItemSkin : public ComButton2LineIconSkin {
public:
    explicit ComButtonItemSkin(SceneObject& viewObj);
    static Ref<ComButtonItemSkin> Make(SceneObject& viewObj) { return MakeRef<ComButtonItemSkin>(viewObj); }

    void SetIcon(std::string_view spriteName) override;
    void Dispose() override;

private:
    Ref<MultipleAtlasSpriteWrapper> _icon;

    BOOST_DESCRIBE_CLASS(ComButtonItemSkin, (ComButton2LineIconSkin), (Make), (), ())
};

class ComButtonCommunitySkin : public StandardButtonSkin {
public:
    explicit ComButtonCommunitySkin(SceneObject& viewObj)
        : StandardButtonSkin(viewObj, {"table", "icon", "label", "bg"}) {}
    static Ref<ComButtonCommunitySkin> Make(SceneObject& viewObj) { return MakeRef<ComButtonCommunitySkin>(viewObj); }

    void SetIcon(std::string_view spriteName) { icon->SetSprite(spriteName); }  // needs its part

    BOOST_DESCRIBE_CLASS(ComButtonCommunitySkin, (StandardButtonSkin), (Make, SetIcon), (), ())
};

// Turns a button's labels and sprites grey, and back to what the template says of them.
class ComButtonGray : public Component {
public:
    struct LabelNode {
        Weak<engine::Label> label;
        Colour originColor = Colour::White();
        Colour originEffectColor;

        BOOST_DESCRIBE_CLASS(LabelNode, (), (label, originColor, originEffectColor), (), ())
    };
    struct SpriteNode {
        Weak<engine::SpriteWidget> sprite;
        std::string originSpriteName;  // only one on an object named "bg" changes its picture

        BOOST_DESCRIBE_CLASS(SpriteNode, (), (sprite, originSpriteName), (), ())
    };

    bool Gray() const { return gray; }
    void set_Gray(bool value);  // also when it is the same

    std::vector<LabelNode> labelNodes;
    std::vector<SpriteNode> spriteNodes;
    bool gray = false;

    BOOST_DESCRIBE_CLASS(ComButtonGray, (Component), (Gray, set_Gray, labelNodes, spriteNodes, gray), (), ())
};

}  // namespace game
