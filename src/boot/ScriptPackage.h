#pragma once

#include "foundation/Engine.h"

#include <stdexcept>
#include <string>

namespace game {

class SignatureError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// The script package as it ships: the zip of scripts, its Ed25519 signature (64 bytes), and the mark "ED25519\n".
// Keys are their 32 raw bytes in Base64. Any thread.
class ScriptPackage {
public:
    static constexpr std::string_view publicKeySetting = "scripts.publicKey";

    // The zip inside the package. Throws unless it was signed for the deployment's public key. Without one, a
    // development build takes any package, signed or not, and the log says so; other builds take none.
    static ByteSpan Open(ByteSpan package);

    // For the publisher's tools.
    static Bytes Sign(ByteSpan zip, std::string_view privateKey);
    static std::string PublicKeyOf(std::string_view privateKey);
};

}  // namespace game
