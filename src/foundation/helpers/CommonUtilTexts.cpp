#include "foundation/helpers/CommonUtil.h"

#include "engine/text/Text.h"
#include "foundation/helpers/AtlasUtil.h"
#include "foundation/text/Format.h"

#include <numeric>

namespace game {
namespace {

std::string ClockText(int64_t seconds) {
    return Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

}  // namespace

std::string CommonUtil::GetUnsignedShortIntString(uint16_t value) {
    return FormatNumber(value);
}

std::string CommonUtil::GetResourceString(int64_t amount) {
    constexpr std::pair<int64_t, char> units[] = {{1'000'000'000, 'B'}, {1'000'000, 'M'}, {1000, 'K'}};
    for (const auto& [divisor, suffix] : units) {
        if (amount / divisor == 0) continue;
        const int64_t tenths = amount / (divisor / 10);
        if (tenths % 10 == 0) return FormatNumber(tenths / 10) + suffix;
        return FormatNumber(static_cast<float>(tenths) / 10, "0.0") + suffix;
    }
    return FormatNumber(amount);
}

std::string CommonUtil::GetResourceString(double amount) {
    return GetResourceString(engine::Truncate<int64_t>(amount));
}

std::string CommonUtil::GetDiamondString(int64_t amount) {
    return FormatNumber(amount, "N0");
}

std::string CommonUtil::FormatFightCapacity(int64_t power) {
    if (power >= 1'000'000) return FormatNumber(static_cast<float>(power) / 1'000'000, "0.00m");
    if (power >= 1000) return FormatNumber(static_cast<float>(power) / 1000, "0.00k");
    return FormatNumber(power);
}

std::string CommonUtil::GetLevelString(int level) {
    return Format("Lv {0}", level);
}

std::string CommonUtil::GetRomanNumber(int number) {
    return number > 0 ? std::string(number / 1000, 'M') + AtlasUtil::ToRoman(number % 1000) : "";
}

std::string CommonUtil::ParseTimeToString(int64_t duration) {
    if (duration < ONE_DAY_SECONDS) return ClockText(duration);
    return Format(translate("keyItemName101", {}), duration / ONE_DAY_SECONDS);
}

std::string CommonUtil::ParseTechTimeToString(int64_t duration) {
    if (duration < ONE_DAY_SECONDS) return ClockText(duration);
    const int64_t hours = duration % ONE_DAY_SECONDS / ONE_HOUR_SECONDS;
    return ParseTimeToString(duration) + Format(translate("keyItemName100", {}), hours);
}

std::string CommonUtil::ParseItemTimeToString(int64_t duration) {
    const auto counted = [duration](Text key, int unit) { return translate(key, FormatNumber(duration / unit)); };
    if (duration < ONE_HOUR_SECONDS) return counted("alliance281", ONE_MINUTE_SENONDS);
    if (duration < ONE_DAY_SECONDS) return counted("keyItemName100", ONE_HOUR_SECONDS);
    return counted("keyItemName101", ONE_DAY_SECONDS);
}

int CommonUtil::Levenshtein_Distance(Text str1, Text str2) {
    const std::u16string second = engine::ToUtf16(str2);
    std::vector<int> row(second.size() + 1);  // from what was read of the first text to each prefix of the second
    std::iota(row.begin(), row.end(), 0);
    for (const char16_t unit : engine::ToUtf16(str1)) {
        int diagonal = row[0]++;
        for (size_t j = 1; j < row.size(); ++j) {
            const int distance = LowerOfThree(row[j] + 1, row[j - 1] + 1, diagonal + (unit != second[j - 1]));
            diagonal = std::exchange(row[j], distance);
        }
    }
    return row.back();
}

float CommonUtil::LevenshteinDistancePercent(Text str1, Text str2) {
    const size_t length = std::max(engine::Utf16Length(str1), engine::Utf16Length(str2));
    return 1 - static_cast<float>(Levenshtein_Distance(str1, str2)) / static_cast<float>(length);
}

}  // namespace game
