/*
 * Reads the asset list from a file and writes it back. Decoding has the formatter turn the bytes
 * into JSON text, adds the full names to nodes that use the short ones, and only then fills the
 * described structs. Encoding needs no such step, since it writes the full names.
 */
#include "resources/bundles/AssetList.h"

#include "config/files/ConfigFormatter.h"
#include "engine/core/json/Json.h"

namespace game {

namespace {

constexpr std::pair<const char*, const char*> shortNames[] = {
    {"_a", "url"},           {"_b", "version"},    {"_c", "uncompressedSize"}, {"_d", "compressedSize"},
    {"_e", "dependIndexes"}, {"_f", "compressed"}, {"_g", "dynamic"},          {"_h", "crc32"},
};

void SpellOut(boost::json::object& node) {
    for (const auto& [shortName, name] : shortNames) {
        // A full name that is there already wins, because emplace leaves an existing member alone.
        // The value is copied before the call, as inserting may move the object's storage and with
        // it what "member" points to.
        if (const boost::json::value* member = node.if_contains(shortName))
            node.emplace(name, boost::json::value(*member));
    }
}

}  // namespace

std::optional<AssetNode> AssetList::Find(std::string_view id) const {
    const auto found = std::ranges::find(nodes, id, &AssetNode::id);
    return found == nodes.end() ? std::nullopt : std::optional(*found);
}

AssetConfig AssetConfig::Decode(engine::ByteSpan file) {
    boost::json::value json = engine::ParseJson(ConfigFormatter::DeserializeAssetsList(file));
    std::error_code absent;
    // Without a list of nodes there is nothing to spell out, and the error code keeps the lookup
    // from throwing.
    if (boost::json::value* nodes = json.find_pointer("/assetList/nodes", absent); nodes && nodes->is_array()) {
        for (boost::json::value& node : nodes->get_array()) {
            if (node.is_object()) SpellOut(node.get_object());
        }
    }
    AssetConfig config;
    engine::FromJson(json, config);
    return config;
}

engine::Bytes AssetConfig::Encode() const {
    return ConfigFormatter::SerializeAssetsList(engine::ToJson(*this));
}

}  // namespace game
