#include "ui/widgets/input/NumberInputs.h"

#include "engine/widgets/WidgetListener.h"
#include "foundation/text/NumberText.h"
#include "platform/audio/AudioFacade.h"
#include "ui/util/Parts.h"

namespace game {
namespace {

template <class Listener>
void HearClicksOf(const Component* part, Listener* listener, void (Listener::*method)(SceneObject*)) {
    if (part) engine::WidgetListener::Get(part->sceneObject)->onClick.Add(listener, method);
}

void SwitchColliderOf(const Component* part, bool on) {
    if (auto* collider = part ? part->sceneObject->Get<engine::BoxCollider>() : nullptr) collider->SetEnabled(on);
}

// Exact for any two, which a signed difference isn't.
uint64_t StepsBetween(int64_t low, int64_t high) {
    return static_cast<uint64_t>(high) - static_cast<uint64_t>(low);
}

}  // namespace

void NumberInput::OnStarted() {
    HearClicksOf(subButton, this, &NumberInput::OnSubClick);
    HearClicksOf(addButton, this, &NumberInput::OnAddClick);
    if (!numInput) return;
    numInput->onSubmit.Add(this, &NumberInput::OnInputSubmitted);
    numInput->validation = engine::CharacterRule::Integer;
}

void NumberInput::SetMaxNum(int64_t maxNum, Colour colour) {
    _maxNum = maxNum;
    if (maxLabel) maxLabel->colour = maxNum < 1 ? Colour::Red() : colour;
    SetPartText(maxLabel, FormatNumber(maxNum));
}

void NumberInput::RefreshInput() const {
    if (numInput) numInput->SetValue(FormatNumber(_nowNum));
}

void NumberInput::set_interactive(bool value) {
    _interactive = value;
    SwitchColliderOf(numInput, value);
    if (addButton) addButton->set_interactive(value);
    if (subButton) subButton->set_interactive(value);
}

void NumberInput::ShowLimits() const {
    if (subButton && setSubBtnInteractiveInternal) subButton->set_interactive(_nowNum > _minNum);
    if (addButton && setAddBtnInteractiveInternal) addButton->set_interactive(_nowNum < _maxNum);
}

void NumberInput::OnInputSubmitted() {
    constexpr size_t longestNumber = 7;
    if (!numInput || !numInput->IsSelected()) return;
    const std::string text = numInput->GetValue();
    if (text.size() > longestNumber) return numInput->SetValue(text.substr(0, text.size() - 1));
    const std::optional<int64_t> number = Typed();
    number ? Choose(*number) : RefreshInput();
}

// An empty field says 0.
std::optional<int64_t> NumberInput::Typed() const {
    if (!numInput) return std::nullopt;
    const std::string& text = numInput->GetValue();
    return text.empty() ? 0 : TryParse<int64_t>(text);
}

void InputComponent::OnStarted() {
    NumberInput::OnStarted();
    HearClicksOf(maxButton, this, &InputComponent::OnMaxClick);
}

int InputComponent::value() const {
    return static_cast<int>(Limited(Typed().value_or(_nowNum)));
}

void InputComponent::Choose(int64_t num) {
    SetVaule(static_cast<int>(std::clamp<int64_t>(num, INT32_MIN, INT32_MAX)));
}

void InputComponent::SetVaule(int num, bool refreshInput, bool, bool notify) {
    const Ref<InputComponent> self(this);
    const int64_t old = std::exchange(_nowNum, Limited(num));
    if (refreshInput) RefreshInput();
    if (notify && _nowNum != old) onValueChange.Raise(static_cast<int>(_nowNum));
    ShowLimits();
}

void IntSliderInputComponent::OnStarted() {
    NumberInput::OnStarted();
    HearClicksOf(slider, this, &IntSliderInputComponent::OnSliderClick);
    if (slider) slider->onChange.Add(this, &IntSliderInputComponent::OnSliderMoved);
}

void IntSliderInputComponent::OnSliderClick(SceneObject*) {
    AudioFacade::PlayOnce("audio_sound_button_normal");
}

float IntSliderInputComponent::SliderPlace() const {
    if (_minNum >= _maxNum) return _minNum == _maxNum && _maxNum > 0 ? 1 : 0;
    const uint64_t steps = StepsBetween(_minNum, Clamp(_nowNum, _minNum, _maxNum));
    return static_cast<float>(static_cast<double>(steps) / static_cast<double>(StepsBetween(_minNum, _maxNum)));
}

int64_t IntSliderInputComponent::value() const {
    // In a wide range many numbers share a place of the slider: the one that put it there counts.
    if (!slider || slider->GetValue() == SliderPlace()) return Clamp(_nowNum, _minNum, _maxNum);
    if (_minNum >= _maxNum) return _maxNum;
    const auto range = static_cast<double>(StepsBetween(_minNum, _maxNum));
    const double steps = std::rint(slider->GetValue() * range);
    return steps >= range ? _maxNum : static_cast<int64_t>(_minNum + static_cast<uint64_t>(steps));
}

void IntSliderInputComponent::SetVaule(int64_t num, bool refreshInput, bool refreshSlider, bool notify,
                                       float currentValue) {
    const Ref<IntSliderInputComponent> self(this);
    const int64_t old = std::exchange(_nowNum, Clamp(num, _minNum, _maxNum));
    if (refreshInput) RefreshInput();
    if (slider && refreshSlider) slider->SetValue(SliderPlace());
    if (slider && currentValue > 0) slider->SetValue(currentValue);
    if (notify && _nowNum != old) {
        onValueChange.Raise(static_cast<int>(_nowNum));
        onValueChangeLong.Raise(_nowNum);
    }
    ShowLimits();
    SetPartText(valueLabel, FormatNumber(_nowNum));
    if (numInput) numInput->SetValue(FormatNumber(value()));
}

void IntSliderInputComponent::set_interactive(bool value) {
    NumberInput::set_interactive(value);
    SwitchColliderOf(slider, value);
}

}  // namespace game
