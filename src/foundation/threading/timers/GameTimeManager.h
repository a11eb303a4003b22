#pragma once

#include "collections/Singleton.h"

#include <array>
#include <string_view>

namespace game {

// Writes to the performance log how long the start took, and how long updates take. Main thread only.
class GameTimeManager : public Singleton<GameTimeManager>, public engine::Object {
public:
    static GameTimeManager& instance() { return Instance(); }

    void Start();
    void Record(std::string_view flag = {});  // the time since Start
    void End();

    // Measure one call, and count it for an update kind: 0 is the game's main update, 1 the update facade.
    // Calls of 0 ms don't count. Every thousandth of kind 1 brings a LogUpdate.
    void CallStart();
    void CallEnd();
    void RecordUpdate(int index);
    void LogUpdate() const;

private:
    // All times are in milliseconds.
    struct Statistics {
        int64_t min = 1000;
        int64_t max = 0;
        int64_t total = 0;
        int64_t count = 0;
    };

    void LogStartOnce();

    int64_t _startTime = 0;  // local time since 1970
    int64_t _runTime = 0;    // since the start, at the last measurement
    int64_t _callTime = 0;
    bool _startLogged = false;
    std::array<Statistics, 2> _updates;

    BOOST_DESCRIBE_CLASS(GameTimeManager, (),
                         (Record, instance, Start, End, CallStart, CallEnd, RecordUpdate, LogUpdate), (), ())
};

}  // namespace game
