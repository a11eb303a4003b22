/*
 * Divides what a building row says between a group part and a level part, and answers for both
 * through a row that forwards to them. Rows that agree on a group, or on a group and level, point
 * at the same part, and the static Index owns those parts. The same Index holds the maps behind
 * the look-ups by group, level, depot and unlock, so these depend on the rows having been loaded
 * first. Costs, items, positions and properties stay as raw text in the level part until someone
 * asks. The smaller records after it stand alone: building categories, supply rewards and an unfed
 * older row.
 */
#pragma once

#include "config/records/MetaBase.h"
#include "config/tables/parts/SmallRecords.h"
#include "config/tables/property/PropertyUtils.h"

#include <map>

namespace game {

// The values count up from Normal, so Barracks is 2, UnableUpgrade 3 and UnlockBuildings 4. An
// enumerator put in the middle would renumber those after it, and with them the meaning of stored
// numbers.
enum class BuildingDetailType : int32_t { Invalid = -1, Normal = 1, Barracks, UnableUpgrade, UnlockBuildings };
// Reflection knows just the enumerators named here, so a new one has to be added to both lines.
BOOST_DESCRIBE_ENUM(BuildingDetailType, Invalid, Normal, Barracks, UnableUpgrade, UnlockBuildings)

// One group of the city's buildings at one level. A row that repeats a group and level is found only by its id, and
// shares the level part of the first.
struct BuildingMeta : MetaBase<BuildingMeta> {
    // The groups that code and scripts know by name.
    struct GroupId {
        // The ids are text, like the keys of the indexes below. Sawmill and WoodFactory are both
        // "10041", so a comparison can't tell one from the other.
        static constexpr std::string_view City = "10001", ResearchCenter = "10002", House = "10005", Camp = "10006",
                                          Camp2 = "10007", Camp3 = "10008", InfantryTrainCamp = "10009",
                                          ArcherTrainCamp = "10010", CavalryTrainCamp = "10011", Shelter = "10012",
                                          Hospital = "10013", WatchTower = "10014", Castle = "10015", Radar = "10016",
                                          CampPro = "10018", TradeHall = "10021", FoodStorehouse1 = "10022",
                                          FoodStorehouse2 = "10023", FoodStorehouse3 = "10024",
                                          WaterStorehouse1 = "10025", WaterStorehouse2 = "10026",
                                          WaterStorehouse3 = "10027", OilStorehouse1 = "10028",
                                          OilStorehouse2 = "10029", OilStorehouse3 = "10030",
                                          ElectricityHouse1 = "10031", ElectricityHouse2 = "10032",
                                          ElectricityHouse3 = "10033", WoodStorehouse1 = "10034",
                                          WoodStorehouse2 = "10035", WoodStorehouse3 = "10036",
                                          IronStorehouse1 = "10037", IronStorehouse2 = "10038",
                                          IronStorehouse3 = "10039", FoodTruck = "10040", Sawmill = "10041",
                                          WoodFactory = "10041", Farm = "10042", ExploreCamp = "10043",
                                          WaterFactory = "10044", OilWell = "10045", IronFactory = "10046",
                                          OilPowerPlant = "10047", WindPowerPlant = "10048", SunPowerPlant = "10049",
                                          Bank = "10050", TradingCenter = "10051", Alliance = "10053",
                                          HeroHall = "10055", ControlCenter = "10056", DefenseCenter = "10063",
                                          Policy = "10065", Carport1 = "10081", Carport2 = "10082", Carport3 = "10083",
                                          Carport4 = "10084", Carport5 = "10085", Carport6 = "10086",
                                          Carport7 = "10087", Carport8 = "10088", SoldierLegion = "10089",
                                          Road = "10091", BuildingCenter = "10092", ExploreCampNew2 = "10093",
                                          ExploreCampNew3 = "10094", ExploreCampNew4 = "10095",
                                          ExploreCampNew5 = "10096", ExploreCampNew6 = "10097",
                                          ExploreCampNew7 = "10098", ExploreCampNew8 = "10099",
                                          ExploreCampNew9 = "10100", ExploreCampNew10 = "10101",
                                          BureauOfResourcesManagement = "10102", Milestone = "10103",
                                          Announcement = "10104", EquipFactory = "10105", VehicleTrainCamp = "10106",
                                          SurvivorExperienceCenter = "10108", Match3Dungeon = "10109",
                                          MiniTower = "10112", TreatmentChamber = "10114", Billboard = "2009",
                                          CityWall = "2010", WarningTower = "2011", BlackMarket = "99999";
    };

    static constexpr std::array carPorts = {GroupId::Carport1, GroupId::Carport2, GroupId::Carport3, GroupId::Carport4,
                                            GroupId::Carport5, GroupId::Carport6, GroupId::Carport7, GroupId::Carport8};
    // These four are in carPorts too, so code that walks both lists meets them twice.
    static constexpr std::array carPortsVIP = {GroupId::Carport5, GroupId::Carport6, GroupId::Carport7,
                                               GroupId::Carport8};
    static constexpr std::array foodStorehouses = {GroupId::FoodStorehouse1, GroupId::FoodStorehouse2,
                                                   GroupId::FoodStorehouse3};
    static constexpr std::array woodStorehouses = {GroupId::WoodStorehouse1, GroupId::WoodStorehouse2,
                                                   GroupId::WoodStorehouse3};
    // CampPro is "10018" and doesn't follow "10008", so membership has to be tested against this
    // list and not by a range of ids.
    static constexpr std::array camps = {GroupId::Camp, GroupId::Camp2, GroupId::Camp3, GroupId::CampPro};
    // The ids jump from "10043" to "10093" and then run on to "10101", which is why the ten are
    // written out and not computed.
    static constexpr std::array exploreCamps = {
        GroupId::ExploreCamp,     GroupId::ExploreCampNew2, GroupId::ExploreCampNew3, GroupId::ExploreCampNew4,
        GroupId::ExploreCampNew5, GroupId::ExploreCampNew6, GroupId::ExploreCampNew7, GroupId::ExploreCampNew8,
        GroupId::ExploreCampNew9, GroupId::ExploreCampNew10};

    // What all levels of a group share, from the group's first row.
    struct GroupMeta {
        std::string id, name, desc, detailDesc;
        int levelLimit = 1, listPopupOrder = 0, depotType = 0;
        // The default is 0, which is none of the enumerators. A test for Invalid, which is -1,
        // doesn't catch a value left at its default.
        BuildingDetailType detailType{};

        // Null for an unknown group.
        static const GroupMeta* GetMeta(std::string_view groupId);
        // The vector is the caller's own, but the groups it points to still belong to
        // Index::groups.
        static std::vector<const GroupMeta*> GetMetaList();

        // For the load: the row is read only when the group is new.
        static const GroupMeta* TryGenerateMeta(std::string_view groupId, const MetaRow& row);
    };

    // What belongs to one level. Most levels are never looked at, so the lists are parsed on first use: a bad cell
    // throws at whoever asks. An empty cell gives no list, except for the resources.
    struct LevelMetaS {
        using ItemCounts = std::optional<Summed<std::string, int>>;
        using Costs = std::optional<LastWins<int, int>>;
        using Points = std::optional<std::vector<Vector2Int>>;
        using Conditions = std::shared_ptr<const ILDictionary<std::string, int>>;

        std::string id, groupId, icon, feature, model, reserves;
        int level = 0, needWorker = 0, upgrade = 0, size = 0, product = 0, productLimit = 0, power = 0;
        // Wider than the int fields above, so keep it in 64 bits when comparing or adding.
        int64_t popularityNeed = 0;
        // Const because it is shared: a change made through one level would show up in the others
        // with an equal cell. It has no Lazy member below, unlike the cost, item, position and
        // property lists.
        Conditions buildingCondition;  // group to the level that it needs; equal cells share one

        std::string levelStr() const;
        std::string assetPreview() const;  // empty without an icon
        // Test the optional before using it, since an empty cell leaves it without a value. The
        // reference points into this level part and lives as long as the part does.
        const Costs& cost() const;
        // Gives the map itself and not an optional, so callers can walk it without a test. Amounts
        // are 64 bits wide here, while needItemMap counts in int.
        const Summed<int, int64_t>& needResourcesMap() const;
        const ItemCounts& needItemMap() const;
        const Points& defaultBuildPosition() const;
        const PropertyList& properties() const;
        // The result is a value of its own and not a pointer into the list of properties();
        // without a match there is no value.
        std::optional<PropertyVO> TryGetProperty(std::string_view propId, std::string_view targetId) const;

        // For the load: the row is read only when the group's level is new.
        static const LevelMetaS* TryGenerateMeta(std::string_view rowId, std::string_view group, int rowLevel,
                                                 const MetaRow& row);

    private:
        // Has the name of the record hook but overrides nothing, as LevelMetaS has no base class.
        // Being private, it can be reached only from within the level part.
        void UpdatePropertyFrom(const MetaRow& row);

        // Own copies of the cells, because they may be parsed long after the load, when the
        // MetaRow that held them is no longer at hand.
        std::string _rawCost, _rawResources, _rawItems, _rawPositions, _rawProperties;
        // The caches pair with the raw cells above in the same order, _cost with _rawCost and so
        // on to _properties with _rawProperties. Another list parsed on demand needs a raw string,
        // a cache and an accessor.
        Lazy<Costs> _cost;
        Lazy<Summed<int, int64_t>> _resources;
        Lazy<ItemCounts> _items;
        Lazy<Points> _positions;
        Lazy<PropertyList> _properties;
    };

    // A level of a group that something waits for; -1 and no group when nothing unlocks it.
    struct Requirement {
        // Check for -1 before comparing with a current level: a building at level 0 already passes
        // "level >= -1", so an absent requirement would look like one that is met.
        int level = -1;
        std::string groupId;

        // Compares level and group, so equality with a default Requirement tells that nothing
        // unlocks the group.
        bool operator==(const Requirement&) const = default;
    };

    // These two are described among the derived members and not with newBuilding and harvestNum,
    // so they aren't bound as columns of their own.
    std::string groupId, tmp_name;
    std::vector<NewBuilding> newBuilding;
    int harvestNum;

    // Returned by value, unlike desc(), because the text depends on the language when it is
    // called. A stored copy keeps the old language after a switch.
    std::string name() const;  // in the language of the moment

    // The accessors from here on follow _groupMeta or _levelMeta without a null test, so a row can
    // be asked only after its load has set both pointers.
    const std::string& desc() const { return _groupMeta->desc; }
    const std::string& detailDesc() const { return _groupMeta->detailDesc; }
    int levelLimit() const { return _groupMeta->levelLimit; }
    BuildingDetailType detailType() const { return _groupMeta->detailType; }

    // Level values come from the shared part. For a row that repeats a group and level they are
    // those of the first such row, while newBuilding and harvestNum remain the row's own.
    int level() const { return _levelMeta->level; }
    std::string levelStr() const { return _levelMeta->levelStr(); }
    const std::string& icon() const { return _levelMeta->icon; }
    const std::string& feature() const { return _levelMeta->feature; }
    std::string assetPreview() const { return _levelMeta->assetPreview(); }
    const std::string& model() const { return _levelMeta->model; }
    const std::string& reserves() const { return _levelMeta->reserves; }
    int needWorker() const { return _levelMeta->needWorker; }
    int upgrade() const { return _levelMeta->upgrade; }
    int size() const { return _levelMeta->size; }
    int product() const { return _levelMeta->product; }
    int productLimit() const { return _levelMeta->productLimit; }
    int power() const { return _levelMeta->power; }
    // The row and the level part spell this name differently, and both spellings are described for
    // reflection. Renaming either one changes the name under which it is found.
    int64_t polularityNeed() const { return _levelMeta->popularityNeed; }
    const LevelMetaS::Conditions& buildingCondition() const { return _levelMeta->buildingCondition; }
    // The getters from here to TryGetProperty may parse a cell on their first call, so they can
    // throw where the plain ones above can't.
    const LevelMetaS::Costs& cost() const { return _levelMeta->cost(); }
    const Summed<int, int64_t>& needResourcesMap() const { return _levelMeta->needResourcesMap(); }
    const LevelMetaS::ItemCounts& needItemMap() const { return _levelMeta->needItemMap(); }
    const LevelMetaS::Points& defaultBuildPos() const { return _levelMeta->defaultBuildPosition(); }
    const PropertyList& properties() const { return _levelMeta->properties(); }
    std::optional<PropertyVO> TryGetProperty(std::string_view propId, std::string_view targetId) const {
        return _levelMeta->TryGetProperty(propId, targetId);
    }

    // For what isn't in the table these give null or nothing, a count of 0 and a level of -1.
    using MetaBase::GetMeta;
    using MetaBase::HasMeta;
    // An overload declared here hides the base's GetMeta and HasMeta; the two using lines bring
    // the look-ups by id back into reach.
    static const BuildingMeta* GetMeta(std::string_view group, int level);
    // False both for an unknown group and for a known group that lacks this level.
    static bool HasMeta(std::string_view group, int level) { return GetMeta(group, level); }
    // Test for -1 before calculating with the result: adding 1 to the answer for an unknown group
    // gives 0, which looks like a level.
    static int GetBuildingMinLevel(std::string_view group);
    static int GetBuildingMaxLevel(std::string_view group);
    // Builds a new list of strings on each call, so take it once before a loop and not within it.
    static std::vector<std::string> GetBuildingGroupIdEnumerator() { return Indexes().levels.KeyList(); }
    static OptionalList<std::string> GetStoreHouseByCurrency(int depotType) {
        return Indexes().depots.Group(depotType);
    }

    // What a level unlocks; and what the levels up to it do, each group as its lowest level has it.
    static OptionalList<NewBuilding> GetUnlockBuildings(std::string_view group, int level);
    // Merges several levels into a list of its own. If levels 2 and 5 both unlock a group, asking
    // for level 5 lists that group once, with the entry of level 2.
    static std::vector<NewBuilding> GetHistoryUnlockBuildings(std::string_view group, int level);
    // A view into the index and not a copy. Adding rows can move the vector's storage, so take the
    // span after the load and don't keep it across another one.
    static std::span<const BuildingMeta* const> hasNewBuildingMetas() { return Indexes().unlocking; }

    // The groups that have a level with this one among its conditions.
    static OptionalList<std::string> GetPrecondtionUnlockedBuildings(std::string_view group, int level);

    // What unlocks a group, and how many of it. Copies are counted from 0.
    static const UnlockCondition* GetBuildLimitByGroupId(std::string_view group) {
        return Indexes().limits.Find(group);
    }
    static int GetMaxBuildLimitFromMeta(std::string_view group);
    static int GetUnlockCityHallLevel(std::string_view group);
    // When nothing unlocks the group, the answer is a default Requirement and not an error, so the
    // caller has to look at the level before trusting the group.
    static Requirement GetFirstTimeUnlockCondition(std::string_view group);
    static Requirement GetBuildingUnlockConditionLevel(std::string_view group, int minBuildingCount);

    // Owner of the group and level parts that rows point to. The parts sit behind unique_ptr, so
    // their addresses hold while the dictionaries grow; replacing or dropping one would leave
    // _groupMeta or _levelMeta dangling in each row that shares it.
    struct Index {
        struct Level {
            // Not owned here, in contrast to the part below. A later row with the same group and
            // level doesn't take this place.
            const BuildingMeta* row = nullptr;
            std::unique_ptr<const LevelMetaS> part;
        };

        ILDictionary<std::string, std::unique_ptr<const GroupMeta>> groups;
        // The inner map is sorted by level, so the lowest is its first key and the highest its
        // last, and levels can be walked upwards. Levels may have gaps: go by the key and not by
        // the position.
        ILDictionary<std::string, std::map<int, Level>> levels;
        std::vector<const BuildingMeta*> unlocking;
        // Keyed by the group that gets unlocked, not by the one whose level unlocks it.
        ILDictionary<std::string, UnlockCondition> limits;
        // buildingCondition turned round. If some level of "10009" needs "10001" at level 5, then
        // "10009" is listed under "10001" and 5.
        ILDictionary<std::string, Grouped<int, std::string>> dependents;
        // From a depotType to the ids of the groups that have it, for GetStoreHouseByCurrency.
        Grouped<int, std::string> depots;
    };
    // Needs the raw row because most columns belong to the group or level part and aren't fields
    // of this record.
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    // Can be const because it writes to the static index and leaves the row itself unchanged.
    void IndexUnlocks() const;

    // Neither pointer is owned, and rows may share what they point to, so a row must never delete
    // or alter it.
    const GroupMeta* _groupMeta;
    const LevelMetaS* _levelMeta;
};
// The first list holds the fields bound to columns, the second the derived members and functions.
// GetMeta and HasMeta are overloaded, so a signature in front picks the one by group and level.
DESCRIBE_RECORD(BuildingMeta, (newBuilding, harvestNum),
                (groupId, tmp_name, name, desc, detailDesc, levelLimit, detailType, level, levelStr, icon, feature,
                 assetPreview, model, reserves, needWorker, upgrade, size, product, productLimit, power, polularityNeed,
                 buildingCondition, cost, needResourcesMap, needItemMap, defaultBuildPos, properties, TryGetProperty,
                 carPorts, carPortsVIP, foodStorehouses, woodStorehouses, camps, exploreCamps,
                 (const BuildingMeta*(std::string_view, int))GetMeta, (bool(std::string_view, int))HasMeta,
                 GetBuildingMinLevel, GetBuildingMaxLevel, GetBuildingGroupIdEnumerator, GetStoreHouseByCurrency,
                 GetUnlockBuildings, GetHistoryUnlockBuildings, hasNewBuildingMetas, GetPrecondtionUnlockedBuildings,
                 GetBuildLimitByGroupId, GetMaxBuildLimitFromMeta, GetUnlockCityHallLevel, GetFirstTimeUnlockCondition,
                 GetBuildingUnlockConditionLevel))
BOOST_DESCRIBE_STRUCT(
    BuildingMeta::GroupId, (),
    (City, ResearchCenter, House, Camp, Camp2, Camp3, InfantryTrainCamp, ArcherTrainCamp, CavalryTrainCamp, Shelter,
     Hospital, WatchTower, Castle, Radar, CampPro, TradeHall, FoodStorehouse1, FoodStorehouse2, FoodStorehouse3,
     WaterStorehouse1, WaterStorehouse2, WaterStorehouse3, OilStorehouse1, OilStorehouse2, OilStorehouse3,
     ElectricityHouse1, ElectricityHouse2, ElectricityHouse3, WoodStorehouse1, WoodStorehouse2, WoodStorehouse3,
     IronStorehouse1, IronStorehouse2, IronStorehouse3, FoodTruck, Sawmill, WoodFactory, Farm, ExploreCamp,
     WaterFactory, OilWell, IronFactory, OilPowerPlant, WindPowerPlant, SunPowerPlant, Bank, TradingCenter, Alliance,
     HeroHall, ControlCenter, DefenseCenter, Policy, Carport1, Carport2, Carport3, Carport4, Carport5, Carport6,
     Carport7, Carport8, SoldierLegion, Road, BuildingCenter, ExploreCampNew2, ExploreCampNew3, ExploreCampNew4,
     ExploreCampNew5, ExploreCampNew6, ExploreCampNew7, ExploreCampNew8, ExploreCampNew9, ExploreCampNew10,
     BureauOfResourcesManagement, Milestone, Announcement, EquipFactory, VehicleTrainCamp, SurvivorExperienceCenter,
     Match3Dungeon, MiniTower, TreatmentChamber, Billboard, CityWall, WarningTower, BlackMarket))
BOOST_DESCRIBE_STRUCT(BuildingMeta::GroupMeta, (),
                      (id, name, desc, detailDesc, levelLimit, listPopupOrder, depotType, detailType, GetMeta,
                       GetMetaList))
BOOST_DESCRIBE_STRUCT(BuildingMeta::LevelMetaS, (),
                      (id, groupId, icon, feature, model, reserves, level, needWorker, upgrade, size, product,
                       productLimit, power, popularityNeed, buildingCondition, levelStr, assetPreview, cost,
                       needResourcesMap, needItemMap, defaultBuildPosition, properties, TryGetProperty))
BOOST_DESCRIBE_STRUCT(BuildingMeta::Requirement, (), (level, groupId))

// The category of a building group, whose id it has.
struct BuildingTypeMeta : MetaBase<BuildingTypeMeta> {
    // 0 is also the answer of GetBuildingTypeByGroupId for an unknown group, so a row of type 0
    // can be told from a missing one only with HasMeta.
    uint8_t type;  // of BuildingTypeConst
    int priority, gradeBoardDisplay;

    // 0 for an unknown group.
    static uint8_t GetBuildingTypeByGroupId(std::string_view group) { return HasMeta(group) ? Get(group)->type : 0; }
    // The reverse of the look-up above: from a type to the groups that have it.
    static OptionalList<std::string> GetGroupsByType(uint8_t type) { return Indexes().byType.Group(type); }
    static const Grouped<uint8_t, std::string>& typeGroupMap() { return Indexes().byType; }

    struct Index {
        // Lives apart from the rows, so a type changed after the load would leave its group listed
        // under the old one.
        Grouped<uint8_t, std::string> byType;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(BuildingTypeMeta, (type, priority, gradeBoardDisplay),
                (GetBuildingTypeByGroupId, GetGroupsByType, typeGroupMap))

// A reward of the builder supply.
struct BuilderSupplyRewardMeta : MetaBase<BuilderSupplyRewardMeta> {
    int group, reward;

    // This record has no Index, so the grouping is returned by value; callers that need it often
    // should keep the result.
    static Grouped<int, const BuilderSupplyRewardMeta*> GetBsRewardInfo();
};
DESCRIBE_RECORD(BuilderSupplyRewardMeta, (group, reward), (GetBsRewardInfo))

// An older form of the building's row. No table feeds it.
struct Building_QRVMeta : MetaBase<Building_QRVMeta> {
    // The id is a number here and hides the one from the base, which the other tables treat as
    // text. The group is a number too, so neither compares directly with BuildingMeta's ids.
    int id, sn, level, levelLimit, power, type, detailType, group, upgrade, product, productMax, size, appointId, popup,
        guide, listPopup, door;
    std::string name, desc, detailDesc, feature, icon, model;
    std::vector<std::vector<int>> newBuilding, condition, needResource;
    std::vector<std::vector<float>> property;
};
// The second list is empty because the record derives nothing and has no look-ups.
DESCRIBE_RECORD(Building_QRVMeta,
                (id, sn, level, levelLimit, power, type, detailType, group, upgrade, product, productMax, size,
                 appointId, popup, guide, listPopup, door, name, desc, detailDesc, feature, icon, model, newBuilding,
                 condition, needResource, property),
                ())

}  // namespace game
