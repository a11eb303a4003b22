#pragma once

#include "config/records/TableRegistry.h"

#include <functional>

namespace game {

// The rows of a loaded file, by table name; null for a table that the file lacks, and for all after a load of the
// third generation. The file behind it is never freed.
using RawTables = std::function<Ref<IMetaItemSet>(std::string_view name)>;

// What to make of a file from which neither these tables nor a script would get anything.
enum class EmptyFile { Loads, Throws };

// Builds the tables from a file on the calling thread, runs their post steps, and only then shows them to the other
// threads. The trouble of one table goes to ClientConfig's list of table errors, and the load goes on.
//
// A file that can't be read throws, as does any bad row of the third generation. All tables stay as they were then.
RawTables LoadTableFile(ByteSpan file, TableGeneration generation, std::span<const TableRegistry::Entry> tables,
                        EmptyFile emptyFile = EmptyFile::Loads);

}  // namespace game
