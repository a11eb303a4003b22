/*
 * Turns coordinates in a text into links to the map, and reads such links back. LinkCoordinates
 * copies the text between the matches and has CoordinateLink wrap each match; Bookmark writes a
 * link of its own kind. Both kinds separate the fields of the address by '*', which Read splits
 * again, so writer and reader must change together. Read knows a coordinate's link by the site
 * setting, so links written under another site are no longer recognised.
 */
#include "chat/text/MapLinks.h"

#include "config/Language.h"
#include "engine/device/Deployment.h"
#include "foundation/text/Format.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>
#include <unicode/regex.h>

namespace game {
namespace {

constexpr std::string_view bookmarkWord = "vavedu_zozirara";

// The four-digit form stands first because nothing has to follow y: with a shorter one before it,
// "5:1100" would end at 110. Four digits match only when the first two are each 0 or 1.
constexpr const char16_t* coordinatePattern =
    uR"((([K|k]:\d+\s)?)([0-1][0-1]\d{2}|[0-9][0-9]\d{0,1}|[0-9]\d{0,1})(:|,|;)([0-1][0-1]\d{2}|[0-9][0-9]\d{0,1}|[0-9]\d{0,1}))";
// These count the opening brackets of the pattern, so a bracket added there shifts them. Group 4
// is the separator.
enum CoordinateGroup { wholeGroup = 0, kingdomGroup = 2, xGroup = 3, yGroup = 5 };

std::string Site() {
    const std::string site = engine::Deployment::Get(MapLinks::siteSetting);
    return site.empty() ? "map:" : site;
}

std::string Utf8Of(const icu::UnicodeString& text) {
    std::string utf8;
    return text.toUTF8String(utf8);
}

// The matcher refers to the text without copying it, so the text must outlive it. The pattern is
// compiled once and shared by later calls.
std::unique_ptr<icu::RegexMatcher> CoordinatesIn(const icu::UnicodeString& text) {
    UErrorCode status = U_ZERO_ERROR;
    static const std::unique_ptr<icu::RegexPattern> pattern(icu::RegexPattern::compile(coordinatePattern, 0, status));
    std::unique_ptr<icu::RegexMatcher> matcher(pattern ? pattern->matcher(text, status) : nullptr);
    if (!matcher) throw std::runtime_error(fmt::format("coordinates can't be searched: {}", u_errorName(status)));
    return matcher;
}

// With the site "map:", "K:12 345,678" gets the address "map:*K:12 *345*678", and "345:678" gets
// "map:*345*678". The kingdom's field is left out, not left empty, and Read tells the two forms
// apart by the count of fields.
std::string CoordinateLink(const icu::RegexMatcher& match) {
    const auto group = [&](CoordinateGroup number) {
        UErrorCode status = U_ZERO_ERROR;
        return Utf8Of(match.group(number, status));
    };
    const std::string kingdom = group(kingdomGroup);
    return fmt::format("[url={}*{}{}*{}][u][00519d]{}[-][/u][/url]", Site(), kingdom.empty() ? "" : kingdom + "*",
                       group(xGroup), group(yGroup), group(wholeGroup));
}

std::optional<LinkedPlace> PlaceOf(std::string_view kingdom, std::string_view x, std::string_view y) {
    const std::optional<int> numbers[] = {TryParse<int>(kingdom), TryParse<int>(x), TryParse<int>(y)};
    if (!numbers[0] || !numbers[1] || !numbers[2]) return std::nullopt;
    return LinkedPlace{*numbers[0], *numbers[1], *numbers[2]};
}

}  // namespace

std::string MapLinks::MarkCoordinates(std::string_view text) {
    const std::string linked = LinkCoordinates(text);
    // A link makes the text longer, so an equal size means that none was found.
    return "[FFFFFF]" + linked + (linked.size() == text.size() ? "[-]" : "");
}

std::string MapLinks::LinkCoordinates(std::string_view text) {
    // The matcher's positions count UTF-16 units, so the pieces are cut from this string and not
    // from the UTF-8 text.
    const auto units = icu::UnicodeString::fromUTF8(text);
    const std::unique_ptr<icu::RegexMatcher> matcher = CoordinatesIn(units);
    UErrorCode status = U_ZERO_ERROR;
    std::string marked;
    int done = 0;
    for (; matcher->find(); done = matcher->end(status)) {
        marked += Utf8Of(units.tempSubStringBetween(done, matcher->start(status))) + CoordinateLink(*matcher);
    }
    // What follows the last match, or the whole text when there was none.
    return marked + Utf8Of(units.tempSubString(done));
}

std::string MapLinks::Bookmark(LinkedPlace place) {
    const auto [kingdom, x, y] = place;
    return fmt::format("[url={}*{}*{}*{}*$][u][AEE75C]{}[-][/u][/url]", bookmarkWord, kingdom, x, y,
                       Format(Language::GetContent("collect_pos_k_x_y"), kingdom, x, y));
}

std::optional<LinkedPlace> MapLinks::Read(std::string_view url) {
    const std::vector<std::string> parts = Split(url, '*');
    if (url.find(Site()) != url.npos) {
        if (parts.size() == 3) return PlaceOf("0", parts[1], parts[2]);
        // Drops the "K:" before the number. Without a colon, npos + 1 wraps to 0 and the field
        // stays whole.
        if (parts.size() > 3) return PlaceOf(parts[1].substr(parts[1].find(':') + 1), parts[2], parts[3]);
    } else if (url.find(bookmarkWord) != url.npos && parts.size() > 3) {
        return PlaceOf(parts[1], parts[2], parts[3]);
    }
    return std::nullopt;
}

}  // namespace game
