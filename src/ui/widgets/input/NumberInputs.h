#pragma once

#include "engine/widgets/controls/InputField.h"
#include "engine/widgets/controls/ProgressBar.h"
#include "ui/widgets/buttons/LabelSpriteComponent.h"

namespace game {

// A whole number between limits, chosen with a field and two buttons; each part may be missing. It hears them from its
// start on. A typed number has seven characters at most: of a longer one the submit only takes the last away.
class NumberInput : public Component {
public:
    // Neither changes the value. A maximum below 1 shows in red.
    void SetMinNum(int64_t minNum) { _minNum = minNum; }
    void SetMaxNum(int64_t maxNum) { SetMaxNum(maxNum, Colour::White()); }
    void SetMaxNum(int64_t maxNum, Colour colour);
    int64_t GetMinNum() const { return _minNum; }
    int64_t GetMaxNum() const { return _maxNum; }

    void RefreshInput() const;  // the field shows the value

    bool interactive() const { return _interactive; }
    virtual void set_interactive(bool value);

    Weak<engine::InputField> numInput;
    Weak<engine::Label> maxLabel;
    Weak<LabelSpriteComponent> subButton, addButton;
    bool setSubBtnInteractiveInternal = false;  // these two: the button is grey at its limit
    bool setAddBtnInteractiveInternal = false;

    Event<int> onValueChange;

protected:
    void OnStarted() override;

    virtual void Choose(int64_t num) = 0;                // what the player does
    virtual int64_t Counted() const { return _nowNum; }  // from which plus and minus go on
    std::optional<int64_t> Typed() const;
    void ShowLimits() const;

    int64_t _nowNum = 0, _minNum = 0, _maxNum = 0;

private:
    void OnSubClick(SceneObject*) { Choose(Counted() - (Counted() > INT64_MIN)); }
    void OnAddClick(SceneObject*) { Choose(Counted() + (Counted() < INT64_MAX)); }
    void OnInputSubmitted();

    bool _interactive = false;

    // clang-format off
    BOOST_DESCRIBE_CLASS(NumberInput, (Component),
                         (SetMinNum, (void (int64_t)) SetMaxNum, (void (int64_t, Colour)) SetMaxNum, GetMinNum,
                          GetMaxNum, RefreshInput, interactive, set_interactive, numInput, maxLabel, subButton,
                          addButton, setSubBtnInteractiveInternal, setAddBtnInteractiveInternal, onValueChange),
                         (), ())
    // clang-format on
};

// With a button for the maximum.
class InputComponent : public NumberInput {
public:
    int value() const;  // what the field says, within the limits; else the last choice
    void SetVaule(int num, bool refreshInput = true, bool unusedRefreshSlider = true, bool notify = true);

    Weak<LabelSpriteComponent> maxButton;

protected:
    void OnStarted() override;
    void Choose(int64_t num) override;
    int64_t Counted() const override { return Typed().value_or(_nowNum); }

private:
    int64_t Limited(int64_t num) const { return num < _minNum ? _minNum : std::min(num, _maxNum); }
    void OnMaxClick(SceneObject*) { Choose(_maxNum); }

    BOOST_DESCRIBE_CLASS(InputComponent, (NumberInput), (value, SetVaule, maxButton), (), ())
};

// With a slider that snaps to whole numbers.
class IntSliderInputComponent : public NumberInput {
public:
    static int64_t Clamp(int64_t num, int64_t min, int64_t max) { return num > max ? max : std::max(num, min); }

    int64_t value() const;  // what the slider says, as the field always does

    // A currentValue above 0 is where the slider goes.
    void SetVaule(int64_t num, bool refreshInput = true, bool refreshSlider = true, bool notify = true,
                  float currentValue = 0);
    void set_interactive(bool value) override;

    Weak<engine::Slider> slider;
    Weak<engine::Label> valueLabel;
    Event<int64_t> onValueChangeLong;  // after onValueChange, which gets the lower 32 bits

protected:
    void OnStarted() override;
    void Choose(int64_t num) override { SetVaule(num); }

private:
    float SliderPlace() const;
    void OnSliderMoved() { SetVaule(value(), numInput && !numInput->IsSelected()); }
    void OnSliderClick(SceneObject*);

    BOOST_DESCRIBE_CLASS(IntSliderInputComponent, (NumberInput),
                         (Clamp, value, SetVaule, slider, valueLabel, onValueChangeLong), (), ())
};

}  // namespace game
