#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/controls/WiredCall.h"
#include "engine/widgets/pictures/SpriteWidget.h"

namespace engine {

class Tween;

BOOST_DEFINE_ENUM_CLASS(ButtonState, Normal, Hover, Pressed, Disabled)

// Reports clicks on its object, and shows its state on a widget: tinted, and with another sprite where one is named.
class Button : public Component {
public:
    Button();
    ~Button() override;

    // Switches its collider and its look. Disabling the component only makes it deaf.
    void SetInteractive(bool interactive);
    bool IsInteractive() const;

    void SetState(ButtonState state, bool instant);
    ButtonState State() const { return _state; }

    void SetNormalSprite(std::string_view entry);

    // These write to lab_BtnName and spr_BtnBG, and do nothing without them.
    const std::string& Text() const { return text; }
    void set_Text(std::string_view value);
    const std::string& SpriteName() const { return spriteName; }
    void set_SpriteName(std::string_view value);

    // Only a change of the value has an effect; both are false at first.
    bool IsGray() const { return isGray; }
    void set_IsGray(bool value);
    bool IsEnabledAndGray() const { return isEnabledAndGray; }  // interactive, or else grey
    void set_IsEnabledAndGray(bool value);

    void OnPress(bool pressed);
    void OnHover(bool over);
    void OnClick();

    static inline Weak<Button> current;  // the one whose onClick is being raised

    Weak<Widget> target;                   // else its object's own
    Colour hoverColour = Colour::White();  // these three multiply the colour that the target has at rest
    Colour pressedColour{0.8f, 0.8f, 0.8f};
    Colour disabledColour = Colour::Grey();
    std::string pressedSprite, disabledSprite;
    float duration = 0.1f;  // of a change of colour

    Weak<SpriteWidget> spr_BtnBG;
    Weak<Label> lab_BtnName;

    std::vector<WiredCall> calls;
    Event<> onClick;

protected:
    void OnCreated() override { MakeTouchable(*sceneObject); }
    void OnDisabled() override;

private:
    Widget* Target() const { return target ? target.Get() : sceneObject->Get<Widget>(); }
    void ShowSprite() const;

    std::string text, spriteName;
    bool isGray = false, isEnabledAndGray = false;

    ButtonState _state = ButtonState::Normal;
    Colour _normalColour;
    std::string _normalSprite;
    Ref<Tween> _fade;

    BOOST_DESCRIBE_CLASS(Button, (Component),
                         (SetInteractive, IsInteractive, SetState, State, SetNormalSprite, Text, set_Text, SpriteName,
                          set_SpriteName, IsGray, set_IsGray, IsEnabledAndGray, set_IsEnabledAndGray, OnPress, OnHover,
                          OnClick, current, target, hoverColour, pressedColour, disabledColour, pressedSprite,
                          disabledSprite, duration, spr_BtnBG, lab_BtnName, calls, onClick),
                         (), (text, spriteName, isGray, isEnabledAndGray))
};

}  // namespace engine
