#pragma once

#include "foundation/Engine.h"
#include "resources/bundles/AssetList.h"

namespace game {

class WWWResponse;

// Fetches the file of one asset node into the cache storage, once. The old file goes at the start; the new one is
// checked by size and CRC-32 and written on the thread pool, whole or not at all. Nothing is unpacked, so a compressed
// node fails.
class RemoteAssetDownloader : public Object {
public:
    explicit RemoteAssetDownloader(AssetNode node) : _node(std::move(node)) {}

    // Main thread. It runs to its end whether anyone holds it or not.
    static Ref<RemoteAssetDownloader> StartNew(std::string_view cdnPrefix, AssetNode node);
    void Start(std::string_view cdnPrefix);

    // Any thread. The error is final once it is completed; progress runs from 0 to 1 for the download, and again for
    // the storing.
    bool isCompleted() const { return _completed; }
    bool error() const { return _error; }
    float progress() const { return _progress; }

    // It fails, unless the writing has begun.
    void Dispose() { _disposed = true; }

private:
    void OnReply(WWWResponse& reply);
    bool Check(ByteSpan content);
    void Store(const Bytes& content);
    void Fail(const std::string& reason);

    const AssetNode _node;
    std::string _fileName;  // in the cache storage
    std::atomic<float> _progress = 0;
    std::atomic<bool> _disposed = false;
    std::atomic<bool> _error = false;
    std::atomic<bool> _completed = false;

    BOOST_DESCRIBE_CLASS(RemoteAssetDownloader, (), (StartNew, isCompleted, error, progress, Dispose), (), ())
};

}  // namespace game
