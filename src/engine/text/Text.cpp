#include "engine/text/Text.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

namespace engine {
namespace {

// Negative for bytes that are no UTF-8.
UChar32 Decode(std::string_view text, size_t& offset) {
    UChar32 codePoint;
    U8_NEXT(text.data(), offset, text.size(), codePoint);
    return codePoint;
}

std::string MapCodePoints(std::string_view text, char32_t (*map)(char32_t)) {
    std::string result;
    result.reserve(text.size());
    for (size_t offset = 0; offset < text.size();) AppendCodePoint(result, map(NextCodePoint(text, offset)));
    return result;
}

bool IsTurkishI(char32_t codePoint) {
    return codePoint == U'İ' || codePoint == U'ı';
}

bool InCategories(char32_t codePoint, uint32_t mask) {
    return (U_GET_GC_MASK(static_cast<UChar32>(codePoint)) & mask) != 0;
}

}  // namespace

char32_t NextCodePoint(std::string_view text, size_t& offset) {
    const UChar32 codePoint = Decode(text, offset);
    return codePoint < 0 ? ReplacementCharacter : codePoint;
}

void AppendCodePoint(std::string& text, char32_t codePoint) {
    if (codePoint < 0x80) return text.push_back(static_cast<char>(codePoint));
    if (codePoint > UCHAR_MAX_VALUE || U_IS_SURROGATE(codePoint)) codePoint = ReplacementCharacter;
    char bytes[U8_MAX_LENGTH];
    size_t length = 0;
    U8_APPEND_UNSAFE(bytes, length, codePoint);
    text.append(bytes, length);
}

bool IsValidUtf8(std::string_view text) {
    for (size_t offset = 0; offset < text.size();) {
        if (Decode(text, offset) < 0) return false;
    }
    return true;
}

std::string ToValidUtf8(std::string_view text) {
    return IsValidUtf8(text) ? std::string(text) : FromUtf16(ToUtf16(text));
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string result(text.size(), 0);  // no character has more units than bytes
    size_t length = 0;
    for (size_t offset = 0; offset < text.size();) {
        const char32_t codePoint = NextCodePoint(text, offset);
        U16_APPEND_UNSAFE(result, length, codePoint);
    }
    result.resize(length);
    return result;
}

std::string FromUtf16(std::u16string_view text, Halves halves) {
    std::string result;
    result.reserve(text.size());
    for (size_t index = 0; index < text.size();) {
        char32_t codePoint;
        U16_NEXT(text, index, text.size(), codePoint);
        if (halves == Halves::Replaced || !U_IS_SURROGATE(codePoint)) AppendCodePoint(result, codePoint);
    }
    return result;
}

size_t Utf16Length(std::string_view text) {
    size_t units = 0;
    for (size_t offset = 0; offset < text.size();) units += U16_LENGTH(NextCodePoint(text, offset));
    return units;
}

std::string_view Utf16Cut(std::string_view text, size_t start, size_t count) {
    size_t units = 0;
    size_t begin = 0;
    while (begin < text.size() && units < start) units += U16_LENGTH(NextCodePoint(text, begin));

    size_t end = begin;
    for (size_t next = begin; next < text.size(); end = next) {
        units += U16_LENGTH(NextCodePoint(text, next));
        if (units - start > count) break;
    }
    return text.substr(begin, end - begin);
}

std::string_view Trim(std::string_view text) {
    return TrimEnd(TrimStart(text));
}

std::string_view TrimStart(std::string_view text) {
    while (!text.empty()) {
        size_t length = 0;
        if (!IsWhiteSpace(NextCodePoint(text, length))) break;
        text.remove_prefix(length);
    }
    return text;
}

std::string_view TrimEnd(std::string_view text) {
    while (!text.empty()) {
        size_t last = text.size() - 1;
        while (last > 0 && U8_IS_TRAIL(text[last])) --last;
        if (!TrimStart(text.substr(last)).empty()) break;
        text = text.substr(0, last);
    }
    return text;
}

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    for (size_t at; !from.empty() && (at = text.find(from)) != std::string_view::npos;) {
        result.append(text.substr(0, at)).append(to);
        text.remove_prefix(at + from.size());
    }
    result.append(text);
    return result;
}

char32_t ToLower(char32_t codePoint) {
    return IsTurkishI(codePoint) ? codePoint : u_tolower(static_cast<UChar32>(codePoint));
}

char32_t ToUpper(char32_t codePoint) {
    return IsTurkishI(codePoint) ? codePoint : u_toupper(static_cast<UChar32>(codePoint));
}

std::string ToLower(std::string_view text) {
    return MapCodePoints(text, ToLower);
}

std::string ToUpper(std::string_view text) {
    return MapCodePoints(text, ToUpper);
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    size_t inA = 0, inB = 0;
    while (inA < a.size() && inB < b.size()) {
        if (ToUpper(NextCodePoint(a, inA)) != ToUpper(NextCodePoint(b, inB))) return false;
    }
    return inA == a.size() && inB == b.size();
}

bool IsWhiteSpace(char32_t codePoint) {
    if (codePoint < 0x80) return codePoint == ' ' || (codePoint >= '\t' && codePoint <= '\r');
    return u_isUWhiteSpace(static_cast<UChar32>(codePoint));
}

bool IsDigit(char32_t codePoint) {
    return InCategories(codePoint, U_GC_ND_MASK);
}

bool IsLetterOrDigit(char32_t codePoint) {
    return InCategories(codePoint, U_GC_L_MASK | U_GC_ND_MASK);
}

bool IsControl(char32_t codePoint) {
    return InCategories(codePoint, U_GC_CC_MASK);
}

}  // namespace engine
