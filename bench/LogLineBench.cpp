// What one log line costs its caller: OutputLogger against spdlog's asynchronous file logger.

#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"

#include <benchmark/benchmark.h>
#include <unistd.h>

#define SPDLOG_FMT_EXTERNAL
#include <spdlog/async.h>
#include <spdlog/sinks/basic_file_sink.h>

namespace {

constexpr std::string_view message = "ResourceManager.Load : city/buildings/tower_12 took 14 ms, 3 requests wait";
constexpr int lines = 200'000;

struct ScratchFolder {
    ~ScratchFolder() { std::filesystem::remove_all(path); }

    std::filesystem::path path = std::filesystem::temp_directory_path() / fmt::format("log-bench-{}", getpid());
};

// With two secrets to look for, as after the login.
void OutputLogger(benchmark::State& state) {
    const ScratchFolder folder;
    game::StorageManager::Instance().Add(game::StorageManager::eStorageTypes::Log, "Log", folder.path);
    game::OutputLogger::Restart();
    game::OutputLogger::AddFilteredText("9f86d081884c7d659a2feaa0c55ad015");
    game::OutputLogger::AddFilteredText("eyJ1c2VyIjoxMjM0NTY3OH0");
    for (auto _ : state) game::OutputLogger::Log(message);
    game::OutputLogger::Close();
}

// Its queue holds all lines, so that the caller never waits for the writer.
void Spdlog(benchmark::State& state) {
    const ScratchFolder folder;
    const auto writer = std::make_shared<spdlog::details::thread_pool>(lines, 1);
    const auto file = std::make_shared<spdlog::sinks::basic_file_sink_mt>(folder.path / "peer.txt");
    const auto logger = std::make_shared<spdlog::async_logger>("peer", file, writer);
    logger->set_pattern("%Y-%m-%d %H:%M:%S:%e : %v");
    for (auto _ : state) logger->info(message);
}

BENCHMARK(OutputLogger)->Iterations(lines)->Repetitions(5)->ReportAggregatesOnly();
BENCHMARK(Spdlog)->Iterations(lines)->Repetitions(5)->ReportAggregatesOnly();

}  // namespace
