#pragma once

#include "collections/ResetAtEnd.h"
#include "engine/widgets/controls/InputField.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "foundation/Engine.h"

namespace game {

class AndroidKeyboard;

// A text field that is edited with the phone's own keyboard. That opens in the frame after the field is selected, and
// owns the text: the field mirrors it in each frame, writes back what validation makes of it, and ends the edit when
// the keyboard closes, with a submit unless it was cancelled. Where there is no phone it takes typed text itself.
//
// What the label says at first is the default text, which stands there while the field is empty and at rest. Places and
// lengths count UTF-16 units.
class GorseUIInput : public Component {
public:
    enum class InputType { Standard, AutoCorrect, Password };
    BOOST_DESCRIBE_NESTED_ENUM(InputType, Standard, AutoCorrect, Password)
    enum class Validation { None, Integer, Float, Alphanumeric, Username, Name, Filename };
    BOOST_DESCRIBE_NESTED_ENUM(Validation, None, Integer, Float, Alphanumeric, Username, Name, Filename)
    enum class KeyboardType {
        Default,
        ASCIICapable,
        NumbersAndPunctuation,
        URL,
        NumberPad,
        PhonePad,
        NamePhonePad,
        EmailAddress
    };
    BOOST_DESCRIBE_NESTED_ENUM(KeyboardType, Default, ASCIICapable, NumbersAndPunctuation, URL, NumberPad, PhonePad,
                               NamePhonePad, EmailAddress)
    enum class OnReturnKey { Default, Submit, NewLine };
    BOOST_DESCRIBE_NESTED_ENUM(OnReturnKey, Default, Submit, NewLine)

    using OnValidate = engine::CharacterFilter;

    // What is set is validated and cut. Only a real change raises onChange, and none inside any field's events.
    std::string value();
    void set_value(std::string_view newValue);
    std::string text() { return value(); }
    void set_text(std::string_view newValue) { set_value(newValue); }

    std::string defaultText();
    void set_defaultText(std::string_view newText);
    Colour defaultColor();
    void set_defaultColor(Colour colour);

    bool isSelected() const { return selection == this; }
    void set_isSelected(bool on);
    bool selected() const { return isSelected(); }
    void set_selected(bool on) { set_isSelected(on); }
    void RemoveFocus() { set_isSelected(false); }
    bool inputShouldBeHidden() const { return false; }

    // The selection is the field's own only while it is selected and the keyboard isn't open.
    int cursorPosition() const { return selectionEnd(); }
    void set_cursorPosition(int place) { set_selectionEnd(place); }
    int selectionStart() const;
    void set_selectionStart(int place) { MoveSelection(_selectionStart, place); }
    int selectionEnd() const;
    void set_selectionEnd(int place) { MoveSelection(_selectionEnd, place); }
    std::string GetLeftText() const;
    std::string GetSelection() const;
    std::string GetRightText() const;
    engine::TextureWidget* caret() const;

    std::string Validate(std::string_view newText) const;
    int Validate(std::string_view soFar, int place, int character) const;  // by `validation`

    // In the place of the selection; a backspace erases. The result is neither saved nor given to the keyboard.
    virtual void Insert(std::string_view inserted);

    void Submit();
    void UpdateLabel();
    virtual void Cleanup();  // hides caret and highlight

    // Under savedAs, in the stored preferences. A password is neither saved nor loaded.
    void LoadValue();
    void SaveValue() const { SaveToPrefs(mValue); }
    void SaveToPrefs(std::string_view saved) const;

    virtual void OnSelect(bool on);
    virtual void OnPress(bool pressed);
    virtual void OnDrag(Vector2 delta);
    void OnKey(engine::Key key);

    static inline Weak<GorseUIInput> current;    // the one whose event is being raised
    static inline Weak<GorseUIInput> selection;  // the selected one

    Weak<engine::Label> label;
    InputType inputType = InputType::Standard;
    OnReturnKey onReturnKey = OnReturnKey::Default;
    KeyboardType keyboardType = KeyboardType::Default;  // this and hideInput are stored only
    bool hideInput = false;
    bool selectAllTextOnFocus = true;
    Validation validation = Validation::None;
    OnValidate onValidate;   // replaces `validation`
    int characterLimit = 0;  // 0: none
    std::string savedAs;
    Weak<SceneObject> selectOnTab;
    Colour activeTextColor = Colour::White();
    Colour caretColor{1, 1, 1, 0.8f};
    Colour selectionColor{1, 0.8745098f, 0.5529412f, 0.5f};

    std::vector<engine::WiredCall> calls;  // run with onSubmit
    Event<> onSubmit, onChange;

protected:
    void OnCreated() override { engine::MakeTouchable(*sceneObject); }
    void OnStarted() override;
    void OnDisabled() override;

private:
    class Overlay;

    struct LabelAtRest {
        std::string text;
        Colour colour;
        engine::Alignment alignment;
        bool ellipsis;
    };

    void TakeDefaults();
    int Length() const;
    std::pair<size_t, size_t> SelectedRange() const;
    void MoveSelection(int& end, int place);
    void Accept(std::u16string& accepted, std::u16string_view units, size_t most) const;
    void NotifyChange();
    bool IsSaved() const { return !savedAs.empty() && inputType != InputType::Password; }

    void OnFrame() override;
    bool IsKeyboardOpen() const;
    void BeginEditing();
    void MirrorKeyboard();
    void TakeTypedText();
    void TakeKeys();
    void EndEditing();

    std::string ShownText() const;
    void ScrollToCaret(std::string_view shown);
    void ShowOverlay(Weak<Overlay>& overlay, std::string_view objectName, int from, int to, Colour colour);

    static inline int _ignoredKeyFrame = -1;  // a tab that has moved the selection on mustn't move it again
    static inline const ResetAtEnd _reset{_ignoredKeyFrame};

    std::string mValue;  // named as templates write it
    bool _valueWasSet = false;
    std::optional<LabelAtRest> _atRest;
    int _selectionStart = 0, _selectionEnd = 0;

    int _selectedInFrame = -1;
    bool _editingIsDue = false;
    Weak<AndroidKeyboard> _keyboard;  // from opening it to the end of the edit
    bool _waitsForKeyboard = false;
    std::string _keyboardText;  // as last read or written

    int _drawStart = 0;  // the first character shown of a single line
    Weak<Overlay> _caret, _highlight;
    double _nextBlink = 0;
    bool _showsCaret = false;

    // clang-format off
    BOOST_DESCRIBE_CLASS(GorseUIInput, (Component),
                         (value, set_value, text, set_text, defaultText, set_defaultText, defaultColor,
                          set_defaultColor, isSelected, set_isSelected, selected, set_selected, RemoveFocus,
                          inputShouldBeHidden, cursorPosition, set_cursorPosition, selectionStart, set_selectionStart,
                          selectionEnd, set_selectionEnd, GetLeftText, GetSelection, GetRightText, caret,
                          (std::string (std::string_view) const) Validate,
                          (int (std::string_view, int, int) const) Validate, Insert, Submit, UpdateLabel, Cleanup,
                          LoadValue, SaveValue, SaveToPrefs, OnSelect, OnPress, OnDrag, OnKey, current, selection,
                          label, inputType, onReturnKey, keyboardType, hideInput, selectAllTextOnFocus, validation,
                          onValidate, characterLimit, savedAs, selectOnTab, activeTextColor, caretColor,
                          selectionColor, calls, onSubmit, onChange),
                         (), (mValue))
    // clang-format on
};

}  // namespace game
