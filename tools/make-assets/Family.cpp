/*
 * Makes one text file for each row of a table by filling a shared pattern with the row's cells.
 * MakeFamily reads the file in a single pass: first the headings, then the rows, and after the
 * line "---" the pattern, each line of which is filled in for all members at once. The files are
 * written only after the whole family has been read, so a fault in it leaves none behind.
 */
#include "Family.h"

#include "Lists.h"

#include <fmt/format.h>

#include <map>
#include <utility>

namespace assets {
namespace {

using Row = std::map<std::string, std::string>;  // by column

// The headings are "column" or "column=default".
Row ReadRow(const std::vector<std::string>& headings, std::vector<std::string> cells) {
    if (cells.size() > headings.size()) throw std::runtime_error("there are more cells than columns");
    // Cells left off at the end of a row count as empty, and so take their default.
    cells.resize(headings.size());
    Row row;
    for (size_t at = 0; at < cells.size(); ++at) {
        const size_t equals = headings[at].find('=');
        const std::string column = headings[at].substr(0, equals);
        // Only a heading with "=" allows an empty cell: "size=2" then gives 2, and "note=" gives
        // an empty text.
        if (cells[at].empty() && equals == std::string::npos) throw std::runtime_error(column + " is missing");
        row[column] = cells[at].empty() ? headings[at].substr(equals + 1) : cells[at];
    }
    return row;
}

std::string FillIn(std::string_view line, const Row& row) {
    const size_t start = line.find("${");
    const size_t end = line.find('}', start);
    if (end == line.npos) return std::string(line);
    const std::string column(line.substr(start + 2, end - start - 2));
    if (!row.contains(column)) throw std::runtime_error("there is no column " + column);
    // Only the rest of the line is searched again, so a "${" that comes from a cell stays as it
    // is.
    return fmt::format("{}{}{}", line.substr(0, start), row.at(column), FillIn(line.substr(end + 1), row));
}

}  // namespace

void MakeFamily(const std::filesystem::path& family, const std::filesystem::path& target) {
    struct Member {
        Row row;
        std::string text;
    };
    std::map<std::string, Member> members;
    std::vector<std::string> headings;
    std::string begun;  // of a row that goes on
    bool inPattern = false;
    ForEachLine(family, [&](std::string_view line) {
        // Tested first, so that blank lines, comments and backslashes in the pattern reach the
        // files untouched.
        if (inPattern) {
            for (auto& [name, member] : members) member.text += FillIn(line, member.row) + '\n';
        } else if (line.starts_with("---")) {
            inPattern = true;
        } else if (IsBlankOrComment(line)) {
            return;
        } else if (line.ends_with('\\')) {
            begun += line.substr(0, line.size() - 1);
        } else if (const auto cells = Split(std::exchange(begun, {}) + std::string(line), '|'); headings.empty()) {
            headings = cells;
        } else if (!members.try_emplace(cells[0], Member{ReadRow(headings, cells)}).second) {
            throw std::runtime_error(cells[0] + " is there twice");
        }
    });
    if (!inPattern) throw std::runtime_error(family.string() + ": the line \"---\" after the table is missing");
    for (const auto& [name, member] : members) Write(target / (name + family.stem().extension().string()), member.text);
}

}  // namespace assets
