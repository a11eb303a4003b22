/*
 * Builds numerals by taking the greatest one that still fits until nothing is left; the atlas form
 * leaves only the last digit to that.
 */
#include "foundation/helpers/AtlasUtil.h"

#include <stdexcept>

namespace game {

std::string AtlasUtil::NumberToRomaAtlas(int num) {
    // 49 becomes XXXX and IX, where ToRoman alone gives XLIX.
    return num > 0 ? std::string(num / 10, 'X') + ToRoman(num % 10) : "";
}

std::string AtlasUtil::ToRoman(int number) {
    // 0 has to pass, as the last digit of 20 is one.
    if (number < 0 || number > 3999) throw std::out_of_range("insert value betwheen 1 and 3999");

    static constexpr std::pair<int, const char*> numerals[] = {
        {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
        {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    std::string text;
    for (const auto& [value, numeral] : numerals) {
        for (; number >= value; number -= value) text += numeral;
    }
    return text;
}

}  // namespace game
