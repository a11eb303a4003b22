#include "ui/widgets/input/ValidationUtil.h"

#include "engine/text/Text.h"

namespace game {
namespace {

bool IsEnglishDigit(char32_t code) {
    return code >= '0' && code <= '9';
}

bool IsEnglishLetter(char32_t code) {
    return (code >= 'a' && code <= 'z') || (code >= 'A' && code <= 'Z');
}

bool IsEnglishOrDigit(char32_t code) {
    return IsEnglishLetter(code) || IsEnglishDigit(code);
}

bool IsChinese(char32_t code) {
    return code >= 0x4E00 && code <= 0x9FA5;
}

bool HasAny(std::string_view text, auto test) {
    for (size_t offset = 0; offset < text.size();) {
        if (test(engine::NextCodePoint(text, offset))) return true;
    }
    return false;
}

bool IsMadeOf(std::string_view text, auto test) {
    return !text.empty() && !HasAny(text, [&](char32_t code) { return !test(code); });
}

bool IsLineOfLength(std::string_view text, size_t least, size_t most) {
    const size_t length = engine::Utf16Length(text);
    return length >= least && length <= most && text.find('\n') == text.npos;
}

// Words of any script, with one of the signs between each two.
bool IsJoinedWords(std::string_view text, std::string_view signs) {
    const auto inWord = [](char32_t code) { return code == '_' || engine::IsLetterOrDigit(code); };
    for (size_t sign; (sign = text.find_first_of(signs)) != text.npos; text.remove_prefix(sign + 1)) {
        if (!IsMadeOf(text.substr(0, sign), inWord)) return false;
    }
    return IsMadeOf(text, inWord);
}

bool RepeatsALetter(std::string_view text) {
    for (size_t i = 2; i < text.size(); ++i) {
        if (IsEnglishLetter(text[i]) && text[i] == text[i - 1] && text[i] == text[i - 2]) return true;
    }
    return false;
}

}  // namespace

int ValidationUtil::GetLanguageLength(std::string_view text) {
    const auto narrow = std::ranges::count_if(text, [](unsigned char byte) { return byte <= 127; });
    return static_cast<int>(2 * engine::Utf16Length(text) - narrow);
}

bool ValidationUtil::IsOriginalName(std::string_view text) {
    return text.starts_with("Lord") && IsMadeOf(text.substr(4), IsEnglishDigit);
}

bool ValidationUtil::IsUrl(std::string_view text) {
    const std::string_view scheme = text.substr(0, text.find(':') + 1);
    return engine::EqualsIgnoringCase(scheme, "http:") || engine::EqualsIgnoringCase(scheme, "https:");
}

bool ValidationUtil::IsEmailAddress(std::string_view text) {
    const size_t at = text.find('@');
    return text.find('.', at) != text.npos && IsJoinedWords(text.substr(0, at), "-+.") &&
           IsJoinedWords(text.substr(at + 1), "-.");
}

bool ValidationUtil::HaveInvalidChar(std::string_view text) {
    return HaveInvalidCharOmmitSpace(text) || text.find(' ') != text.npos;
}

bool ValidationUtil::HaveInvalidCharOmmitSpace(std::string_view text) {
    return text.empty() || text.find_first_of("[]\r\n<>_\\`~!@#$%^&*?'\":;/+-=") != text.npos;
}

bool ValidationUtil::HaveChinese(std::string_view text) {
    return HasAny(text, IsChinese);
}

bool ValidationUtil::OnlyHaveEnglishNum(std::string_view text) {
    return IsMadeOf(text, IsEnglishOrDigit);
}

bool ValidationUtil::OnlyHaveEnglishNumSpace(std::string_view text) {
    return IsMadeOf(text, [](char32_t code) { return IsEnglishOrDigit(code) || code == ' '; });
}

bool ValidationUtil::OnlyHaveUnicodeNum(std::string_view text) {
    return IsMadeOf(text, [](char32_t code) { return IsEnglishOrDigit(code) || IsChinese(code); });
}

bool ValidationUtil::OnlyHaveUnicodeNumSpace(std::string_view text) {
    return IsMadeOf(
        text, [](char32_t code) { return IsEnglishOrDigit(code) || IsChinese(code) || engine::IsWhiteSpace(code); });
}

bool ValidationUtil::IsOvuPassword(std::string_view text, int& errorNum) {
    const bool basic = IsLineOfLength(text, 8, 20) && HasAny(text, engine::IsDigit) && HasAny(text, IsEnglishLetter);
    errorNum = !basic ? 1 : RepeatsALetter(text) ? 2 : text.find_first_of("'\"&<>") != text.npos ? 3 : 0;
    return errorNum == 0;
}

bool ValidationUtil::LeggalFirstAndLastName(std::string_view text) {
    return IsLineOfLength(text, 2, 100);
}

bool ValidationUtil::LeggalCommunityName(std::string_view text) {
    return text.size() >= 3 && IsMadeOf(text.substr(text.size() - 3), [](char32_t code) {
               return IsEnglishOrDigit(code) || code == '-' || code == '_';
           });
}

}  // namespace game
