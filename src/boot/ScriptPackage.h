#pragma once

#include "foundation/Engine.h"

#include <optional>
#include <stdexcept>
#include <string>

namespace game {

class SignatureError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// The script package as it ships: the zip of scripts, its version (8 bytes, little-endian), the Ed25519 signature of
// both (64 bytes), and the mark "ED25519V\n". Keys are their 32 raw bytes in Base64. Any thread.
class ScriptPackage {
public:
    static constexpr std::string_view publicKeySetting = "scripts.publicKey";

    // The zip inside the package. Throws unless it was signed for the deployment's public key, and as that version
    // if one is asked for. Without a key, a development build takes any package, signed or not, and the log says so;
    // other builds take none.
    static ByteSpan Open(ByteSpan package, std::optional<int64_t> version);

    // For the publisher's tools.
    static Bytes Sign(ByteSpan zip, int64_t version, std::string_view privateKey);
    static std::string PublicKeyOf(std::string_view privateKey);
};

}  // namespace game
