#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A wave of attackers in the dead-rising activity.
struct ActivityDeadRisingNPCMeta : MetaBase<ActivityDeadRisingNPCMeta> {
    std::string npcId;
    int type, difficult, wave, score;
    uint8_t num;
};
DESCRIBE_RECORD(ActivityDeadRisingNPCMeta, (npcId, type, difficult, wave, score, num), ())

// A task of the dead-rising activity.
struct ActivityDeadRisingTaskMeta : MetaBase<ActivityDeadRisingTaskMeta> {
    std::string desc;
    int type, para1, reward, sort;
};
DESCRIBE_RECORD(ActivityDeadRisingTaskMeta, (desc, type, para1, reward, sort), ())

// The reward of some ranks in the dead-rising activity.
struct ActivityDeadRisingRankMeta : MetaBase<ActivityDeadRisingRankMeta> {
    std::string rank;
    int type, reward, mail;
};
DESCRIBE_RECORD(ActivityDeadRisingRankMeta, (rank, type, reward, mail), ())

// A mail of the faction event.
struct ActivityGrivelMeta : MetaBase<ActivityGrivelMeta> {
    std::string title, Subtitle, des;
    int mail;
};
DESCRIBE_RECORD(ActivityGrivelMeta, (title, Subtitle, des, mail), ())

// A named setting of the faction event. It is found by its row's id, but doesn't keep that.
struct ActivityTheGrivelersSettingMeta : MetaBase<ActivityTheGrivelersSettingMeta> {
    std::string name, value;
    int isTest;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(ActivityTheGrivelersSettingMeta, (name, value, isTest), ())

// An enemy of the faction event.
struct ActivityTheGrivelerscNpcMeta : MetaBase<ActivityTheGrivelerscNpcMeta> {
    std::string npcBust, npcId, dropMail;
    int isTest, difficulty, level;
};
DESCRIBE_RECORD(ActivityTheGrivelerscNpcMeta, (npcBust, npcId, dropMail, isTest, difficulty, level), ())

// A date of the faction event. No table feeds it: the table of this name belongs to the class above.
struct activityTheGrivelerscNpc : MetaBase<activityTheGrivelerscNpc> {
    std::string name, option, startTime, endTime;
    int id, isTest, registerOnly;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(activityTheGrivelerscNpc, (name, option, startTime, endTime, id, isTest, registerOnly), ())

}  // namespace game
