#pragma once

#include "engine/core/io/Bytes.h"
#include "engine/core/math/Colour.h"

#include <stdexcept>

namespace engine {

// Row by row, from the bottom left.
using Pixels = std::vector<Colour32>;

class ImageError : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

// A decoded picture.
struct Image {
    static constexpr int sideLimit = 8192;

    // PNG or JPEG, told by the first bytes, which may come from anywhere. Throws ImageError, before anything is decoded
    // also for a longer side: a few kilobytes can hold a picture that fills the device's memory. Any thread.
    static Image Decode(ByteSpan file, int longestSide = sideLimit);

    // The size of a PNG that is whole by its checksums, without its pixels; nothing for any other bytes.
    static std::optional<Vector2Int> SizeOfSoundPng(ByteSpan file);

    int width = 0;
    int height = 0;
    Pixels pixels;
};

}  // namespace engine
