#pragma once

#include "engine/core/Describe.h"

namespace game {

// What the validators ask of a text. "Chinese" is U+4E00 to U+9FA5; "English" is ASCII. Any thread.
class ValidationUtil {
public:
    // Each UTF-16 unit counts 1 up to 127, else 2.
    static int GetLanguageLength(std::string_view text);

    static bool IsOriginalName(std::string_view text);  // "Lord" and digits
    static bool IsWebHead(std::string_view text) { return text.starts_with("head-"); }
    static bool IsUrl(std::string_view text);  // http or https
    static bool IsEmailAddress(std::string_view text);

    // Brackets, line breaks and most signs of ASCII; for the first a blank too. True for the empty text.
    static bool HaveInvalidChar(std::string_view text);
    static bool HaveInvalidCharOmmitSpace(std::string_view text);

    static bool HaveChinese(std::string_view text);
    static bool HaveSpaceInTail(std::string_view text) { return text.ends_with(' '); }

    // False for the empty text. "Unicode" is Chinese or English.
    static bool OnlyHaveEnglishNum(std::string_view text);
    static bool OnlyHaveEnglishNumSpace(std::string_view text);
    static bool OnlyHaveUnicodeNum(std::string_view text);
    static bool OnlyHaveUnicodeNumSpace(std::string_view text);

    // The error is 1 without 8 to 20 characters, a digit and a letter; 2 for a letter thrice in a row; 3 for any of
    // ' " & < >; else 0.
    static bool IsOvuPassword(std::string_view text, int& errorNum);
    static bool LeggalFirstAndLastName(std::string_view text);
    static bool LeggalCommunityName(std::string_view text);  // only its last three characters count

    BOOST_DESCRIBE_CLASS(ValidationUtil, (),
                         (GetLanguageLength, IsOriginalName, IsWebHead, IsUrl, IsEmailAddress, HaveInvalidChar,
                          HaveInvalidCharOmmitSpace, HaveChinese, HaveSpaceInTail, OnlyHaveEnglishNum,
                          OnlyHaveEnglishNumSpace, OnlyHaveUnicodeNum, OnlyHaveUnicodeNumSpace, IsOvuPassword,
                          LeggalFirstAndLastName, LeggalCommunityName),
                         (), ())
};

}  // namespace game
