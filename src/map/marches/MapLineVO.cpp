#include "map/marches/MapLineVO.h"

#include "config/ClientConfig.h"
#include "config/device/DataCountUtils.h"
#include "engine/assets/Material.h"
#include "map/framework/CityFacts.h"
#include "map/framework/camera/CameraConfig.h"
#include "map/framework/layout/MapUtils.h"
#include "resources/ResourceManager.h"
#include "resources/loaders/MeshResources.h"

namespace game {

void MapLineVO::UpdateFrom(std::string lineId, int fromX, int fromY, int toX, int toY, int style) {
    const Ref<MapLineVO> self(this);
    id = std::move(lineId);
    std::tie(startX, startY, endX, endY) = std::tuple(fromX, fromY, toX, toY);
    start = ToVector3(MapCellOffset::WorldPosOf(fromX, fromY).XY(), start.z);
    end = ToVector3(MapCellOffset::WorldPosOf(toX, toY).XY(), end.z);
    UpdatePos(true);
    const bool isNew = std::exchange(lineStyle, style) != style;
    if (const auto listener = isNew ? onStyleChange : nullptr) listener();
}

void MapLineVO::UpdatePos(bool fixPos) {
    const auto atOwnCity = [](Vector3 point) {
        return MapUtils::WorldPosToGlobalGridPos(point.x, point.y) ==
               Vector2Int{MapUtils::selfCityX, MapUtils::selfCityY};
    };
    set_maximumLevel(atOwnCity(start) || atOwnCity(end) ? CameraRunTime::MAP_VIEW_LEVEL_3
                                                        : CameraRunTime::MAP_VIEW_LEVEL_1);
    if (fixPos) {
        const Vector3 inset = (end - start).Normalised() * 0.3f;
        start += inset;
        end -= inset;
    }
    UpdateQuadTreePositon();
    if (const auto listener = onPositionChange) listener();
}

void MapLineVO::UpdateQuadTreePositon() {
    const Vector3 way = end - start, middle = start + way / 2;
    set_width(std::abs(way.x));
    set_height(std::abs(way.y));
    set_position({-middle.x, middle.y});
}

MapLineVOContent::MapLineVOContent() = default;
MapLineVOContent::~MapLineVOContent() = default;

void MapLineVOContent::LoadLineMaterial() {
    ResourceManager::Instance().LoadAsync("Serialized/WorldMap/MapArmyLineMatPack", ResourceType::Other,
                                          [self = Weak<MapLineVOContent>(this)](Resource& resource) {
                                              if (self) self->OnPackLoaded(resource);
                                          });
}

void MapLineVOContent::OnPackLoaded(Resource& resource) {
    if (lineMatPack || !resource.Asset) ResourceManager::Instance().Unload(resource);  // one reference keeps it
    lineMatPack = dynamic_cast<MeshResourceSetPack*>(resource.Asset.Get());
    if (!lineMatPack) return DataCountUtils::SetEvent("lineMatPack_Null", ClientConfig::GetPhoneBaseInfo());

    // Lines that are shown only look at their material, so after a second load they still need the first copies.
    _lineMats.resize(lineMatPack->materials.size());
    for (size_t style = 0; style < _lineMats.size(); ++style) {
        const engine::Material* shipped = lineMatPack->materials[style];
        if (shipped && !_lineMats[style]) _lineMats[style] = MakeRef<engine::Material>(*shipped);
    }
    if (_lineMats.size() < 4) DataCountUtils::SetEvent("lineMatPackMaterials_Null", ClientConfig::GetPhoneBaseInfo());
    onMaterialsLoaded.Raise();
}

engine::Material* MapLineVOContent::GetMaterial(int index) const {
    return index >= 0 && index < std::ssize(_lineMats) ? _lineMats[index].Get() : nullptr;
}

void MapLineVOContent::UpdateViewport(engine::RectInt, float distance, int) {
    if (_lineMats.empty()) return;
    const float share = engine::InverseLerp(CameraRunTime::GetCameraScale(CameraRunTime::OUT_CITY_LOD_3),
                                            CameraRunTime::GetCameraScale(CameraRunTime::MAP_VIEW_LEVEL_2), distance);
    for (const Ref<engine::Material>& material : _lineMats) {
        if (material) material->SetTextureScale("_MainTex", {engine::Lerp(10, 1, share), 1});
    }
}

}  // namespace game
