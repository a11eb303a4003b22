#include "engine/widgets/controls/Button.h"

#include "engine/input/Collider.h"
#include "engine/tween/Tween.h"

namespace engine {

Button::Button() = default;
Button::~Button() = default;

void Button::SetInteractive(bool interactive) {
    MakeTouchable(*sceneObject);  // it may not have been active yet
    if (auto* collider = sceneObject->Get<Collider>()) collider->SetEnabled(interactive);
    if (interactive == (_state == ButtonState::Disabled)) {
        SetState(interactive ? ButtonState::Normal : ButtonState::Disabled, !ActiveAndEnabled());
    }
}

bool Button::IsInteractive() const {
    const Collider* collider = sceneObject->Get<Collider>();
    return Enabled() && _state != ButtonState::Disabled && (!collider || collider->Enabled());
}

void Button::SetState(ButtonState state, bool instant) {
    Widget* widget = Target();
    const bool fading = _fade && _fade->IsPlaying();
    const ButtonState before = std::exchange(_state, state);
    if (!widget) return;

    // Others may change the look at rest.
    const auto* sprite = dynamic_cast<const SpriteWidget*>(widget);
    if (before == ButtonState::Normal && !fading) _normalColour = widget->colour;
    if (before == ButtonState::Normal && sprite) _normalSprite = sprite->SpriteName();
    if (!pressedSprite.empty() || !disabledSprite.empty()) ShowSprite();

    const Colour tint = state == ButtonState::Hover      ? hoverColour
                        : state == ButtonState::Pressed  ? pressedColour
                        : state == ButtonState::Disabled ? disabledColour
                                                         : Colour::White();
    if (fading) _fade->Kill();
    if (instant || !(duration > 0)) {
        widget->colour = _normalColour * tint;
    } else {
        _fade = Tween::FromTo(widget->colour, _normalColour * tint, duration,
                              [widget](Colour now) { widget->colour = now; });
        _fade->Target(widget)->Unscaled();
    }
}

void Button::ShowSprite() const {
    auto* sprite = dynamic_cast<SpriteWidget*>(Target());
    if (!sprite) return;
    const std::string& special = _state == ButtonState::Pressed ? pressedSprite : disabledSprite;
    sprite->SetSprite(_state >= ButtonState::Pressed && !special.empty() ? special : _normalSprite);
}

void Button::SetNormalSprite(std::string_view entry) {
    _normalSprite = entry;
    ShowSprite();
}

void Button::set_Text(std::string_view value) {
    if (lab_BtnName) lab_BtnName->SetText(text = value);
}

void Button::set_SpriteName(std::string_view value) {
    if (!spr_BtnBG) return;
    spr_BtnBG->SetSprite(spriteName = value);
    if (spr_BtnBG == Target()) _normalSprite = value;
}

void Button::set_IsGray(bool value) {
    if (std::exchange(isGray, value) != value && spr_BtnBG) spr_BtnBG->SetDisabled(value);
}

void Button::set_IsEnabledAndGray(bool value) {
    if (std::exchange(isEnabledAndGray, value) == value) return;
    set_IsGray(!value);
    SetInteractive(value);
}

void Button::OnPress(bool pressed) {
    if (pressed ? IsInteractive() : _state == ButtonState::Pressed) {
        SetState(pressed ? ButtonState::Pressed : ButtonState::Normal, false);
    }
}

void Button::OnHover(bool over) {
    if (hoverColour == Colour::White() || !IsInteractive() || _state == ButtonState::Pressed) return;
    SetState(over ? ButtonState::Hover : ButtonState::Normal, false);
}

void Button::OnClick() {
    if (IsInteractive()) NotifyAs(*this, onClick, calls);
}

void Button::OnDisabled() {
    if (_state == ButtonState::Hover || _state == ButtonState::Pressed) SetState(ButtonState::Normal, true);
}

}  // namespace engine
