#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Encrypts and authenticates a short text with AES-256-GCM: 12 random bytes, the cipher text, the 16-byte tag.
// The key is the SHA-256 of the key text, which should be random and not a word. The label is not stored but must be
// the same for unsealing, so that one sealed text can't be passed off as another. Any thread.
std::string Seal(std::string_view text, std::string_view keyText, std::string_view label);

// 32 random bytes, as a key text.
std::string RandomKey();

// Nothing when key or label is another, or a byte was changed.
std::optional<std::string> Unseal(std::string_view sealed, std::string_view keyText, std::string_view label);

}  // namespace engine
