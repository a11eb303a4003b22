/*
 * Fetches single files outside the update job: assets that go into the cache, a blocking download,
 * and a write in the background. The fixture registers a cache folder below dataFolder and serves
 * one asset from a loopback server. Asset downloads finish while the engine steps, so tests wait
 * for isCompleted before they look at the error and the disk, whereas the blocking download and
 * the flushers need no stepping.
 */
#include "foundation/log/StorageManager.h"
#include "foundation/threading/ThreadPool.h"
#include "loopback/ContentServer.h"
#include "resources/download/Downloader.h"
#include "resources/download/PathManager.h"
#include "resources/download/RemoteAssetDownloader.h"
#include "resources/download/StreamingFileFlusher.h"
#include "support/EngineTest.h"

namespace game {
namespace {

class SingleFilesThreads : public support::OwnContentTest {
protected:
    SingleFilesThreads() {
        StorageManager::Instance().Add(StorageManager::eStorageTypes::Cache, "cache", dataFolder.Path());
        // The version goes before the last extension: "ui/icon.x.png" in version 12 is fetched as
        // icon.x.12.png.
        remote.Write("Assets/Android/ui/icon.x.12.png", "123456789");
    }
    ~SingleFilesThreads() override {
        // The pool is closed before the storage goes, as its work may still refer to the cache.
        ThreadPool::Close();
        StorageManager::Instance().Reset();
    }

    bool Await(const Ref<RemoteAssetDownloader>& download) {
        return StepUntil([&] { return download->isCompleted(); });
    }

    support::TemporaryFolder remote;
    loopback::ContentServer server{remote.Path()};
};

TEST_F(SingleFilesThreads, AnAssetIsCachedOnlyWhenAllOfItIsRight) {
    // Each row alters a node that is right in itself. A CRC of 0 means that none is checked, and
    // "short" expects 10 bytes where 9 arrive.
    const struct {
        const char* what;
        void (*change)(AssetNode&);
        bool good;
        bool disposed = false;
    } cases[] = {
        {"right", [](AssetNode&) {}, true},
        {"no CRC", [](AssetNode& node) { node.crc32 = 0; }, true},
        {"wrong CRC", [](AssetNode& node) { ++node.crc32; }, false},
        {"short", [](AssetNode& node) { ++node.uncompressedSize; }, false},
        {"missing", [](AssetNode& node) { node.version = "13"; }, false},
        {"compressed", [](AssetNode& node) { node.compressed = true, node.uncompressedSize = 20; }, false},
        {"disposed", [](AssetNode&) {}, false, true},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        AssetNode node;
        node.url = "ui/icon.x.png";
        node.version = "12";
        node.uncompressedSize = node.compressedSize = 9;
        // The CRC-32 of "123456789", the usual check value.
        node.crc32 = 0xCBF43926;
        each.change(node);
        dataFolder.Write("cache/ui/icon.x.png", "old");

        const auto download = RemoteAssetDownloader::StartNew(server.Url("/"), node);
        if (each.disposed) download->Dispose();
        ASSERT_TRUE(Await(download));
        EXPECT_EQ(download->error(), !each.good);
        // A failed download also removes the older cached file, so a stale asset can't pass for
        // the new one.
        EXPECT_EQ(dataFolder.Read("cache/ui/icon.x.png"), each.good ? "123456789" : "");
    }
}

TEST_F(SingleFilesThreads, AnAssetOutsideTheCacheIsLeftAlone) {
    AssetNode node;
    // Both lead to the same file, once by an absolute path and once by climbing out of the cache.
    // The removal that follows a failure inside the cache must not reach it.
    for (const std::string& url : {dataFolder.Write("save", "mine").string(), std::string("../save")}) {
        node.url = url;
        const auto download = RemoteAssetDownloader::StartNew(server.Url("/"), node);
        ASSERT_TRUE(Await(download));
        EXPECT_TRUE(download->error());
        EXPECT_EQ(dataFolder.Read("save"), "mine");
    }
}

TEST_F(SingleFilesThreads, ABlockingDownloadGivesTheBodyOrNothing) {
    // Without an extension the version is simply added at the end.
    remote.Write("Assets/Android/readme.12", "text");
    EXPECT_EQ(Downloader::DownloadData(ResourceUtils::GetAssetURL(server.Url("/"), "readme", "12")),
              engine::ToBytes("text"));
    EXPECT_FALSE(Downloader::DownloadData(server.Url("/missing")));
}

TEST_F(SingleFilesThreads, ABackgroundWriteCompletesAlsoWhenItFails) {
    // The new text is shorter than the old, so a write that didn't truncate the file would leave a
    // tail.
    const StreamingFileFlusher good(dataFolder.Write("file", "a longer text"), engine::ToBytes("new"));
    const StreamingFileFlusher bad(dataFolder / "nowhere/file", {});
    good.Wait();
    bad.Wait();
    EXPECT_EQ(dataFolder.Read("file"), "new");
    EXPECT_EQ(good.error(), "");
    EXPECT_NE(bad.error(), "");
}

}  // namespace
}  // namespace game
