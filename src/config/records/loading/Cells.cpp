/*
 * Holds the parts of cell parsing that need no template: errors, separators and translation.
 */
#include "config/records/loading/Cells.h"

#include "config/Language.h"

#include <fmt/format.h>

namespace game {

void cell_detail::ThrowTooFewFields(std::string_view text) {
    throw FormatError(fmt::format("\"{}\" has too few parts", text));
}

// Shortens the caller's own view: from ",|" it returns the comma and leaves "|" for the nested
// levels.
char cell_detail::TakeSeparator(std::string_view& separators) {
    if (separators.empty()) throw std::logic_error("A cell's type has more levels than there are separators");
    const char separator = separators.front();
    separators.remove_prefix(1);
    return separator;
}

void Translate(std::string& key) {
    key = Language::GetContent(key);
}

}  // namespace game
