/*
 * Downloads lists of files from a loopback server into a temporary folder and checks results,
 * progress, failure reports and what is left on disk. A test publishes files in `remote`, may
 * choose a fault for the server, starts a job and steps the engine until the finish callback has
 * stored a result. Unfinished content lies beside its target under the name plus ".tmp", and many
 * tests prepare or inspect that file to see how a download resumes. The last test starts itself as
 * a second process and kills it again and again.
 */
#include "engine/core/types/Shape.h"
#include "engine/device/Application.h"
#include "engine/time/Clock.h"
#include "foundation/io/codecs/Md5.h"
#include "loopback/ContentServer.h"
#include "resources/download/FileUpdateMgr.h"
#include "support/EngineTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <random>
#include <thread>

namespace game::GameUpdate {
namespace {

using namespace testing;
namespace fs = std::filesystem;
using Fault = loopback::ContentServer::Fault;
using Files = std::vector<UpdateFileInfo>;

// Gives the same bytes for the same seed, which lets two processes agree on the contents without
// exchanging them. One is added because this generator treats seed 0 like seed 1, so files 0 and 1
// would otherwise be equal.
std::string Noise(size_t size, unsigned seed) {
    std::minstd_rand random(seed + 1);
    std::string text(size, 0);
    for (char& c : text) c = char(random() >> 8);
    return text;
}

// Describes content without putting it on the server, so a test can also list a file that can't be
// fetched.
UpdateFileInfo Listed(const std::string& name, const std::string& content) {
    return {name, Md5::HexOf(engine::AsBytes(content)), std::ssize(content)};
}

class FileUpdateTest : public support::OwnContentTest {
protected:
    UpdateFileInfo Publish(const std::string& name, const std::string& content) {
        remote.Write(name, content);
        return Listed(name, content);
    }

    // Clears the last result and the failures, but leaves `shares` to the test, which has to clear
    // them itself between two jobs it wants to tell apart. Passing no list at all differs from
    // passing an empty one.
    Ref<FileUpdateMgr> Start(std::optional<Files> files, int sideBySide = 4) {
        result.reset();
        failures.clear();
        return FileUpdateMgr::DownloadFiles(
            std::move(files), url, folder, [this](float share, int64_t, const Value&) { shares.push_back(share); },
            [this](Result outcome, int64_t bytes, const Value& state) {
                EXPECT_EQ(state, Value("state"));
                result = outcome;
                total = bytes;
            },
            "state", sideBySide);
    }
    // Gives no value if the job doesn't finish while stepping, so a job that hangs fails the
    // comparison in the test.
    std::optional<Result> Await() {
        return StepUntil([&] { return result.has_value(); }) ? result : std::nullopt;
    }
    std::optional<Result> Download(Files files) {
        Start(std::move(files));
        return Await();
    }
    // Used on ".tmp" files to wait until a download is known to be under way.
    bool AwaitSize(const char* name, size_t size) {
        return StepUntil([&] { return local.Read(name).size() == size; });
    }

    support::TemporaryFolder remote;
    support::TemporaryFolder local;
    // Atomic because the server's handler reads it while a test may change it in the middle of a
    // job. It is declared before the server so that it outlives the handler.
    std::atomic<Fault> fault = Fault::None;
    loopback::ContentServer server{remote.Path(), [this](const std::string&) { return fault.load(); }};
    // Tests overwrite these two to point a job at another server or folder.
    std::string url = server.Url();
    std::string folder = local.Path();

    std::optional<Result> result;
    int64_t total = -1;
    std::vector<float> shares;
    std::vector<std::string> failures;
    // The event belongs to the class and not to one job, so this hears of failures in whichever
    // job runs.
    Subscription listening = FileUpdateMgr::DownloadedFailedEvent.Add(
        [this](const std::string& name, const std::string& reason) { failures.push_back(name + ": " + reason); });
};

// "same" matches its listed MD5 and is skipped. The total is 3 bytes for "new", 3'000'000 for the
// big file and 0 for the empty one.
TEST_F(FileUpdateTest, FetchesWhatIsOutdatedAndThenNothing) {
    const std::string big = Noise(3'000'000, 1);
    const Files files{Publish("same", "as it is"), Publish("old", "new"), Publish("sub/a b+c", big),
                      Publish("empty", "")};
    local.Write("same", "as it is");
    local.Write("old", "old");
    // Missing folders are not created by the download, so "sub" has to exist.
    fs::create_directory(local / "sub");

    EXPECT_EQ(Download(files), Result::Succeed);
    EXPECT_EQ(total, 3'000'003);
    EXPECT_EQ(local.Read("old"), "new");
    EXPECT_TRUE(local.Read("sub/a b+c") == big);
    EXPECT_TRUE(std::ranges::is_sorted(shares) && shares.front() == 0 && shares.back() == 1);

    shares.clear();
    EXPECT_EQ(Download(files), Result::Succeed);
    // With nothing to fetch the progress stays at 0 and does not jump to 1. The request count
    // below still covers both runs: three from the first and none from the second.
    EXPECT_THAT(shares, ElementsAre(0, 0));
    EXPECT_THAT(server.Requests(), SizeIs(3));
    // Without a list the job fails before Start returns, hence no Await.
    Start(std::nullopt);
    EXPECT_EQ(result, Result::Failed);
}

TEST_F(FileUpdateTest, MakesTheMostOfAPartialFileAndSparesTheTargetOnFailure) {
    // A partial file decides where the request starts: "0123" asks for bytes=4-, one of the listed
    // length is checked without a request, and one that is longer starts again at 0. It is kept
    // when continuing makes sense, as after a broken connection, where "01" has grown to "012345".
    // It is dropped when its content proved wrong, the file is gone, or its length lies past the
    // end of the file.
    const struct {
        const char* what;
        std::string partial;
        Fault fault;
        Result result;
        std::string range;  // empty: no request
        std::string left;   // of the partial file
        // Rows with an empty MD5 switch the content check off, and then a listed size of 9 doesn't
        // stop a file of 10 either. A size of -1 means that the length is unknown.
        UpdateFileInfo file = Listed("f", "0123456789");
    } cases[] = {
        {"resumed", "0123", Fault::None, Result::Succeed, "bytes=4-", ""},
        {"whole", "0123456789", Fault::None, Result::Succeed, "", ""},
        {"whole but wrong", "xxxxxxxxxx", Fault::None, Result::Md5Mismatch, "", ""},
        {"too long", "0123456789x", Fault::None, Result::Succeed, "bytes=0-", ""},
        {"wrong start", "xx", Fault::None, Result::Md5Mismatch, "bytes=2-", ""},
        {"range ignored", "0123", Fault::IgnoresRange, Result::Succeed, "bytes=4-", "", {"f", "", 10}},
        {"broken off", "01", Fault::BreaksOff, Result::Failed, "bytes=2-", "012345"},
        {"error page", "01", Fault::BadRequest, Result::Failed, "bytes=2-", "01"},
        {"claims more", "", Fault::ClaimsMore, Result::Failed, "bytes=0-", "0123456789"},
        {"claims less", "", Fault::ClaimsLess, Result::Md5Mismatch, "bytes=0-", ""},
        {"longer than listed", "01", Fault::None, Result::Failed, "bytes=2-", "01", {"f", "some MD5", 9}},
        {"longer, but unchecked", "01", Fault::None, Result::Succeed, "bytes=2-", "", {"f", "", 9}},
        {"past the end", "0123456789x", Fault::None, Result::Failed, "bytes=11-", "", {"f", "", -1}},
        {"missing", "01", Fault::None, Result::Failed, "bytes=2-", "", {"gone", "", 10}},
    };
    remote.Write("f", "0123456789");
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        const std::string& name = each.file.fileName;
        // Target and partial file are written anew for each case, so nothing carries over from the
        // one before.
        local.Write(name, "old");
        local.Write(name + ".tmp", each.partial);
        fault = each.fault;
        // Tells a case without a request from one whose last request belongs to an earlier case.
        const size_t before = server.Requests().size();

        EXPECT_EQ(Download({each.file}), each.result);
        EXPECT_EQ(server.Requests().size() == before ? "" : server.Requests().back().Header("Range"), each.range);
        EXPECT_EQ(local.Read(name), each.result == Result::Succeed ? "0123456789" : "old");
        EXPECT_EQ(local.Read(name + ".tmp"), each.left);
        // The flag counts as 0 or 1: one report for a failure, none for a success.
        EXPECT_THAT(failures, SizeIs(each.result != Result::Succeed));
    }
}

// The server sends bytes 4 to 9 whatever is asked. With six bytes present the answer overlaps by
// two, and the first four plus "456789" make the whole file. With two bytes present, bytes 2 and 3
// would be missing, so the answer is refused and the partial file stays.
TEST_F(FileUpdateTest, ARangeThatStartsEarlyIsAlignedAndOneThatLeavesAGapRefused) {
    const loopback::HttpServer stubborn([](const auto&) {
        return loopback::HttpReply{206, "456789", {{"Content-Range", "bytes 4-9/10"}}};
    });
    url = stubborn.Url();
    local.Write("early.tmp", "012345");
    local.Write("late.tmp", "01");
    EXPECT_EQ(Download({{"early", "", 10}, {"late", "", 10}}), Result::Failed);
    EXPECT_EQ(local.Read("early"), "0123456789");
    EXPECT_EQ(local.Read("late.tmp"), "01");
}

// Neither size nor MD5 is listed, so the status alone has to give these replies away. Both the old
// target and the partial file must survive them.
TEST_F(FileUpdateTest, AnAnswerThatIsNoFileIsNotInstalled) {
    for (const loopback::HttpReply& reply : {loopback::HttpReply{304}, {300, "choose"}, {204}, {202, "later"}}) {
        const loopback::HttpServer evasive([&](const auto&) { return reply; });
        url = evasive.Url();
        local.Write("f", "old");
        local.Write("f.tmp", "01");
        EXPECT_EQ(Download({{"f", "", -1}}), Result::Failed) << reply.status;
        EXPECT_THAT(failures, ElementsAre(HasSubstr(fmt::format("HTTP {}", reply.status))));
        EXPECT_EQ(local.Read("f") + local.Read("f.tmp"), "old01") << reply.status;
    }
}

TEST_F(FileUpdateTest, ListenersThatThrowDoNotEndTheJob) {
    const auto fail = [](const auto&...) { throw std::runtime_error("bad listener"); };
    const Subscription throwing = FileUpdateMgr::DownloadedFailedEvent.Add(fail);
    // One file at a time, with the missing one first: "good" is fetched only if the job goes on
    // after the listeners have thrown.
    Start({{Listed("gone", "x"), Publish("good", "x")}}, 1)->AddProgressEvent(fail);
    EXPECT_EQ(Await(), Result::Failed);
    EXPECT_EQ(local.Read("good"), "x");
}

TEST_F(FileUpdateTest, ANameThatLeavesTheFolderOrHasNoFolderFailsAlone) {
    // The target is a folder inside `local`, which leaves room to see a file that lands outside
    // it.
    folder = local.Write("root/kept", "").parent_path();
    Files files{Publish("good", "x"), Publish("nowhere/file", "x")};
    // A backslash counts as a separator here, so the second name climbs out just as the first
    // does. The last three name no file at all.
    for (const std::string name : {"../good", "a\\..\\..\\good", "", ".", "sub/"}) files.push_back(Listed(name, "x"));
    files.push_back(Listed(local / "good", "x"));

    EXPECT_EQ(Download(files), Result::Failed);
    // Of eight entries only the first is good, so seven fail.
    EXPECT_THAT(failures, SizeIs(files.size() - 1));
    const std::vector<fs::path> there(fs::recursive_directory_iterator(local.Path()), {});
    EXPECT_THAT(there, UnorderedElementsAre(local / "root", local / "root/kept", local / "root/good"));
}

// While no folder is literally called "a\b", the name is read as a/b. Once there is one, the same
// setting leads into it, so the two halves must run in this order.
TEST_F(FileUpdateTest, ABackslashIsPartOfTheFoldersNameIfThatIsThere) {
    fs::create_directories(local / "a/b");
    folder = local / "a\\b";
    EXPECT_EQ(Download({Publish("f", "x")}), Result::Succeed);
    EXPECT_EQ(local.Read("a/b/f"), "x");

    fs::create_directory(folder);
    EXPECT_EQ(Download({Publish("f", "x")}), Result::Succeed);
    EXPECT_EQ(local.Read("a\\b/f"), "x");
}

TEST_F(FileUpdateTest, AStopEndsWhatRunsAndStartsNoMore) {
    fault = Fault::Stalls;
    const auto job = Start({{Publish("a", "1234"), Publish("b", "1234"), Publish("c", "1234")}}, 2);
    job->StopDownload();  // too early to count
    // Both running downloads have received two of four bytes and hang. "c" has to wait for a free
    // place, so after the stop it has made no request and reports no failure.
    ASSERT_TRUE(AwaitSize("a.tmp", 2) && AwaitSize("b.tmp", 2));
    job->StopDownload();
    EXPECT_EQ(Await(), Result::UserCanceled);
    EXPECT_THAT(failures, UnorderedElementsAre("a: user cancel", "b: user cancel"));
    EXPECT_THAT(server.Requests(), SizeIs(2));
}

TEST_F(FileUpdateTest, AStallFailsOnlyItsFile) {
    fault = Fault::Stalls;
    // Zero side by side still downloads, one file after another. "b" therefore starts after "a"
    // has given up, when the server no longer stalls.
    Start({{Publish("a", "1234"), Publish("b", "1234")}}, 0);
    ASSERT_TRUE(AwaitSize("a.tmp", 2));
    fault = Fault::None;
    // Time spent paused doesn't count towards the time-out: 29 and 29 make 58, which is still
    // within the limit although the clock has moved by 60 more. The last 2 go past it.
    Step(29);
    engine::Application::Pause(true);
    engine::Clock::Advance(60);
    engine::Application::Pause(false);
    Step(29);
    EXPECT_THAT(failures, IsEmpty());
    Step(2);
    EXPECT_EQ(Await(), Result::Failed);
    EXPECT_THAT(failures, ElementsAre("a: time out"));
    EXPECT_EQ(local.Read("b"), "1234");
}

// Four downloads, two in each job, want the same target and the same partial file. Written at once
// they would spoil each other, so each has to wait for the one before.
TEST_F(FileUpdateTest, JobsThatWantTheSameFileTakeTurns) {
    const std::string content = Noise(500'000, 2);
    const UpdateFileInfo file = Publish("shared", content);
    std::vector<Result> results;
    for (int i = 0; i < 2; ++i) {
        FileUpdateMgr::DownloadFiles(
            Files{file, file}, url, folder, {},
            [&](Result outcome, int64_t, const Value&) { results.push_back(outcome); }, {}, 4);
    }
    ASSERT_TRUE(StepUntil([&] { return results.size() == 2; }));
    EXPECT_THAT(results, Each(Result::Succeed));
    EXPECT_TRUE(local.Read("shared") == content);
}

TEST_F(FileUpdateTest, AScriptsProgressCallbackIsHeldOnce) {
    int calls = 0;
    const Value callback = engine::Callback([&](std::span<const Value>) { return Value(++calls); });
    const auto job = Start(Files());
    // Each turn wraps the same script callback in a new function object, so the job has to
    // recognise the callback inside it. Held twice, it would be called twice for each report and
    // `calls` would be double the number of shares.
    for (int i = 0; i < 2; ++i) job->AddProgressEvent(engine::FromValue<FileUpdateMgr::Progress>(callback));
    EXPECT_EQ(Await(), Result::Succeed);
    EXPECT_EQ(calls, std::ssize(shares));
}

// Runs the present test again in a process of its own, with these settings.
pid_t SpawnSelf(std::string urlSetting, std::string folderSetting, std::string temporarySetting) {
    const TestInfo& test = *UnitTest::GetInstance()->current_test_info();
    std::string program = fs::read_symlink("/proc/self/exe");
    std::string filter = std::string("--gtest_filter=") + test.test_suite_name() + "." + test.name();
    std::string brief = "--gtest_brief=1";
    char* arguments[] = {program.data(), filter.data(), brief.data(), nullptr};
    // The child inherits nothing else from this process's environment.
    char* environment[] = {urlSetting.data(), folderSetting.data(), temporarySetting.data(), nullptr};
    pid_t child = 0;
    // Returns an error number instead of setting errno. The caller owns the child and has to wait
    // for it.
    if (posix_spawn(&child, program.c_str(), nullptr, nullptr, arguments, environment) != 0) {
        throw std::runtime_error("the test can't start itself");
    }
    return child;
}

uintmax_t SizeOfFiles(const fs::path& folder) {
    uintmax_t sum = 0;
    for (const fs::directory_entry& file : fs::directory_iterator(folder)) {
        // A running download may rename a file between the listing and the query. The size then
        // comes back as the largest number and must not be added.
        std::error_code renamed;
        if (const uintmax_t size = file.file_size(renamed); !renamed) sum += size;
    }
    return sum;
}

TEST_F(FileUpdateTest, KilledAtAnyMomentItLeavesNoHalfFileAndGoesOnNextTime) {
    constexpr size_t fileCount = 24;
    constexpr size_t fileSize = 400'000;
    std::map<std::string, std::string> contents;
    Files files;
    for (size_t i = 0; i < fileCount; ++i) {
        const std::string name = "file" + std::to_string(i);
        files.push_back(Listed(name, contents[name] = Noise(fileSize, i)));
    }

    // Set only in the spawned process, which plays the victim and doesn't get past this block. It
    // retries while replies break off, then waits to be killed. The alarm ends it after a minute
    // if nobody does.
    if (const char* given = std::getenv("VICTIM_URL")) {
        url = given;
        folder = std::getenv("VICTIM_FOLDER");
        while (Download(files) == Result::Failed) {
        }
        for (alarm(60);;) pause();
    }

    // Replies that break off keep partial files around for the kill to meet.
    for (const auto& [name, content] : contents) remote.Write(name, content);
    std::minstd_rand serverRandom(1);
    const loopback::ContentServer shaky(
        remote.Path(), [&](const std::string&) { return serverRandom() % 2 ? Fault::BreaksOff : Fault::None; });

    // Differs from run to run, so the trace names it to let a failure be repeated.
    const unsigned seed = std::random_device()();
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::minstd_rand random(seed);
    for (int kills = 0; kills < 12; ++kills) {
        // The kill comes once this many bytes are on disk, partial files included. Adding at least
        // 1 makes each victim get further than the last: from 1'000'000 bytes and a random 5 it is
        // 1'000'006. The cap at 9'600'000, the size of all files together, keeps the wait from
        // asking for more than can arrive.
        const uintmax_t fatal = std::min(SizeOfFiles(local.Path()) + 1 + random() % fileSize, fileCount * fileSize);
        const pid_t victim =
            SpawnSelf("VICTIM_URL=" + shaky.Url(), "VICTIM_FOLDER=" + folder, "TMPDIR=" + dataFolder.Path().string());
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        const auto inTime = [&] { return std::chrono::steady_clock::now() < deadline; };
        while (SizeOfFiles(local.Path()) < fatal && inTime()) std::this_thread::yield();
        // Comes before the check of the deadline, so that no victim is left running when that
        // fails. Waiting for its end also makes sure that nothing changes the files while they are
        // compared.
        kill(victim, SIGKILL);
        waitpid(victim, nullptr, 0);
        ASSERT_TRUE(inTime());

        for (const auto& [name, content] : contents) {
            ASSERT_TRUE(!fs::exists(local / name) || local.Read(name) == content) << name;
        }
    }

    // Finishes in this process from the fixture's own server, which has no fault set, using
    // whatever the victims left. The sum of sizes then shows that no partial file remains.
    EXPECT_EQ(Download(files), Result::Succeed);
    for (const auto& [name, content] : contents) EXPECT_TRUE(local.Read(name) == content) << name;
    EXPECT_EQ(SizeOfFiles(local.Path()), fileCount * fileSize);
}

}  // namespace
}  // namespace game::GameUpdate
