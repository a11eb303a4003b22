#include "foundation/components/UIStringBuilderNoWrapLabel.h"

#include "engine/scene/Transform.h"
#include "engine/text/Text.h"
#include "engine/widgets/text/Markup.h"

namespace game {
namespace {

[[noreturn]] void ThrowLabelIsFull() {
    throw std::out_of_range("a UIStringBuilderNoWrapLabel takes no more than 50 characters");
}

}  // namespace

UIStringBuilderNoWrapLabel& UIStringBuilderNoWrapLabel::Write(size_t kept, std::string_view piece) {
    const size_t units = engine::Utf16Length({_buffer.data(), kept}) + engine::Utf16Length(piece);
    if (units > TEXT_CAPACITY || kept + piece.size() > _buffer.size()) ThrowLabelIsFull();
    if (!piece.empty()) std::memmove(_buffer.data() + kept, piece.data(), piece.size());  // it may be its own text
    _size = kept + piece.size();
    return *this;
}

UIStringBuilderNoWrapLabel& UIStringBuilderNoWrapLabel::WriteChar(size_t kept, char16_t character) {
    std::string encoded;
    engine::AppendCodePoint(encoded, character);
    return Write(kept, encoded);
}

UIStringBuilderNoWrapLabel& UIStringBuilderNoWrapLabel::WriteNumber(size_t kept, int64_t number, int fixedWidth) {
    if (fixedWidth > TEXT_CAPACITY) ThrowLabelIsFull();
    std::array<char, TEXT_CAPACITY> digits;
    auto first = digits.end();
    uint64_t rest = number < 0 ? 0 - static_cast<uint64_t>(number) : number;
    do {
        *--first = static_cast<char>('0' + rest % 10);
        rest /= 10;
    } while (rest > 0 || digits.end() - first < fixedWidth);
    return Write(kept, {first, digits.end()});
}

void UIStringBuilderNoWrapLabel::Clear(bool notifyChange) {
    _size = 0;
    if (notifyChange) ApplyTextChange();
}

std::string UIStringBuilderNoWrapLabel::GetWordAtCharacterIndex(int index) const {
    const std::u16string units = engine::ToUtf16(printedText());
    if (index < 0 || index >= std::ssize(units)) return {};
    const size_t start = units.find_last_of(u" \n", index) + 1;
    const size_t end = units.find_first_of(u" \n,.", index);
    return start < end ? engine::StripMarkup(engine::FromUtf16(units.substr(start, end - start))) : "";
}

std::string UIStringBuilderNoWrapLabel::GetUrlAtCharacterIndex(int index) const {
    constexpr std::u16string_view opening = u"[url=", closing = u"[/url]";
    const std::u16string units = engine::ToUtf16(printedText());
    if (index < 0 || index + closing.size() >= units.size()) return {};
    const size_t opened = units.rfind(opening, index), end = units.find(u']', opened);
    if (end == units.npos || units.find(closing, end) < static_cast<size_t>(index)) return {};
    return engine::FromUtf16(units.substr(opened + opening.size(), end - opened - opening.size()));
}

int UIStringBuilderNoWrapLabel::GetCharacterIndex(int currentIndex, engine::Key key) const {
    using enum engine::Key;
    if (_size == 0) return 0;
    const bool back = key == UpArrow || key == Home, vertical = key == UpArrow || key == DownArrow;
    if (!back && key != DownArrow && key != End) return currentIndex;

    const Vector2 forward = vertical ? Vector2{0, -Layout().fontSize - spacing.y} : Vector2{1000, 0};
    const Vector2 probe = RangeRects(currentIndex, currentIndex).front().Centre() + (back ? -forward : forward);
    const int found = CharacterAt(transform->ToWorld(engine::ToVector3(probe)), false);
    if (found != currentIndex) return found;
    return back ? 0 : static_cast<int>(engine::Utf16Length(printedText()));
}

int UIStringBuilderNoWrapLabel::CalculateOffsetToFit(std::string_view other) const {
    engine::TextStyle style = Style();
    style.markup = false;
    style.symbols = nullptr;
    return engine::CharactersToCut(other, style);
}

bool UIStringBuilderNoWrapLabel::Wrap(std::string_view other, std::string& wrapped, int roomHeight) const {
    engine::TextStyle style = Style();
    style.wraps = true;
    style.room.y = static_cast<float>(roomHeight);
    engine::TextLayout layout;
    layout.LayOut(other, style);
    wrapped = layout.BrokenText(other);
    return layout.fits;
}

}  // namespace game
