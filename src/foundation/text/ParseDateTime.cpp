#include "foundation/text/ParseDateTime.h"

#include "engine/text/Text.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>

namespace game {
namespace {

bool TakeEnd(std::string_view& text, std::string_view end) {
    if (!text.ends_with(end)) return false;
    text = engine::TrimEnd(text.substr(0, text.size() - end.size()));
    return true;
}

// The year, which alone has four digits, comes to the front.
std::vector<int> ReadDate(std::string_view text) {
    const char gap = text.find('/') == text.npos ? '-' : '/';
    const bool endsWithYear = text.size() - text.rfind(gap) == 5;
    auto date = SplitAs<int>(text, gap);
    if (date.size() != 3 || (!endsWithYear && text.find(gap) != 4)) throw FormatError("no date");
    if (endsWithYear) std::ranges::rotate(date, date.begin() + 2);
    return date;
}

std::vector<int> ReadTime(std::string_view text) {
    TakeEnd(text, "Z");
    const bool isMorning = TakeEnd(text, "AM"), isAfternoon = TakeEnd(text, "PM");
    if (const size_t point = text.find('.'); point != text.npos) {
        Parse<uint32_t>(text.substr(point + 1));
        text = text.substr(0, point);
    }
    auto time = SplitAs<int>(text, ':');
    if (time.size() == 2) time.push_back(0);
    if (time.size() != 3) throw FormatError("no time");
    if (isMorning || isAfternoon) {
        if (time[0] < 1 || time[0] > 12) throw FormatError("no hour of half a day");
        time[0] = time[0] % 12 + (isAfternoon ? 12 : 0);
    }
    return time;
}

}  // namespace

DateTime ParseDateTime(std::string_view text) {
    const std::string_view whole = engine::Trim(text);
    const size_t gap = whole.find_first_of(" T");
    try {
        const auto date = ReadDate(whole.substr(0, gap));
        const auto time = ReadTime(gap == whole.npos ? "0:0" : whole.substr(gap + 1));
        return {date[0], date[1], date[2], time[0], time[1], time[2]};
    } catch (const std::exception&) {
        throw FormatError(fmt::format("\"{}\" is not a date and time", text));
    }
}

}  // namespace game
