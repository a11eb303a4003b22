/*
 * Puts the ground on the map as one element and the entity that shows it. The content object
 * replaces the element and makes sure the shared meshes exist, while the entity passes its updates
 * to a TerrainComponent, which does the actual layout.
 */
#include "map/framework/terrain/MapTerrain.h"

#include "foundation/log/OutputLogger.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/framework/layout/MapUtils.h"

namespace game {

void MapTerrainVO::Initialise(int centerX, int centerY) {
    _display->type = ByteOf(MapObjectDisplayType::TERRAIN);
    _display->centerX = centerX;
    _display->centerY = centerY;
    _display->centerIndex = MapUtils::GetGlobalGridPosBlockIndex(centerX, centerY);
    Cover(8000);
    set_maximumLevel(CameraRunTime::MaxLod());
}

void MapTerrainVO::Cover(float side) {
    set_width(side);
    set_height(side);
    set_position({});
}

void MapTerrainVOContent::Initialise(int centerX, int centerY) {
    Clear();
    TerrainComponent::CreateTerrainMesh();
    terrain = MakeRef<MapTerrainVO>();
    terrain->Initialise(centerX, centerY);
}

void MapTerrainVOContent::Clear() {
    // The member is emptied before the recycling, so a second call finds nothing to do.
    if (const auto old = std::exchange(terrain, nullptr)) old->Recycle();
}

MapTerrainEntity::MapTerrainEntity() {
    set_name("MapTerrain");
    // A single level spans the whole range of detail, because the component itself changes looks
    // with the distance.
    const auto level = MakeRef<LodEntity>(0, CameraRunTime::MaxLod());
    level->AddComponent(*component);
    AddLod(*level);
}

void MapTerrainEntity::OnReinitialize(MapDisplayData& record) {
    OutputLogger::Log(
        fmt::format("[MapTerrainEntity][OnReinitialize]: terrain entity re-initialise, identity is {}", identity));
    MapLodEntity::OnReinitialize(record);
    // Comes after the base call so that the origin prevails over any position set there.
    set_position({});
    RequestUpdate();
}

}  // namespace game
