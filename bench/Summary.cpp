// The table at the end of bench/run: the figures of limits.txt, read from the reports in a folder.
//   summary FOLDER limits.txt

#include "engine/core/io/Files.h"
#include "engine/core/json/Json.h"
#include "foundation/text/Parse.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>

#include <limits>

namespace {

using boost::json::value;

constexpr double missing = std::numeric_limits<double>::quiet_NaN();

std::string_view Trim(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

double MillisecondsIn(std::string_view unit) {
    return unit == "ns" ? 1e-6 : unit == "us" ? 1e-3 : unit == "ms" ? 1 : 1e3;
}

// Of several runs the median, where the report has one, else the best. Missing when none has succeeded.
double Read(const value& report, std::string_view figure) {
    const size_t at = figure.find('@');
    const bool isCounter = at != figure.npos;
    const std::string_view name = figure.substr(0, at);
    double found = missing;
    for (const value& run : report.at("benchmarks").as_array()) {
        const std::string_view ran = run.at("name").as_string();
        if (!ran.starts_with(name) || (ran.size() > name.size() && ran[name.size()] != '/')) continue;
        if (run.as_object().contains("error_occurred") && !isCounter) continue;
        const auto* aggregate = run.as_object().if_contains("aggregate_name");
        if (aggregate && *aggregate != "median") continue;
        const std::string_view key = isCounter                            ? figure.substr(at + 1)
                                     : ran.find("/real_time") != ran.npos ? "real_time"
                                                                          : "cpu_time";
        const value* read = run.as_object().if_contains(key);
        if (!read) continue;
        const double number = read->to_number<double>() *
                              (isCounter ? 1 : MillisecondsIn(std::string_view(run.at("time_unit").as_string())));
        if (aggregate) return number;
        found = std::isnan(found) ? number : std::min(found, number);
    }
    return found;
}

// 1.23 µs rather than 0.00123 ms.
std::string Shown(double figure, bool isTime) {
    if (std::isnan(figure)) return "-";
    if (!isTime) return fmt::format("{:.3g}", figure);
    return figure >= 1      ? fmt::format("{:.3g} ms", figure)
           : figure >= 1e-3 ? fmt::format("{:.3g} us", figure * 1e3)
                            : fmt::format("{:.3g} ns", figure * 1e6);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) return fmt::print(stderr, "summary FOLDER limits.txt\n"), 2;
    const std::filesystem::path folder = arguments[1];
    const auto limits = engine::ReadFile(arguments[2]);
    if (!limits) return fmt::print(stderr, "{} can't be read\n", arguments[2]), 2;

    fmt::print("\n{:<50} {:>10} {:>10} {:>8}  limit\n", "", "ours", "peer", "ratio");
    for (const std::string_view line : game::Parts(engine::AsText(*limits), '\n')) {
        std::vector<std::string_view> cells;
        for (const std::string_view cell : game::Parts(line, '|')) cells.push_back(Trim(cell));
        if (line.starts_with('#') || line.starts_with("what") || cells.size() != 5) continue;
        const auto file = engine::ReadFile(folder / fmt::format("{}Bench.json", cells[1]));
        if (!file) continue;

        const value report = engine::ParseJson(engine::AsText(*file));
        const std::string_view figure = cells[2], peer = cells[3], limit = cells[4];
        const double ours = Read(report, figure), theirs = peer.empty() ? missing : Read(report, peer);
        const double compared = peer.empty() ? ours : ours / theirs,
                     bound = game::TryParse<double>(limit.substr(3)).value_or(missing);
        const bool holds = limit.starts_with('<') ? compared <= bound : compared >= bound;
        const bool isTime = figure.find('@') == figure.npos;
        fmt::print("{:<50} {:>10} {:>10} {:>8}  {} {}\n", cells[0], Shown(ours, isTime), Shown(theirs, isTime),
                   peer.empty() ? "" : fmt::format("{:.2f}", compared), limit,
                   holds                  ? ""
                   : std::isnan(compared) ? "  no figure"
                                          : "  missed");
    }
}
