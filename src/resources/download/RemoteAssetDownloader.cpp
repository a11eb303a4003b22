#include "resources/download/RemoteAssetDownloader.h"

#include "engine/core/Log.h"
#include "foundation/io/codecs/CRC32Util.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"
#include "foundation/threading/ThreadPool.h"
#include "net/http/WWWRequest.h"
#include "resources/download/PathManager.h"
#include "resources/download/UpdateFileInfo.h"

namespace game {
namespace {

constexpr size_t fragmentSize = 512 << 10;

Ref<ShareLibs::IStorage> Cache() {
    return StorageManager::Instance().Get(StorageManager::eStorageTypes::Cache);
}

}  // namespace

Ref<RemoteAssetDownloader> RemoteAssetDownloader::StartNew(std::string_view cdnPrefix, AssetNode node) {
    const auto downloader = MakeRef<RemoteAssetDownloader>(std::move(node));
    downloader->Start(cdnPrefix);
    return downloader;
}

void RemoteAssetDownloader::Start(std::string_view cdnPrefix) {
    const auto name = GameUpdate::UpdateUtils::SafeFileName(_node.url);
    if (!name) return Fail(_node.url + " is no file inside the cache");
    _fileName = *name;
    Cache()->Delete(_fileName);

    const Ref<RemoteAssetDownloader> self(this);
    WWWRequest::Request(
        ResourceUtils::GetAssetURL(cdnPrefix, _node.url, _node.version),
        [self](WWWResponse& reply) { self->OnReply(reply); }, [self](float share) { self->_progress = share; });
}

void RemoteAssetDownloader::OnReply(WWWResponse& reply) {
    if (!reply.isFile) return Fail("RemoteAsset download failed url:" + reply.url + " error:" + reply.reason);
    if (std::ssize(reply.www->bytes) != (_node.compressed ? _node.compressedSize : _node.uncompressedSize)) {
        return Fail(_node.url + " File Size Validate Failed!");
    }
    ThreadPool::Queue([self = Ref(this), content = std::move(reply.www->bytes)] { self->Store(content); });
}

bool RemoteAssetDownloader::Check(ByteSpan content) {
    if (std::ssize(content) != _node.uncompressedSize) return false;
    uint32_t crc = 0;
    for (size_t done = 0; done < content.size() && !_disposed; done += fragmentSize) {
        _progress = float(done) / float(content.size());
        crc = CRC32Util::Compute(content.subspan(done, std::min(fragmentSize, content.size() - done)), crc);
    }
    if (_disposed) return false;
    if (_node.crc32 == 0 || _node.crc32 == crc) return true;
    engine::Log::Error("Asset Crc32 valid failed");
    return false;
}

void RemoteAssetDownloader::Store(const Bytes& content) {
    _error = !Check(content) || !engine::Guarded([&] { Cache()->WriteAllBytes(_fileName, content); });
    _progress = 1;
    _completed = true;
}

void RemoteAssetDownloader::Fail(const std::string& reason) {
    OutputLogger::Error(reason);
    _error = true;
    _completed = true;
}

}  // namespace game
