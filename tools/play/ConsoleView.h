#pragma once

#include "boot/LaunchReport.h"
#include "engine/core/Log.h"
#include "play/Console.h"
#include "play/Options.h"

#include <chrono>

namespace play {

// Shows a run on the console: the launch step by step with its times, the loading screen's bar and tips, then what the
// scripts report and the frame rate. It also stands in for the player, who presses OK and at some point has enough.
class ConsoleView {
public:
    // As early as can be: times count from the start of the process.
    explicit ConsoleView(const Options& options);

    // A step of the program's own, which has just ended.
    void Step(std::string_view name, std::string_view detail = {});

    // There is a window, so a real player presses OK.
    void LeaveTipsToPlayer() { _answersTips = false; }

    // The first view has just had a frame with all that it shows.
    void ViewIsComplete(const std::string& name);

    // At the end of each frame.
    void Frame();

    // Once the game has shut down.
    void Finish();

    bool ScriptsEntered() const { return _entered; }

    // That were logged since the start, by the engine's log or the game's own.
    int Errors() const { return _errors; }

    // The scripts were entered, and got what they need.
    bool Launched() const { return _entered && !_inTrouble; }

private:
    using Clock = std::chrono::steady_clock;
    using Ink = Console::Ink;

    void OnNote(const game::LaunchNote& note);
    void OnLog(const engine::LogLine& line);

    void AnswerTip();
    void ExplainWait();
    void ShowStatus();

    void Row(Ink ink, std::string_view mark, std::string_view name, std::string_view time, std::string_view detail);
    void Remark(Ink ink, std::string_view label, std::string_view text);
    double Seconds() const;

    const Options& _options;
    Console _console;

    const Clock::time_point _start;
    double _lastStep = 0;  // all times are seconds since _start

    bool _entered = false;
    bool _inTrouble = false;  // by the latest note
    bool _launching = true;
    double _enteredAt = 0;
    int _enteredInFrame = 0;

    std::optional<game::LaunchStage> _silentStage;  // under way, and nothing is said of it yet

    std::optional<double> _okDue;  // while a tip is on show
    int _oksPressed = 0;
    bool _answersTips = true;

    int _frames = 0;
    double _lastFrame = 0;
    double _rateSince = 0;
    int _rateFrames = 0;

    std::atomic<int> _errors = 0;
    std::vector<engine::Subscription> _subscriptions;
};

}  // namespace play
