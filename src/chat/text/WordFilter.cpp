/*
 * Finds and masks listed words in UTF-16. The words are grouped by their first unit, so a scan
 * tries just the group of the unit it stands on. Masking works on a lower-case copy and carries
 * the stars over to the original.
 */
#include "chat/text/WordFilter.h"

#include "engine/text/Text.h"

namespace game {
namespace {

// Whether there was one.
bool MaskEach(std::u16string& text, std::u16string_view word) {
    // A mask is as long as its word, so positions stay valid. An empty word would loop forever
    // here; AddWord keeps it out.
    size_t at = text.find(word);
    const bool found = at != text.npos;
    for (; at != text.npos; at = text.find(word, at + word.size())) text.replace(at, word.size(), word.size(), u'*');
    return found;
}

}  // namespace

void WordFilter::AddWord(std::string_view word) {
    const std::u16string units = engine::ToUtf16(word);
    if (!units.empty()) _groups[units.front()].push_back(units);
}

std::span<const std::u16string> WordFilter::GroupOf(char16_t first) const {
    const auto group = _groups.find(first);
    return group == _groups.end() ? std::span<const std::u16string>() : group->second;
}

std::string WordFilter::replaceSensitive(std::string_view text, int start) const {
    std::u16string result = engine::ToUtf16(text);
    std::u16string lower = engine::ToUtf16(engine::ToLower(text));
    // Stars are carried over by position, so if lowering changes the length, the text comes back
    // unmasked.
    if (lower.size() != result.size()) return std::string(text);

    for (size_t at = std::max(start, 0); at < lower.size();) {
        size_t masked = 0;
        if (lower[at] != u'*') {
            for (const std::u16string& word : GroupOf(lower[at])) masked += MaskEach(lower, word) ? word.size() : 0;
        }
        // With "bad" listed, "a bad bad" has both masked at position 2, and the scan goes on at 5:
        // a word counts once, however often it occurs.
        at += std::max<size_t>(masked, 1);
    }
    // Letters outside the masks keep their case: "Bad Day" becomes "*** Day".
    for (size_t at = 0; at < lower.size(); ++at) {
        if (lower[at] == u'*') result[at] = u'*';
    }
    return engine::FromUtf16(result);
}

bool WordFilter::isSensitive(std::string_view text, int length, int start) const {
    const std::u16string units = engine::ToUtf16(text);
    for (int at = std::max(start, 0); at < length && at < std::ssize(units); ++at) {
        for (const std::u16string& word : GroupOf(units[at])) {
            // The position only picks the group; the word itself may stand anywhere in the text,
            // even before start.
            if (units.find(word) != units.npos) return true;
        }
    }
    return false;
}

}  // namespace game
