#include "city/fog/FogEventProcessor.h"

#include "city/areas/UnlockLandVO.h"
#include "city/grid/CityUtils.h"

namespace game {
namespace {

Vector3 FogScaleOf(float tiles) {
    return Vector3::One() * (CityConst::CityTileRealWidth() * tiles);
}

}  // namespace

void FogEventProcessor::UpdateProcesser(Transform* fogParent, FogConfigVO& config) {
    _fogParent = fogParent;
    _config = &config;
    config.revealDuration = 3;
}

FogConfigVO& FogEventProcessor::Begin(FogObjectType type, Transform* fogParent, float revealDuration) {
    if (!_config) _config = FogConfigVO::GetFogConfigs();
    _config->Reset();
    _config->fogObjectType = type;
    _config->parent = _fogParent = fogParent;
    _config->revealDuration = revealDuration;
    return *_config;
}

void FogEventProcessor::RefreshRevealingFogConfig(const UnlockLandVO& area, Transform* fogParent) {
    constexpr int radius = 6;
    FogConfigVO& fog = Begin(FogObjectType::RevealingFog, fogParent, 5);
    fog.localPosition = CityConst::CityFogOffset;
    fog.localRot = {0, 180, 45};
    fog.localScale = FogScaleOf(2 * radius);
    fog.tiling = CityUtils::CityGridPosToFogTilingOffset(area.centerX, area.centerY, radius);
}

void FogEventProcessor::RefreshAreaTransparentFogConfig(const UnlockLandVO& area, Transform* fogParent) {
    FogConfigVO& fog = Begin(FogObjectType::AreaTransparentDisplay, fogParent, 5);
    fog.PlaceInCity(area.centerX, area.centerY);
    fog.localScale = FogScaleOf(area.gridSize());
    fog.tiling = CityUtils::CityGridPosToFogTilingOffset(area.centerX, area.centerY, area.gridSize() / 2);
}

void FogEventProcessor::RefreshFogConfig(FogObjectType fogType, int /*cityX*/, int /*cityY*/, int fogX, int fogY,
                                         Transform* fogParent, int fogSquareRange, float fadeOutDuration) {
    if (fogType != FogObjectType::RevealDisplay) {
        _fogParent = fogParent;
        _config = nullptr;  // untouched: it may be an area's
        return;
    }
    FogConfigVO& fog = Begin(fogType, fogParent, fadeOutDuration);
    fog.PlaceInCity(fogX, fogY);
    fog.localScale = FogScaleOf(fogSquareRange * 2.0f);
    fog.tiling = CityUtils::CityGridPosToFogTilingOffset(fogX, fogY, fogSquareRange);
}

void FogEventProcessor::RefreshAndLoad() {
    const Ref<FogConfigVO> config = _config;
    if (!config) return RemoveFog();
    config->parent = _fogParent;

    const bool isNew = !_activeFog || _activeFog->type() != config->fogObjectType;
    if (isNew) {
        UnloadFog();
        _activeFog = CityFogOfWarManager::instance().CreateFogObject(config->fogObjectType);
    }
    const Ref<IFogObject> fog = _activeFog;
    if (!fog) return;
    fog->config = config;
    if (isNew) {
        fog->Load();
        fog->Disappear();
    }
    fog->ApplayObjectParams();
    fog->RefreshUnlockMark();
}

void FogEventProcessor::FadeIn() {
    Tell(&IFogObject::FadeIn);
    Appear();
}

void FogEventProcessor::RemoveFog() {
    _fogParent = nullptr;
    _config = nullptr;
    UnloadFog();
}

void FogEventProcessor::UnloadFog() {
    if (const auto fog = std::exchange(_activeFog, nullptr)) fog->UnLoad();
}

}  // namespace game
