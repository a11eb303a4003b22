#include "play/ConsoleView.h"

#include "boot/PreLoadView.h"
#include "engine/core/MainThread.h"
#include "engine/device/Application.h"
#include "engine/script/Domain.h"
#include "engine/text/Text.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/text/Split.h"

#include <fmt/format.h>

#include <ctime>

namespace play {
namespace {

using engine::Application;
using game::LaunchNote;
using game::LaunchStage;
using game::PreLoadView;

struct Stage {
    std::string_view name;
    std::string_view awaited = {};
};

constexpr Stage stages[] = {
    {"Scene and services"},
    {"SDK", "the SDK"},
    {"SDK login", "the SDK"},
    {"Local versions"},
    {"Expansion file"},
    {"Online versions", "the content server\nit is asked four times, a second apart; then the cached file counts"},
    {"Application"},
    {"Scripts", "the script package"},
    {"Compilation"},
    {"Tables", "the table file"},
    {"Locale", "the texts"},
    {"Script entry"},
};
static_assert(std::size(stages) == static_cast<size_t>(LaunchStage::ScriptEntry) + 1);

// Warnings by which the match-3 mode marks its course. The log file has them.
constexpr std::string_view courseMarks[] = {"StartTimeline",  "StopTimeline", "使用道具！", "购买道具！",
                                            "尝试结束游戏！", "结束游戏！",   "退出！"};

constexpr double silentSeconds = 0.3;  // before a wait is explained
constexpr double readingSeconds = 1;   // before OK is pressed
constexpr int patience = 3;            // how often
constexpr double rateSeconds = 0.5;    // over which the frame rate is measured
constexpr int barWidth = 24;

// Loading and linking came before main. They waited for next to nothing, so their processor time is their time.
std::chrono::steady_clock::time_point ProcessStart() {
    return std::chrono::steady_clock::now() - std::chrono::microseconds(std::clock() * 1'000'000 / CLOCKS_PER_SEC);
}

std::string Milliseconds(double seconds) {
    return fmt::format("{:.1f} ms", seconds * 1000);
}

std::string Bar(float fraction) {
    std::string bar;
    for (int cell = 0; cell < barWidth; ++cell) bar += float(cell) < fraction * barWidth ? "━" : "─";
    return bar;
}

// A script's log line ends with its call stack, which tells it from those of the native side.
std::optional<std::string_view> ScriptText(std::string_view line) {
    const std::string trace = "\n" + engine::Domain::StackTrace();
    if (trace.size() == 1 || !line.ends_with(trace)) return std::nullopt;
    return line.substr(0, line.size() - trace.size());
}

// A terminal obeys control characters, also those that another player or a server has written.
std::string WithoutControls(std::string_view line) {
    std::string text;
    for (size_t at = 0; at < line.size();) {
        const char32_t code = engine::NextCodePoint(line, at);
        engine::AppendCodePoint(text, engine::IsControl(code) ? U' ' : code);
    }
    return text;
}

}  // namespace

ConsoleView::ConsoleView(const Options& options) : _options(options), _start(ProcessStart()) {
    engine::Log::toConsole = false;
    _subscriptions.push_back(game::LaunchReport::onNote.Add([this](const LaunchNote& note) { OnNote(note); }));
    _subscriptions.push_back(engine::Log::onMainThread.Add([this](const auto& line) { OnLog(line); }));
    _subscriptions.push_back(engine::Log::onOtherThreads.Add([this](const auto& line) { OnLog(line); }));
    _subscriptions.push_back(game::OutputLogger::NewEntry.Add([this](const auto& entry) {
        if (entry.Level == game::LogLevel::Error) OnLog({.condition = entry.Message, .kind = engine::LogKind::Error});
    }));
    _subscriptions.push_back(engine::Log::onUnhandled.Add([this](const std::exception&) {
        if (!engine::MainThread::IsCurrent() || _entered || Application::IsQuitting()) return;
        _inTrouble = true;
        Application::Quit();  // it has cut the chain
    }));

    _console.Print();
    _console.Print("  " + _console.Paint(Ink::Bold, "Launch"));
    Step("Program loaded");
}

void ConsoleView::Step(std::string_view name, std::string_view detail) {
    const double now = Seconds();
    Row(Ink::Green, "✓", name, Milliseconds(now - std::exchange(_lastStep, now)), detail);
}

void ConsoleView::ViewIsComplete(const std::string& name) {
    Step("View " + name, fmt::format("complete {} after the start", Milliseconds(Seconds())));
}

void ConsoleView::OnNote(const LaunchNote& note) {
    if (!_launching) _lastStep = _lastFrame;
    if (!_launching && note.stage == LaunchStage::LocalVersions) {
        _launching = true;
        _console.Print("\n  " + _console.Paint(Ink::Bold, "Reload"));
    }
    const bool isDone = note.kind == LaunchNote::Kind::Done;
    if (!isDone && note.stage == LaunchStage::ScriptEntry) _entered = false;
    if (!isDone && Application::IsQuitting()) return;  // it was ended, and hasn't failed
    _inTrouble = !isDone;
    const std::string_view name = stages[static_cast<size_t>(note.stage)].name;
    _silentStage.reset();
    if (note.kind == LaunchNote::Kind::Trouble) return Row(Ink::Yellow, "!", name, "", note.detail);
    if (note.kind == LaunchNote::Kind::Stopped) {
        Row(Ink::Red, "✗", name, "", note.detail);
        const auto tip = PreLoadView::Tip();
        if (tip && !_answersTips) return;  // the player reads it, and closes the window
        if (tip) Remark(Ink::Yellow, "tip", *tip);
        return Application::Quit();
    }
    Step(name, note.detail);
    if (!_launching) return;
    if (note.stage != LaunchStage::ScriptEntry) {
        _silentStage = static_cast<LaunchStage>(static_cast<int>(note.stage) + 1);
        return;
    }

    _launching = false;
    _console.SetStatus({});
    _oksPressed = 0;
    if (!std::exchange(_entered, true)) {
        _enteredAt = _rateSince = _lastStep;
        _enteredInFrame = _rateFrames = _frames + 1;
        _console.Print(_console.Paint(Ink::Bold, fmt::format("    {:<19}{:>10}", "In all", Milliseconds(_enteredAt))));
    }
    _console.Print("\n  " + _console.Paint(Ink::Bold, "Running"));
}

void ConsoleView::OnLog(const engine::LogLine& line) {
    const std::optional<std::string_view> script = ScriptText(line.condition);
    const std::string text(script.value_or(line.condition));
    if (line.kind == engine::LogKind::Log) {
        if (script) Remark(Ink::Cyan, "script", text);
    } else if (line.kind == engine::LogKind::Warning) {
        if (!std::ranges::count(courseMarks, text)) Remark(Ink::Yellow, "warning", text);
    } else {
        ++_errors;
        Remark(Ink::Red, "error", text + "\n" + line.stackTrace);
    }
}

void ConsoleView::Frame() {
    ++_frames;
    _lastFrame = Seconds();
    if (Application::IsQuitting()) return;
    AnswerTip();
    ExplainWait();
    ShowStatus();
    if (_options.seconds && _lastFrame >= *_options.seconds) Application::Quit();
}

void ConsoleView::AnswerTip() {
    const std::optional<std::string> tip = PreLoadView::Tip();
    if (!tip) return _okDue.reset();
    if (!_okDue) {
        Remark(Ink::Yellow, "tip", *tip);
        _okDue = _lastFrame + readingSeconds;
    } else if (_answersTips && _lastFrame >= *_okDue) {
        if (++_oksPressed > patience) return Application::Quit();
        Remark(Ink::Yellow, "player", "presses OK");
        _okDue.reset();
        _lastStep = _lastFrame;
        PreLoadView::PressOk();
    }
}

void ConsoleView::ExplainWait() {
    if (!_silentStage || _lastFrame - _lastStep < silentSeconds) return;
    const Stage& stage = stages[static_cast<size_t>(*std::exchange(_silentStage, std::nullopt))];
    if (!stage.awaited.empty()) Row(Ink::Faint, "…", stage.name, "", fmt::format("waiting for {}", stage.awaited));
}

void ConsoleView::ShowStatus() {
    if (_launching) {
        const float progress = PreLoadView::Progress();
        return _console.SetStatus(fmt::format("    {} {:04.1f}%  {}", _console.Paint(Ink::Green, Bar(progress)),
                                              progress * 100, WithoutControls(PreLoadView::ProgressText())));
    }
    if (_lastFrame - _rateSince < rateSeconds) return;
    const double rate =
        (_frames - std::exchange(_rateFrames, _frames)) / (_lastFrame - std::exchange(_rateSince, _lastFrame));
    _console.SetStatus(
        _console.Paint(Ink::Faint, fmt::format("    {:.1f} frames/s, frame {}. Ctrl-C quits.", rate, _frames)));
}

void ConsoleView::Finish() {
    _console.SetStatus({});
    _console.Print("\n  " + _console.Paint(Ink::Bold, "Quit"));
    if (!_entered && !_inTrouble) {
        Row(Ink::Yellow, "!", "Launch", "", "it was ended; the scripts were not entered yet");
    } else if (!_entered) {
        Row(Ink::Red, "✗", "Launch", "", "the scripts were not entered");
    } else if (_inTrouble) {
        Row(Ink::Red, "✗", "Launch", "", "it ended in the trouble above");
    } else if (const int frames = _frames - _enteredInFrame; frames > 0) {
        Row(Ink::Green, "✓", "Frames", "",
            fmt::format("{} at {:.1f} a second", frames, frames / (_lastFrame - _enteredAt)));
    }
    _lastStep = _lastFrame;
    Step("Shutdown", fmt::format("logs in {}", std::filesystem::absolute(_options.data / "Log/Log").string()));
    _console.Print();
}

// Further lines of the detail stand under its first.
void ConsoleView::Row(Ink ink, std::string_view mark, std::string_view name, std::string_view time,
                      std::string_view detail) {
    const std::string head = fmt::format("  {} {:<19}{:>10}   ", _console.Paint(ink, mark), name, time);
    if (detail.empty()) return _console.Print(head);
    std::string margin = head;
    for (const std::string_view line : game::Parts(detail, '\n')) {
        if (line.empty()) continue;
        _console.Print(std::exchange(margin, std::string(36, ' ')) +
                       _console.Paint(ink == Ink::Green ? Ink::Faint : ink, WithoutControls(line)));
    }
}

// Any thread.
void ConsoleView::Remark(Ink ink, std::string_view label, std::string_view text) {
    const std::string masked = game::OutputLogger::ApplyFilters(text);
    for (const std::string_view line : game::Parts(masked, '\n')) {
        if (line.empty()) continue;
        _console.Print(fmt::format("    {} {}", _console.Paint(ink, fmt::format("{:<7}", std::exchange(label, ""))),
                                   WithoutControls(line)));
    }
}

double ConsoleView::Seconds() const {
    return std::chrono::duration<double>(Clock::now() - _start).count();
}

}  // namespace play
