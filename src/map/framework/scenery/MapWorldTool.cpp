/*
 * Carries scenery between an editor's scene and its block files. Instances become records, which
 * are sorted into objects and groups of sprites and then encoded; reading gives back either those
 * two lists or flat places. Positions change the sign of x on the way out and again in
 * ReadMapFromFile, which restores the scene's value. The two readers that take bytes leave x as it
 * is stored.
 */
#include "map/framework/scenery/MapWorldTool.h"

#include "engine/core/io/Files.h"
#include "map/framework/scenery/MapWorldComponents.h"
#include "resources/ResourceFacade.h"

#include <boost/unordered/unordered_flat_map.hpp>

namespace game {
namespace {

using engine::Bounds;

// The scene's x falls where the files' rises.
Vector3 Mirrored(Vector3 point) {
    return {-point.x, point.y, point.z};
}

// An object is measured by the renderers below it. A sprite gets a box of fixed size around each
// direct child, whatever that child draws.
std::vector<Bounds> BoxesOf(const MapWorldEntityComponent& component, bool isBlock) {
    std::vector<Bounds> boxes;
    if (isBlock) {
        for (const auto* renderer : component.sceneObject->AllBelow<engine::Renderer>())
            boxes.push_back(renderer->WorldBounds());
    } else {
        for (const Transform* child : component.transform->Children())
            boxes.emplace_back(child->Position(), Vector3{2, 2, 2});
    }
    return boxes;
}

}  // namespace

MapWorldElemData MapWorldTool::GenerateData(const MapWorldEntityComponent& component, int assetId, int id) {
    const Transform& transform = *component.transform;
    const bool isBlock = !dynamic_cast<const MapWorld2DComponent*>(&component);
    const std::vector<Bounds> boxes = BoxesOf(component, isBlock);
    // Starting from the first box matters: a default one at the origin would stretch the result to
    // reach there. Without boxes, an empty one at the instance's position remains.
    Bounds bounds = boxes.empty() ? Bounds(transform.Position(), {}) : boxes.front();
    for (const Bounds& box : boxes) bounds.Encapsulate(box);
    // Mirroring moves the centre only, since a box keeps its size when x changes sign.
    bounds.centre = Mirrored(bounds.centre);
    return {.id = id,
            .bounds = bounds,
            .pos = Mirrored(transform.Position()),
            .rot = transform.Rotation(),
            .scale = isBlock ? transform.LocalScale() : Vector3(),
            .assetId = assetId,
            .maxLodLevel = component.maxLod,
            .isBlock = isBlock};
}

int MapWorldTool::WriteMapToFile(const std::vector<MapWorldElemData>& elements, int fileId, int& groupId) {
    SceneryBlockData block;
    boost::unordered_flat_map<int64_t, size_t> groupOfCell;
    for (const auto& [id, bounds, pos, rot, scale, assetId, level, isBlock] : elements) {
        if (isBlock) {
            block.objects.push_back({id, bounds, pos, rot, scale, assetId, level});
            continue;
        }
        // A sprite at (3.7, 5.2) gets the key 3 * 120 + 5 = 365. Keys are distinct only while y
        // stays within 0 to 119; a y of 125 in column 2 would give 365 as well.
        const int64_t cell = int64_t{engine::Truncate(pos.x)} * BlockSize + engine::Truncate(pos.y);
        // The map stores an index, not a pointer, because a growing vector moves its groups. For a
        // known cell, emplace keeps the earlier index.
        const auto [place, isNew] = groupOfCell.emplace(cell, block.groups.size());
        // The group takes the counter's present value and leaves the next one for the following
        // group. The level starts at 0 and is raised by each sprite below.
        if (isNew) block.groups.push_back({std::exchange(groupId, static_cast<int>(groupId + 1u)), bounds, pos, {}, 0});
        World2DElemData& group = block.groups[place->second];
        group.children.push_back({id, pos, assetId});
        group.maxLodLevel = std::max(group.maxLodLevel, level);
    }
    engine::WriteFile(fmt::format("{}{}{}{}", ResourceFolder, MapPrefix, fileId, MapExtension), block.Encode());
    return static_cast<int>(block.objects.size() + block.groups.size());
}

std::vector<MapWorldElemData> MapWorldTool::ReadMapFromFile(int fileId) {
    const auto block = SceneryBlockData::Decode(LoadResourceBytes(fmt::format("{}{}", MapPrefix, fileId)));
    std::vector<MapWorldElemData> placed;
    for (const World3DElemData& object : block.objects) {
        placed.push_back({0, {}, Mirrored(object.pos), object.rot, object.scale, object.assetId});
    }
    for (const World2DElemData& group : block.groups) {
        for (const World2DChild& child : group.children) {
            // A child has neither rotation nor scale in the file, so it gets an all-zero
            // quaternion and a scale of one.
            placed.push_back({0, {}, Mirrored(child.pos), {0, 0, 0, 0}, Vector3::One(), child.assetId});
        }
    }
    return placed;
}

// Replaces what both lists held. Decoding comes first, so if it throws, the caller's lists are
// unchanged.
void MapWorldTool::ReadObjFromBytes(ByteSpan bytes, std::vector<World3DElemData>& mountains,
                                    std::vector<World2DElemData>& trees) {
    SceneryBlockData block = SceneryBlockData::Decode(bytes);
    mountains = std::move(block.objects);
    trees = std::move(block.groups);
}

std::vector<MapWorldElemData> MapWorldTool::ReadMapFromBytes(ByteSpan bytes) {
    engine::ByteReader reader(bytes);
    return ReadSceneryRecords<MapWorldElemData>(reader);
}

Bytes LoadResourceBytes(std::string_view path) {
    engine::TextAsset* asset = ResourceFacade::instance().LoadTextAsset(path);
    if (!asset) throw std::runtime_error(fmt::format("the resource \"{}\" is missing", path));
    // Copied out first, as the asset is given back on the next line.
    Bytes bytes = asset->bytes;
    ResourceFacade::instance().Unload(asset);
    return bytes;
}

}  // namespace game
