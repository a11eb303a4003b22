#include "foundation/io/codecs/DCTranscoder.h"

#include <algorithm>
#include <charconv>

namespace game {
namespace {

using engine::AsBytes;
using engine::AsText;
using engine::Bytes;
using engine::ByteSpan;

bool IsPrintable(std::byte byte) {
    return byte >= std::byte{' '} && byte <= std::byte{'~'};
}

std::byte FromDigits(std::string_view pair) {
    uint8_t value = 0;
    const char* end = pair.data() + pair.size();
    return std::byte{std::from_chars(pair.data(), end, value, 16).ptr == end ? value : uint8_t{'?'}};
}

struct Scheme {
    std::byte escape;
    std::string_view space;
    std::string_view forbidden;
    bool uppercase;

    Bytes Encode(ByteSpan bytes) const {
        return DCTranscoder::Encode(bytes, escape, AsBytes(space), AsBytes(forbidden), uppercase);
    }
    Bytes Decode(ByteSpan bytes) const { return DCTranscoder::Decode(bytes, escape, AsBytes(space)); }

    std::string Encode(std::string_view text, TextEncoding encoding) const {
        return std::string(AsText(Encode(EncodeText(text, encoding))));
    }
    std::string Decode(std::string_view text, TextEncoding encoding) const {
        return DecodeText(Decode(EncodeText(text, TextEncoding::Ascii)), encoding);
    }
};

constexpr std::string_view urlForbidden = R"(@&;:<>=?"'/\!#%+$,{}|^[]`)";
constexpr Scheme url{std::byte{'%'}, "+", urlForbidden, false};
constexpr Scheme data{std::byte{'%'}, "%20", urlForbidden, false};
constexpr Scheme qp{std::byte{'='}, "_", R"(&;=?"'%+_)", true};

}  // namespace

Bytes DCTranscoder::Encode(ByteSpan input, std::byte escape, ByteSpan space, ByteSpan forbidden, bool uppercase) {
    const ByteSpan digits = AsBytes(uppercase ? "0123456789ABCDEF" : "0123456789abcdef");
    Bytes output;
    output.reserve(input.size());
    for (const std::byte byte : input) {
        if (byte == std::byte{' '}) {
            output.insert(output.end(), space.begin(), space.end());
        } else if (!IsPrintable(byte) || std::ranges::find(forbidden, byte) != forbidden.end()) {
            const auto value = std::to_integer<size_t>(byte);
            for (const std::byte escaped : {escape, digits[value / 16], digits[value % 16]}) output.push_back(escaped);
        } else {
            output.push_back(byte);
        }
    }
    return output;
}

Bytes DCTranscoder::Decode(ByteSpan input, std::byte escape, ByteSpan space) {
    Bytes output;
    output.reserve(input.size());
    const auto take = [&](size_t count, std::byte meaning) {
        output.push_back(meaning);
        input = input.subspan(count);
    };
    while (!input.empty()) {
        if (!space.empty() && AsText(input).starts_with(AsText(space))) {
            take(space.size(), std::byte{' '});
        } else if (input[0] == escape && input.size() >= 3) {
            take(3, FromDigits(AsText(input.subspan(1, 2))));
        } else {
            take(1, input[0]);
        }
    }
    return output;
}

Bytes DCTranscoder::URLEncode(ByteSpan bytes) {
    return url.Encode(bytes);
}

Bytes DCTranscoder::URLDecode(ByteSpan bytes) {
    return url.Decode(bytes);
}

Bytes DCTranscoder::DataEncode(ByteSpan bytes) {
    return data.Encode(bytes);
}

Bytes DCTranscoder::DataDecode(ByteSpan bytes) {
    return data.Decode(bytes);
}

Bytes DCTranscoder::QPEncode(ByteSpan bytes) {
    return qp.Encode(bytes);
}

Bytes DCTranscoder::QPDecode(ByteSpan bytes) {
    return qp.Decode(bytes);
}

std::string DCTranscoder::URLEncode(std::string_view text, TextEncoding encoding) {
    return url.Encode(text, encoding);
}

std::string DCTranscoder::URLDecode(std::string_view text, TextEncoding encoding) {
    return url.Decode(text, encoding);
}

std::string DCTranscoder::DataEncode(std::string_view text, TextEncoding encoding) {
    return data.Encode(text, encoding);
}

std::string DCTranscoder::DataDecode(std::string_view text, TextEncoding encoding) {
    return data.Decode(text, encoding);
}

std::string DCTranscoder::QPEncode(std::string_view text, TextEncoding encoding) {
    return qp.Encode(text, encoding);
}

std::string DCTranscoder::QPDecode(std::string_view text, TextEncoding encoding) {
    return qp.Decode(text, encoding);
}

bool DCTranscoder::SevenBitClean(ByteSpan bytes) {
    return std::ranges::all_of(bytes, IsPrintable);
}

bool DCTranscoder::SevenBitClean(std::string_view text, TextEncoding encoding) {
    return SevenBitClean(EncodeText(text, encoding));
}

}  // namespace game
