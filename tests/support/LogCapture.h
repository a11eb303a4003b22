#pragma once

#include "engine/core/Log.h"

#include <mutex>
#include <string>
#include <vector>

namespace support {

// Collects what the engine's log is given, on any thread, while this lives.
class LogCapture {
public:
    std::vector<std::string> Lines() const {
        const std::lock_guard lock(_mutex);
        return _lines;
    }

private:
    void Keep(const engine::LogLine& line) {
        const std::lock_guard lock(_mutex);
        _lines.push_back(line.condition);
    }

    mutable std::mutex _mutex;  // guards _lines
    std::vector<std::string> _lines;
    engine::Subscription _main = engine::Log::onMainThread.Add([this](const auto& line) { Keep(line); });
    engine::Subscription _others = engine::Log::onOtherThreads.Add([this](const auto& line) { Keep(line); });
};

}  // namespace support
