#include "foundation/text/Split.h"

#include "engine/text/Text.h"

#include <fmt/format.h>

namespace game {

size_t Parts::FindWide(std::string_view text, char16_t separator) {
    return std::min(text.find(engine::FromUtf16(std::u16string_view(&separator, 1))), text.size());
}

std::vector<std::string> Split(std::string_view text, char16_t separator) {
    return SplitAs<std::string>(text, separator);
}

Parts detail::TrimmedParts(std::string_view text, char16_t separator) {
    return {engine::Trim(text), separator};
}

void detail::ThrowDuplicateKey(std::string_view text) {
    throw std::invalid_argument(fmt::format("a key is repeated in '{}'", text));
}

}  // namespace game
