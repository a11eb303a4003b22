/*
 * Keeps a native iOS text field and the game's InputField in step. Selecting the object hides the
 * drawn label and opens the field over it; while the input is selected, each frame moves the field
 * and copies its text back, and closing copies the text a last time. The iOS side must report the
 * keyboard through OnKeyboardShow before CloseNativeInput has any effect.
 */
#include "platform/android/IosNativeInput.h"

#include "engine/core/math/Bounds.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/widgets/WidgetEvents.h"
#include "engine/widgets/controls/InputField.h"
#include "platform/android/TextField.h"

namespace game {

using engine::InputField;
using engine::WidgetEvents;

namespace {

bool OnIPhone() {
    return engine::Application::platform == engine::Platform::IPhone;
}

InputField* InputOf(const Component& component) {
    return component.sceneObject ? component.sceneObject->Get<InputField>() : nullptr;
}

}  // namespace

void IosNativeInput::OnSelect(bool selected) {
    if (!OnIPhone() || !selected) return;
    ShowLabel(false);
    TextField::init();
    PlaceField();
    if (const InputField* input = InputOf(*this)) TextField::setText(input->GetValue());
    TextField::setActive(true);
}

void IosNativeInput::CloseNativeInput() {
    // The flag is cleared before anything else, so a listener or the deselection below that leads
    // back here finds nothing left to do.
    if (!std::exchange(_isShow, false)) return;
    if (sceneObject == WidgetEvents::Selected()) WidgetEvents::Select(nullptr);
    mKeyboardWillHideHandler.Raise();
    ShowLabel(true);
    if (!TextField::enable()) return;
    // The text has to be read while the field still exists. The hide listeners have already run by
    // now, before this last copy.
    if (InputField* input = InputOf(*this)) input->SetValue(TextField::text());
    TextField::setActive(false);
    TextField::destroy();
}

int IosNativeInput::KeyboardHeight() const {
    return engine::Round(TextField::keyboardHeight());
}

engine::Rect IosNativeInput::LabelScreenBounds() const {
    const auto* label = sceneObject ? sceneObject->FirstBelow<engine::Label>() : nullptr;
    const auto* camera = label ? engine::Camera::ForLayer(label->sceneObject->layer) : nullptr;
    if (!camera) return {};

    std::optional<engine::Bounds> bounds;
    for (const auto* widget : label->sceneObject->AllBelow<engine::Widget>(/*inactiveToo=*/true)) {
        for (const Vector3 corner : widget->WorldCorners()) {
            Vector3 point = camera->ToScreen(corner);
            // Flips y to count from the top: on a screen 1000 pixels high, 800 becomes 200.
            point.y = static_cast<float>(engine::screen.height) - point.y;
            // The box starts as a point at the first corner, so that it encloses the corners and
            // nothing else.
            if (!bounds) bounds = engine::Bounds(point, {});
            bounds->Encapsulate(point);
        }
    }
    const engine::Bounds box = bounds.value();
    return {box.Min().x, box.Min().y, box.Size().x, box.Size().y};
}

void IosNativeInput::OnStarted() {
    if (InputField* input = OnIPhone() ? InputOf(*this) : nullptr) input->SetEnabled(false);
}

void IosNativeInput::OnFrame() {
    InputField* input = OnIPhone() ? InputOf(*this) : nullptr;
    if (!input) return;
    input->SetEnabled(false);
    if (!input->IsSelected()) return;
    PlaceField();
    input->SetValue(TextField::text());

    const int height = KeyboardHeight();
    // The stored height changes only while the keyboard is shown. With 0 stored, frames of 300,
    // 300 and 0 raise 300, nothing, then 0.
    if (_isShow && std::exchange(_lastKeyboardHeight, height) != height) {
        mKeyboardChangeHandler.Raise(static_cast<float>(height));
    }
}

void IosNativeInput::OnDisabled() {
    if (OnIPhone()) CloseNativeInput();
}

void IosNativeInput::OnDestroyed() {
    // CloseNativeInput returns early if the keyboard was never reported, so a field that OnSelect
    // opened can still exist here.
    if (OnIPhone() && TextField::enable()) TextField::destroy();
}

void IosNativeInput::PlaceField() const {
    const engine::Rect frame = LabelScreenBounds();
    TextField::setFrame(frame.x, frame.y, frame.width, frame.height);
}

void IosNativeInput::ShowLabel(bool shown) const {
    const InputField* input = InputOf(*this);
    if (!input || !input->label) return;
    if (auto* renderer = input->label->sceneObject->Get<engine::Renderer>()) renderer->SetEnabled(shown);
}

}  // namespace game
