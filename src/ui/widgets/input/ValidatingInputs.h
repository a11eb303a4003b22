#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "ui/widgets/input/GorseUIInput.h"
#include "ui/widgets/input/InputValidators.h"

#include <map>

namespace game {

// Puts a validator behind a text field. From its start on, each change loses its leading white space and is judged; a
// frame sprite and a tip label show the verdict.
class ValidatingInput : public Component {
public:
    // Looked up by `type` when first needed. An unknown type is logged, and leaves one that accepts everything.
    IInputValidator& validator();
    void ChangeValidator(std::string_view newType);  // throws for an unknown one

    virtual std::string value() const = 0;
    virtual void set_value(std::string_view text) = 0;
    virtual std::string defaultText() const = 0;
    virtual void set_defaultText(std::string_view text) = 0;

    bool IsInputValid(std::string& error) { return validator().IsValid(value(), error); }
    void SetError(std::string_view error) const;  // shows until the next change
    void Reset();                                 // empty, without the frame, and with the validator's tip

    std::string type;
    bool useValidateCallback = false;  // the validator's OnValidate becomes the field's filter

    Weak<engine::SpriteWidget> correctSprite;
    Weak<engine::Label> errorLabel;
    std::string correctSpriteName = "Ui_common_frame_QRV_052";
    std::string wrongSpriteName = "Ui_games_frame_QRV_003";
    Colour correctColor = Colour::Grey();
    Colour errorColor = Colour::Red();

    Event<std::string_view, bool, std::string_view> onValidResult;  // the text, whether it is valid, the error
    Event<> onSubmit;

protected:
    using Registry = std::map<std::string, Ref<IInputValidator>, std::less<>>;

    virtual const Registry& Validators() const = 0;
    virtual bool Judge(std::string& error) { return IsInputValid(error); }

    // For the start: the field's limit follows the validator, and its events reach this.
    template <class Field>
    void Watch(Field& field, engine::CharacterFilter& filter);

private:
    void OnFieldChanged();
    void OnFieldSubmitted() { onSubmit.Raise(); }
    void ShowVerdict(bool valid, std::string_view tip) const;

    Ref<IInputValidator> _validator;

    BOOST_DESCRIBE_CLASS(ValidatingInput, (Component),
                         (validator, ChangeValidator, value, set_value, defaultText, set_defaultText, IsInputValid,
                          SetError, Reset, type, useValidateCallback, correctSprite, errorLabel, correctSpriteName,
                          wrongSpriteName, correctColor, errorColor, onValidResult, onSubmit),
                         (), ())
};

// For the kit's field. Each of the two classes knows only the validators that were registered with it.
class ValidationInputComponent : public ValidatingInput {
public:
    static void RegisterValidator(IInputValidator& added) { _validators[added.type()] = &added; }
    static void UnRegisterAllValidator() { _validators.clear(); }

    std::string value() const override { return input->GetValue(); }
    void set_value(std::string_view text) override { input->SetValue(text); }
    std::string defaultText() const override { return input->DefaultText(); }
    void set_defaultText(std::string_view text) override { input->SetDefaultText(text); }

    Weak<engine::InputField> input;
    Weak<engine::InputField> compareInput;  // what a "ConfirmPassword" must equal
    bool validateStatus = false;            // the verdict on the last change
    Event<> onSelect, onDeselect;

protected:
    void OnStarted() override;
    void OnDestroyed() override;
    const Registry& Validators() const override { return _validators; }
    bool Judge(std::string& error) override;

private:
    void OnFieldSelected() { onSelect.Raise(); }
    void OnFieldDeselected() { onDeselect.Raise(); }

    static inline Registry _validators;
    static inline const ResetAtEnd _reset{_validators};

    BOOST_DESCRIBE_CLASS(ValidationInputComponent, (ValidatingInput),
                         (RegisterValidator, UnRegisterAllValidator, input, compareInput, validateStatus, onSelect,
                          onDeselect),
                         (), ())
};

class ValidationGorseInputComponent : public ValidatingInput {
public:
    static void RegisterValidator(IInputValidator& added) { _validators[added.type()] = &added; }

    std::string value() const override { return input->value(); }
    void set_value(std::string_view text) override { input->set_value(text); }
    std::string defaultText() const override { return input->defaultText(); }
    void set_defaultText(std::string_view text) override { input->set_defaultText(text); }

    Weak<GorseUIInput> input;

protected:
    void OnStarted() override;
    void OnDestroyed() override;
    const Registry& Validators() const override { return _validators; }

private:
    static inline Registry _validators;
    static inline const ResetAtEnd _reset{_validators};

    BOOST_DESCRIBE_CLASS(ValidationGorseInputComponent, (ValidatingInput), (RegisterValidator, input), (), ())
};

}  // namespace game
