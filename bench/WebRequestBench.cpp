// 200 downloads of 1 MiB, eight at a time, against the curl program doing the same from the same server.

#include "Programs.h"
#include "engine/core/MainThread.h"
#include "engine/web/WebRequest.h"
#include "loopback/HttpServer.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

// Both benchmarks start their own loopback server, which answers any request with a body of
// fileSize bytes. Downloads runs a first-in, first-out window of requests in this process, while
// CurlProgram hands the same count and width to curl. Both count the same bytes for an iteration,
// so their throughputs compare directly.
constexpr int fileCount = 200;
constexpr int64_t fileSize = 1 << 20;
constexpr int sideBySide = 8;

loopback::HttpServer StartServer() {
    const auto answer = [](const loopback::HttpRequest&) {
        return loopback::HttpReply{200, std::string(fileSize, 'x')};
    };
    return loopback::HttpServer(answer, {.keepsRequests = false});
}

void Downloads(benchmark::State& state, bool streamed) {
    const loopback::HttpServer server = StartServer();
    for (auto _ : state) {
        std::deque<Ref<WebRequest>> running;
        // The finished request leaves the queue only in the loop's last clause. One that ends
        // before the front one keeps its place until its turn, so a new request starts only when
        // the oldest is done.
        for (int sent = 0; sent < fileCount || !running.empty(); running.pop_front()) {
            for (; sent < fileCount && running.size() < sideBySide; ++sent) {
                running.push_back(WebRequest::Get(server.Url("/file")));
                if (streamed) running.back()->onChunk = [](ByteSpan) { return true; };
                running.back()->Send();
            }
            running.front()->Wait();
            if (running.front()->ReceivedBytes() != fileSize) return state.SkipWithError("a download has failed");
            MainThread::RunPosted();
        }
    }
    state.SetBytesProcessed(state.iterations() * fileCount * fileSize);
}
// Real time, since the server's work and the waiting don't show in this thread's CPU time.
BENCHMARK_CAPTURE(Downloads, whole, false)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Downloads, streamed, true)->UseRealTime()->Unit(benchmark::kMillisecond);

void CurlProgram(benchmark::State& state) {
    const loopback::HttpServer server = StartServer();
    for (auto _ : state) {
        if (!bench::Curl(server.Url(), fileCount, sideBySide, "/dev/null"))
            return state.SkipWithError("curl has failed");
    }
    state.SetBytesProcessed(state.iterations() * fileCount * fileSize);
}
BENCHMARK(CurlProgram)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
