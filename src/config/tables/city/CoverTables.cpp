/*
 * Loads the plots of the city's grid, the events and objects on them and the ruins that can be
 * rebuilt. Each row is indexed as it loads, by building, region or unlock. Some cells stay raw
 * text and are parsed only when asked for, by limit, preBuilding and produceSpeed, so an error in
 * them shows up there and not during the load.
 */
#include "config/tables/city/CoverTables.h"

#include "config/grids/CityGrid.h"
#include "config/records/BindTables.h"
#include "engine/core/Random.h"

namespace game {

void BindCoverTables(TableRegistry& tables) {
    tables.Add<CoverEventType, PoltLimitType, PlotLimit, CoverMeta, EventTypeData, EventCoverMeta, EventtableMeta::Type,
               EventtableMeta, RebuildMeta>();
}

void CoverMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "event", eventType);
    ReadCell(row, "rebuild", rebuildId);
    ReadCell(row, "levelupLimit", tmp_levelUpLimit);
    // `value` is used as a building's id from here on, which holds for this type alone.
    if (type() != CoverEventType::Building) return;
    Indexes().byBuilding.Add(value, this);
    if (!region.empty()) Indexes().byRegion.Add(region, this);
}

int CoverMeta::index() const {
    return CityGrid::CityGridPosToIndex(x, y);
}

std::optional<PlotLimit> CoverMeta::limit() const {
    if (plotlimit.empty()) return std::nullopt;
    // Two parts give the type and its value, so BuildingGroup with g limits the plot to g. A
    // single part is a type without a value, and there None means no limit.
    if (Parts(plotlimit, '|').Count() == 2) return ParseCell<PlotLimit>(plotlimit);
    const auto limitType = ParseCell<PoltLimitType>(plotlimit);
    return limitType == PoltLimitType::None ? std::nullopt : std::optional(PlotLimit{limitType, ""});
}

const ILDictionary<std::string, int>& CoverMeta::preBuilding() const {
    return _preBuilding.Get([&] { return ParseCell<ILDictionary<std::string, int>>(tmp_levelUpLimit, ",|"); });
}

std::optional<std::string> CoverMeta::IsBuildingUseCoverModel(std::string_view buildingId, int gridIndex) {
    for (const CoverMeta* cover : Indexes().byBuilding[buildingId]) {
        // A building may have several covers, so the tile picks the one that counts.
        if (cover->index() == gridIndex) return cover->buildingModel;
    }
    return std::nullopt;
}

void EventCoverMeta::UpdatePropertyFrom(const MetaRow&) {
    listEventTypeInfo = ParseGoodItems<EventTypeData>(eventType);
}

void EventtableMeta::UpdatePropertyFrom(const MetaRow& row) {
    resourceShow = resourcetype;
    ReadCell(row, "ResourcesPerSecond", tmp_ResourcesPerSecond);
    const std::vector<std::string> models = Split(row.ReadString("model"), '|');
    // Drawn once per load: "a|b" gives a or b, and the row keeps it until it is loaded again. The
    // check for zombies below needs the result.
    if (!models.empty()) model = engine::Random::Of(models);

    if (type == Type::Zombie && !model.empty()) Indexes().monsters.push_back(id);
    if (type == Type::UnlockSign) Indexes().unlockSign = this;
}

int EventtableMeta::produceSpeed() const {
    if (tmp_ResourcesPerSecond.empty()) return -1;
    // "r|5,s|7" gives 5: only the part before the first comma is parsed, and its resource is
    // dropped.
    return ParseCell<std::pair<std::string, int>>(*Parts(tmp_ResourcesPerSecond, ',')).second;
}

void RebuildMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name, des);
    ReadCell(row, "old_model", oldModel);
    ReadCell(row, "needResource", needResource, ",|");
    if (const auto position = ParseLeadingPair<int>(row.ReadString("pos"), '|')) {
        std::tie(newX, newY) = *position;
        index = CityGrid::CityGridPosToIndex(newX, newY);
    }

    const std::vector<std::string> kindAndId = Split(unlock, '|');
    // "1|x" files this ruin under x; other kinds of unlock are not indexed.
    if (kindAndId.size() >= 2 && kindAndId[0] == "1") Indexes().byUnlock.Add(kindAndId[1], id);
    Indexes().byBuilding.Add(rebuildGroup, this);
}

}  // namespace game
