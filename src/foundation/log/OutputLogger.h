#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Event.h"
#include "foundation/threading/Scheduler.h"

#include <atomic>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace game {

class LogFile;

// The game's log: one file per target or free name in the Log storage, begun anew in each run. Any thread.
//
// A caller only filters, masks and queues; a background thread writes. Lines that can't be written are lost without
// a report.
class OutputLogger {
public:
    enum class LogLevel { Debug, Verbose, Important, Error };
    BOOST_DESCRIBE_NESTED_ENUM(LogLevel, Debug, Verbose, Important, Error)

    // Information has no file: it goes to listeners only.
    enum class LoggingTarget {
        Information,
        Runtime,
        Network,
        Performance,
        Debug,
        Database,
        Resource,
        DataCount,
        Guide,
        Puzzle,
    };
    BOOST_DESCRIBE_NESTED_ENUM(LoggingTarget, Information, Runtime, Network, Performance, Debug, Database, Resource,
                               DataCount, Guide, Puzzle)

    struct LogEntry {
        LogLevel Level;
        std::optional<LoggingTarget> Target;
        std::optional<std::string> LoggerName;
        std::string Message;  // masked, but neither split nor stamped
    };

    static inline std::atomic<bool> Enabled = true;
    static inline std::atomic<LogLevel> Level = LogLevel::Verbose;  // the lowest that passes

    // Raised on the thread that logs.
    static engine::Event<const LogEntry&> NewEntry;

    // None of these throws: a failure goes to the engine's log. A target's name, in any case, means that target.
    static void Log(std::string_view message, LoggingTarget target = LoggingTarget::Runtime,
                    LogLevel level = LogLevel::Verbose);
    static void Log(std::string_view message, std::string_view name, LogLevel level = LogLevel::Verbose);
    static void Log(std::string_view message, std::string_view className, std::string_view functionName,
                    LoggingTarget target = LoggingTarget::Runtime, LogLevel level = LogLevel::Verbose);
    static void LogPrint(std::string_view message, LoggingTarget target = LoggingTarget::Runtime,
                         LogLevel level = LogLevel::Verbose);
    static void LogPrint(std::string_view message, std::string_view name, LogLevel level = LogLevel::Verbose);
    static void Error(std::string_view message, LoggingTarget target = LoggingTarget::Runtime,
                      LogLevel level = LogLevel::Error);

    // The description as an error, then the failure's text; with `recursive` also those nested in it.
    static void Error(const std::exception& failure, std::string_view description,
                      LoggingTarget target = LoggingTarget::Runtime, bool recursive = false);
    static void Error(const std::exception& failure, std::string_view description, std::string_view name,
                      bool recursive = false);

    // From now on the text is replaced by asterisks in every message: for tokens and other secrets.
    static void AddFilteredText(std::string_view text);
    static std::string ApplyFilters(std::string_view message);

    // Ends the writer; all that was logged is in the files when it returns. Flush also drops all listeners.
    static void Close();
    static void Flush();

    // For another run of the game in this process: closes, then begins as at the start of the process, with a new
    // writer, new files and no filters. Not while other threads log.
    static void Restart();

    // A logger lives as long as the process. A name that is blank, or leads out of the storage, throws.
    static OutputLogger& GetLogger(LoggingTarget target = LoggingTarget::Runtime);
    static OutputLogger& GetLogger(std::string_view name);

    ~OutputLogger();

    // Unlike the static forms, these pass on what a listener throws.
    void Add(std::string_view message, LogLevel level = LogLevel::Verbose);
    void Debug(std::string_view message) { Add(message, LogLevel::Debug); }

    // Within the Log storage.
    std::string Filename() const;

    // A logger has one of the two. Change them only while no other thread uses it.
    std::optional<LoggingTarget> Target;
    std::optional<std::string> Name;

    std::atomic<bool> OutputToListeners = true;

private:
    struct Shared;

    OutputLogger(Scheduler& writer, std::optional<LoggingTarget> target, std::optional<std::string> name);

    static std::string_view Mask(std::string_view message, std::string& masked);
    void AddHeader();
    void Write(std::string_view message, LogLevel level, bool outputToListeners);

    std::unique_ptr<LogFile> _file;
    std::atomic<bool> _obtained = false;  // in this run
    std::atomic<bool> _headerAdded = false;

    BOOST_DESCRIBE_CLASS(OutputLogger, (),
                         ((void(std::string_view, LoggingTarget, LogLevel))Log,
                          (void(std::string_view, std::string_view, std::string_view, LoggingTarget, LogLevel))Log,
                          (void(std::string_view, LoggingTarget, LogLevel))Error),
                         (), ())
};

using LogLevel = OutputLogger::LogLevel;
using LoggingTarget = OutputLogger::LoggingTarget;

// Kind, message and, where it has one, stack trace.
std::string FailureText(const std::exception& failure);

// The same within a catch block, whatever was thrown.
std::string CurrentFailureText();

}  // namespace game
