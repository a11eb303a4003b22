#include "foundation/log/OutputLogger.h"

#include "engine/device/Application.h"
#include "engine/time/Clock.h"
#include "foundation/log/StorageManager.h"
#include "support/Folders.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

#include <sys/resource.h>

#include <csignal>
#include <sstream>
#include <thread>

namespace game {
namespace {

using namespace std::chrono;
using namespace testing;

class OutputLoggerThreads : public Test {
protected:
    static constexpr size_t headerLines = 5;

    OutputLoggerThreads() {
        OutputLogger::Restart();
        StorageManager::Instance().Reset();
        StorageManager::Instance().Add(StorageManager::eStorageTypes::Log, "Log", folder.Path());
        engine::Clock::Reset(engine::Clock::Pace::ByHand);
        engine::Clock::SetWall(sys_days(2026y / 1 / 4) + 23h + 5min + 9s + 7ms);
        engine::Clock::SetZone(2h);
    }

    ~OutputLoggerThreads() override {
        OutputLogger::Restart();
        StorageManager::Instance().Reset();
        engine::Clock::Reset();
    }

    // Closes the logger; the lines come without their stamps.
    std::vector<std::string> Lines(const std::string& name, size_t skipped = headerLines) const {
        OutputLogger::Close();
        std::vector<std::string> lines;
        std::istringstream file(folder.Read("Log/Log/" + name + ".txt"));
        for (std::string line; std::getline(file, line);) lines.push_back(line.substr(line.find(" : ") + 3));
        lines.erase(lines.begin(), lines.begin() + std::min(skipped, lines.size()));
        return lines;
    }

    support::TemporaryFolder folder;
};

TEST_F(OutputLoggerThreads, BeginsEachFileAnewWithAHeader) {
    folder.Write("Log/Log/runtime.txt", "of the last run\n");
    OutputLogger::Log("Game Start", "AppLaunch", "Start");
    OutputLogger::Log("by name", "RUNTIME");
    OutputLogger::Log("first", "Chat");
    OutputLogger::Log("second", "CHAT");

    const std::string rule(58, '-');
    EXPECT_THAT(
        Lines("runtime", 0),
        ElementsAre(rule, StartsWith("Runtime Log for "), "QRV version " + engine::Application::version,
                    MatchesRegex("Running on .+, [0-9]+ cores"), rule, "AppLaunch.Start : Game Start", "by name"));
    EXPECT_THAT(Lines("chat", 1), ElementsAre(StartsWith("Log for "), _, _, rule, "first", "second"));

    OutputLogger::Restart();
    OutputLogger::Log("next run", "Chat");
    EXPECT_THAT(Lines("chat", 4), ElementsAre(rule, "next run"));
}

TEST_F(OutputLoggerThreads, StampsAndTrimsEachLine) {
    OutputLogger::Level = LogLevel::Important;  // above the header's
    OutputLogger::Log("too low");
    OutputLogger::Error("  a \r\n\nb\\r\\nc\\r");
    engine::Clock::Advance(1.25);
    OutputLogger::Error("");
    OutputLogger::Close();
    EXPECT_EQ(folder.Read("Log/Log/runtime.txt"),
              "2026-01-05 01:05:09:007 : a\n"
              "2026-01-05 01:05:09:007 : \n"
              "2026-01-05 01:05:09:007 : b\\nc\\r\n"
              "2026-01-05 01:05:10:257 : \n");
}

TEST_F(OutputLoggerThreads, MasksForFilesAndListenersAlike) {
    std::vector<OutputLogger::LogEntry> heard;
    const auto listening = OutputLogger::NewEntry.Add([&](const auto& entry) { heard.push_back(entry); });
    for (const char* secret : {"abc", "", "é😀", "*x"}) OutputLogger::AddFilteredText(secret);

    OutputLogger::Enabled = false;
    OutputLogger::Error("unheard", LoggingTarget::Network);
    OutputLogger::Enabled = true;
    OutputLogger::Log("abc-abcx-é😀", LoggingTarget::Network);
    OutputLogger::Log(" a\nb", LoggingTarget::Information);
    OutputLogger::Flush();
    OutputLogger::Log("after the flush", LoggingTarget::Information);

    EXPECT_THAT(heard, ElementsAre(FieldsAre(LogLevel::Verbose, LoggingTarget::Network, std::nullopt, "***-****-***"),
                                   FieldsAre(LogLevel::Verbose, LoggingTarget::Information, std::nullopt, " a\nb")));
    EXPECT_THAT(Lines("network"), ElementsAre("***-****-***"));
    EXPECT_FALSE(exists(folder / "Log/Log/information.txt"));
}

TEST_F(OutputLoggerThreads, WritesNestedFailuresOutermostFirst) {
    try {
        try {
            throw engine::TracedError("inner", "at Script::Main");
        } catch (...) {
            std::throw_with_nested(std::invalid_argument("outer"));
        }
    } catch (const std::exception& failure) {
        OutputLogger::Error(failure, "failed", LoggingTarget::Network, true);
        OutputLogger::Error(failure, "failed", "flat");
    }
    EXPECT_THAT(Lines("network"),
                ElementsAre("failed", "std::invalid_argument: outer", "engine::TracedError: inner", "at Script::Main"));
    EXPECT_THAT(Lines("flat"), SizeIs(2));
}

TEST_F(OutputLoggerThreads, KeepsItsFailuresFromTheCaller) {
    const support::LogCapture console;
    folder.Write("kept.txt", "not a log");
    folder.Write("Log/Log/guide.txt/in-the-way", "");
    OutputLogger::Log("unwritable", LoggingTarget::Guide);
    OutputLogger::Log("no name", " ");
    OutputLogger::Log("outside", "../../kept");
    {
        const auto listening = OutputLogger::NewEntry.Add([](const auto&) { throw std::runtime_error("listener"); });
        OutputLogger::Log("guarded");
        EXPECT_THROW(OutputLogger::GetLogger().Add("not guarded"), std::runtime_error);
    }
    OutputLogger::Log("goes on");

    EXPECT_THAT(Lines("runtime"), ElementsAre("goes on"));
    EXPECT_THAT(console.Lines(), AllOf(SizeIs(3), Each(StartsWith("log Exception"))));
    EXPECT_EQ(folder.Read("kept.txt"), "not a log");
}

TEST_F(OutputLoggerThreads, TheFirstLineAfterAFullDiskIsALineOfItsOwn) {
    OutputLogger::Log("first");
    OutputLogger::Close();
    const rlim_t size = std::filesystem::file_size(folder.Path() / "Log/Log/runtime.txt");
    std::signal(SIGXFSZ, SIG_IGN);
    for (const rlim_t most : {size + std::strlen("yyyy-MM-dd HH:mm:ss:fff : torn"), RLIM_INFINITY}) {
        const rlimit limit{most, RLIM_INFINITY};
        ASSERT_EQ(setrlimit(RLIMIT_FSIZE, &limit), 0);
        OutputLogger::Log("torn apart");
        OutputLogger::Close();
    }
    EXPECT_THAT(Lines("runtime"), ElementsAre("first", "torn", "torn apart"));
}

TEST_F(OutputLoggerThreads, LosesNoLineOfManyThreadsEvenWhenClosedMeanwhile) {
    constexpr int threadCount = 4;
    constexpr int linesEach = 2000;
    std::vector<std::jthread> threads;
    for (int thread = 0; thread < threadCount; ++thread) {
        threads.emplace_back([thread] {
            OutputLogger::AddFilteredText("secret");
            for (int line = 0; line < linesEach; ++line) {
                OutputLogger::Log(std::to_string(thread * linesEach + line), "busy");
                if (line == linesEach - 100 * thread) OutputLogger::Close();
            }
        });
    }
    threads.clear();

    std::array<int, threadCount> seen{};
    for (const std::string& line : Lines("busy")) {
        ASSERT_EQ(std::stoi(line) % linesEach, seen.at(std::stoi(line) / linesEach)++);
    }
    EXPECT_THAT(seen, Each(linesEach));
}

}  // namespace
}  // namespace game
