#include "city/model/InnerCityNodeBaseVO.h"

#include "city/grid/CityUtils.h"
#include "engine/core/Log.h"

namespace game::ZIV::Framework::Map {

void InnerCityNodeBaseVO::set_gridSize(int value) {
    if (value == _gridSize) return;
    _gridSize = value;
    const float side = value * (1.0f / CityConst::CityLogicWidth);  // of the whole cell, so wider than its tiles
    set_width(side);
    set_height(side);
}

void InnerCityNodeBaseVO::RectifyCoorinateInfo() {
    FindCentre();
    set_index(CityUtils::CityGridPosToIndex(_x, _y));
}

void InnerCityNodeBaseVO::FindCentre() {
    centerX = WrappedSum(_x, _gridSize / 2);
    centerY = WrappedSum(_y, _gridSize / 2);
    SetCityPosition(cityGlobalX, cityGlobalY);
}

void InnerCityNodeBaseVO::SetCityPosition(int cityX, int cityY) {
    cityGlobalX = cityX;
    cityGlobalY = cityY;
    worldPosition = WorldPosOf(_x, _y);
    centerWorldPosition = WorldPosOf(centerX, centerY);
}

Vector3 InnerCityNodeBaseVO::WorldPosOf(int tileX, int tileY) const {
    return CityUtils::CityGridPosToWorldPos(tileX, tileY, cityGlobalX, cityGlobalY);
}

void InnerCityNodeBaseVO::UpdateQuadTreePosition() {
    PlaceInTreeAt(_x, _y);
}

void InnerCityNodeBaseVO::PlaceInTreeAt(int tileX, int tileY) {
    const Vector3 plane = CityUtils::ToQuadtreePosition(tileX, tileY, cityGlobalX, cityGlobalY);
    SetPosition(plane.x, plane.y);
}

void InnerCityNodeBaseVO::OnUpdateDisplayData() {
    _display->bound = {_x, _y, 1, 1};
    _display->centerIndex = index();
    _display->centerX = _x;
    _display->centerY = _y;
    _display->set_signature(identity);
    _display->type = displayType;
    _display->set_context(this);
}

void InnerCityNodeBaseVO::UpdateQuadTreePosAndDisplayData() {
    UpdateQuadTreePosition();
    OnUpdateDisplayData();
}

void InnerCityNodeBaseVO::AddCondition(BaseComponentConfig* config, bool /*logDuplicated*/) {
    if (!config) return engine::Log::Error(" null ");
    if (compConfigs.ContainsKey(config->compType)) return;
    const Ref<BaseComponentConfig> added(config);
    added->Reset(this);
    compConfigs.Add(added->compType, added);
}

bool InnerCityNodeBaseVO::IsCompConditionComplete(uint8_t compType, bool resultIfNoCondition) const {
    const Ref<BaseComponentConfig> condition = compConfigs[compType];
    return condition ? condition->IsCompleted() : resultIfNoCondition;
}

void InnerCityNodeBaseVO::DoDispose() {
    disposed = true;
    _x = _y = NoTile;
    _gridSize = 0;
    assetPath = fallBackPath = metaId = cityId = {};
    identity = cityLongId = -1;
    displayType = 0;
    isSelf = false;
    worldPosition = {0, 0, -1000};
    centerX = centerY = cityGlobalX = cityGlobalY = -1;
    ClearCondition();
}

}  // namespace game::ZIV::Framework::Map
