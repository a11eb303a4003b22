#pragma once

#include "engine/core/Describe.h"
#include "engine/core/io/Bytes.h"

#include <string>

namespace game {

// One bundle file of the asset list.
struct AssetNode {
    std::string url;  // below a storage root; complete when the node is dynamic
    std::string version;
    int64_t uncompressedSize = 0;
    int64_t compressedSize = 0;
    std::vector<int> dependIndexes;  // positions in the list of what it needs directly
    bool compressed = false;
    bool dynamic = false;
    uint32_t crc32 = 0;               // 0 when there is none to test
    std::string id;                   // an asset's path, whose file name is the bundle's id
    bool extractFromPackage = false;  // it ships inside the application
};
BOOST_DESCRIBE_STRUCT(AssetNode, (),
                      (url, version, uncompressedSize, compressedSize, dependIndexes, compressed, dynamic, crc32, id,
                       extractFromPackage))

struct AssetList {
    std::optional<AssetNode> Find(std::string_view id) const;

    std::vector<AssetNode> nodes;
};
BOOST_DESCRIBE_STRUCT(AssetList, (), (Find, nodes))

// What an asset list file holds.
struct AssetConfig {
    // A node's first eight members may have their short names, "_a" to "_h". Throws on damage.
    static AssetConfig Decode(engine::ByteSpan file);
    engine::Bytes Encode() const;

    bool isEmpty() const { return assetList.nodes.empty(); }

    std::string version;
    AssetList assetList;
};
BOOST_DESCRIBE_STRUCT(AssetConfig, (), (Decode, Encode, isEmpty, version, assetList))

}  // namespace game
