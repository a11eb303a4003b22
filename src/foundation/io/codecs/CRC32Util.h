#pragma once

#include "engine/core/Describe.h"
#include "engine/core/io/Bytes.h"

#include <cstdint>
#include <filesystem>

namespace game {

// The CRC-32 of zip and PNG. Any thread.
class CRC32Util {
public:
    // Goes on from `before`, the CRC of the bytes ahead of these.
    static uint32_t Compute(engine::ByteSpan bytes, uint32_t before = 0);

    // A failure is logged, and gives the CRC of what could be read: 0 for a missing file.
    static uint32_t Compute(const std::filesystem::path& filePath);

    BOOST_DESCRIBE_CLASS(CRC32Util, (),
                         ((uint32_t(engine::ByteSpan, uint32_t))Compute,
                          (uint32_t(const std::filesystem::path&))Compute),
                         (), ())
};

}  // namespace game
