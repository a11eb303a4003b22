#include "support/Tables.h"

#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/loading/TableLoad.h"
#include "engine/core/io/Files.h"
#include "support/Folders.h"

namespace support {

using namespace game;

std::vector<std::string> LoadTables(std::string_view text, TableGeneration generation) {
    const TextTables tables = ParseTableSource(text);
    const auto isInText = [&](const TableRegistry::Entry& entry) { return tables.ContainsKey(entry.table); };
    std::vector<TableRegistry::Entry> entries;
    std::ranges::copy_if(TableRegistry::Game().Tables(), std::back_inserter(entries), isInText);
    for (const TableRegistry::Entry& entry : TableRegistry::Game().WithoutTable()) {
        const bool nameIsTaken = std::ranges::count(KnownTables(), entry.table, &TableName::table) > 0;
        if (isInText(entry) && !nameIsTaken) entries.push_back(entry);
    }
    if (entries.size() != tables.size()) throw std::invalid_argument("No class is bound to one of these tables");

    LoadTableFile(WriteTableFile(tables, generation, TableFileWriter::RepeatedId::Stays), generation, entries);
    return ClientConfig::TakeMetaErrors();
}

std::vector<std::string> LoadDefaultTables(TableGeneration generation) {
    constexpr std::string_view files[] = {"", "Meta1.bytes", "Meta2.bytes", "Meta.bytes"};
    Language::SetTexts(ConfigFormatter::DeserializeLocale(PackedFile("Locale_English.bytes"))["English"]);
    LoadTableFile(PackedFile(files[static_cast<int>(generation)]), generation, TableRegistry::Game().Tables());
    return ClientConfig::TakeMetaErrors();
}

void SetTexts(std::string_view text) {
    Language::Texts texts;
    for (const auto& [key, translated] : ParseLocaleSource(text)) texts.Set(key, translated);
    Language::SetTexts(std::move(texts));
}

Bytes PackedFile(std::string_view name) {
    return engine::ReadFile(ContentFolder() / "Config/Common" / name).value();
}

}  // namespace support
