#pragma once

#include "collections/Singleton.h"
#include "foundation/Engine.h"

namespace game {

// Where a build would read files out of a signed application package. This one has none, so every answer is empty:
// packaged files are read by FileManager::ReadStreamingAssets.
class StreamingAssetReader : public Object, public Singleton<StreamingAssetReader> {
public:
    static StreamingAssetReader& instance() { return Instance(); }

    Bytes ReadStreamingAsset(std::string_view /*path*/) const { return {}; }
    static std::string GetSignature() { return {}; }
    void Dispose() {}

    BOOST_DESCRIBE_CLASS(StreamingAssetReader, (), (instance, ReadStreamingAsset, GetSignature, Dispose), (), ())
};

}  // namespace game
