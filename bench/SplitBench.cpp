// A million short table cells such as "12|34|56" become int arrays: by SplitAs, and by a bare from_chars loop that
// checks nothing.

#include "foundation/text/Split.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <random>

namespace {

const std::vector<std::string>& Cells() {
    static const std::vector<std::string> cells = [] {
        std::mt19937 random(1);
        std::vector<std::string> made(1'000'000);
        for (std::string& cell : made) cell = fmt::format("{}|{}|{}", random() % 100, random() % 100, random() % 100);
        return made;
    }();
    return cells;
}

std::vector<int> ByHand(std::string_view cell, char separator) {
    std::vector<int> values;
    values.reserve(std::ranges::count(cell, separator) + 1);
    const char* end = cell.data() + cell.size();
    for (const char* at = cell.data(); at < end; ++at) {
        int value = 0;
        at = std::from_chars(at, end, value).ptr;
        values.push_back(value);
    }
    return values;
}

template <auto split>
void SplitCells(benchmark::State& state) {
    const std::vector<std::string>& cells = Cells();
    for (auto _ : state) {
        for (const std::string& cell : cells) {
            const std::vector<int> values = split(cell, '|');
            benchmark::DoNotOptimize(values.data());
            benchmark::ClobberMemory();
        }
    }
    state.SetItemsProcessed(state.iterations() * std::ssize(cells));
}

BENCHMARK_TEMPLATE(SplitCells, game::SplitAs<int>)->Unit(benchmark::kMillisecond);
BENCHMARK_TEMPLATE(SplitCells, ByHand)->Unit(benchmark::kMillisecond);

}  // namespace
