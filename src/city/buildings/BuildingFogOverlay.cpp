#include "city/buildings/BuildingFogOverlay.h"

#include "city/areas/UnlockLandVO.h"
#include "city/fog/CityFogOfWarManager.h"
#include "city/grid/CityUtils.h"
#include "city/grid/SelfCity.h"
#include "engine/scene/World.h"
#include "foundation/helpers/ExtraMethods.h"
#include "foundation/scene/ShaderValue.h"
#include "map/framework/MapLayers.h"
#include "map/framework/core/MapManager.h"

namespace game {

bool BuildingFogOverlay::IsInFog(const MapLandVO& land) {
    const int area = CityUtils::GetUnlockIntIdByCoordinate(land.centerX, land.centerY);
    return (UnlockLandVO::unlockAreaFlag >> (area & 63) & 1) == 0;
}

float BuildingFogOverlay::StrengthAt(const MapLandVO* land) {
    const InnermapMeta* last = SelfCityDataBrdige::lastUnlockArea;
    if (!land || !land->initialCoverMeta || !last) return 1;
    const InnermapMeta* area = InnermapMeta::Get(land->initialCoverMeta->region);
    if (!area || area->dicFrogParam.empty()) return 1;

    std::vector<int> distances = area->dicFrogParam.KeyList();
    std::ranges::sort(distances);
    const auto reaching = std::ranges::lower_bound(distances, int64_t{area->order} - last->order);
    return area->dicFrogParam[reaching == distances.end() ? distances.back() : *reaching];
}

void BuildingFogOverlay::Show(const engine::SpriteRenderer& building, const SingleSpriteInfo& look) {
    if (!_renderer) Make(building);
    _renderer->SetEnabled(true);
    FollowCity();
    _renderer->SetSprite(building.GetSprite());
    _material->SetTextureOffset("_MaskTex", look.fogOffset);
    _material->SetTextureScale("_MaskTex", look.fogTilling);
    _material->SetFloat("_MaskLimitMin", look.fogMaskLimit);
    if (!look.sprite || !look.sprite->texture) return;

    const engine::Rect part = look.sprite->rect;
    const float width = look.sprite->texture->Width(), height = look.sprite->texture->Height();
    _material->values.Set(engine::Shader::PropertyId("_MaskTex_Atlas_TillingOffset"),
                          Vector4{width / part.width, height / part.height, part.x / width, part.y / height});
}

void BuildingFogOverlay::Make(const engine::SpriteRenderer& building) {
    SceneObject& copy = *engine::World::Copy(*building.sceneObject, building.transform);
    ExtraMethods::Reset(*copy.transform);
    copy.layer = Layers::CITY_FOG;
    copy.SetActive(true);
    _renderer = copy.Get<engine::SpriteRenderer>();

    const engine::Material* shared =
        CityFogOfWarManager::instance().GetFogSharedMaterialByType(FogMatType::TransparentBuildingFog);
    _material = shared ? MakeRef<engine::Material>(*shared) : MakeRef<engine::Material>();
    _renderer->SetSharedMaterial(_material.Get());
    _strength.reset();
    set_alpha(1);
}

void BuildingFogOverlay::FollowCity() {
    MapManager& map = MapManager::instance();
    const Vector2 offset{map.GetOffsetX(), map.GetOffsetY()};
    if (_cityOffset == offset) return;
    _cityOffset = offset;
    engine::Shader::globals.Set(engine::Shader::PropertyId("_OffsetX"), offset.x);
    engine::Shader::globals.Set(engine::Shader::PropertyId("_OffsetY"), offset.y);
}

void BuildingFogOverlay::Hide() const {
    if (_renderer) _renderer->SetEnabled(false);
}

void BuildingFogOverlay::Unload() {
    if (const auto copy = std::exchange(_renderer, nullptr)) engine::World::DestroyNow(copy->sceneObject);
    _material = nullptr;
}

void BuildingFogOverlay::SetStrength(float strength) {
    if (!_renderer || _strength == strength || !SelfCityDataBrdige::lastUnlockArea) return;
    _strength = strength;
    SetShaderValue(_renderer, "_MaskSpecial", strength);
}

void BuildingFogOverlay::set_alpha(float alpha) {
    _alpha = alpha;
    SetShaderValue(_renderer, "_Color", Colour{0, 0, 0, alpha});
}

}  // namespace game
