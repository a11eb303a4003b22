#pragma once

#include "engine/input/Input.h"
#include "engine/widgets/Label.h"
#include "foundation/Engine.h"

namespace game {

// A label for texts that change all the time, such as countdowns. Its text is edited in place, in a buffer of its own
// (SetText doesn't reach that), and is never wrapped or shrunk: a change allocates nothing.
class UIStringBuilderNoWrapLabel : public engine::Label {
public:
    enum class Modifier { None, ToUppercase, ToLowercase, Custom = 255 };
    BOOST_DESCRIBE_NESTED_ENUM(Modifier, None, ToUppercase, ToLowercase, Custom)

    static constexpr int TEXT_CAPACITY = 50;  // in UTF-16 units

    // Edits show after ApplyTextChange. One that doesn't fit throws std::out_of_range, and changes nothing.
    // A number is written without its sign, with zeros before it up to the width.
    UIStringBuilderNoWrapLabel& SetChar(char16_t character) { return WriteChar(0, character); }
    UIStringBuilderNoWrapLabel& AppendChar(char16_t character) { return WriteChar(_size, character); }
    UIStringBuilderNoWrapLabel& SetString(std::string_view piece) { return Write(0, piece); }
    UIStringBuilderNoWrapLabel& AppendString(std::string_view piece) { return Write(_size, piece); }
    UIStringBuilderNoWrapLabel& SetIntNumber(int64_t num, int fixedWidth = 0) {
        return WriteNumber(0, num, fixedWidth);
    }
    UIStringBuilderNoWrapLabel& AppendIntNumber(int64_t num, int fixedWidth = 0) {
        return WriteNumber(_size, num, fixedWidth);
    }
    void Clear(bool notifyChange = false);
    void ApplyTextChange() { ProcessNow(); }

    std::string_view printedText() const { return {_buffer.data(), _size}; }

    // -1 where there is none; unless it must be exact, the nearest place for a caret.
    int GetCharacterIndexAtPosition(Vector3 world, bool precise) const { return CharacterAt(world, precise); }

    // Empty where there is none.
    std::string GetWordAtPosition(Vector3 world) const { return GetWordAtCharacterIndex(CharacterAt(world, true)); }
    std::string GetWordAtCharacterIndex(int index) const;
    std::string GetUrlAtPosition(Vector3 world) const { return GetUrlAtCharacterIndex(CharacterAt(world, true)); }
    std::string GetUrlAtCharacterIndex(int index) const;

    // Where the arrows up and down, Home and End take a caret.
    int GetCharacterIndex(int currentIndex, engine::Key key) const;

    // For other texts, by this label's settings: how much must go from the front for the rest to fit one line; and the
    // text broken into lines, with whether all of it fits.
    int CalculateOffsetToFit(std::string_view other) const;
    bool Wrap(std::string_view other, std::string& wrapped, int roomHeight = 1'000'000) const;

    Modifier modifier = Modifier::None;  // stored only

protected:
    std::string_view TextToPrint() const override { return printedText(); }
    bool Wraps() const override { return false; }

private:
    // Each keeps the first `kept` bytes, and writes behind them.
    UIStringBuilderNoWrapLabel& Write(size_t kept, std::string_view piece);
    UIStringBuilderNoWrapLabel& WriteChar(size_t kept, char16_t character);
    UIStringBuilderNoWrapLabel& WriteNumber(size_t kept, int64_t number, int fixedWidth);

    std::array<char, 3 * TEXT_CAPACITY> _buffer{};  // UTF-8 takes up to three bytes for a unit
    size_t _size = 0;

    BOOST_DESCRIBE_CLASS(UIStringBuilderNoWrapLabel, (engine::Label),
                         (TEXT_CAPACITY, SetChar, AppendChar, SetString, AppendString, SetIntNumber, AppendIntNumber,
                          Clear, ApplyTextChange, printedText, GetCharacterIndexAtPosition, GetWordAtPosition,
                          GetUrlAtPosition, GetWordAtCharacterIndex, GetUrlAtCharacterIndex, GetCharacterIndex,
                          CalculateOffsetToFit, Wrap, modifier),
                         (), ())
};

}  // namespace game
