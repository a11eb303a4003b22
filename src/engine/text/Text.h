#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Text is UTF-8, but lengths and places that the game shows, limits or stores count UTF-16 units. Bytes that are no
// UTF-8, and halves of surrogate pairs, read as U+FFFD. Nothing here depends on a culture. Any thread.

namespace engine {

inline constexpr char32_t ReplacementCharacter = 0xFFFD;

// Reads the code point at the byte `offset`, which must lie inside the text, and moves the offset behind it.
char32_t NextCodePoint(std::string_view text, size_t& offset);
void AppendCodePoint(std::string& text, char32_t codePoint);

bool IsValidUtf8(std::string_view text);
std::string ToValidUtf8(std::string_view text);

std::u16string ToUtf16(std::string_view text);
enum class Halves { Replaced, LeftOut };  // of pairs
std::string FromUtf16(std::u16string_view text, Halves halves = Halves::Replaced);

size_t Utf16Length(std::string_view text);

// The characters that lie wholly within `count` units from `start` on; a range beyond the end is cut to fit.
std::string_view Utf16Cut(std::string_view text, size_t start, size_t count = std::string_view::npos);

// Unicode white space.
std::string_view Trim(std::string_view text);
std::string_view TrimStart(std::string_view text);
std::string_view TrimEnd(std::string_view text);

// From left to right, without overlaps. An empty `from` is found nowhere.
std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

// One character to one, so "ß" stays. The dotted and dotless i of Turkish stay too.
char32_t ToLower(char32_t codePoint);
char32_t ToUpper(char32_t codePoint);
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// By general category, in every script.
bool IsWhiteSpace(char32_t codePoint);
bool IsDigit(char32_t codePoint);
bool IsLetterOrDigit(char32_t codePoint);
bool IsControl(char32_t codePoint);

}  // namespace engine
