#pragma once

#include "config/constants/MissionType.h"
#include "config/records/MetaBase.h"

namespace game {

// An activity: when it opens, and how the list of activities shows it.
struct ActivityListMeta : MetaBase<ActivityListMeta> {
    std::string activiyName, time_sect, icon, skinPath, noticeActivityOpen, serverWeek, title, banner, activityDesc,
        noticeActivityClaimReward1, noticeActivityClaimReward2, noticeActivityStageChange, mainRewardTips, condition1,
        enabledServer;
    int activity_type, activityTypeVersion, open, time_type, group, tag, show, sort, rewordShow, showType,
        serverOpenDay, PreheatSwitch, levelLimit, preheatTime, PreviewBaseMinLevel;

    int renderType;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ActivityListMeta,
                (activiyName, time_sect, icon, skinPath, noticeActivityOpen, serverWeek, title, banner, activityDesc,
                 noticeActivityClaimReward1, noticeActivityClaimReward2, noticeActivityStageChange, mainRewardTips,
                 condition1, enabledServer, activity_type, activityTypeVersion, open, time_type, group, tag, show, sort,
                 rewordShow, showType, serverOpenDay, PreheatSwitch, levelLimit, preheatTime, PreviewBaseMinLevel),
                (renderType))

// A kind of activity.
struct ActivityTypeMeta : MetaBase<ActivityTypeMeta> {
    std::string activiyName, icon, banner, param3, param1, condition1, condition2, param2, start_time, end_time,
        activityDesc;
    int tag, show, sort, hide, activity_type, open, time, limitDay, preheatTime, serverOpenDay, param4, rewordShow;
};
DESCRIBE_RECORD(ActivityTypeMeta,
                (activiyName, icon, banner, param3, param1, condition1, condition2, param2, start_time, end_time,
                 activityDesc, tag, show, sort, hide, activity_type, open, time, limitDay, preheatTime, serverOpenDay,
                 param4, rewordShow),
                ())

// A task of an activity whose tasks are sorted by day and group.
struct IActivityMetaXDayYGroup {
    virtual MissionType ActivityMissionType() const = 0;
    virtual std::string ID() const = 0;
    virtual int Group() const = 0;
    virtual int Day() const = 0;
    virtual int Sort() const = 0;
    virtual std::string Desc() const = 0;
    virtual int64_t TargetValue() const = 0;
    virtual std::string Rewards() const = 0;
    virtual std::string Para1() const = 0;
    virtual std::string Para2() const = 0;
    virtual std::string Para3() const = 0;

protected:
    ~IActivityMetaXDayYGroup() = default;
};
BOOST_DESCRIBE_STRUCT(IActivityMetaXDayYGroup, (),
                      (ActivityMissionType, ID, Group, Day, Sort, Desc, TargetValue, Rewards, Para1, Para2, Para3))

// A task of a recurring activity. All are of the first day.
struct ActivityCycleTaskMeta : MetaBase<ActivityCycleTaskMeta>, IActivityMetaXDayYGroup {
    std::string title, para1, para2, para3, reward;
    int group, type, sort, missionType;

    std::string _desc;
    int64_t targetValue;
    MissionType activityMissionType;

    std::string desc() const { return _desc; }

    MissionType ActivityMissionType() const override { return activityMissionType; }
    std::string ID() const override { return id; }
    int Group() const override { return group; }
    int Day() const override { return 1; }
    int Sort() const override { return sort; }
    std::string Desc() const override { return _desc; }
    int64_t TargetValue() const override { return targetValue; }
    std::string Rewards() const override { return reward; }
    std::string Para1() const override { return para1; }
    std::string Para2() const override { return para2; }
    std::string Para3() const override { return para3; }

    // Shows scripts the second base.
    static void CompleteFacts(engine::TypeInfo::Facts& facts);

    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;
};
DESCRIBE_RECORD(ActivityCycleTaskMeta, (title, para1, para2, para3, reward, group, type, sort, missionType),
                (_desc, targetValue, activityMissionType, desc))

// A mission of the crowned-king event; `unlock` is the day on which it opens.
struct CrownedKingMissionMeta : MetaBase<CrownedKingMissionMeta> {
    std::string groupDesc, para1, para2;
    int sort, unlock, group;
    MissionType type;

    std::string _desc, tmp_reward, para3;
    int64_t targetValue;

    MissionType ActivityMissionType() const { return type; }
    std::string ID() const { return id; }
    int Group() const { return group; }
    int Day() const { return unlock; }
    int Sort() const { return sort; }
    std::string Rewards() const { return tmp_reward; }
    std::string Para1() const { return para1; }
    std::string Para2() const { return para2; }
    std::string Para3() const { return para3; }

    // The last day on which a mission opens; the lowest int when there is none.
    static int MAX_DAY() { return Indexes().lastDay; }

    struct Index {
        int lastDay = INT32_MIN;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
    void UpdatePropertyFromPost() override;
};
DESCRIBE_RECORD(CrownedKingMissionMeta, (groupDesc, para1, para2, sort, unlock, group, type),
                (_desc, tmp_reward, para3, targetValue, ActivityMissionType, ID, Group, Day, Sort, Rewards, Para1,
                 Para2, Para3, MAX_DAY))

// A reward of the crowned-king event.
struct ActivityCrazyMissionRewardMeta : MetaBase<ActivityCrazyMissionRewardMeta> {
    std::string icon;
    int activity, reward;
};
DESCRIBE_RECORD(ActivityCrazyMissionRewardMeta, (icon, activity, reward), ())

// A goal that a server's players reach together.
struct MilestoneMeta : MetaBase<MilestoneMeta> {
    std::string title, target, description, iconDes, opentime, image, icon;
    int type, param1, reward, rewardType, checkType, param2, rank, isDarkOpen;

    int GetTargetCount() const { return param1; }
};
DESCRIBE_RECORD(MilestoneMeta,
                (title, target, description, iconDes, opentime, image, icon, type, param1, reward, rewardType,
                 checkType, param2, rank, isDarkOpen),
                (GetTargetCount))

// The reward of some ranks in the power activity.
struct ActivityPowerRankMeta : MetaBase<ActivityPowerRankMeta> {
    std::string rank;
    int reward, mail;
};
DESCRIBE_RECORD(ActivityPowerRankMeta, (rank, reward, mail), ())

// A task of the power activity.
struct ActivityPowerTaskMeta : MetaBase<ActivityPowerTaskMeta> {
    std::string desc, para3;
    int type, para1, reward, sort;
};
DESCRIBE_RECORD(ActivityPowerTaskMeta, (desc, para3, type, para1, reward, sort), ())

// A timed task.
struct ActivityToughTaskMeta : MetaBase<ActivityToughTaskMeta> {
    int time, reward;
};
DESCRIBE_RECORD(ActivityToughTaskMeta, (time, reward), ())

// A task of the weekly cycle.
struct ActivityWeekCycleMeta : MetaBase<ActivityWeekCycleMeta> {
    std::string castle, desc, para1, para2, jumpInfo, reward;
    int activityType, group, type, sort;
};
DESCRIBE_RECORD(ActivityWeekCycleMeta, (castle, desc, para1, para2, jumpInfo, reward, activityType, group, type, sort),
                ())

}  // namespace game
