#pragma once

#include "engine/core/Describe.h"

#include <string>

namespace game {

// Roman numerals for level labels.
class AtlasUtil {
public:
    // The atlas has I, V and X alone, so 40 is XXXX. Empty below 1.
    static std::string NumberToRomaAtlas(int num);

    // Empty for 0. Throws std::out_of_range outside 0 to 3999.
    static std::string ToRoman(int number);

    BOOST_DESCRIBE_CLASS(AtlasUtil, (), (NumberToRomaAtlas, ToRoman), (), ())
};

}  // namespace game
