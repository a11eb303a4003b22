#include "foundation/log/StorageManager.h"
#include "support/Folders.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>

namespace game {
namespace {

using engine::AsBytes;
using Kind = StorageManager::eStorageTypes;

TEST(StorageManager, KeepsTheFirstRegistrationOfAKind) {
    const support::TemporaryFolder folder;
    StorageManager storages;
    EXPECT_THAT([&] { storages.Get(Kind::Cache); },
                testing::ThrowsMessage<std::exception>("The Storage is not exited."));

    storages.Add(Kind::Cache, "", folder.Path());
    storages.Add(Kind::Config, "Config", folder.Path());
    storages.Add(Kind::Config, "Other", folder.Path());
    EXPECT_FALSE(exists(folder / "Other"));
    EXPECT_FALSE(storages.IsInit(Kind::Log));

    storages.Get(Kind::Config)->WriteAllBytes("Common/Meta.bytes", AsBytes("tables"));
    const std::string relative = storages.Get(Kind::Config)->GetRelativePath("Common/Meta.bytes");
    EXPECT_EQ(relative, "Config/Common/Meta.bytes");
    EXPECT_EQ(storages.Get(Kind::Cache)->ReadAllBytes(relative), engine::ToBytes("tables"));
    EXPECT_TRUE(storages.Get(Kind::Config)->Exists(folder.Write("outside", "").string()));
}

TEST(Storage, OpensFilesInEachMode) {
    const support::TemporaryFolder folder;
    ShareLibs::MyStorage storage(folder.Path());
    const std::pair<FileMode, const char*> steps[] = {
        {FileMode::CreateNew, "0"}, {FileMode::Append, "01"}, {FileMode::OpenOrCreate, "21"}, {FileMode::Create, "3"}};
    int digit = 0;
    for (const auto& [mode, content] : steps) {
        storage.GetStream("sub/file", FileAccess::Write, mode)->Write(AsBytes(std::to_string(digit++)));
        EXPECT_EQ(folder.Read("sub/file"), content);
    }
    EXPECT_EQ(storage.GetStream("sub/file", FileAccess::Write, FileMode::Append)->Position(), 1);
    EXPECT_ANY_THROW(storage.GetStream("sub/file", FileAccess::Write, FileMode::CreateNew));
    EXPECT_EQ(storage.GetStream("new/file", FileAccess::Read, FileMode::Open)->ReadByte(), -1);

    storage.Delete("sub/file");
    storage.Delete("sub/file");
    EXPECT_FALSE(storage.ReadAllBytes("sub/file"));
}

// Going over the size limit raises a signal in the middle of the write, so the kill needs no luck.
void LimitFileSize(rlim_t bytes, void (*whenReached)(int)) {
    const rlimit limit{bytes, bytes};
    setrlimit(RLIMIT_FSIZE, &limit);
    std::signal(SIGXFSZ, whenReached);
}

TEST(StorageDeathTest, AFileIsWholeWhereverItsRewritingIsCutOff) {
    const support::TemporaryFolder folder;
    ShareLibs::MyStorage storage(folder.Path());
    const std::string before(50'000, 'o');
    const std::string after(100'000, 'n');
    storage.WriteAllBytes("tables", AsBytes(before));

    const auto rewriteAndBeKilled = [&](size_t written) {
        LimitFileSize(written, [](int) { std::raise(SIGKILL); });
        storage.WriteAllBytes("tables", AsBytes(after));
        std::raise(SIGKILL);
    };
    for (const size_t written : {size_t(0), size_t(60'000), after.size() - 1, after.size()}) {
        EXPECT_EXIT(rewriteAndBeKilled(written), testing::KilledBySignal(SIGKILL), "");
        EXPECT_TRUE(folder.Read("tables") == (written < after.size() ? before : after)) << written;
    }

    const auto rewriteOnAFullDisk = [&] {
        LimitFileSize(1000, SIG_IGN);
        try {
            storage.WriteAllBytes("tables", AsBytes(before));
        } catch (const std::exception&) {
            _exit(7);
        }
    };
    EXPECT_EXIT(rewriteOnAFullDisk(), testing::ExitedWithCode(7), "");
    EXPECT_TRUE(folder.Read("tables") == after);
}

}  // namespace
}  // namespace game
