#pragma once

// Applies patches in the "BSDIFF40" format. Any thread.
//
//   header   the magic; the packed lengths of the steps and of the differences; the length of the result
//   steps    bzip2: how many old bytes to take, each plus a difference; how many new bytes follow; how far to move
//            in the old content after that
//   then     bzip2: the differences; bzip2: the new bytes
//
// Numbers have 64 bits, little-endian, with the sign in the top bit.

#include "engine/core/io/Bytes.h"

namespace game {

// Throws engine::DataError when the patch is damaged, or reaches outside the old content or its own. Memory grows with
// what the patch really holds, not with what it declares.
engine::Bytes ApplyBinaryPatch(engine::ByteSpan old, engine::ByteSpan patch);

}  // namespace game
