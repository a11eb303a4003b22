/*
 * Loads the rows of the city's work queues, citizens, treatment stages and skin icons, and fills
 * the indexes behind their static look-ups. A work queue takes two passes: the first keeps the raw
 * condition and indexes the queue by type, the second turns that condition into buildings. The
 * second pass looks rows up in the building table, so that table must be loaded by then.
 */
#include "config/tables/city/CityTables.h"

#include "config/records/BindTables.h"
#include "config/tables/city/BuildingTables.h"
#include "engine/core/Random.h"
#include "engine/core/io/ByteReader.h"

namespace game {
namespace {

// The groups or rows of buildings that a queue's condition names: "1:a|2:5|1:b", "1|a", or "1:row".
std::vector<std::string> BuildingsIn(std::string_view condition) {
    const bool isList = condition.find('|') != std::string_view::npos;
    const bool hasPairs = condition.find(':') != std::string_view::npos;

    std::vector<std::string> buildings;
    // Kind "1" marks a building and other kinds are dropped: "1:a|2:5|1:b" gives a and b, in that
    // order.
    const auto take = [&](const std::string& kind, std::string building) {
        if (kind == "1") buildings.push_back(std::move(building));
    };
    if (hasPairs) {
        ForEachPair<std::string, std::string>(condition, '|', ':', take);
    } else if (isList) {
        std::apply(take, ParseCell<std::pair<std::string, std::string>>(condition));
    }
    // Only a lone pair such as "1:row" goes on from here. Its building must be a row of the
    // building table, and a row of the group Carport1 is replaced by the id of that group.
    if (isList || buildings.empty()) return buildings;

    const BuildingMeta* row = BuildingMeta::Get(buildings[0]);
    if (!row) throw engine::DataError(fmt::format("The condition {} of a work queue names no building", condition));
    if (row->groupId == BuildingMeta::GroupId::Carport1) buildings[0] = row->groupId;
    return buildings;
}

}  // namespace

void BindCityTables(TableRegistry& tables) {
    tables.Add<CityWorkType, CityWorkQueueMeta, CitizenMeta, Treatmentcenter_QRVMeta, CityFashionIconMeta,
               GIRAssetsMeta, GIRTemplateConvertMeta>();
}

void CityWorkQueueMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "condition", _condition);
    Indexes().idByType.Add(static_cast<int>(type), id);
    Indexes().iconByType.Add(static_cast<int>(type), queueIcon);
    if (std::ranges::count(EXPLORE_TYPES, type) > 0) Indexes().exploreConditions.Add(type, _condition);
}

void CityWorkQueueMeta::UpdatePropertyFromPost() {
    for (const std::string& building : BuildingsIn(_condition)) {
        // With the buildings a and b, both lead to this queue's id, but groupID ends as b, while
        // groupByType keeps a unless an earlier row took the type.
        groupID = building;
        Indexes().idByGroup.Add(building, id);
        Indexes().groupByType.Add(static_cast<int>(type), building);
    }
    constexpr size_t longestGroupId = 6;
    if (groupID.size() > longestGroupId && BuildingMeta::HasMeta(groupID))
        groupID = BuildingMeta::Get(groupID)->groupId;
}

void CitizenMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name);
    image = "Materials/Citizen/" + image;
    ReadCell(row, "chessman", model);
    if (row.ReadInt("role") == 1) Indexes().randomPool.push_back(this);
}

const CitizenMeta* CitizenMeta::GetRandomMeta() {
    return engine::Random::Of(Indexes().randomPool);
}

void Treatmentcenter_QRVMeta::UpdatePropertyFrom(const MetaRow& row) {
    // A key that stands twice in the cell throws instead of replacing the first.
    AddPairs(dicNeedItemInfo, row.ReadString("pic"), '|', ':', RepeatedKey::Throws);
    if (word.find(':') != std::string::npos) listWord = Split(word, ':');
}

void CityFashionIconMeta::UpdatePropertyFrom(const MetaRow&) {
    if (!bigPicture.empty()) Indexes().smallByBig.Add(bigPicture, smallPicture);
}

std::string CityFashionIconMeta::GetSmallIcon(std::string_view cityHallSprite, std::string_view defaultIcon) {
    const std::string& icon = Indexes().smallByBig[cityHallSprite];
    // Empty covers two cases: no row has this sprite, or its row names no small picture.
    return icon.empty() ? std::string(defaultIcon) : icon;
}

void GIRTemplateConvertMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "prefabName", templateName);
}

}  // namespace game
