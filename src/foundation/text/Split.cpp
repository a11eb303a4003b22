#include "foundation/text/Split.h"

#include "engine/text/Text.h"

#include <fmt/format.h>

namespace game {

std::vector<std::string> Split(std::string_view text, char separator) {
    return SplitAs<std::string>(text, separator);
}

Parts detail::TrimmedParts(std::string_view text, char separator) {
    return {engine::Trim(text), separator};
}

void detail::ThrowDuplicateKey(std::string_view text) {
    throw std::invalid_argument(fmt::format("a key is repeated in '{}'", text));
}

}  // namespace game
