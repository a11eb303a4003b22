#pragma once

#include "engine/core/Describe.h"
#include "foundation/io/codecs/Padding.h"

#include <string>

namespace game {

// Of the last two, the one feeds back whole blocks, the other single bytes.
enum class CipherMode { CBC = 1, ECB, OFB, CFB };
BOOST_DESCRIBE_ENUM(CipherMode, CBC, ECB, OFB, CFB)

// Texts under DES, as Base64, the way the services expect them: the key's 8 ASCII characters are the initialisation
// vector too. It hides a text from a casual look, no more. Any thread.
class EncryptUtility {
public:
    // The deployment setting with the key of the forms that take none.
    static constexpr std::string_view keySetting = "encrypt.key";

    static std::string EncryptString(std::string_view text);
    static std::string EncryptString(std::string_view mes, std::string_view key, CipherMode mode = CipherMode::CBC,
                                     PaddingMode padding = PaddingMode::PKCS7);

    // CBC and PKCS#7.
    static std::string DecryptString(std::string_view text);
    static std::string DecryptString(std::string_view mes, std::string_view key);

    BOOST_DESCRIBE_CLASS(EncryptUtility, (),
                         ((std::string(std::string_view))EncryptString,
                          (std::string(std::string_view, std::string_view, CipherMode, PaddingMode))EncryptString,
                          (std::string(std::string_view))DecryptString,
                          (std::string(std::string_view, std::string_view))DecryptString),
                         (), ())
};

}  // namespace game
