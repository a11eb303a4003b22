#include "ui/widgets/input/ValidatingInputs.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"
#include "ui/util/Parts.h"

namespace game {

IInputValidator& ValidatingInput::validator() {
    if (_validator) return *_validator;
    if (const auto found = Validators().find(type); found != Validators().end()) return *(_validator = found->second);
    engine::Log::Error("Don't have validator of type: " + type);
    return *(_validator = MakeRef<DefaultInputValidator>());
}

void ValidatingInput::ChangeValidator(std::string_view newType) {
    type = newType;
    const auto found = Validators().find(type);
    if (found == Validators().end()) throw std::out_of_range("Don't have validator of type: " + type);
    _validator = found->second;
}

template <class Field>
void ValidatingInput::Watch(Field& field, engine::CharacterFilter& filter) {
    constexpr int largestLimit = 100'000;
    const Ref<IInputValidator> judge(&validator());
    field.characterLimit = judge->maxChar() <= largestLimit ? judge->maxChar() : 0;
    if (useValidateCallback)
        filter = [judge](const std::string& text, int place, int unit) { return judge->OnValidate(text, place, unit); };
    field.onChange.Add(this, &ValidatingInput::OnFieldChanged);
    field.onSubmit.Add(this, &ValidatingInput::OnFieldSubmitted);
}

void ValidatingInput::OnFieldChanged() {
    const Ref<ValidatingInput> self(this);
    const std::string trimmed(engine::TrimStart(value()));
    engine::Guarded([&] { set_value(trimmed); });  // the field doesn't report this

    std::string error;
    const bool valid = Judge(error);
    ShowVerdict(valid, valid ? validator().defaultTip() : error);
    onValidResult.Raise(trimmed, valid, error);
}

void ValidatingInput::ShowVerdict(bool valid, std::string_view tip) const {
    ShowPart(correctSprite.Get(), true);
    SetPartSprite(correctSprite, valid ? correctSpriteName : wrongSpriteName);
    if (errorLabel) errorLabel->colour = valid ? correctColor : errorColor;
    SetPartText(errorLabel, tip);
}

void ValidatingInput::SetError(std::string_view error) const {
    ShowVerdict(false, error);
}

void ValidatingInput::Reset() {
    set_value({});
    ShowVerdict(true, validator().defaultTip());
    ShowPart(correctSprite.Get(), false);
}

void ValidationInputComponent::OnStarted() {
    if (!input) return engine::Log::Error("Must have InputField on ValidationInputComponennt");
    Watch(*input, input->filter);
    input->onSelect.Add(this, &ValidationInputComponent::OnFieldSelected);
    input->onDeselect.Add(this, &ValidationInputComponent::OnFieldDeselected);
}

void ValidationInputComponent::OnDestroyed() {
    if (input && useValidateCallback) input->filter = nullptr;
}

bool ValidationInputComponent::Judge(std::string& error) {
    auto* confirmation = dynamic_cast<ConfirmPasswordValidator*>(&validator());
    if (confirmation && compareInput) confirmation->SetCompareTarget(compareInput);
    return validateStatus = IsInputValid(error);
}

void ValidationGorseInputComponent::OnStarted() {
    if (!input) return engine::Log::Error("Must have GorseUIInput on ValidationInputComponennt");
    Watch(*input, input->onValidate);
}

void ValidationGorseInputComponent::OnDestroyed() {
    if (input && useValidateCallback) input->onValidate = nullptr;
}

}  // namespace game
