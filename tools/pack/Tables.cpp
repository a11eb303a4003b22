// Turns the texts that people edit into the files that the game reads. See docs/tables.md.

#include "Pack.h"

#include "config/files/ConfigFormatterV2.h"
#include "config/records/loading/TableLoad.h"
#include "engine/core/io/Files.h"
#include "foundation/text/Parse.h"

#include <regex>
#include <set>

namespace pack {
namespace {

using namespace game;
using std::filesystem::path;

// In the order of their names, so that the result is the same everywhere.
void ForEachSource(const path& folder, std::string_view extension, const std::function<void(const path&)>& take) {
    std::vector<path> files(std::filesystem::directory_iterator(folder), {});
    std::erase_if(files, [&](const path& file) { return file.extension() != extension; });
    if (files.empty())
        throw std::invalid_argument(fmt::format("there is no {} file in {}", extension, folder.string()));
    std::ranges::sort(files);
    for (const path& file : files) {
        try {
            take(file);
        } catch (const FormatError& error) {
            throw FormatError(file.string() + ": " + error.what());
        }
    }
}

template <class Dictionary, class Pairs>
void AddNew(Dictionary& all, const Pairs& more) {
    for (const auto& [name, value] : more) {
        if (all.ContainsKey(name)) throw FormatError(name + " is there twice");
        all.Set(name, value);
    }
}

// Throws for a bad row. The game refuses a whole file for one, or in the older generations lacks the rest of its table.
void CheckRows(const TextTables& tables) {
    constexpr auto generation = TableGeneration::Third;
    LoadTableFile(WriteTableFile(tables, generation), generation, TableRegistry::Game().Tables());
}

Bytes PackTables(const path& folder, TableGeneration generation) {
    TextTables tables;
    ForEachSource(folder, ".table",
                  [&](const path& file) { AddNew(tables, ParseTableSource(Read(file), file.stem().string())); });
    for (const auto& [name, table] : tables) {
        const bool isKnown = std::ranges::count(KnownTables(), name, &TableName::table) > 0;
        if (!isKnown && generation == TableGeneration::Third)  // scripts read those of the others
            throw FormatError(fmt::format("the game never loads {}: KnownTables.cpp doesn't list it", name));
    }
    CheckRows(tables);
    return WriteTableFile(tables, generation);
}

ConfigFormatter::Texts ReadTexts(const path& folder) {
    ConfigFormatter::Texts texts;
    ForEachSource(folder, ".txt", [&](const path& file) { AddNew(texts, ParseLocaleSource(Read(file))); });
    return texts;
}

// The numbers of its placeholders, and each brace that belongs to none.
std::set<std::string> PlaceholdersIn(const std::string& text) {
    static const std::regex placeholder(R"(\{(\d+)[^{}]*\}|[{}])");
    std::set<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), placeholder), end; match != end; ++match)
        found.insert((*match)[(*match)[1].matched ? 1 : 0]);
    return found;
}

// Else a player would see a key, or a sentence without its number.
void CheckTranslation(std::string_view language, const ConfigFormatter::Texts& texts,
                      const ConfigFormatter::Texts& english) {
    std::string faults;
    for (const auto& [key, original] : english) {
        const std::string* text = texts.Find(key);
        if (!text || text->empty() != original.empty()) {
            faults += fmt::format("\n  {} is missing: {}", key, original);
        } else if (PlaceholdersIn(*text) != PlaceholdersIn(original)) {
            faults += fmt::format("\n  {} has other placeholders than: {}", key, original);
        }
    }
    if (!faults.empty()) throw FormatError(fmt::format("{} differs from English:{}", language, faults));
}

Bytes PackLocale(const path& folder) {
    const path named = (absolute(folder) / "").lexically_normal().parent_path();  // it may be "."
    const path english = named.parent_path() / "English";
    const std::string language = named.filename();
    ConfigFormatter::Languages languages;
    ConfigFormatter::Texts& texts = languages.GetOrAdd(language) = ReadTexts(folder);
    if (exists(english)) CheckTranslation(language, texts, ReadTexts(english));
    return ConfigFormatter::SerializeLocale(languages);
}

Bytes PackAs(std::string_view kind, const path& source) {
    if (kind == "tables1") return PackTables(source, TableGeneration::First);
    if (kind == "tables2") return PackTables(source, TableGeneration::Second);
    if (kind == "tables3") return PackTables(source, TableGeneration::Third);
    if (kind == "locale") return PackLocale(source);
    if (kind == "assets") return ConfigFormatter::SerializeAssetsList(Read(source));
    throw std::invalid_argument("pack tables can't make " + std::string(kind));
}

}  // namespace

void Tables(Arguments arguments) {
    engine::WriteFile(arguments[2], PackAs(arguments[0], arguments[1]));
}

}  // namespace pack
