// 200 files of 1 MiB brought into a folder and checked by MD5, eight at a time, against the curl program followed by
// md5sum. Ours runs once at the game's 60 frames a second, and once with frames as fast as they come.

#include "Programs.h"
#include "engine/app/Engine.h"
#include "engine/core/io/Files.h"
#include "engine/time/Clock.h"
#include "foundation/io/codecs/Md5.h"
#include "loopback/ContentServer.h"
#include "resources/download/FileUpdateMgr.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <thread>

namespace {

using namespace game;
using namespace GameUpdate;
using namespace std::chrono_literals;
namespace fs = std::filesystem;

constexpr int fileCount = 200;
constexpr int64_t fileSize = 1 << 20;
constexpr int sideBySide = 8;

// The members are made before the constructor's body runs, so the server is already there when the
// files are written. In the destructor it still exists while the folder is removed.
struct Site {
    Site() {
        std::string sums;
        for (int i = 1; i <= fileCount; ++i) {
            // The numbers 1 to 200 fit into a byte, so each file has its own content and its own
            // MD5.
            const Bytes content(fileSize, std::byte(i));
            const UpdateFileInfo& file = files.emplace_back(std::to_string(i), Md5::HexOf(content), fileSize);
            engine::WriteFile(root / "remote" / file.fileName, content);
            // The format that md5sum --check reads: the sum, two spaces, the path.
            sums += fmt::format("{}  {}\n", file.fileMD5, (local / file.fileName).string());
        }
        engine::WriteFile(root / "sums", sums);
    }
    ~Site() { fs::remove_all(root); }

    // Each iteration must start without files, or there would be nothing to bring. The clearing is
    // not timed.
    void EmptyLocalFolder(benchmark::State& state) const {
        state.PauseTiming();
        fs::remove_all(local);
        fs::create_directory(local);
        state.ResumeTiming();
    }

    // Declared first, since the local folder and the server are made from it. The process id keeps
    // runs at the same time apart.
    const fs::path root = fs::temp_directory_path() / fmt::format("content-download-{}", getpid());
    const fs::path local = root / "local";
    std::vector<UpdateFileInfo> files;
    const loopback::ContentServer server{root / "remote", {}, {.keepsRequests = false}};
};

const Site& TheSite() {
    // Built at the first call and shared by all benchmarks here; the folder goes when the program
    // ends.
    static const Site site;
    return site;
}

void FileUpdate(benchmark::State& state, std::chrono::microseconds frame) {
    const Site& site = TheSite();
    engine::Engine engine(site.root);
    for (auto _ : state) {
        site.EmptyLocalFolder(state);
        // The callback writes into this local variable, so the iteration has to wait until it has
        // been called.
        std::optional<Result> result;
        FileUpdateMgr::DownloadFiles(
            site.files, site.server.Url(), site.local, {},
            [&](Result outcome, int64_t, const Value&) { result = outcome; }, {}, sideBySide);
        while (!result) {
            // Taken before the step, so the step's own time is part of the frame: after 5 ms of
            // work the thread sleeps about 11.7 ms. With a frame of 0 it does not sleep.
            const auto next = std::chrono::steady_clock::now() + frame;
            engine.Step(0);
            std::this_thread::sleep_until(next);
        }
        if (result != Result::Succeed) return state.SkipWithError("a download has failed");
    }
    // Shown per iteration: 300 frames in three iterations give 100.
    state.counters["frames"] = benchmark::Counter(engine::Clock::Frame(), benchmark::Counter::kAvgIterations);
}
BENCHMARK_CAPTURE(FileUpdate, sixtyFrames, 16'667us)->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(3);
BENCHMARK_CAPTURE(FileUpdate, unpaced, 0us)->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(3);

void CurlThenMd5sum(benchmark::State& state) {
    const Site& site = TheSite();
    for (auto _ : state) {
        site.EmptyLocalFolder(state);
        // In curl's output path, #1 stands for the number taken from the address, so the files get
        // the names that the sums list. md5sum runs only if curl has succeeded.
        if (!bench::Curl(site.server.Url(), fileCount, sideBySide, site.local / "#1") ||
            !bench::RunProgram({"md5sum", "--check", "--quiet", site.root / "sums"})) {
            return state.SkipWithError("curl or md5sum has failed");
        }
    }
}
BENCHMARK(CurlThenMd5sum)->UseRealTime()->Unit(benchmark::kMillisecond)->Iterations(3);

}  // namespace
