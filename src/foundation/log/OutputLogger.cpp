/*
 * Sends log messages to one logger per target or name and from there to listeners and files. The
 * static calls find or make the logger in Shared, which holds them all with their common writer.
 * Add then checks the level and puts a header before the first entry, and Write masks the filtered
 * texts before passing a message on. Flush stops the writer; Restart starts it again and sets the
 * loggers back to a fresh run.
 */
#include "foundation/log/OutputLogger.h"

#include "collections/ILDictionary.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/text/Text.h"
#include "foundation/log/LogFile.h"

#include <fmt/format.h>
#include <pwd.h>
#include <sys/utsname.h>
#include <unistd.h>
#include <boost/core/demangle.hpp>

#include <array>
#include <cstdlib>
#include <map>
#include <shared_mutex>
#include <thread>

namespace game {
namespace {

constexpr std::string_view gameIdentifier = "QRV";
constexpr size_t targetCount = engine::Enumerators<LoggingTarget>().size();

// The value is of no use: as a static's initialiser, the assignment runs at start-up and links the
// dictionaries' log lines to this logger.
[[maybe_unused]] const bool takesDictionaryLines =
    (dictionary_detail::writeLog = [](std::string_view line) { OutputLogger::Log(line); });

bool Passes(LogLevel level) {
    return OutputLogger::Enabled && level >= OutputLogger::Level;
}

std::string UserIdentifier() {
    passwd entry{};
    passwd* found = nullptr;
    // The entry's strings lie in this buffer, so the name is copied out before it goes. No entry,
    // or one too large for it, leaves `found` null.
    std::array<char, 4096> texts;
    ::getpwuid_r(::geteuid(), &entry, texts.data(), texts.size(), &found);
    return found ? found->pw_name : "Unknown";
}

std::string SystemVersion() {
    utsname system{};
    ::uname(&system);
    return fmt::format("{} {}", system.sysname, system.release);
}

std::string FilenameOf(std::string_view name) {
    return fmt::format("Log/{}.txt", engine::ToLower(name));
}

void CheckName(std::string_view name) {
    if (engine::Trim(name).empty()) {
        throw std::invalid_argument("The name of a logger must be non-null and may not contain only white space.");
    }
    engine::SafeJoin("Log", FilenameOf(name));
}

template <class TargetOrName>
void LogTo(TargetOrName logger, std::string_view message, LogLevel level) {
    // Catches everything, refused names included, so that a log call doesn't fail its caller.
    try {
        OutputLogger::GetLogger(logger).Add(message, level);
    } catch (...) {
        engine::Log::Error("log Exception" + CurrentFailureText());
    }
}

template <class TargetOrName>
void LogFailure(TargetOrName logger, const std::exception& failure, bool recursive) {
    LogTo(logger, FailureText(failure), LogLevel::Important);
    if (!recursive) return;
    try {
        // Throws only if there is a nested failure, which then gets its own entry, and so on
        // inwards; without one the chain ends here.
        std::rethrow_if_nested(failure);
    } catch (const std::exception& inner) {
        LogFailure(logger, inner, recursive);
    } catch (...) {  // has no text
    }
}

}  // namespace

decltype(OutputLogger::NewEntry) OutputLogger::NewEntry;

struct OutputLogger::Shared {
    // Never freed, so that statics may log while they end.
    static Shared& Get() {
        static Shared& shared = *new Shared;
        return shared;
    }

    Shared() {
        engine::Clock::Wall();  // made first, the clock outlasts the last writes
        std::atexit(Close);
        for (size_t index = 0; index < targetCount; ++index) {
            // The writer is passed in, because asking Shared::Get() while this constructor runs
            // would re-enter the static that is being made. The index becomes the target, so the
            // enumerators must run from 0 without gaps.
            targets[index].reset(new OutputLogger(writer, static_cast<LoggingTarget>(index), std::nullopt));
        }
    }

    // The first time in a run the old file goes, ahead of any line. With loggersMutex held.
    OutputLogger& Obtain(OutputLogger& logger) {
        // Queued before the flag is set: GetLogger skips the lock once it sees the flag, and a
        // line could otherwise get in first.
        if (!logger._obtained) logger._file->Delete(logger.Filename());
        logger._obtained = true;
        return logger;
    }

    Scheduler writer{Scheduler::Type::BackgroundThread};

    std::array<std::unique_ptr<OutputLogger>, targetCount> targets;
    std::mutex loggersMutex;                                     // guards named, and the setting of _obtained
    std::map<std::string, std::unique_ptr<OutputLogger>> named;  // by lower-case name

    std::shared_mutex filtersMutex;  // guards filters
    std::vector<std::string> filters;
};

void OutputLogger::Log(std::string_view message, LoggingTarget target, LogLevel level) {
    LogTo(target, message, level);
}

void OutputLogger::Log(std::string_view message, std::string_view name, LogLevel level) {
    LogTo(name, message, level);
}

void OutputLogger::Log(std::string_view message, std::string_view className, std::string_view functionName,
                       LoggingTarget target, LogLevel level) {
    // Checked here as well as in Add, to spare the formatting when nothing would be logged.
    if (Passes(level)) LogTo(target, fmt::format("{}.{} : {}", className, functionName, message), level);
}

void OutputLogger::LogPrint(std::string_view message, LoggingTarget target, LogLevel level) {
    LogTo(target, message, level);
}

void OutputLogger::LogPrint(std::string_view message, std::string_view name, LogLevel level) {
    LogTo(name, message, level);
}

void OutputLogger::Error(std::string_view message, LoggingTarget target, LogLevel level) {
    LogTo(target, message, level);
}

void OutputLogger::Error(const std::exception& failure, std::string_view description, LoggingTarget target,
                         bool recursive) {
    LogTo(target, description, LogLevel::Error);
    LogFailure(target, failure, recursive);
}

void OutputLogger::Error(const std::exception& failure, std::string_view description, std::string_view name,
                         bool recursive) {
    LogTo(name, description, LogLevel::Error);
    LogFailure(name, failure, recursive);
}

void OutputLogger::AddFilteredText(std::string_view text) {
    // An empty text would be found at the same place forever and hang Mask.
    if (text.empty()) return;
    Shared& shared = Shared::Get();
    const std::lock_guard lock(shared.filtersMutex);
    if (std::ranges::count(shared.filters, text) == 0) shared.filters.emplace_back(text);
}

std::string OutputLogger::ApplyFilters(std::string_view message) {
    std::string masked;
    return std::string(Mask(message, masked));
}

// The message itself when it holds no secret, which spares most a copy; else `masked`.
std::string_view OutputLogger::Mask(std::string_view message, std::string& masked) {
    Shared& shared = Shared::Get();
    const std::shared_lock lock(shared.filtersMutex);
    for (const std::string& filter : shared.filters) {
        for (size_t found = message.find(filter); found != message.npos;) {
            if (masked.empty()) masked = message;
            // A star for each UTF-16 unit, not each byte: "pässe" takes 6 bytes and gets 5 stars.
            const size_t stars = engine::Utf16Length(filter);
            // The view is renewed each time, since replacing may move the string's memory.
            message = masked.replace(found, filter.size(), stars, '*');
            // Goes on behind the stars, so a filter made of stars isn't matched again in what it
            // left.
            found = message.find(filter, found + stars);
        }
    }
    return message;
}

void OutputLogger::Close() {
    Shared::Get().writer.Stop();
}

void OutputLogger::Flush() {
    // Restart doesn't bring these listeners back.
    NewEntry.Clear();
    Close();
}

void OutputLogger::Restart() {
    Shared& shared = Shared::Get();
    shared.writer.Restart();

    const std::scoped_lock lock(shared.loggersMutex, shared.filtersMutex);
    // The loggers stay, so references to them still hold, but the next use deletes the old file
    // and the next entry brings a new header.
    const auto begin = [](OutputLogger& logger) {
        logger._obtained = false;
        logger._headerAdded = false;
        logger.OutputToListeners = true;
    };
    for (const auto& logger : shared.targets) begin(*logger);
    for (const auto& [key, logger] : shared.named) begin(*logger);
    shared.filters.clear();
    Enabled = true;
    Level = LogLevel::Verbose;
}

OutputLogger& OutputLogger::GetLogger(LoggingTarget target) {
    Shared& shared = Shared::Get();
    OutputLogger& logger = *shared.targets.at(static_cast<size_t>(target));
    // Spares the lock once the logger has been used. Obtain looks at the flag again under it, so
    // two first callers delete the file once.
    if (logger._obtained) return logger;

    const std::lock_guard lock(shared.loggersMutex);
    return shared.Obtain(logger);
}

OutputLogger& OutputLogger::GetLogger(std::string_view name) {
    std::string key = engine::ToLower(name);
    // A target's name leads to the target's logger, as a second one by that name would share its
    // file. This comes before the lock, which the other GetLogger may take itself and which can't
    // be taken twice.
    if (const auto target = engine::EnumValue<LoggingTarget>(key, true)) return GetLogger(*target);

    Shared& shared = Shared::Get();
    const std::lock_guard lock(shared.loggersMutex);
    auto found = shared.named.find(key);
    if (found == shared.named.end()) {
        CheckName(name);
        // Keeps the first caller's spelling; "Shop" and "shop" share this logger and Log/shop.txt.
        std::unique_ptr<OutputLogger> logger(new OutputLogger(shared.writer, std::nullopt, std::string(name)));
        found = shared.named.emplace(std::move(key), std::move(logger)).first;
    }
    return shared.Obtain(*found->second);
}

OutputLogger::OutputLogger(Scheduler& writer, std::optional<LoggingTarget> target, std::optional<std::string> name)
    : Target(target), Name(std::move(name)), _file(std::make_unique<LogFile>(writer)) {}

OutputLogger::~OutputLogger() = default;

void OutputLogger::Add(std::string_view message, LogLevel level) {
    if (!Passes(level)) return;
    if (!_headerAdded) AddHeader();
    Write(message, level, OutputToListeners);
}

std::string OutputLogger::Filename() const {
    return FilenameOf(Target ? std::string(engine::EnumName(*Target)) : Name.value_or(""));
}

// Under the lock, so that no other thread's first line gets ahead of it.
void OutputLogger::AddHeader() {
    const std::lock_guard lock(Shared::Get().loggersMutex);
    if (!_headerAdded && Passes(LogLevel::Verbose)) {
        // Runs with loggersMutex held, so listeners are left out: one that logs could come back
        // for the same lock.
        Write(fmt::format("{0}\n{1} Log for {2}\n{3} version {4}\nRunning on {5}, {6} cores\n{0}", std::string(58, '-'),
                          Target ? engine::EnumName(*Target) : "", UserIdentifier(), gameIdentifier,
                          engine::Application::version, SystemVersion(), std::thread::hardware_concurrency()),
              LogLevel::Verbose, false);
    }
    // Set after the header is queued, as Add goes ahead without the lock from then on. Set even
    // when the level held the header back, which is then not made up for until a Restart.
    _headerAdded = true;
}

void OutputLogger::Write(std::string_view message, LogLevel level, bool outputToListeners) {
    std::string masked;
    message = Mask(message, masked);
    if (outputToListeners && !NewEntry.Empty()) NewEntry.Raise({level, Target, Name, std::string(message)});
    // Information entries reach the listeners but no file. The file name is worked out only when
    // Append schedules a write.
    if (Target != LoggingTarget::Information && Enabled) _file->Append(message, [this] { return Filename(); });
}

std::string FailureText(const std::exception& failure) {
    // An exception with another nested in it is of a class that the library derives from its own.
    constexpr std::string_view wrapper = "std::_Nested_exception<";
    std::string kind = boost::core::demangle(typeid(failure).name());
    // Cuts the prefix and the closing bracket: "std::_Nested_exception<std::runtime_error>"
    // becomes "std::runtime_error".
    if (kind.starts_with(wrapper)) kind = kind.substr(wrapper.size(), kind.size() - wrapper.size() - 1);

    std::string text = kind + ": " + failure.what();
    if (const auto trace = engine::StackTraceOf(failure); !trace.empty()) text.append("\n").append(trace);
    return text;
}

std::string CurrentFailureText() {
    try {
        // Rethrows the failure being handled, so this must be called from a catch block; elsewhere
        // the throw would end the program.
        throw;
    } catch (const std::exception& failure) {
        return FailureText(failure);
    } catch (...) {
        return "an exception of unknown type";
    }
}

}  // namespace game
