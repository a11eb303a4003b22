#include "ui/widgets/input/GorseUIInput.h"

#include "engine/assets/Sprite.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Prefs.h"
#include "engine/scene/World.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "engine/widgets/controls/KeyNavigation.h"
#include "platform/android/AndroidKeyboard.h"

namespace game {

using engine::Clock;
using engine::FromUtf16;
using engine::Halves;
using engine::Input;
using engine::Key;
using engine::ToUtf16;
using engine::Utf16Cut;
using engine::WidgetEvents;

namespace {

constexpr double caretBlinkSeconds = 0.5;

bool IsOnPhone() {
    using engine::Application, engine::Platform;
    return Application::platform == Platform::Android || Application::platform == Platform::IPhone;
}

}  // namespace

// Boxes in the space of the label above it.
class GorseUIInput::Overlay : public engine::TextureWidget {
public:
    std::vector<engine::Rect> boxes;

private:
    void Fill(engine::Geometry& geometry) override {
        for (const engine::Rect box : boxes) geometry.AddQuad(box, uvRect, engine::ToColour32(DrawnColour()));
    }
};

// ---- The value

void GorseUIInput::TakeDefaults() {
    if (_atRest || !label) return;
    label->markup = false;
    if (label->alignment == engine::Alignment::Justified) {
        label->alignment = engine::Alignment::Left;
        engine::Log::Warning("Input fields using labels with justified alignment are not supported at this time");
    }
    _atRest = {label->Text(), label->colour, label->alignment, label->ellipsis};
    UpdateLabel();
}

void GorseUIInput::OnStarted() {
    if (selectOnTab) sceneObject->GetOrAdd<engine::KeyNavigation>()->onDown = std::exchange(selectOnTab, nullptr);
    if (_valueWasSet) return;
    IsSaved() ? LoadValue() : set_value(engine::ReplaceAll(mValue, "\\n", "\n"));
}

std::string GorseUIInput::value() {
    TakeDefaults();
    return mValue;
}

void GorseUIInput::set_value(std::string_view newValue) {
    TakeDefaults();
    _drawStart = 0;
    std::string validated = Validate(newValue);
    if (IsKeyboardOpen() && validated != _keyboardText) _keyboard->SetText(_keyboardText = validated);
    if (validated == mValue) return;

    mValue = std::move(validated);
    _valueWasSet = true;
    _selectionStart = _selectionEnd = Length();
    if (!isSelected()) SaveValue();
    UpdateLabel();
    NotifyChange();
}

int GorseUIInput::Length() const {
    return static_cast<int>(engine::Utf16Length(mValue));
}

int GorseUIInput::Validate(std::string_view soFar, int place, int character) const {
    if (!Enabled()) return character;
    return ApplyRule(static_cast<engine::CharacterRule>(validation), ToUtf16(soFar), place,
                     static_cast<char16_t>(character));
}

void GorseUIInput::Accept(std::u16string& accepted, std::u16string_view units, size_t most) const {
    const auto rule = static_cast<engine::CharacterRule>(Enabled() ? validation : Validation::None);
    engine::Accept(accepted, units, most, rule, onValidate);
}

std::string GorseUIInput::Validate(std::string_view newText) const {
    std::u16string accepted;
    Accept(accepted, ToUtf16(newText), characterLimit > 0 ? characterLimit : accepted.npos);
    return FromUtf16(accepted, Halves::LeftOut);
}

void GorseUIInput::Insert(std::string_view inserted) {
    std::u16string left = ToUtf16(GetLeftText());
    const std::u16string right = ToUtf16(GetRightText());
    const size_t room = characterLimit > 0 ? std::max<int64_t>(characterLimit - std::ssize(right), 0) : left.npos;
    bool erasesSelection = !GetSelection().empty();
    for (const char16_t unit : ToUtf16(inserted)) {
        if (unit != u'\b') {
            Accept(left, {&unit, 1}, room);
        } else if (!erasesSelection && !left.empty()) {
            left.pop_back();
            left = ToUtf16(FromUtf16(left, Halves::LeftOut));
        }
        erasesSelection = false;
    }

    left = ToUtf16(FromUtf16(left, Halves::LeftOut));
    _selectionStart = _selectionEnd = static_cast<int>(left.size());
    Accept(left, right, left.npos);
    mValue = FromUtf16(left, Halves::LeftOut);
    _valueWasSet = true;
    UpdateLabel();
    NotifyChange();
}

void GorseUIInput::NotifyChange() {
    if (!current) engine::NotifyAs(*this, onChange);
}

void GorseUIInput::Submit() {
    if (!ActiveAndEnabled()) return;
    TakeDefaults();
    if (!current) engine::NotifyAs(*this, onSubmit, calls);
    SaveValue();
}

void GorseUIInput::LoadValue() {
    if (IsSaved()) set_value(engine::Prefs::GetText(savedAs, engine::ReplaceAll(mValue, "\\n", "\n")));
}

void GorseUIInput::SaveToPrefs(std::string_view saved) const {
    if (IsSaved()) saved.empty() ? engine::Prefs::Delete(savedAs) : engine::Prefs::Set(savedAs, std::string(saved));
}

std::string GorseUIInput::defaultText() {
    TakeDefaults();
    return _atRest ? _atRest->text : "";
}

void GorseUIInput::set_defaultText(std::string_view newText) {
    TakeDefaults();
    if (_atRest) _atRest->text = newText;
    UpdateLabel();
}

Colour GorseUIInput::defaultColor() {
    TakeDefaults();
    return _atRest ? _atRest->colour : Colour::White();
}

void GorseUIInput::set_defaultColor(Colour colour) {
    TakeDefaults();
    if (_atRest) _atRest->colour = colour;
    if (label && !isSelected()) label->colour = colour;
}

// ---- The selection

int GorseUIInput::selectionStart() const {
    return IsKeyboardOpen() ? 0 : isSelected() ? _selectionStart : Length();
}

int GorseUIInput::selectionEnd() const {
    return isSelected() && !IsKeyboardOpen() ? _selectionEnd : Length();
}

void GorseUIInput::MoveSelection(int& end, int place) {
    if (!isSelected() || IsKeyboardOpen()) return;
    end = static_cast<int>(engine::Utf16Length(Utf16Cut(mValue, 0, std::max(place, 0))));  // never inside a pair
    UpdateLabel();
}

std::pair<size_t, size_t> GorseUIInput::SelectedRange() const {
    return {std::min(_selectionStart, _selectionEnd), std::max(_selectionStart, _selectionEnd)};
}

std::string GorseUIInput::GetLeftText() const {
    return std::string(Utf16Cut(mValue, 0, SelectedRange().first));
}

std::string GorseUIInput::GetSelection() const {
    const auto [from, to] = SelectedRange();
    return std::string(Utf16Cut(mValue, from, to - from));
}

std::string GorseUIInput::GetRightText() const {
    return std::string(Utf16Cut(mValue, SelectedRange().second));
}

void GorseUIInput::OnPress(bool pressed) {
    if (!pressed || !label || WidgetEvents::scheme == engine::ControlScheme::Controller) return;
    OnDrag({});
    if (!Input::KeyHeld(Key::LeftShift) && !Input::KeyHeld(Key::RightShift)) set_selectionStart(_selectionEnd);
}

void GorseUIInput::OnDrag(Vector2) {
    if (!label || WidgetEvents::scheme == engine::ControlScheme::Controller) return;
    const std::optional<Vector3> point = label->PointOn(WidgetEvents::currentRay);
    set_selectionEnd(point ? _drawStart + label->CharacterAt(*point, false) : 0);
}

// ---- The edit

void GorseUIInput::set_isSelected(bool on) {
    if (on) return WidgetEvents::Select(sceneObject);
    if (!isSelected()) return;
    if (WidgetEvents::Selected() == sceneObject.Get()) WidgetEvents::Select(nullptr);
    if (isSelected()) EndEditing();
}

void GorseUIInput::OnSelect(bool on) {
    TakeDefaults();
    if (!on) return EndEditing();
    _selectedInFrame = Clock::Frame();
    _editingIsDue = label && ActiveAndEnabled();
    const bool again = std::exchange(selection, this) == this;
    if (label && !again) _atRest->ellipsis = std::exchange(label->ellipsis, false);
}

// A field that is hidden can't leave the keyboard up.
void GorseUIInput::OnDisabled() {
    RemoveFocus();
    Cleanup();
}

void GorseUIInput::OnKey(Key key) {
    const WidgetEvents* events = WidgetEvents::ForLayer(sceneObject->layer);
    const bool cancels = events && key != Key::None && std::ranges::count(events->cancelKeys, key) > 0;
    if ((!cancels && key != Key::Tab) || std::exchange(_ignoredKeyFrame, Clock::Frame()) == Clock::Frame()) return;
    auto* navigation = key == Key::Tab ? sceneObject->Get<engine::KeyNavigation>() : nullptr;
    RemoveFocus();
    if (navigation) navigation->OnKey(key);
}

bool GorseUIInput::IsKeyboardOpen() const {
    return _keyboard && _keyboard->IsOpen();
}

void GorseUIInput::OnFrame() {
    if (!isSelected() || _selectedInFrame == Clock::Frame() || !label) return;
    if (std::exchange(_editingIsDue, false)) return BeginEditing();
    if (_waitsForKeyboard) {
        if (!IsKeyboardOpen()) return;
        _waitsForKeyboard = false;
        _keyboard->SetText(_keyboardText = mValue);
        UpdateLabel();
    }

    _keyboard ? MirrorKeyboard() : TakeTypedText();
    if (_showsCaret && _caret && Clock::RealNow() > _nextBlink) {
        _nextBlink = Clock::RealNow() + caretBlinkSeconds;
        _caret->SetEnabled(!_caret->Enabled());
    }
    if (isSelected()) TakeKeys();
}

void GorseUIInput::BeginEditing() {
    _drawStart = 0;
    _selectionEnd = Length();
    _selectionStart = selectAllTextOnFocus && !IsOnPhone() ? 0 : _selectionEnd;
    if (IsOnPhone()) {
        _waitsForKeyboard = true;
        _keyboard = &AndroidKeyboard::instance();
        _keyboard->Open();
    }
    UpdateLabel();
    if (!_keyboard) TakeTypedText();
}

void GorseUIInput::MirrorKeyboard() {
    const bool done = _keyboard->IsDone(), closed = done || !_keyboard->IsOpen();
    const bool submits = closed && !_keyboard->IsCanceled();

    // The last characters may come in the same frame as the end.
    if (std::string typed = done || !closed ? _keyboard->Text() : _keyboardText; typed != _keyboardText) {
        _keyboardText = typed;
        set_value(typed);
    }
    // Guarded, or a handler that throws would leave the edit open, and get the submit again in each frame.
    if (submits) engine::Guarded([this] { Submit(); });
    if (closed) RemoveFocus();
}

void GorseUIInput::TakeTypedText() {
    const std::string typed = (Input::KeyDown(Key::Backspace) ? "\b" : "") + Input::typed;
    if (!typed.empty()) Insert(typed);
}

void GorseUIInput::TakeKeys() {
    const WidgetEvents* events = WidgetEvents::ForLayer(sceneObject->layer);
    if (!events || !label) return;
    const bool control = Input::KeyHeld(Key::LeftControl) || Input::KeyHeld(Key::RightControl);
    const bool breaksLine = label->maxLines != 1 && control == (onReturnKey == OnReturnKey::Submit);
    const bool tabs = !events->handlesNavigation && Input::KeyUp(Key::Tab);
    for (const Key key : std::array(events->submitKeys)) {
        if (key == Key::None || !Input::KeyDown(key)) continue;
        if (!breaksLine) WidgetEvents::currentKey = key;
        breaksLine ? Insert("\n") : Submit();
    }
    if (tabs && isSelected()) OnKey(Key::Tab);
}

void GorseUIInput::EndEditing() {
    if (label && _atRest && isSelected()) label->ellipsis = _atRest->ellipsis;
    if (isSelected()) selection = nullptr;
    _editingIsDue = false;
    _keyboardText.clear();
    AndroidKeyboard* keyboard = std::exchange(_keyboard, nullptr);
    const bool waited = std::exchange(_waitsForKeyboard, false);
    UpdateLabel();
    if (keyboard && (waited || keyboard->IsOpen())) keyboard->Close();
}

// ---- The label

std::string GorseUIInput::ShownText() const {
    const bool hasStar = !label->bitmapFont || label->bitmapFont->Find("*");
    std::string shown = inputType == InputType::Password ? std::string(Length(), hasStar ? '*' : 'x') : mValue;
    if (isSelected()) shown.insert(Utf16Cut(shown, 0, cursorPosition()).size(), Input::composition);
    return shown;
}

void GorseUIInput::ScrollToCaret(std::string_view shown) {
    const int fit = engine::CharactersToCut(shown, label->Style()), caretPlace = cursorPosition();
    if (fit == 0) {
        _drawStart = 0;
        label->alignment = _atRest->alignment;
    } else if (caretPlace < _drawStart || fit < _drawStart) {
        _drawStart = caretPlace < _drawStart ? caretPlace : fit;
        label->alignment = engine::Alignment::Left;
    } else if (const int needed = engine::CharactersToCut(Utf16Cut(shown, 0, caretPlace), label->Style());
               needed > _drawStart) {
        _drawStart = needed;
        label->alignment = engine::Alignment::Right;
    }
}

void GorseUIInput::UpdateLabel() {
    if (!label) return;
    TakeDefaults();
    const bool showsDefault = mValue.empty() && !isSelected();
    const std::string shown = showsDefault ? _atRest->text : ShownText();
    label->colour = showsDefault ? _atRest->colour : activeTextColor;
    if (isSelected() && label->overflow == engine::Overflow::ClampContent && label->maxLines == 1) {
        ScrollToCaret(shown);
    } else {
        _drawStart = 0;
        label->alignment = _atRest->alignment;
    }
    label->SetText(Utf16Cut(shown, _drawStart));
    if (!isSelected() || IsKeyboardOpen() || !label) return Cleanup();

    _showsCaret = label->fixedCells = true;
    _nextBlink = Clock::RealNow() + caretBlinkSeconds;
    if (_selectionStart != _selectionEnd) {
        ShowOverlay(_highlight, "Input Highlight", _selectionStart, _selectionEnd, selectionColor);
    } else if (_highlight) {
        _highlight->SetEnabled(false);
    }
    ShowOverlay(_caret, "Input Caret", _selectionEnd, _selectionEnd, caretColor);
}

void GorseUIInput::ShowOverlay(Weak<Overlay>& overlay, std::string_view objectName, int from, int to, Colour colour) {
    constexpr float caretWidth = 2;
    if (!overlay) {
        SceneObject& object = *engine::World::Create(std::string(objectName));
        object.layer = label->sceneObject->layer;
        object.transform->SetParent(label->transform, engine::Keep::LocalPose);
        overlay = object.Add<Overlay>();
        overlay->depth = std::numeric_limits<int>::max();
        overlay->Anchor(label->sceneObject, 0, 0, 0, 0);
    }
    overlay->SetRawPivot(label->pivot);
    overlay->colour = colour;
    overlay->boxes = label->RangeRects(std::max(from - _drawStart, 0), std::max(to - _drawStart, 0));
    for (engine::Rect& box : overlay->boxes) box.width = std::max(box.width, caretWidth);
    overlay->MarkChanged();
    overlay->SetEnabled(true);
}

void GorseUIInput::Cleanup() {
    if (std::exchange(_showsCaret, false) && label) label->fixedCells = false;
    if (_caret) _caret->SetEnabled(false);
    if (_highlight) _highlight->SetEnabled(false);
}

engine::TextureWidget* GorseUIInput::caret() const {
    return _caret;
}

}  // namespace game
