#include "engine/core/MainThread.h"

#include "engine/core/Log.h"

#include <fmt/format.h>
#include <unistd.h>

#include <condition_variable>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {
namespace {

std::mutex postedMutex;  // guards posted
std::vector<std::function<void()>> posted;
std::condition_variable postedGrew;

std::vector<std::function<void()>> TakePosted() {
    const std::lock_guard lock(postedMutex);
    return std::exchange(posted, {});
}

}  // namespace

void MainThread::Post(std::function<void()> work) {
    const std::lock_guard lock(postedMutex);
    posted.push_back(std::move(work));
    postedGrew.notify_one();
}

void MainThread::Wake() {
    Post([] {});
}

void MainThread::AwaitPosted(double seconds) {
    std::unique_lock lock(postedMutex);
    postedGrew.wait_for(lock, std::chrono::duration<double>(seconds), [] { return !posted.empty(); });
}

bool MainThread::IsCurrent() {
    thread_local const bool isMain = gettid() == getpid();
    return isMain;
}

void MainThread::Require(std::string_view deed) {
    if (!IsCurrent()) throw std::logic_error(fmt::format("only the main thread {}", deed));
}

void MainThread::RunPosted() {
    for (auto& work : TakePosted()) Guarded(work);
}

void MainThread::DropPosted() {
    TakePosted();
}

}  // namespace engine
