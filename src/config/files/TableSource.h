#pragma once

// The texts that people edit, and from which table and locale files are made. See docs/tables.md.

#include "collections/ILDictionary.h"

namespace game {

// Row 0 holds the column names. A row may be shorter than that; a cell without text is empty.
using TextRow = std::vector<std::optional<std::string>>;
using TextTable = std::vector<TextRow>;
using TextTables = ILDictionary<std::string, TextTable>;

// Rows of `column=value`, each table under a line "[Name]"; the rows before the first such line are those of
// `firstTable`. Throws FormatError, naming the line.
TextTables ParseTableSource(std::string_view text, std::string_view firstTable = {});

// Lines of `key = text`, in their order. Throws FormatError, naming the line.
std::vector<std::pair<std::string, std::string>> ParseLocaleSource(std::string_view text);

}  // namespace game
