/*
 * Fills the hero, hero attribute and hero bubble records and answers look-ups over them. During a
 * load, UpdatePropertyFrom derives fields from a row and enters the record in the shared index of
 * its type. The static getters then read only those indexes, so they find nothing before the rows
 * are in. The links between heroes and their statue items come from outside through SetStatueItem.
 * Bubble texts need no index, as GetText picks a column of the record by its number.
 */
#include "config/tables/hero/HeroTables.h"

#include "config/records/BindTables.h"
#include "engine/core/Random.h"

namespace game {

void BindHeroTables(TableRegistry& tables) {
    tables.Add<HeroMeta, HeroMeta::Attribute, HeroMeta::Type, HeroMeta::ObtainWay, HeroMeta::SelectType,
               HeroMeta::HeroSelectTypeParam, HeroMeta::StarUnlockParam, HeroAttributeMeta, HeroAppointAttr_QRVMeta,
               HeroBubbleType, HeroBubbleMeta>();
}

void HeroMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name, desc, geniusDesc);
    // A blank or unreadable cell yields no number, which differs from 1, so the hero is no
    // monster.
    isMonster = TryParse<int>(row.ReadString("isMonster")) == 1;
    ReadCell(row, "bindHero", bindHeroSn);
    ReadCell(row, "skill", skillList);
    headTexture = "Serialized/HeroHead/" + row.ReadString("icon");
    halfTexture = "Serialized/HeroHalfPortrait/" + row.ReadString("halfPortrait");
    portraitTexture = heroPreview = "Materials/HeroPortrait/" + row.ReadString("asset");
    mapHeroPath = backGroundTexture = "WorldMap/Soldier/shibing-1";
    ReadStarValues(row);
    ReadStarUpgradeCosts();
    // The first hero of a selectType makes the entry, with an empty icon, and later heroes of that
    // type leave it as it is.
    Indexes().selectTypes.Add(selectType, {selectType, {}});
}

void HeroMeta::ReadStarValues(const MetaRow& row) {
    ReadCell(row, "heroStarEffect", heroStarEffectValues);
    ReadCell(row, "starPower", starPowerValues);
    ReadCell(row, "strengthStar", strengthStarValues);
    ReadCell(row, "willStar", willStarValues);
    ReadCell(row, "enduranceStar", enduranceStarValues);
    ReadCell(row, "vegetablesStar", vegetablesStarValues);
    ReadCell(row, "fuelStar", fuelStarValues);
    ReadCell(row, "woodStar", woodStarValues);
    ReadCell(row, "steelStar", steelStarValues);
    ReadCell(row, "goldStar", goldStarValues);
    ReadCell(row, "buildingStar", buildingStarValues);
    ReadCell(row, "researchStar", researchStarValues);
    ReadCell(row, "trainingStar", trainingStarValues);
    ReadCell(row, "treatmentStar", treatmentStarValues);
    ReadCell(row, "exploreStar", exploreStarValues);
}

void HeroMeta::ReadStarUpgradeCosts() {
    int step = 0;
    for (const std::string_view cost : Parts(heroStarUpgradeCost, ',')) {
        // Counted before the blank test, so that a blank part still takes up its step: "a|5,,b|8"
        // gives costs for steps 1 and 3.
        ++step;
        if (cost.empty()) continue;
        const auto [item, countText] = ParseCell<std::pair<std::string, std::string>>(cost);
        heroStarUpgradeCostDic.Add(step, Split(cost, '|'));
        // A count that is no number stays visible in the hero's own dictionary but is left out of
        // the index by item.
        if (const auto count = TryParse<int>(countText)) {
            // Item, then hero, then step: for hero "7" the part "b|8" at step 3 is stored as b,
            // "7", 3 with count 8.
            Indexes().starUpgradesByItem.GetOrAdd(item).GetOrAdd(id).Add(step, *count);
        }
    }
}

std::optional<HeroMeta::StarUpgradeCounts> HeroMeta::GetItemForHeroStarUpgrade(std::string_view itemMetaId) {
    return Indexes().starUpgradesByItem.TryGetValue(itemMetaId);
}

const std::string& HeroMeta::GetHeroSynthesisItem(std::string_view heroMetaId) {
    return Indexes().statueByHero[heroMetaId];
}

const std::string& HeroMeta::GetHeroMetaIdBySynthesisItemMetaId(std::string_view itemMetaId) {
    return Indexes().heroByStatue[itemMetaId];
}

void HeroMeta::SetStatueItem(const std::string& itemMetaId, const std::string& heroMetaId) {
    // Each map keeps its own first entry, so they need not mirror each other. After (a, h) and (b,
    // h), both items lead to h, but h leads only to a.
    Indexes().heroByStatue.Add(itemMetaId, heroMetaId);
    Indexes().statueByHero.Add(heroMetaId, itemMetaId);
}

void HeroAttributeMeta::UpdatePropertyFrom(const MetaRow&) {
    Index& index = Indexes();
    // Rows with a blank key stay out, or the first of them would answer for the empty group id.
    if (!building.empty()) index.byBuilding.Add(building, this);
    if (!showKey.empty()) index.shown.Add(static_cast<HeroMeta::Attribute>(attribute), id);
    // The type decides which further index takes the row. A type without a branch, such as
    // TYPE_STATION, is reachable only through its building or showKey.
    if (type == TYPE_MARCH) {
        index.march.push_back(this);
    } else if (type == TYPE_COLLECTION_RES) {
        index.collectionByResource.Add(collectionResType, this);
        index.collectionByAttribute.Add(attribute, this);
    } else if (type == TYPE_WORLD_RES) {
        index.worldByResource.Add(worldResType, this);
        index.worldByAttribute.Add(attribute, this);
    }
}

const HeroAttributeMeta* HeroAttributeMeta::GetMetaByBuildingGroupId(std::string_view groupId) {
    return Indexes().byBuilding[groupId];
}

int HeroAttributeMeta::GetEffectValue(std::string_view groupId) {
    const HeroAttributeMeta* effect = GetMetaByBuildingGroupId(groupId);
    return effect ? effect->buildingEffectValue : 0;
}

std::string HeroAttributeMeta::GetEffectId(std::string_view groupId) {
    const HeroAttributeMeta* effect = GetMetaByBuildingGroupId(groupId);
    return effect ? effect->buildingEffectId : std::string();
}

const HeroAttributeMeta* HeroAttributeMeta::GetCollectionResMeta(int resourceType) {
    return Indexes().collectionByResource[resourceType];
}

const HeroAttributeMeta* HeroAttributeMeta::GetWorldResMeta(int resourceType) {
    return Indexes().worldByResource[resourceType];
}

int HeroAttributeMeta::GetCollectionResTypeFromAttr(int attr) {
    // A collection row with attribute 4 and collectionResType 2 turns 4 into 2.
    const HeroAttributeMeta* effect = Indexes().collectionByAttribute[attr];
    return effect ? effect->collectionResType : -1;
}

int HeroAttributeMeta::GetAttrFromCollectionResType(int resourceType) {
    const HeroAttributeMeta* effect = GetCollectionResMeta(resourceType);
    return effect ? effect->attribute : -1;
}

int HeroAttributeMeta::GetWorldResTypeFromAttr(int attr) {
    const HeroAttributeMeta* effect = Indexes().worldByAttribute[attr];
    return effect ? effect->worldResType : -1;
}

int HeroAttributeMeta::GetAttrFromWorldResType(int resourceType) {
    const HeroAttributeMeta* effect = GetWorldResMeta(resourceType);
    return effect ? effect->attribute : -1;
}

OptionalList<std::string> HeroBubbleMeta::GetText(int type) const {
    using namespace boost::mp11;
    using Columns = boost::describe::describe_members<HeroBubbleMeta, boost::describe::mod_public>;
    // Positions follow the described columns, so type 1, Idle, is position 0 and type 34,
    // WorkingHospital, is position 33.
    constexpr int count = mp_size<Columns>::value;
    // Breaks the build when a column or a bubble type is added without the other. It compares
    // counts only, not the order.
    static_assert(count == static_cast<int>(HeroBubbleType::Search) - 1);

    // mp_with_index requires an index below count, so this test must come first. It also turns
    // away None (0) and Search (35), which have no column.
    if (type < 1 || type > count) return std::nullopt;
    return this->*mp_with_index<count>(type - 1, [](auto place) { return mp_at_c<Columns, place>::pointer; });
}

std::string HeroBubbleMeta::GetRandomText(int type) const {
    const auto keys = GetText(type);
    return keys ? engine::Random::Of(*keys) : std::string();
}

}  // namespace game
