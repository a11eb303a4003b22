#pragma once

// The buildings of the world map: castles that alliances fight over, their own buildings, and the kingdom's.

#include "config/constants/GameCurrencyEnum.h"
#include "config/records/MetaBase.h"
#include "config/records/loading/Footprint.h"
#include "config/tables/parts/SmallRecords.h"
#include "config/tables/property/PropertyUtils.h"

namespace game {

struct CastleMeta : MetaBase<CastleMeta> {
    std::string position, name, nameOutside, castleDes, npcHigh, npcLow, joinRewardShow, specialBuff, outPutBuff,
        progressId, rewardsFirstShow, buildingPic1, buildingIcon, buildingPic2, uiIcon, buildingIcon2;
    int isTest, level, resumeTime, peaceTime, rewardsFirstMail, rewardsFirstMember, joinReward, endTime, reTime,
        reTimeDetail, tiredTime, tiredTime2, openPublicTime, openTimes, avoidBelong, rangePic, showType;
    float battleDamageRate;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CastleMeta,
                (position, name, nameOutside, castleDes, npcHigh, npcLow, joinRewardShow, specialBuff, outPutBuff,
                 progressId, rewardsFirstShow, buildingPic1, buildingIcon, buildingPic2, uiIcon, buildingIcon2, isTest,
                 level, resumeTime, peaceTime, rewardsFirstMail, rewardsFirstMember, joinReward, endTime, reTime,
                 reTimeDetail, tiredTime, tiredTime2, openPublicTime, openTimes, avoidBelong, rangePic, showType,
                 battleDamageRate),
                ())

// When the zones of some levels open, and what is allowed in them.
struct CastleOpenMeta : MetaBase<CastleOpenMeta> {
    std::string zoneLevels, allianceMoveCondition;
    int openDay, canMoveInto, canRefreshNpc, canBuildAllianceBuild, canBuildCity;

    int allianceMoveConditionLevel, allianceMoveConditionNum;

    static const CastleOpenMeta* GetMetaByzoneLevel(int zoneLevel) { return zoneLevelMap()[zoneLevel]; }
    static const FirstWins<int, const CastleOpenMeta*>& zoneLevelMap() { return Indexes().byZoneLevel; }

    struct Index {
        FirstWins<int, const CastleOpenMeta*> byZoneLevel;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CastleOpenMeta,
                (zoneLevels, allianceMoveCondition, openDay, canMoveInto, canRefreshNpc, canBuildAllianceBuild,
                 canBuildCity),
                (allianceMoveConditionLevel, allianceMoveConditionNum, GetMetaByzoneLevel, zoneLevelMap))

// Where a castle stands, and what it covers.
struct CastlePositionMeta : MetaBase<CastlePositionMeta>, Footprint {
    std::string castlePosition, castleSize;
    int castleRange, canMoveInto;

    void UpdatePropertyFrom(const MetaRow&) override {
        size = castleSize;
        RefuseHugeSize("castleSize");
    }
};
DESCRIBE_RECORD(CastlePositionMeta, (castlePosition, castleSize, castleRange, canMoveInto), (Size, grids))

// What some ranks get after the fight for a castle.
struct CastleRankRewardMeta : MetaBase<CastleRankRewardMeta> {
    std::string rank, rewards;
    int isTest, cityLevel, rewardsMail;
};
DESCRIBE_RECORD(CastleRankRewardMeta, (rank, rewards, isTest, cityLevel, rewardsMail), ())

enum class AllianceBuildingType : int32_t {
    AllianceFort = 1,
    AllianceTower = 11,
    AllianceFarm,
    AllianceWoodFactory,
    AllianceSteelplant,
    AllianceRefinery,
    AllianceWarehouse,
    AllianceHospital
};
BOOST_DESCRIBE_ENUM(AllianceBuildingType, AllianceFort, AllianceTower, AllianceFarm, AllianceWoodFactory,
                    AllianceSteelplant, AllianceRefinery, AllianceWarehouse, AllianceHospital)

// A building of an alliance at one level.
struct DBuildingMeta : MetaBase<DBuildingMeta>, Footprint {
    static constexpr std::array<std::string_view, 5> produceList = {
        "produceResourceAlliance1", "produceResourceAlliance2", "produceResourceAlliance3", "produceResourceAlliance4",
        "produceResourceAlliance5"};

    int type;  // an AllianceBuildingType
    std::string typeIcon, typeName, typeDesc, name, desc, icon, model, group, condition, needResource1, needResource2,
        needResource3, needResource4, needResource5, produceResourceMembers1, produceResourceMembers2,
        produceResourceMembers3, produceResourceMembers4, produceResourceMembers5, smallAsset, buildingIcon;
    int maxNum, level, needResource, territory, buildValue, basisConstructionSpeed, defenseValue, stationedSoldier,
        garrisonTeam, param1, needBuild, tabClassification, unlockLevel;
    float defenseValueReply;
    double param2;

    std::vector<DBuildingCondition> conditions;  // the last is always the fund, of needResource

    float GetAllianceResourceProduceSpeed(GameCurrencyEnum currency) const { return _production[currency]; }

    // The currency that a building of the type produces, or -1. Null is a building of no type.
    static int GetResourceBuildingResInfoId(int type);
    static int GetResourceBuildingResInfoId(const DBuildingMeta* building);
    static bool IsResourceAllianceBuilding(int type) { return GetResourceBuildingResInfoId(type) != -1; }
    static bool IsResourceAllianceBuilding(AllianceBuildingType type);
    static bool IsResourceAllianceBuilding(const DBuildingMeta* building);
    static bool IsDefenseAllianceBuilding(const DBuildingMeta* building);

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    ILDictionary<GameCurrencyEnum, float> _production;
};
DESCRIBE_RECORD(DBuildingMeta,
                (type, size, typeIcon, typeName, typeDesc, name, desc, icon, model, group, condition, needResource1,
                 needResource2, needResource3, needResource4, needResource5, produceResourceMembers1,
                 produceResourceMembers2, produceResourceMembers3, produceResourceMembers4, produceResourceMembers5,
                 smallAsset, buildingIcon, maxNum, level, needResource, territory, buildValue, basisConstructionSpeed,
                 defenseValue, stationedSoldier, garrisonTeam, param1, needBuild, tabClassification, unlockLevel,
                 defenseValueReply, param2),
                (conditions, Size, grids, produceList, GetAllianceResourceProduceSpeed,
                 (int(int))GetResourceBuildingResInfoId, (int(const DBuildingMeta*))GetResourceBuildingResInfoId,
                 (bool(int))IsResourceAllianceBuilding, (bool(AllianceBuildingType))IsResourceAllianceBuilding,
                 (bool(const DBuildingMeta*))IsResourceAllianceBuilding, IsDefenseAllianceBuilding))

// The palace of a kingdom, or one of its wonders.
struct KingdomBuildingMeta : MetaBase<KingdomBuildingMeta> {
    enum class Type : int32_t { Palace = 1, Wonder };
    BOOST_DESCRIBE_NESTED_ENUM(Type, Palace, Wonder)

    std::string name, art, icon, buildingBuff, pinyin, item;
    int title, cpReward;
    Type type;

    std::string_view headFolder() const { return "KingdomWar"; }
    const std::string& headIcon() const { return icon; }
    std::string fullHeadPath() const;

    // The bonuses of its buff; no list without one.
    const PropertyList& additionProperty() const;

    // Its cell in a block, and on the map in the player's block. The first answer other than (0, 0) stays. Main thread
    // only.
    Vector2Int blockPos() const;
    Vector2Int globaGridPos() const;

    // From a block of the default size to one of the size in use.
    static Vector2Int ConvertBuildingGridToRealGridPos(Vector2Int position);

    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    Vector2Int _rawPos;
    mutable Vector2Int _blockPos, _globalPos;
};
DESCRIBE_RECORD(KingdomBuildingMeta, (name, art, icon, buildingBuff, pinyin, item, title, cpReward, type),
                (headFolder, headIcon, fullHeadPath, additionProperty, blockPos, globaGridPos,
                 ConvertBuildingGridToRealGridPos))

}  // namespace game
