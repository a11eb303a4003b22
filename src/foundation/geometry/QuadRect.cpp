/*
 * Equals and GetHashCode both go through Bits, so rectangles that are equal here also have equal
 * hashes.
 */
#include "foundation/geometry/QuadRect.h"

#include "foundation/text/Format.h"

#include <bit>

namespace game {
namespace {

// The same for both zeros, and for every NaN.
int32_t Bits(float value) {
    return std::bit_cast<int32_t>(std::isnan(value) ? NAN : value == 0 ? 0.0f : value);
}

}  // namespace

bool QuadRect::Equals(const QuadRect& other) const {
    return Bits(x) == Bits(other.x) && Bits(y) == Bits(other.y) && Bits(width) == Bits(other.width) &&
           Bits(height) == Bits(other.height);
}

int32_t QuadRect::GetHashCode() const {
    // The shifts differ by field, so that the same number in x and width, say, doesn't cancel out
    // in the XOR.
    return Bits(x) ^ (Bits(width) << 2) ^ (Bits(y) >> 2) ^ (Bits(height) >> 1);
}

std::string QuadRect::ToString(std::string_view format) const {
    return Format("(x:{0}, y:{1}, width:{2}, height:{3})", FormatNumber(x, format), FormatNumber(y, format),
                  FormatNumber(width, format), FormatNumber(height, format));
}

}  // namespace game
