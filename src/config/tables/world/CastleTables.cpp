#include "config/tables/world/CastleTables.h"

#include "config/ClientConfig.h"
#include "config/constants/MapPlaceConfig.h"
#include "config/grids/MapGrid.h"
#include "config/records/BindTables.h"
#include "config/tables/property/PropertyTables.h"

namespace game {

void BindCastleTables(TableRegistry& tables) {
    tables.Add<CastleMeta, CastleOpenMeta, CastlePositionMeta, CastleRankRewardMeta, AllianceBuildingType,
               DBuildingMeta, KingdomBuildingMeta::Type, KingdomBuildingMeta>();
}

void CastleMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(name, nameOutside);
}

void CastleOpenMeta::UpdatePropertyFrom(const MetaRow&) {
    if (zoneLevels.empty()) throw std::invalid_argument("zoneLevels is empty");
    if (!allianceMoveCondition.empty()) {
        std::tie(allianceMoveConditionLevel, allianceMoveConditionNum) =
            ParseCell<std::pair<int, int>>(allianceMoveCondition);
    }
    for (const int level : SplitAs<int>(zoneLevels, ';')) Indexes().byZoneLevel.Add(level, this);
}

void DBuildingMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name, desc);
    if (!icon.empty()) icon = "Serialized/BuildingPreview/" + icon;
    Size();  // a bad one is to fail the load, not the map
    RefuseHugeSize();

    for (const std::string_view item : Parts(condition, ',')) {
        if (const auto pair = ParseExactPair<int>(item, '|'))
            conditions.push_back({static_cast<DBuilingConditionType>(pair->first), pair->second});
    }
    conditions.push_back({DBuilingConditionType::allianceFund, needResource});

    for (const std::string_view column : produceList) {
        const std::string cell = row.ReadString(column);
        if (Parts(cell, '|').Count() < 2) continue;
        const auto [currency, speed] = ParseCell<std::pair<GameCurrencyEnum, float>>(cell);
        _production.Add(currency, speed);
    }
}

int DBuildingMeta::GetResourceBuildingResInfoId(int type) {
    switch (static_cast<AllianceBuildingType>(type)) {
        case AllianceBuildingType::AllianceFarm: return static_cast<int>(GameCurrencyEnum::Food);
        case AllianceBuildingType::AllianceWoodFactory: return static_cast<int>(GameCurrencyEnum::Wood);
        case AllianceBuildingType::AllianceSteelplant: return static_cast<int>(GameCurrencyEnum::Iron);
        case AllianceBuildingType::AllianceRefinery: return static_cast<int>(GameCurrencyEnum::Oil);
        default: return -1;
    }
}

int DBuildingMeta::GetResourceBuildingResInfoId(const DBuildingMeta* building) {
    return building ? GetResourceBuildingResInfoId(building->type) : -1;
}

bool DBuildingMeta::IsResourceAllianceBuilding(AllianceBuildingType type) {
    return IsResourceAllianceBuilding(static_cast<int>(type));
}

bool DBuildingMeta::IsResourceAllianceBuilding(const DBuildingMeta* building) {
    return building && IsResourceAllianceBuilding(building->type);
}

bool DBuildingMeta::IsDefenseAllianceBuilding(const DBuildingMeta* building) {
    if (!building) return false;
    const auto type = static_cast<AllianceBuildingType>(building->type);
    return type == AllianceBuildingType::AllianceFort || type == AllianceBuildingType::AllianceTower;
}

void KingdomBuildingMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name);
    art = "WorldMap/SpecialBuildings/" + art;
    if (const auto cell = ParseExactPair<int>(row.ReadString("position"), ',')) _rawPos = {cell->first, cell->second};
}

std::string KingdomBuildingMeta::fullHeadPath() const {
    return fmt::format("Materials/{}/{}", headFolder(), icon);
}

const PropertyList& KingdomBuildingMeta::additionProperty() const {
    static const PropertyList none;
    return BuffMeta::HasMeta(buildingBuff) ? BuffMeta::Get(buildingBuff)->properties() : none;
}

Vector2Int KingdomBuildingMeta::blockPos() const {
    if (_blockPos == Vector2Int()) _blockPos = ConvertBuildingGridToRealGridPos(_rawPos);
    return _blockPos;
}

Vector2Int KingdomBuildingMeta::globaGridPos() const {
    if (_globalPos == Vector2Int()) {
        _globalPos = MapGrid::BlockGridPosToGlobalGridPos(ClientConfig::mapBlockIndex, blockPos().x, blockPos().y);
    }
    return _globalPos;
}

Vector2Int KingdomBuildingMeta::ConvertBuildingGridToRealGridPos(Vector2Int position) {
    const auto scale = [](int cell, int from, int to) {
        return engine::Round<int>(static_cast<float>(cell) / static_cast<float>(from) * static_cast<float>(to));
    };
    return {scale(position.x, MapPlaceConfig::DEFAULT_MAP_BLOCK_GRID_WIDTH, MapPlaceConfig::mapBlockGridWidth),
            scale(position.y, MapPlaceConfig::DEFAULT_MAP_BLOCK_GRID_HEIGHT, MapPlaceConfig::mapBlockGridHeight)};
}

}  // namespace game
