#pragma once

// What stands on the city's land, other than buildings.

#include "config/records/MetaBase.h"

namespace game {

enum class CoverEventType : int32_t { None, Covers, Building, Monster, Hero };
BOOST_DESCRIBE_ENUM(CoverEventType, None, Covers, Building, Monster, Hero)

enum class PoltLimitType : int32_t { None, Forbidden, BuildingGroup };
BOOST_DESCRIBE_ENUM(PoltLimitType, None, Forbidden, BuildingGroup)

// What may be built on a plot.
struct PlotLimit {
    PoltLimitType limitType{};
    std::string value;
};
BOOST_DESCRIBE_STRUCT(PlotLimit, (), (limitType, value))

// A plot of the city's grid.
struct CoverMeta : MetaBase<CoverMeta> {
    std::string region, value, plotlimit, buildingModel, innermapMissionId, eventCoverId;
    int x, y, bubbleEvent, captureAnimationType, triggerLevelId;

    std::string rebuildId, tmp_levelUpLimit;
    int eventType;

    CoverEventType type() const { return static_cast<CoverEventType>(eventType); }
    int index() const;

    // A bad cell throws at whoever asks.
    std::optional<PlotLimit> limit() const;
    const ILDictionary<std::string, int>& preBuilding() const;  // group to level

    // Only covers of the type Building are found.
    static OptionalList<const CoverMeta*> GetBuildingCoversByRegion(std::string_view areaId) {
        return Indexes().byRegion.Group(areaId);
    }
    // The model of the building's cover on that tile, when it has such a cover.
    static std::optional<std::string> IsBuildingUseCoverModel(std::string_view buildingId, int gridIndex);

    struct Index {
        Grouped<std::string, const CoverMeta*> byBuilding, byRegion;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    Lazy<ILDictionary<std::string, int>> _preBuilding;
};
DESCRIBE_RECORD(CoverMeta,
                (region, value, plotlimit, buildingModel, innermapMissionId, eventCoverId, x, y, bubbleEvent,
                 captureAnimationType, triggerLevelId),
                (rebuildId, tmp_levelUpLimit, eventType, type, index, limit, preBuilding, GetBuildingCoversByRegion,
                 IsBuildingUseCoverModel))

struct EventTypeData {
    int eventType = 0;
    std::string eventID;
};
BOOST_DESCRIBE_STRUCT(EventTypeData, (), (eventType, eventID))

// An event that is placed on a cover.
struct EventCoverMeta : MetaBase<EventCoverMeta> {
    std::string model, reward1, reward2, next1, next2, bsmallMatch, eventType, region, coverID;
    int isTest, size, x, y;

    std::vector<EventTypeData> listEventTypeInfo;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(EventCoverMeta,
                (model, reward1, reward2, next1, next2, bsmallMatch, eventType, region, coverID, isTest, size, x, y),
                (listEventTypeInfo))

// A kind of object on the city's land.
struct EventtableMeta : MetaBase<EventtableMeta> {
    enum class Type : int32_t {
        None,
        WoodRes,
        IronRes,
        WaterRes,
        FarmRes,
        Tree,
        SmallIron,
        Fruit,
        WaterBottle,
        FuelBottle,
        WasteFuelFactory,
        Package = 14,
        TravelBag,
        Truck,
        EventZombie = 99,
        UnlockSign,
        Plunder = 201,
        Zombie = 2001,
        InnermapMonster = 3001
    };
    BOOST_DESCRIBE_NESTED_ENUM(Type, None, WoodRes, IronRes, WaterRes, FarmRes, Tree, SmallIron, Fruit, WaterBottle,
                               FuelBottle, WasteFuelFactory, Package, TravelBag, Truck, EventZombie, UnlockSign,
                               Plunder, Zombie, InnermapMonster)

    std::string name, buildId, reward;
    int random, remove, size, resourcetype, action, resources = -1;
    float off_x_l, off_y_l, off_x_r, off_y_r, workTime;
    Type type;

    std::string model;  // one of the cell's, drawn by the load
    std::string tmp_ResourcesPerSecond;
    int resourceShow;

    // Of the first resource; -1 without any. A bad cell throws at whoever asks.
    int produceSpeed() const;

    static std::span<const std::string> monsters() { return Indexes().monsters; }  // the zombies that have a model
    static const EventtableMeta* unlockSign() { return Indexes().unlockSign; }

    struct Index {
        std::vector<std::string> monsters;
        const EventtableMeta* unlockSign = nullptr;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(EventtableMeta,
                (name, buildId, reward, random, remove, size, resourcetype, action, resources, off_x_l, off_y_l,
                 off_x_r, off_y_r, workTime, type),
                (model, tmp_ResourcesPerSecond, resourceShow, produceSpeed, monsters, unlockSign))

// A ruin that can be rebuilt.
struct RebuildMeta : MetaBase<RebuildMeta> {
    std::string name, des, model, unlock, rebuildGroup;
    int needTime;

    std::string oldModel;
    int newX = -1, newY = -1, index;
    ILDictionary<int, int> needResource;

    static OptionalList<std::string> GetRebuildMetaIdsByUnlockId(std::string_view unlockId) {
        return Indexes().byUnlock.Group(unlockId);
    }
    static const RebuildMeta* GetRebuildMetaByBuildingId(std::string_view buildingId) {
        return Indexes().byBuilding[buildingId];
    }

    struct Index {
        Grouped<std::string, std::string> byUnlock;
        LastWins<std::string, const RebuildMeta*> byBuilding;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(RebuildMeta, (name, des, model, unlock, rebuildGroup, needTime),
                (oldModel, newX, newY, index, needResource, GetRebuildMetaIdsByUnlockId, GetRebuildMetaByBuildingId))

}  // namespace game
