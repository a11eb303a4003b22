#pragma once

#include "net/http/WWWRequest.h"

namespace game {

// One way through the launch chain. The steps ask, wait and show their errors through it, so that none of that outlives
// it: not its downloads, not its error box, and not the retry behind that. Main thread only.
class LaunchRun : public Object {
public:
    using Step = void (*)(LaunchRun&);
    explicit LaunchRun(std::span<const Step> chain) : _chain(chain) {}

    // Begins the first step; then each step begins the next one by this when it has finished.
    void GoOn();

    // WWWRequest's.
    void Get(std::string_view url, WWWRequest::Completion onComplete);
    void Request(std::string_view url, WWWRequest::Completion onComplete, WWWRequest::Progress onProgress = {},
                 int tryCount = 0);

    void Start(engine::Routine routine);

    // Queues a piece of the chain on the main-thread scheduler, and has its frame begin at once.
    enum class Priority { Normal, High };
    void Queue(std::function<void()> task, Priority priority = Priority::Normal);

    // ErrorManager's. There is one box: a newer takes the place of the last.
    void ShowErrorCode(std::string_view text, std::function<void()> retry = {});
    void ShowTip(std::string_view text, std::function<void()> action, bool hide);

    // Ends what the steps so far have left under way, and closes the box.
    void Settle();

    // Another run begins. From now on all of the above does nothing.
    void End();
    bool HasEnded() const { return _ended; }

    int textReadings = 0;  // of LoadLocalLocaleStep, while they are under way

private:
    void Keep(engine::RoutineHandle routine);

    const std::span<const Step> _chain;
    size_t _next = 0;
    std::vector<engine::RoutineHandle> _routines;
    std::string _box;  // its text
    bool _ended = false;
};

// Lives as long as what it waits for.
class LaunchStep : public Object {
public:
    explicit LaunchStep(LaunchRun& run) : _run(&run) {}

protected:
    const Ref<LaunchRun> _run;
};

}  // namespace game
