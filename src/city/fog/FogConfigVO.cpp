#include "city/fog/FogConfigVO.h"

#include "city/grid/CityUtils.h"

namespace game {

void FogConfigVO::Recycle(FogConfigVO* config) {
    if (config) config->Reset();
}

void FogConfigVO::Recycle(std::vector<Ref<FogConfigVO>>& configs) {
    for (const auto& config : std::exchange(configs, {})) Recycle(config.Get());
}

void FogConfigVO::Reset() {
    fogObjectType = FogObjectType::Invalid;
    areaID.clear();
    parent = nullptr;
    localPosition = localRot = {};
    localScale = Vector3::One();
    tiling = {};
    revealDuration = 0;
    borderIndex = 0;
    borders.Clear();
}

void FogConfigVO::PlaceInCity(int tileX, int tileY) {
    localPosition = CityUtils::CityGridPosToLocalPos(tileX, tileY, 0) + CityConst::CityFogOffset;
    localRot = {0, 180, 90};
}

}  // namespace game
