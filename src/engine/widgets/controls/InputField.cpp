#include "engine/widgets/controls/InputField.h"

#include "engine/core/RaisedFlag.h"
#include "engine/text/Text.h"
#include "engine/widgets/WidgetEvents.h"

namespace engine {
namespace {

constexpr char16_t toUpperCase = u'a' - u'A';

bool IsIn(char16_t character, char16_t first, char16_t last) {
    return character >= first && character <= last;
}

// Words with a capital first letter, single blanks between them, and one apostrophe at most.
char16_t InName(std::u16string_view text, int place, char16_t character) {
    const auto at = [text](int64_t index) { return text[Clamp<int64_t>(index, 0, std::ssize(text) - 1)]; };
    const char16_t last = text.empty() ? u' ' : at(place), next = text.empty() ? u'\n' : at(place + int64_t{1});
    const auto separates = [](char16_t other) { return other == u' ' || other == u'\''; };

    if (IsIn(character, u'a', u'z')) return last == u' ' ? character - toUpperCase : character;
    if (IsIn(character, u'A', u'Z')) return separates(last) ? character : character + toUpperCase;
    if (character == u' ') return separates(last) || separates(next) ? 0 : character;
    return character == u'\'' && !separates(last) && text.find(u'\'') == text.npos ? character : 0;
}

}  // namespace

char16_t ApplyRule(CharacterRule rule, std::u16string_view text, int place, char16_t character) {
    const bool digit = IsIn(character, u'0', u'9');
    const bool capital = IsIn(character, u'A', u'Z');
    const bool alphanumeric = digit || capital || IsIn(character, u'a', u'z');
    const auto isFirst = [&](char16_t sign) { return character == sign && text.find(sign) == text.npos; };
    const auto only = [character](bool allowed) { return allowed ? character : u'\0'; };

    switch (rule) {
        case CharacterRule::Integer: return only(digit || (place == 0 && isFirst(u'-')));
        case CharacterRule::Float: return only(digit || (place == 0 && isFirst(u'-')) || isFirst(u'.'));
        case CharacterRule::Alphanumeric: return only(alphanumeric);
        case CharacterRule::Username: return capital ? character + toUpperCase : only(alphanumeric);
        case CharacterRule::Name: return InName(text, place, character);
        case CharacterRule::Filename:
            return only(std::u16string_view(u"\t\n\"*/:;<>\\^`|").find(character) == text.npos);
        default: return character;
    }
}

void Accept(std::u16string& text, std::u16string_view units, size_t most, CharacterRule rule, CharacterFilter filter) {
    for (char16_t unit : units) {
        if (text.size() >= most) return;
        const int place = static_cast<int>(text.size());
        unit = filter ? filter(FromUtf16(text), place, unit) : ApplyRule(rule, text, place, unit);
        if (unit != 0) text += unit;
    }
}

std::string InputField::Validated(std::string_view text) const {
    std::u16string accepted;
    Accept(accepted, ToUtf16(text), characterLimit > 0 ? characterLimit : accepted.npos, validation, filter);
    return FromUtf16(accepted, Halves::LeftOut);
}

void InputField::SetValue(std::string_view text) {
    std::string validated = Validated(text);
    if (value == validated) return;
    value = std::move(validated);
    Show();
    if (_notifying) return;
    const Ref<InputField> self(this);  // a handler may destroy it
    const RaisedFlag notifying(_notifying);
    NotifyAs(*this, onChange);
}

void InputField::TakeDefaults() {
    if (defaultText || !label) return;
    defaultText = label->Text();
    defaultColour = label->colour;
    label->markup = false;
}

const std::string& InputField::DefaultText() {
    static const std::string none;
    TakeDefaults();
    return defaultText ? *defaultText : none;
}

void InputField::SetDefaultText(std::string_view text) {
    TakeDefaults();
    defaultText = text;
    Show();
}

void InputField::Show() {
    if (!label) return;
    TakeDefaults();
    const bool editing = Enabled() && IsSelected();
    const bool showsDefault = value.empty() && !editing;
    label->colour = showsDefault ? defaultColour : activeColour;
    label->endsInCaret = editing;

    // A single line keeps its end in view.
    const std::string shown = showsDefault ? *defaultText : password ? std::string(Utf16Length(value), '*') : value;
    const bool scrolls = editing && label->maxLines == 1 && label->overflow == Overflow::ClampContent;
    label->SetText(Utf16Cut(shown, scrolls ? CharactersToCut(shown, label->Style()) : 0));
}

bool InputField::IsSelected() const {
    return sceneObject && sceneObject == WidgetEvents::Selected();
}

void InputField::SetSelected(bool selected) {
    if (selected != IsSelected()) WidgetEvents::Select(selected ? sceneObject.Get() : nullptr);
}

void InputField::OnSelect(bool selected) {
    Show();
    if (Enabled()) NotifyAs(*this, selected ? onSelect : onDeselect);
}

void InputField::OnKey(Key key) {
    const WidgetEvents* events = WidgetEvents::ForLayer(sceneObject->layer);
    if (!events || !Enabled() || key == Key::None) return;
    const bool submits = std::ranges::count(events->submitKeys, key) > 0;
    const bool ends = submits || std::ranges::count(events->cancelKeys, key) > 0;
    if (submits) Submit();  // while it is still selected: that tells the player's submit from one by code
    if (ends) SetSelected(false);
}

void InputField::OnCreated() {
    MakeTouchable(*sceneObject);
    Show();
}

void InputField::OnFrame() {
    const bool erases = Input::KeyDown(Key::Backspace);
    if ((!erases && Input::typed.empty()) || !IsSelected()) return;

    const size_t kept = Utf16Length(value) - (erases && !value.empty());
    SetValue(std::string(Utf16Cut(value, 0, kept)) + Input::typed);
}

void InputField::OnDisabled() {
    if (!sceneObject->ActiveInHierarchy()) SetSelected(false);
}

}  // namespace engine
