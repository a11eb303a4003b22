#include "foundation/device/PrivacyAgreementUtils.h"

#include "foundation/text/Split.h"

namespace game {
namespace {

constexpr std::string_view sizeTag = "<size=";

// Of the size tag that the text begins with; 0 when there is none.
size_t SizeTagLength(std::string_view text) {
    if (!text.starts_with(sizeTag)) return 0;
    const size_t end = text.find_first_not_of("0123456789", sizeTag.size());
    return end != text.npos && end > sizeTag.size() && text[end] == '>' ? end + 1 : 0;
}

std::string WithoutSizeTags(std::string_view line) {
    std::string rest;
    while (!line.empty()) {
        const size_t tagLength = SizeTagLength(line);
        if (tagLength == 0) rest += line.front();
        line.remove_prefix(std::max<size_t>(tagLength, 1));
    }
    return rest;
}

int SizeInFirstTag(std::string_view line) {
    const size_t start = line.find('<') + sizeTag.size();
    const size_t end = line.find('>');
    if (end < start) throw std::out_of_range("a line's size must be its first tag: " + std::string(line));
    return Parse<int>(line.substr(start, end - start));
}

}  // namespace

std::vector<PrivacyAgreementUtils::ESRBString> PrivacyAgreementUtils::GetEsrbStringSet(std::string_view text) {
    if (text.empty()) return {ESRBString()};
    std::vector<ESRBString> lines;
    for (const std::string_view line : Parts(text, '\n')) {
        std::string content = WithoutSizeTags(line);
        const int size = content.size() == line.size() ? 0 : SizeInFirstTag(line);
        lines.push_back({size, std::move(content)});
    }
    return lines;
}

}  // namespace game
