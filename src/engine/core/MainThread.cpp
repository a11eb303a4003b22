#include "engine/core/MainThread.h"

#include "engine/core/Log.h"

#include <unistd.h>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {
namespace {

std::mutex postedMutex;  // guards posted
std::vector<std::function<void()>> posted;

std::vector<std::function<void()>> TakePosted() {
    const std::lock_guard lock(postedMutex);
    return std::exchange(posted, {});
}

}  // namespace

void MainThread::Post(std::function<void()> work) {
    const std::lock_guard lock(postedMutex);
    posted.push_back(std::move(work));
}

bool MainThread::IsCurrent() {
    thread_local const bool isMain = gettid() == getpid();
    return isMain;
}

void MainThread::RunPosted() {
    for (auto& work : TakePosted()) Guarded(work);
}

void MainThread::DropPosted() {
    TakePosted();
}

}  // namespace engine
