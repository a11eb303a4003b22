#pragma once

#include "engine/core/Describe.h"

#include <cstdint>
#include <string>

namespace game {

// The texts of the debug panel. The last two ask NativeCenter, and throw when there is none or its calls fail.
class DebugHelper {
public:
    // "512.00B", "1.500KB", "1.500MB"
    static std::string GetFormatValue(int64_t bytes);

    static std::string GetMemory();
    static std::string GetSystemInfo();

    BOOST_DESCRIBE_CLASS(DebugHelper, (), (GetFormatValue, GetMemory, GetSystemInfo), (), ())
};

}  // namespace game
