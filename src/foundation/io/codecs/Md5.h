#pragma once

#include "engine/core/io/Bytes.h"

#include <array>
#include <memory>
#include <string>

struct evp_md_ctx_st;

namespace game {

// The MD5 digest, of bytes at once or in pieces. It notices damage, not forgery.
class Md5 {
public:
    using Digest = std::array<std::byte, 16>;

    static Digest Of(engine::ByteSpan bytes);

    // 32 lower-case digits.
    static std::string HexOf(engine::ByteSpan bytes) { return ToHex(Of(bytes)); }
    static std::string ToHex(const Digest& digest);

    Md5();
    void Add(engine::ByteSpan bytes);

    // Of all that was added; ends the object's use.
    Digest Finish();

private:
    std::unique_ptr<evp_md_ctx_st, void (*)(evp_md_ctx_st*)> _context;
};

}  // namespace game
