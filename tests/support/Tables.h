#pragma once

#include "config/files/MetaRow.h"

namespace support {

// Loads the tables of a text in the notation of docs/tables.md, through a real file, and gives the errors that the
// load queued. All other tables stay as they are. A class that has no table is loaded under its own name.
//
//     LoadTables("[Camp]\n id=1 hero=101  id=2 hero=102");
//
// A bad row throws in the third generation, and is among the errors in the others.
std::vector<std::string> LoadTables(std::string_view text, game::TableGeneration = game::TableGeneration::Third);

// The same for all tables of the default content, with its English texts.
std::vector<std::string> LoadDefaultTables(game::TableGeneration = game::TableGeneration::Third);

// Sets the texts of the language from lines of `key = text`.
void SetTexts(std::string_view text);

// The bytes of a file in the default content's Config/Common.
game::Bytes PackedFile(std::string_view name);

// The ids of some records, to compare with ElementsAre.
template <class Records>
std::vector<std::string> Ids(const Records& records) {
    std::vector<std::string> ids;
    for (const auto* record : records) ids.push_back(record->IMeta::id);
    return ids;
}

}  // namespace support
