#pragma once

#include "config/constants/GameCurrencyEnum.h"
#include "config/constants/MissionType.h"
#include "config/records/MetaBase.h"

namespace game {

// A box that opens at some points of daily activity, for a range of building levels.
struct DailyBoxMeta : MetaBase<DailyBoxMeta> {
    int isTest, activity, battlePassExp, videoAdvertising, battlePassItem;
    std::string icon, reward;

    std::string icon_open;  // empty when `icon` is none of the known boxes
    int minLevel, maxLevel;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(DailyBoxMeta, (isTest, activity, battlePassExp, videoAdvertising, battlePassItem, icon, reward),
                (icon_open, minLevel, maxLevel))

// A daily mission, and the points of activity that it gives.
struct DailyMissionMeta : MetaBase<DailyMissionMeta> {
    MissionType type;
    std::string title, para1, para2, para3, reward, icon;
    int activity, sort;

    bool useGuide;
    std::string _desc;
    int64_t targetValue;  // has no column

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(DailyMissionMeta, (type, title, para1, para2, para3, reward, icon, activity, sort),
                (useGuide, _desc, targetValue))

// A supply that can be fetched a few times a day.
struct DailySupplyMeta : MetaBase<DailySupplyMeta> {
    std::string name;
    int levelLimite, CoolingTime, MaxTime, reward;
};
DESCRIBE_RECORD(DailySupplyMeta, (name, levelLimite, CoolingTime, MaxTime, reward), ())

// A recruit card that is on offer for a limited time.
struct CPCardTypeMeta : MetaBase<CPCardTypeMeta> {
    std::string name, dropGroup;

    GameCurrencyEnum needResType;
    int needResCount, needOriCount;  // of one draw, and the same before the reduction
    int64_t startTime, endTime;      // milliseconds since 1970; the table has UTC dates

    // The id of the table's last row.
    static const std::string& cpDrawCardId() { return Indexes().lastId; }

    struct Index {
        std::string lastId;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(CPCardTypeMeta, (name, dropGroup),
                (needResType, needResCount, needOriCount, startTime, endTime, cpDrawCardId))

}  // namespace game
