// pack-rows SOURCE FILE turns a table that people edit into the JSON array of rows that the puzzle reads.
//
//   # a comment
//   $blasts line_erase,bomb_erase        gives the text a name; $id is the id of the row
//   stone $blasts=default level=2        a row: its id, then cells. Of two values for a column the last counts
//       create_jam=ignore                an indented line goes on with the one before
//
// A value of digits, with or without a fraction, is a number.

#include "engine/core/io/Files.h"

#include <fmt/format.h>
#include <boost/json.hpp>

#include <map>
#include <regex>
#include <sstream>

namespace {

using Names = std::map<std::string, std::string>;

std::string Expand(std::string text, const Names& names) {
    static const std::regex use(R"(\$\w+)");
    std::string expanded;
    for (std::smatch found; std::regex_search(text, found, use); text = found.suffix().str()) {
        const auto name = names.find(found.str());
        if (name == names.end()) throw std::runtime_error(found.str() + " is not defined");
        expanded += found.prefix().str() + name->second;
    }
    return expanded + text;
}

boost::json::value Cell(const std::string& text) {
    static const std::regex number(R"(\d+(\.\d+)?)");
    return std::regex_match(text, number) ? boost::json::parse(text) : boost::json::value(text);
}

boost::json::object Row(const std::string& id, const std::string& cells) {
    boost::json::object row{{"id", Cell(id)}};
    std::istringstream words(std::regex_replace(cells, std::regex(R"(\$id\b)"), id));
    for (std::string word; words >> word;) {
        const size_t equals = word.find('=');
        if (equals == std::string::npos) throw std::runtime_error(fmt::format("{}: {} has no value", id, word));
        std::istringstream columns(word.substr(0, equals));
        for (std::string column; std::getline(columns, column, ',');) row[column] = Cell(word.substr(equals + 1));
    }
    return row;
}

std::string Pack(std::string source) {
    source = std::regex_replace(source, std::regex("#.*"), "");
    source = std::regex_replace(source, std::regex("\n +"), " ");

    Names names = {{"$id", "$id"}};
    std::vector<std::string> rows;
    std::istringstream lines(source);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string first, rest;
        if (!(words >> first)) continue;
        std::getline(words >> std::ws, rest);
        rest = Expand(rest.substr(0, rest.find_last_not_of(' ') + 1), names);
        if (first.starts_with('$')) {
            names[first] = rest;
        } else {
            rows.push_back(serialize(Row(first, rest)));
        }
    }
    return fmt::format("[\n{}\n]\n", fmt::join(rows, ",\n"));
}

}  // namespace

int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::invalid_argument("pack-rows SOURCE FILE");
        const auto source = engine::ReadTextFile(arguments[1]);
        if (!source) throw std::runtime_error("There is no such file");
        engine::WriteFile(arguments[2], Pack(*source));
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}: {}\n", arguments[count > 1], failure.what());
        return 1;
    }
}
