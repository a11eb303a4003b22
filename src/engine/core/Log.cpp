#include "engine/core/Log.h"

#include "engine/core/MainThread.h"
#include "engine/time/Clock.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdio>
#include <map>
#include <mutex>

namespace engine {
namespace {

void Print(const LogLine& line) {
    static constexpr std::string_view prefixes[] = {"", "warning: ", "error: ", "exception: ", "assertion: "};
    std::string text = std::string(prefixes[static_cast<int>(line.kind)]) + line.condition + '\n' + line.stackTrace;
    if (text.back() != '\n') text += '\n';

    std::FILE* stream = line.kind == LogKind::Log ? stdout : stderr;
    std::fwrite(text.data(), 1, text.size(), stream);
    std::fflush(stream);
}

// Raises unless this thread is inside a raise of the same kind of event. A failing handler has nowhere to report to.
template <class Argument>
void RaiseOnce(const Event<const Argument&>& event, const Argument& argument) noexcept {
    thread_local bool raising = false;
    if (raising) return;
    raising = true;
    try {
        event.Raise(argument);
    } catch (...) {
    }
    raising = false;
}

void Write(LogKind kind, std::string_view text, std::string_view stackTrace = {}) noexcept {
    const LogLine line{std::string(text), std::string(stackTrace), kind};
    if (Log::toConsole) Print(line);
    RaiseOnce(MainThread::IsCurrent() ? Log::onMainThread : Log::onOtherThreads, line);
}

// Whether it comes again and again, as in each frame or for each of a thousand rows: only the first is news then, until
// a second has passed without it.
bool Repeats(const std::exception& exception) {
    constexpr double pause = 1;
    static std::mutex mutex;  // guards latest
    static std::map<std::string, double>& latest = *new std::map<std::string, double>;
    const double now = Clock::RealNow();
    const auto isOver = [now](const auto& entry) { return std::abs(now - entry.second) >= pause; };  // or a new start

    const std::lock_guard lock(mutex);
    std::erase_if(latest, isOver);
    return !latest.insert_or_assign(fmt::format("{}\n{}", exception.what(), StackTraceOf(exception)), now).second;
}

}  // namespace

std::string_view StackTraceOf(const std::exception& exception) {
    const auto* traced = dynamic_cast<const TracedError*>(&exception);
    return traced ? traced->StackTrace() : std::string_view();
}

void Log::Info(std::string_view text) noexcept {
    Write(LogKind::Log, text);
}

void Log::Warning(std::string_view text) noexcept {
    Write(LogKind::Warning, text);
}

void Log::Error(std::string_view text) noexcept {
    Write(LogKind::Error, text);
}

void Log::Exception(const std::exception& exception) noexcept {
    Write(LogKind::Exception, exception.what(), StackTraceOf(exception));
}

void Log::Unhandled(const std::exception& exception) noexcept {
    if (Repeats(exception)) return;
    Exception(exception);
    RaiseOnce(onUnhandled, exception);
}

}  // namespace engine
