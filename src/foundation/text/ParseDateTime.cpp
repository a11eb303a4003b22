#include "foundation/text/ParseDateTime.h"

#include "engine/text/Text.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>

namespace game {

DateTime ParseDateTime(std::string_view text) {
    const std::string_view whole = engine::Trim(text);
    const size_t gap = whole.find_first_of(" T");
    const std::string_view dateText = whole.substr(0, gap);
    const std::string_view timeText = gap == whole.npos ? "0:0" : whole.substr(gap + 1);
    try {
        const auto date = SplitAs<int>(dateText, dateText.find('/') == dateText.npos ? '-' : '/');
        auto time = SplitAs<int>(timeText, ':');
        if (time.size() == 2) time.push_back(0);
        if (date.size() == 3 && time.size() == 3) return {date[0], date[1], date[2], time[0], time[1], time[2]};
    } catch (const std::exception&) {
        // Told below, with the whole text instead of one part.
    }
    throw FormatError(fmt::format("\"{}\" is not a date and time", text));
}

}  // namespace game
