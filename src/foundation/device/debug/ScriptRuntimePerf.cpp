#include "foundation/device/debug/ScriptRuntimePerf.h"

#include "collections/ResetAtEnd.h"
#include "engine/time/Clock.h"

#include <map>
#include <mutex>

namespace game {
namespace {

class Samples {
public:
    void Add(std::string_view key, int64_t time) {
        const std::lock_guard lock(_mutex);
        auto item = _items.find(key);
        if (item == _items.end()) item = _items.emplace(key, PerfItem{std::string(key)}).first;
        item->second.AddTime(time);
    }

    std::vector<PerfItem> SlowestFirst() const {
        const std::lock_guard lock(_mutex);
        std::vector<PerfItem> items;
        for (const auto& [key, item] : _items) items.push_back(item);
        std::ranges::stable_sort(items, std::greater(), &PerfItem::maxTime);
        return items;
    }

    void Clear() {
        const std::lock_guard lock(_mutex);
        _items.clear();
    }

private:
    mutable std::mutex _mutex;  // guards _items and what is in them
    std::map<std::string, PerfItem, std::less<>> _items;
};

Samples timerPerf, eventPerf, scriptMethodsPerf;
const ResetAtEnd perfReset{std::function<void()>(ScriptRuntimePerf::reset)};

}  // namespace

void PerfItem::AddTime(int64_t time) {
    totalTime = static_cast<int64_t>(static_cast<uint64_t>(totalTime) + static_cast<uint64_t>(time));
    ++count;
    maxTime = std::max(maxTime, time);
}

void ScriptRuntimePerf::reset() {
    for (Samples* samples : {&timerPerf, &eventPerf, &scriptMethodsPerf}) samples->Clear();
}

int64_t ScriptRuntimePerf::GetNanoseconds() {
    return static_cast<int64_t>(engine::Clock::RealNow() * 1e9);
}

void ScriptRuntimePerf::AddTimerPerf(std::string_view key, int64_t time) {
    timerPerf.Add(key, time);
}

void ScriptRuntimePerf::AddEventPerf(std::string_view key, int64_t time) {
    eventPerf.Add(key, time);
}

void ScriptRuntimePerf::AddScriptMethodPerf(std::string_view key, int64_t time) {
    scriptMethodsPerf.Add(key, time);
}

std::vector<PerfItem> ScriptRuntimePerf::GetTimerPerf() {
    return timerPerf.SlowestFirst();
}

std::vector<PerfItem> ScriptRuntimePerf::GetEventPerf() {
    return eventPerf.SlowestFirst();
}

std::vector<PerfItem> ScriptRuntimePerf::GetScriptMethodPerf() {
    return scriptMethodsPerf.SlowestFirst();
}

}  // namespace game
