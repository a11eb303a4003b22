#include "engine/web/WebThread.h"

#include "engine/core/io/Files.h"
#include "engine/web/HttpExchange.h"

#include <signal.h>

#include <algorithm>
#include <list>
#include <thread>
#include <utility>

namespace engine {
namespace {

using namespace std::chrono_literals;

constexpr long keptConnections = 64;

void ReadLocalFile(Transfer& transfer) {
    const std::optional<Bytes> content = ReadFile(*transfer.order.file);
    transfer.PutHead(content ? 200 : 404, {}, content ? content->size() : 0);
    if (content) transfer.Put(*content);
    transfer.End({});
}

// Writing to a TLS connection that the server has closed would end the process.
void BlockBrokenPipeSignal() {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
}

class Worker {
public:
    Worker() {
        if (curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK) _set = curl_multi_init();
        if (!_set) throw std::runtime_error("libcurl can't be started");
        curl_multi_setopt(_set, CURLMOPT_MAXCONNECTS, keptConnections);
        _thread = std::jthread([this](std::stop_token stop) { Run(stop); });
    }

    ~Worker() {
        {
            const std::lock_guard lock(_mutex);
            _thread.request_stop();
            Wake();
        }
        _thread.join();
        curl_global_cleanup();
    }

    void Add(std::shared_ptr<Transfer> transfer) {
        const std::lock_guard lock(_mutex);
        _added.push_back(std::move(transfer));
        Wake();
    }

    void Wake() { curl_multi_wakeup(_set); }

private:
    void Run(std::stop_token stop) {
        BlockBrokenPipeSignal();
        while (!stop.stop_requested()) {
            Perform();
            const auto now = HttpExchange::Time::clock::now();
            _exchanges.remove_if([now](HttpExchange& exchange) { return !exchange.Tend(now); });
            BeginThoseInTurn();  // last, since an ended transfer makes room for the next; polling sees to new ones at
                                 // once
            curl_multi_poll(_set, nullptr, 0, LongestSleep(now).count(), nullptr);
        }
        TakeAdded();
        for (const auto& transfer : _waiting) transfer->End(curl_easy_strerror(CURLE_ABORTED_BY_CALLBACK));
        for (HttpExchange& exchange : _exchanges) exchange.End(CURLE_ABORTED_BY_CALLBACK);
        _exchanges.clear();
        curl_multi_cleanup(_set);  // here, since closing connections writes to them
    }

    void TakeAdded() {
        const std::lock_guard lock(_mutex);
        std::ranges::move(_added, std::back_inserter(_waiting));
        _added.clear();
    }

    void BeginThoseInTurn() {
        TakeAdded();
        std::erase_if(_waiting, [this](const std::shared_ptr<Transfer>& transfer) {
            const WebLane* lane = transfer->order.lane.get();
            const bool inTurn = !lane || lane->running < lane->width || transfer->GetStatus().over;
            if (inTurn) Begin(transfer);
            return inTurn;
        });
    }

    void Begin(const std::shared_ptr<Transfer>& transfer) {
        if (transfer->GetStatus().over) return;
        transfer->Begin();
        try {
            if (transfer->order.file) return ReadLocalFile(*transfer);
            _exchanges.emplace_back(transfer, _set);
        } catch (const std::exception& exception) {
            transfer->End(exception.what());
        }
    }

    void Perform() {
        int count = 0;
        curl_multi_perform(_set, &count);
        while (const CURLMsg* message = curl_multi_info_read(_set, &count)) {
            if (message->msg == CURLMSG_DONE) HttpExchange::Of(message->easy_handle).End(message->data.result);
        }
    }

    std::chrono::milliseconds LongestSleep(HttpExchange::Time now) const {
        auto until = now + 1h;
        for (const HttpExchange& exchange : _exchanges) until = std::min(until, exchange.NextDeadline());
        return std::chrono::ceil<std::chrono::milliseconds>(std::max(until, now) - now);
    }

    CURLM* _set = nullptr;
    std::vector<std::shared_ptr<Transfer>> _waiting;  // this and the next are the thread's own
    std::list<HttpExchange> _exchanges;

    std::mutex _mutex;  // guards _added, and keeps the thread from freeing _set under the last Wake
    std::vector<std::shared_ptr<Transfer>> _added;

    std::jthread _thread;
};

std::mutex workerMutex;  // guards the next

// A function's static, so that at the process's end it goes before the statics that its thread uses.
std::optional<Worker>& TheWorker() {
    static std::optional<Worker> worker;
    return worker;
}

}  // namespace

void WebThread::Add(std::shared_ptr<Transfer> transfer) {
    const std::lock_guard lock(workerMutex);
    if (!TheWorker()) TheWorker().emplace();
    TheWorker()->Add(std::move(transfer));
}

void WebThread::Wake() {
    const std::lock_guard lock(workerMutex);
    if (TheWorker()) TheWorker()->Wake();
}

void WebThread::Stop() {
    const std::lock_guard lock(workerMutex);
    TheWorker().reset();
}

}  // namespace engine
