#pragma once

#include "engine/core/Event.h"

#include <atomic>
#include <exception>
#include <string>
#include <string_view>

namespace engine {

enum class LogKind { Log, Warning, Error, Exception, Assert };

struct LogLine {
    std::string condition;
    std::string stackTrace;
    LogKind kind = LogKind::Log;
};

// An exception that knows where it came from, as those of scripts do. The log shows the trace with the text.
class TracedError : public std::runtime_error {
public:
    TracedError(const std::string& text, std::string stackTrace)
        : std::runtime_error(text), _stackTrace(std::move(stackTrace)) {}

    const std::string& StackTrace() const { return _stackTrace; }

private:
    std::string _stackTrace;
};

// Empty for an exception that is no TracedError.
std::string_view StackTraceOf(const std::exception& exception);

// The engine's own log. Any thread; never throws.
class Log {
public:
    static void Info(std::string_view text) noexcept;
    static void Warning(std::string_view text) noexcept;
    static void Error(std::string_view text) noexcept;
    static void Exception(const std::exception& exception) noexcept;

    // For an exception that has left the game's code: written as by Exception, then given to onUnhandled. The same one
    // is left out for as long as it comes again within a second.
    static void Unhandled(const std::exception& exception) noexcept;

    static inline std::atomic<bool> toConsole = true;

    // A line reaches exactly one of the two, by its thread. A handler that logs is not called for its own lines.
    static inline Event<const LogLine&> onMainThread;
    static inline Event<const LogLine&> onOtherThreads;
    static inline Event<const std::exception&> onUnhandled;
};

// The guard around each call that the engine makes into the game. Returns whether the call came back without
// an exception.
template <class Call>
bool Guarded(Call&& call) noexcept {
    try {
        call();
        return true;
    } catch (const std::exception& exception) {
        Log::Unhandled(exception);
    } catch (...) {
        Log::Unhandled(std::runtime_error("an exception of unknown type"));
    }
    return false;
}

}  // namespace engine
