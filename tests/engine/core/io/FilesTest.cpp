#include "engine/core/io/Files.h"

#include "support/Folders.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <thread>

namespace engine {
namespace {

using namespace std::string_view_literals;

TEST(Files, SafeJoinNeverLeavesTheRoot) {
    EXPECT_EQ(SafeJoin("/root", "a/../b\\c..d"), "/root/b/c..d");
    EXPECT_EQ(SafeJoin("/root", "..a"), "/root/..a");
    EXPECT_EQ(SafeJoin("/root", "a/.."), "/root");
    for (const auto name : {".."sv, "../root2"sv, "a/../../b"sv, "..\\b"sv, "/etc"sv, "\\etc"sv, "..\0/a"sv}) {
        EXPECT_THROW(SafeJoin("/root", name), FileError) << name;
    }
}

TEST(Files, AnEmptyFileIsNotAnAbsentOne) {
    const support::TemporaryFolder folder;
    WriteFile(folder / "a/b/empty", "");
    EXPECT_EQ(ReadFile(folder / "a/b/empty"), Bytes());
    for (const char* name : {"a", "absent", "a/b/empty/below"}) EXPECT_FALSE(ReadFile(folder / name)) << name;
}

TEST(Files, AFailedWriteLeavesTheOldContentAndNothingElse) {
    const support::TemporaryFolder folder;
    WriteFile(folder / "file", "old");

    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit tight{10, usual.rlim_max};
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &tight);
    EXPECT_THROW(WriteFile(folder / "file", std::string(100, 'n')), FileError);
    setrlimit(RLIMIT_FSIZE, &usual);

    EXPECT_EQ(ReadTextFile(folder / "file"), "old");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path()), {}), 1);
}

TEST(Files, AWriteReplacesNoDevice) {
    const support::TemporaryFolder folder;
    const std::filesystem::path pipe = folder / "pipe";
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    EXPECT_THROW(WriteFile(pipe, "text"), FileError);
    EXPECT_TRUE(std::filesystem::is_fifo(pipe));
}

TEST(Files, WhatKilledWritersLeaveGoesWithTheNextWrite) {
    const support::TemporaryFolder folder;
    const auto count = [&] { return std::distance(std::filesystem::directory_iterator(folder.Path()), {}); };
    const auto dieWhileWriting = [&] {
        const rlimit tight{10, 10};
        std::signal(SIGXFSZ, [](int) { raise(SIGKILL); });
        setrlimit(RLIMIT_FSIZE, &tight);
        WriteFile(folder / "file", std::string(100, 'n'));
    };
    for (int i = 0; i < 3; ++i) EXPECT_EXIT(dieWhileWriting(), testing::KilledBySignal(SIGKILL), "");
    EXPECT_EQ(count(), 1);

    WriteFile(folder / "other", "new");
    EXPECT_EQ(ReadTextFile(folder / "other"), "new");
    EXPECT_EQ(count(), 1);
}

TEST(FilesThreads, ReadersSeeOneWritersContentWhole) {
    const support::TemporaryFolder folder;
    const std::string first(50'000, 'a'), second(70'000, 'b');
    const auto writeAndRead = [&](const std::string& own) {
        for (int i = 0; i < 10; ++i) {
            WriteFile(folder / "file", own);
            const auto content = ReadTextFile(folder / "file");
            EXPECT_TRUE(content == first || content == second);
        }
    };
    const std::jthread other(writeAndRead, first);
    writeAndRead(second);
}

}  // namespace
}  // namespace engine
