#include "config/files/TableSource.h"

#include "engine/text/Text.h"
#include "foundation/text/Split.h"

#include <functional>

namespace game {
namespace {

constexpr std::string_view blanks = " \t\r";

void SkipBlanks(std::string_view& text) {
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
}

std::string_view Trimmed(std::string_view text) {
    SkipBlanks(text);
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

std::string_view TakeUpTo(std::string_view& text, std::string_view stops) {
    const std::string_view taken = text.substr(0, text.find_first_of(stops));
    text.remove_prefix(taken.size());
    return taken;
}

// From the opening quote to the closing one.
std::string TakeQuoted(std::string_view& text) {
    std::string value;
    for (size_t i = 1; i < text.size(); ++i) {
        if (text[i] == '"') {
            text.remove_prefix(i + 1);
            return value;
        }
        const bool escaped = text[i] == '\\' && i + 1 < text.size();
        if (escaped) ++i;
        value += escaped && text[i] == 'n' ? '\n' : text[i];
    }
    throw FormatError("a quote isn't closed");
}

// Gives each line that says something, trimmed.
void ForEachLine(std::string_view text, const std::function<void(std::string_view)>& take) {
    if (text.starts_with("\uFEFF")) text.remove_prefix(3);
    int number = 0;
    for (const std::string_view whole : Parts(text, '\n')) {
        ++number;
        const std::string_view line = Trimmed(whole);
        if (line.empty() || line.starts_with('#')) continue;
        try {
            if (!engine::IsValidUtf8(line)) throw FormatError("this isn't UTF-8");
            take(line);
        } catch (const FormatError& error) {
            throw FormatError(fmt::format("line {}: {}", number, error.what()));
        }
    }
}

void SetCell(TextTable& table, std::string_view column, std::string value) {
    TextRow& header = table.front();
    const size_t place = std::ranges::find(header, std::optional<std::string>(column)) - header.begin();
    if (place == header.size()) header.emplace_back(column);
    TextRow& row = table.back();
    row.resize(std::max(row.size(), place + 1));
    if (row[place]) throw FormatError(fmt::format("the row has {} twice", column));
    if (!value.empty()) row[place] = std::move(value);
}

// "id" begins a row; any other column goes on with the last one.
void ReadCells(TextTable& table, std::string_view line) {
    for (; !line.empty(); SkipBlanks(line)) {
        const std::string_view column = TakeUpTo(line, "= \t");
        if (column.empty() || !line.starts_with('=')) throw FormatError("column=value is expected");
        line.remove_prefix(1);
        if (column == "id") table.emplace_back();
        if (table.size() == 1) throw FormatError("a row begins with its id");
        SetCell(table, column, line.starts_with('"') ? TakeQuoted(line) : std::string(TakeUpTo(line, blanks)));
    }
}

}  // namespace

TextTables ParseTableSource(std::string_view text, std::string_view firstTable) {
    TextTables tables;
    TextTable* table = nullptr;
    const auto open = [&](std::string_view name) {
        if (tables.ContainsKey(name)) throw FormatError(fmt::format("the table {} is there twice", name));
        table = &tables.GetOrAdd(name);
        table->push_back({"id"});
    };

    if (!firstTable.empty()) open(firstTable);
    ForEachLine(text, [&](std::string_view line) {
        if (line.starts_with('[') && line.ends_with(']')) return open(line.substr(1, line.size() - 2));
        if (!table) throw FormatError("[Name] of a table is expected");
        ReadCells(*table, line);
    });
    return tables;
}

std::vector<std::pair<std::string, std::string>> ParseLocaleSource(std::string_view text) {
    std::vector<std::pair<std::string, std::string>> texts;
    ForEachLine(text, [&](std::string_view line) {
        const std::string_view key = Trimmed(TakeUpTo(line, "="));
        if (key.empty() || line.empty()) throw FormatError("key = text is expected");
        line = Trimmed(line.substr(1));
        if (!line.starts_with('"')) return void(texts.emplace_back(key, line));
        texts.emplace_back(key, TakeQuoted(line));
        if (!line.empty()) throw FormatError("there is more after the closing quote");
    });
    return texts;
}

}  // namespace game
