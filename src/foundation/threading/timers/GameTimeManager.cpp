#include "foundation/threading/timers/GameTimeManager.h"

#include "foundation/log/OutputLogger.h"
#include "foundation/text/DateTime.h"

#include <fmt/format.h>

namespace game {

namespace {

int64_t Now() {
    return DateTime::Now().EpochMilliseconds();
}

template <class... Args>
void Write(fmt::format_string<Args...> format, Args&&... args) {
    OutputLogger::Log(fmt::format(format, std::forward<Args>(args)...), LoggingTarget::Performance);
}

}  // namespace

void GameTimeManager::Start() {
    _startTime = Now();
}

void GameTimeManager::Record(std::string_view flag) {
    LogStartOnce();
    _runTime = Now() - _startTime;
    Write("[Count Game Time] Current Run Time:{}ms{}{}", _runTime, flag.empty() ? "" : " -- ", flag);
}

void GameTimeManager::End() {
    LogStartOnce();
    const int64_t endTime = Now();
    _runTime = endTime - _startTime;
    Write("[Count Game Time] Run Total Time:{}ms", _runTime);
    Write("[Count Game Time] End Time:{}ms", endTime);
}

void GameTimeManager::CallStart() {
    _runTime = Now() - _startTime;
}

void GameTimeManager::CallEnd() {
    const int64_t before = std::exchange(_runTime, Now() - _startTime);
    _callTime = _runTime - before;
}

void GameTimeManager::RecordUpdate(int index) {
    if (_callTime == 0) return;
    Statistics& kind = _updates.at(index);
    kind.min = std::min(kind.min, _callTime);
    kind.max = std::max(kind.max, _callTime);
    kind.total += _callTime;
    ++kind.count;
    if (index == 1 && kind.count % 1000 == 0) LogUpdate();
}

void GameTimeManager::LogUpdate() const {
    for (const auto& [name, kind] : {std::pair("GameMain", _updates[0]), std::pair("UpdateFacade", _updates[1])}) {
        Write("Record {} Update Time! minTime:{}, maxTime:{}, averageTime:{}", name, kind.min, kind.max,
              kind.count ? kind.total / kind.count : 0);
    }
}

void GameTimeManager::LogStartOnce() {
    if (!std::exchange(_startLogged, true)) Write("[Count Game Time] Start Time:{}ms", _startTime);
}

}  // namespace game
