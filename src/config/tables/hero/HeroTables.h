/*
 * Declares the records for heroes, for the effects of their attributes, for appointed heroes and
 * for their speech bubbles. Each record keeps its table columns as plain members, and HeroMeta and
 * HeroAttributeMeta derive more in UpdatePropertyFrom and enter an Index shared by all rows of the
 * type. The static functions are views or look-ups on that Index, so the table must be loaded
 * before they are of use. The attribute numbers of HeroMeta tie the two together, since
 * HeroAttributeMeta groups its rows by them. The describe macros after each type list its members
 * for reflection, and HeroBubbleMeta depends on their order.
 */
#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A hero of the city and the world map. Look-ups of an id give the empty text for none.
struct HeroMeta : MetaBase<HeroMeta> {
    // The numbers are table data: HeroAttributeMeta casts its attribute column to this type, so
    // they must not be renumbered. They run from 1 to 13, with Capacity set apart at 99.
    enum class Attribute : int32_t {
        Strength = 1,
        Will,
        Endurance,
        Food,
        Fuel,
        Wood,
        Steel,
        Gold,
        Build,
        Research,
        Train,
        Cure,
        Explore,
        Capacity = 99
    };
    // Boost.Describe sees just the names listed here, so a new enumerator must be added to this
    // list too.
    BOOST_DESCRIBE_NESTED_ENUM(Attribute, Strength, Will, Endurance, Food, Fuel, Wood, Steel, Gold, Build, Research,
                               Train, Cure, Explore, Capacity)

    enum class Type : int32_t { Invalid = -1, Infantry = 1, Cavalry, Archer, Instrument };
    // Invalid is -1 and counting restarts at 1, so 0 has no name and Instrument is 4.
    BOOST_DESCRIBE_NESTED_ENUM(Type, Invalid, Infantry, Cavalry, Archer, Instrument)

    enum class ObtainWay : int32_t { Default = -1, Present, Pub, Inscription, Activity, Unopened, Fragment, Event };
    // Counting goes on from -1, so Present is 0 and Event is 6.
    BOOST_DESCRIBE_NESTED_ENUM(ObtainWay, Default, Present, Pub, Inscription, Activity, Unopened, Fragment, Event)

    enum class SelectType : int32_t { Invalid, Battle, Development };
    BOOST_DESCRIBE_NESTED_ENUM(SelectType, Invalid, Battle, Development)

    struct HeroSelectTypeParam {
        int selectType = 0;
        // Stays empty in the entries that UpdatePropertyFrom makes.
        std::string selectIcon;
    };

    struct StarUnlockParam {
        int star = 0, type = 0, value = 0;
    };

    // Hero id, then star step, to a count of items.
    using StarUpgradeCounts = ILDictionary<std::string, LastWins<int, int>>;
    // ReadStarUpgradeCosts does not clamp to this: a cell with six parts gives steps up to 6.
    static constexpr int MaxStarLevel = 5;

    // heroStarUpgradeCost packs one "item|count" per star step, split by commas, and is unpacked
    // into heroStarUpgradeCostDic.
    std::string name, desc, model, skill, geniusIcon, geniusActiveIcon, geniusDesc, heroMedalItemId,
        heroStarUpgradeCost, heroEffect, heroStarEffect, starPower, smallIcon;
    // The cells as text. ReadStarValues reads the same columns again into the lists whose names
    // end in Values.
    std::string strengthStar, willStar, enduranceStar, vegetablesStar, fuelStar, woodStar, steelStar, goldStar,
        buildingStar, researchStar, trainingStar, treatmentStar, exploreStar;
    // selectType is a plain int here, and is also the key under which the hero enters
    // heroSelectTypeDic.
    int quality, gender, genius, selectType, price, powerAdd;
    // The order is that of Attribute from Strength to Explore, though some names differ:
    // vegetablesAdd stands in the place of Food and treatmentAdd in that of Cure.
    int strengthAdd, willAdd, enduranceAdd, vegetablesAdd, fuelAdd, woodAdd, steelAdd, goldAdd, buildingAdd,
        researchAdd, trainingAdd, treatmentAdd, exploreAdd;
    ObtainWay obtainWay;

    // True only where the column reads as 1.
    bool isMonster;
    // Except for bindHeroSn these are resource paths built during the load. portraitTexture and
    // heroPreview are equal, and mapHeroPath and backGroundTexture share one fixed path for every
    // hero.
    std::string bindHeroSn, headTexture, halfTexture, mapHeroPath, portraitTexture, backGroundTexture, heroPreview;
    std::optional<std::vector<std::string>> skillList;
    // A blank part of the cell leaves its step without a key, so the keys may have gaps.
    ILDictionary<int, std::vector<std::string>> heroStarUpgradeCostDic;  // star step, from 1, to item id and count
    // The one list of floats among the star values; the others hold whole numbers.
    std::optional<std::vector<float>> heroStarEffectValues;
    std::optional<std::vector<int>> strengthStarValues, willStarValues, enduranceStarValues, vegetablesStarValues,
        fuelStarValues, woodStarValues, steelStarValues, goldStarValues, buildingStarValues, researchStarValues,
        trainingStarValues, treatmentStarValues, exploreStarValues, starPowerValues;

    // No column sets these.
    int basePower, buildingId, buildingLevel;
    std::optional<std::vector<std::string>> talentGroups;
    Type type = Type::Archer;

    // One entry for each selectType that occurs among the loaded heroes.
    static const FirstWins<int, HeroSelectTypeParam>& heroSelectTypeDic() { return Indexes().selectTypes; }
    // Gives every hero that needs the item for a star, with the count for each step. Nothing comes
    // back for an item that no hero's cost names with a readable count.
    static std::optional<StarUpgradeCounts> GetItemForHeroStarUpgrade(std::string_view itemMetaId);
    // This and the reverse look-up depend on SetStatueItem. Loading the heroes alone does not fill
    // them.
    static const std::string& GetHeroSynthesisItem(std::string_view heroMetaId);
    static const std::string& GetHeroMetaIdBySynthesisItemMetaId(std::string_view itemMetaId);

    // For the post step of the items. An item keeps its first hero, and a hero its first item.
    static void SetStatueItem(const std::string& itemMetaId, const std::string& heroMetaId);

    // Filled from two sides: the hero rows add to the first two members, and SetStatueItem to the
    // statue maps.
    struct Index {
        FirstWins<int, HeroSelectTypeParam> selectTypes;
        ILDictionary<std::string, StarUpgradeCounts> starUpgradesByItem;
        FirstWins<std::string, std::string> statueByHero, heroByStatue;
    };
    // The plain columns and the id must be set before this runs, since it reads
    // heroStarUpgradeCost, selectType and id from the record rather than from the row.
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    void ReadStarValues(const MetaRow& row);
    void ReadStarUpgradeCosts();
};
// The first list names the plain columns. The second names what is derived or set elsewhere,
// together with the public constants and static functions.
DESCRIBE_RECORD(HeroMeta,
                (name, desc, model, skill, geniusIcon, geniusActiveIcon, geniusDesc, heroMedalItemId,
                 heroStarUpgradeCost, heroEffect, heroStarEffect, starPower, smallIcon, strengthStar, willStar,
                 enduranceStar, vegetablesStar, fuelStar, woodStar, steelStar, goldStar, buildingStar, researchStar,
                 trainingStar, treatmentStar, exploreStar, quality, gender, genius, selectType, price, powerAdd,
                 strengthAdd, willAdd, enduranceAdd, vegetablesAdd, fuelAdd, woodAdd, steelAdd, goldAdd, buildingAdd,
                 researchAdd, trainingAdd, treatmentAdd, exploreAdd, obtainWay),
                (isMonster, bindHeroSn, headTexture, halfTexture, mapHeroPath, portraitTexture, backGroundTexture,
                 heroPreview, skillList, heroStarUpgradeCostDic, heroStarEffectValues, strengthStarValues,
                 willStarValues, enduranceStarValues, vegetablesStarValues, fuelStarValues, woodStarValues,
                 steelStarValues, goldStarValues, buildingStarValues, researchStarValues, trainingStarValues,
                 treatmentStarValues, exploreStarValues, starPowerValues, basePower, buildingId, buildingLevel,
                 talentGroups, type, MaxStarLevel, heroSelectTypeDic, GetItemForHeroStarUpgrade, GetHeroSynthesisItem,
                 GetHeroMetaIdBySynthesisItemMetaId, SetStatueItem))
BOOST_DESCRIBE_STRUCT(HeroMeta::HeroSelectTypeParam, (), (selectType, selectIcon))
BOOST_DESCRIBE_STRUCT(HeroMeta::StarUnlockParam, (), (star, type, value))

// What a hero's attribute does for a march, a building, or the gathering of a resource. In all look-ups the first row
// of a key counts.
struct HeroAttributeMeta : MetaBase<HeroAttributeMeta> {
    // An effect value of 25000 divided by this is 0.25. GetEffectValue returns the number
    // undivided, so scaling is left to the caller.
    static constexpr float EFFECT_VALUE_DIVISOR = 100000;
    // These are the values of the type column. March, collection and world rows each have an index
    // of their own, and station rows have none.
    static constexpr int TYPE_MARCH = 1, TYPE_STATION = 2, TYPE_COLLECTION_RES = 3, TYPE_WORLD_RES = 4;

    // A blank building or showKey keeps the row out of the matching index.
    std::string typeShowKey, showKey, marchEffectId, building, buildingEffectId, icon, collectionEffectId,
        worldResEffectId, assignEffectId1, assignEffectId2;
    // collectionResType is used as a key only in rows of TYPE_COLLECTION_RES, and worldResType
    // only in rows of TYPE_WORLD_RES.
    int attribute, type, marchEffectValue, buildingEffectValue, collectionResType, collectionEffectValue, worldResType,
        worldResEffectValue;
    bool iconColor;

    // The ids of the attribute's rows that have a showKey.
    static std::span<const std::string> strengthList() { return Indexes().shown[HeroMeta::Attribute::Strength]; }
    static std::span<const std::string> willList() { return Indexes().shown[HeroMeta::Attribute::Will]; }
    static std::span<const std::string> enduranceList() { return Indexes().shown[HeroMeta::Attribute::Endurance]; }
    // The rows of TYPE_MARCH in the order they were loaded. The span looks into the shared vector,
    // so it must not be held while rows are still being added.
    static std::span<const HeroAttributeMeta* const> MarchEffectList() { return Indexes().march; }

    // Null, 0 or empty for an unknown key.
    static const HeroAttributeMeta* GetMetaByBuildingGroupId(std::string_view groupId);
    // 0 may also be the real value of a known building. GetMetaByBuildingGroupId tells the two
    // cases apart.
    static int GetEffectValue(std::string_view groupId);
    static std::string GetEffectId(std::string_view groupId);
    // Searches collection rows only; a resource that occurs just in world rows gives null here.
    static const HeroAttributeMeta* GetCollectionResMeta(int resourceType);
    static const HeroAttributeMeta* GetWorldResMeta(int resourceType);

    // -1 for an unknown key.
    static int GetCollectionResTypeFromAttr(int attr);
    // Not a strict inverse of the function above. If collection rows pair attributes 5 and 6 with
    // resource 2, both lead to 2, but 2 leads back to 5, the first row.
    static int GetAttrFromCollectionResType(int resourceType);
    static int GetWorldResTypeFromAttr(int attr);
    // Works on world rows as its collection counterpart does on collection rows, with the same
    // first-row rule.
    static int GetAttrFromWorldResType(int resourceType);

    // Holds pointers to the records, not copies, so the records must stay in place for as long as
    // the index is used.
    struct Index {
        FirstWins<std::string, const HeroAttributeMeta*> byBuilding;
        // Keeps ids rather than pointers, and many for one attribute, unlike the maps where the
        // first row wins.
        Grouped<HeroMeta::Attribute, std::string> shown;
        std::vector<const HeroAttributeMeta*> march;
        // Each kind of resource has two maps, because it is searched both by resource and by
        // attribute.
        FirstWins<int, const HeroAttributeMeta*> collectionByResource, collectionByAttribute, worldByResource,
            worldByAttribute;
    };
    // Uses the fields already filled from the columns and ignores the row itself.
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(HeroAttributeMeta,
                (typeShowKey, showKey, marchEffectId, building, buildingEffectId, icon, collectionEffectId,
                 worldResEffectId, assignEffectId1, assignEffectId2, attribute, type, marchEffectValue,
                 buildingEffectValue, collectionResType, collectionEffectValue, worldResType, worldResEffectValue,
                 iconColor),
                (EFFECT_VALUE_DIVISOR, TYPE_MARCH, TYPE_STATION, TYPE_COLLECTION_RES, TYPE_WORLD_RES, strengthList,
                 willList, enduranceList, MarchEffectList, GetMetaByBuildingGroupId, GetEffectValue, GetEffectId,
                 GetCollectionResMeta, GetWorldResMeta, GetCollectionResTypeFromAttr, GetAttrFromCollectionResType,
                 GetWorldResTypeFromAttr, GetAttrFromWorldResType))

// How an attribute of an appointed hero grows with star, strength and level.
struct HeroAppointAttr_QRVMeta : MetaBase<HeroAppointAttr_QRVMeta> {
    // Plain columns without an index or a derived field, so this record needs no
    // UpdatePropertyFrom of its own.
    std::string attrType;
    int property, sn;
    std::vector<int> supportProperty;
    float starAdd, strengthAdd, levelAdd;
};
DESCRIBE_RECORD(HeroAppointAttr_QRVMeta, (attrType, property, sn, supportProperty, starAdd, strengthAdd, levelAdd), ())

enum class HeroBubbleType : int32_t {
    // GetText takes the number less one as a column position, so a value inserted in the middle
    // needs its column at the same place.
    None,
    Idle,
    ClearWood,
    ClearSteel,
    ClearGas,
    ClearWater,
    ClearTomato,
    ClearCoin,
    Exploring,
    StationConstruct,
    StationResearch,
    StationWood,
    StationIron,
    StationOil,
    StationFood,
    StationWater,
    StationElectricity,
    StationGold,
    StationInfantry,
    StationRider,
    StationArcher,
    StationHospital,
    WorkingConstruct,
    WorkingResearch,
    WorkingWood,
    WorkingIron,
    WorkingOil,
    WorkingFood,
    WorkingWater,
    WorkingElectricity,
    WorkingGold,
    WorkingInfantry,
    WorkingRider,
    WorkingArcher,
    WorkingHospital,
    // Has to stay last and without a column: its value 35, less one, is the number of columns that
    // GetText checks against.
    Search
};
BOOST_DESCRIBE_ENUM(HeroBubbleType, None, Idle, ClearWood, ClearSteel, ClearGas, ClearWater, ClearTomato, ClearCoin,
                    Exploring, StationConstruct, StationResearch, StationWood, StationIron, StationOil, StationFood,
                    StationWater, StationElectricity, StationGold, StationInfantry, StationRider, StationArcher,
                    StationHospital, WorkingConstruct, WorkingResearch, WorkingWood, WorkingIron, WorkingOil,
                    WorkingFood, WorkingWater, WorkingElectricity, WorkingGold, WorkingInfantry, WorkingRider,
                    WorkingArcher, WorkingHospital, Search)

// What a hero in the city may say in each situation, as language keys. The columns are described in the order of
// HeroBubbleType.
struct HeroBubbleMeta : MetaBase<HeroBubbleMeta> {
    std::optional<std::vector<std::string>> Idle, ClearWood, ClearSteel, ClearGas, ClearWater, ClearTomato, ClearCoin,
        Exploring, StationConstruct, StationResearch, StationWood, StationIron, StationOil, StationFood, StationWater,
        StationElectricity, StationGold, StationInfantry, StationRider, StationArcher, StationHospital,
        WorkingConstruct, WorkingResearch, WorkingWood, WorkingIron, WorkingOil, WorkingFood, WorkingWater,
        WorkingElectricity, WorkingGold, WorkingInfantry, WorkingRider, WorkingArcher, WorkingHospital;

    // `type` is a HeroBubbleType. Nothing, or the empty text, when there is nothing to say.
    OptionalList<std::string> GetText(int type) const;
    // Draws anew from the list of GetText on each call, so repeated calls may differ.
    std::string GetRandomText(int type) const;
};
// GetText picks columns by their place in this first list. Swapping Idle and ClearWood would still
// compile, yet type 1 would then give the ClearWood texts.
DESCRIBE_RECORD(HeroBubbleMeta,
                (Idle, ClearWood, ClearSteel, ClearGas, ClearWater, ClearTomato, ClearCoin, Exploring, StationConstruct,
                 StationResearch, StationWood, StationIron, StationOil, StationFood, StationWater, StationElectricity,
                 StationGold, StationInfantry, StationRider, StationArcher, StationHospital, WorkingConstruct,
                 WorkingResearch, WorkingWood, WorkingIron, WorkingOil, WorkingFood, WorkingWater, WorkingElectricity,
                 WorkingGold, WorkingInfantry, WorkingRider, WorkingArcher, WorkingHospital),
                (GetText, GetRandomText))

}  // namespace game
