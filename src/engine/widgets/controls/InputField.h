#pragma once

#include "engine/input/Input.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/controls/WiredCall.h"

namespace engine {

BOOST_DEFINE_ENUM_CLASS(CharacterRule, None, Integer, Float, Alphanumeric, Username, Name, Filename)

// What the rule makes of a character that is to stand at that place of the text; 0 when it refuses it.
char16_t ApplyRule(CharacterRule rule, std::u16string_view text, int place, char16_t character);

// Instead of a rule: from the text so far, the place and a UTF-16 unit to the unit that stands there, or 0.
using CharacterFilter = std::function<int(std::string, int, int)>;

// Appends what the filter, or else the rule, makes of the units, until there are `most`. It may leave halves of pairs.
void Accept(std::u16string& text, std::u16string_view units, size_t most, CharacterRule rule, CharacterFilter filter);

// A text that the player edits at its end while its object is selected, shown on a label. What the label says at first
// is the default text, which stands there while the field is empty and at rest.
class InputField : public Component {
public:
    const std::string& GetValue() const { return value; }

    // It is validated and cut. Only a real change raises onChange, and not one that a handler of onChange makes.
    void SetValue(std::string_view text);

    const std::string& DefaultText();
    void SetDefaultText(std::string_view text);

    bool IsSelected() const;
    void SetSelected(bool selected);
    void Submit() { NotifyAs(*this, onSubmit, calls); }

    void OnSelect(bool selected);
    void OnKey(Key key);  // a submit key submits, a cancel key doesn't; both end the editing

    static inline Weak<InputField> current;  // the one whose event is being raised

    Weak<Label> label;
    Colour activeColour = Colour::White();  // of the label, unless it shows the default text
    int characterLimit = 0;                 // in UTF-16 units; 0: none
    bool password = false;
    CharacterRule validation = CharacterRule::None;
    CharacterFilter filter;  // replaces `validation`

    std::vector<WiredCall> calls;  // run with onSubmit
    Event<> onChange, onSubmit, onSelect, onDeselect;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    std::string Validated(std::string_view text) const;
    void TakeDefaults();
    void Show();

    std::string value;  // named as templates write it
    std::optional<std::string> defaultText;
    Colour defaultColour;
    bool _notifying = false;

    BOOST_DESCRIBE_CLASS(InputField, (Component),
                         (GetValue, SetValue, DefaultText, SetDefaultText, IsSelected, SetSelected, Submit, OnSelect,
                          OnKey, current, label, activeColour, characterLimit, password, validation, filter, calls,
                          onChange, onSubmit, onSelect, onDeselect),
                         (), (value, defaultText, defaultColour))
};

}  // namespace engine
