#pragma once

#include "engine/assets/Image.h"

namespace engine {

// Image::Decode for a file of which only a small picture is expected. A longer side is an ImageError too, before
// anything is decoded: a few kilobytes can hold a picture that fills the device's memory.
Image DecodeSmallImage(ByteSpan file, int longestSide);

}  // namespace engine
