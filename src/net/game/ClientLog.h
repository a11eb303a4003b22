#pragma once

#include "foundation/log/OutputLogger.h"

namespace game {

// A network log that can be switched off. Any thread.
class ClientLog {
public:
    static inline std::atomic<bool> LogSwitch = true;

    // Kept for the scripts that set them; never called.
    static inline std::function<void(std::string)> logHandler;
    static inline std::function<void(std::string)> logErrorHandler;

    static void Log(std::string_view text) {
        if (LogSwitch) OutputLogger::Log(text, LoggingTarget::Network);
    }
    static void LogError(std::string_view text) {
        if (LogSwitch) OutputLogger::Error(text, LoggingTarget::Runtime);
    }
    static void LogErrorEx(std::string_view text) {
        if (LogSwitch) OutputLogger::Error(text, LoggingTarget::Network);
    }

private:
    BOOST_DESCRIBE_CLASS(ClientLog, (), (LogSwitch, logHandler, logErrorHandler, Log, LogError, LogErrorEx), (), ())
};

class GameMessage {};

}  // namespace game
