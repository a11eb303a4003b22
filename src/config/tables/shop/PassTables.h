#pragma once

// The survival pass and the battle pass: seasons with a free and a paid reward at each level.

#include "config/records/MetaBase.h"

namespace game {

// The player's state at one level of a pass. Scripts keep it up to date.
template <class Row>
struct PassLevelInfo : Object {
    const Row* meta = nullptr;
    bool hasFreeReceived = false, hasPayReceived = false, canReceive = false;
    int nLevel = 0, freeRwdListId = 0, payRwdListId = 0;

protected:
    explicit PassLevelInfo(const Row* row) : meta(row) {
        if (!row) throw std::invalid_argument("A level of a pass needs its row");
        nLevel = row->level;
        freeRwdListId = row->freeReward;
        payRwdListId = row->payReward;
    }
};

// One level of a season of a pass.
template <class T, class Info>
struct PassLevelMeta : MetaBase<T> {
    int group, level, exp, freeReward, payReward, rewardPreview;

    // A new state for each level of the season. Of a repeated level the first row counts.
    static ILDictionary<int, Ref<Info>> GetMetasWithGroup(int season) {
        ILDictionary<int, Ref<Info>> levels;
        for (const T* row : T::array()) {
            if (row->group == season) levels.Add(row->level, Info::Make(row));
        }
        return levels;
    }

    // 0 for a season without levels.
    static int GetMaxLevel(int season) {
        int highest = 0;
        for (const T* row : T::array()) {
            if (row->group == season) highest = std::max(highest, row->level);
        }
        return highest;
    }
};

struct SPLevelInfo;
struct BPLevelInfo;

struct SurvivalPassMeta : PassLevelMeta<SurvivalPassMeta, SPLevelInfo> {};
struct BattlePassMeta : PassLevelMeta<BattlePassMeta, BPLevelInfo> {};

struct SPLevelInfo : PassLevelInfo<SurvivalPassMeta> {
    explicit SPLevelInfo(const SurvivalPassMeta* row) : PassLevelInfo(row) {}
    static Ref<SPLevelInfo> Make(const SurvivalPassMeta* row) { return MakeRef<SPLevelInfo>(row); }
};

struct BPLevelInfo : PassLevelInfo<BattlePassMeta> {
    explicit BPLevelInfo(const BattlePassMeta* row) : PassLevelInfo(row) {}
    static Ref<BPLevelInfo> Make(const BattlePassMeta* row) { return MakeRef<BPLevelInfo>(row); }
};

DESCRIBE_RECORD(SurvivalPassMeta, (group, level, exp, freeReward, payReward, rewardPreview),
                (GetMetasWithGroup, GetMaxLevel))
DESCRIBE_RECORD(BattlePassMeta, (group, level, exp, freeReward, payReward, rewardPreview),
                (GetMetasWithGroup, GetMaxLevel))
BOOST_DESCRIBE_STRUCT(SPLevelInfo, (),
                      (Make, meta, hasFreeReceived, hasPayReceived, canReceive, nLevel, freeRwdListId, payRwdListId))
BOOST_DESCRIBE_STRUCT(BPLevelInfo, (),
                      (Make, meta, hasFreeReceived, hasPayReceived, canReceive, nLevel, freeRwdListId, payRwdListId))

// How the paid track of a season is offered.
template <class T>
struct PassSeasonMeta : MetaBase<T> {
    int group;
    std::string libaoId, payProperty, unlockPicture, unlockPictureDes, unlockDes;

    // The season's first row, or null.
    static const T* GetMetaWithGroup(int season) {
        return T::FirstWhere([&](const T* row) { return row->group == season; });
    }
};

struct SurvivalPassGroupsMeta : PassSeasonMeta<SurvivalPassGroupsMeta> {
    int timeType, startTime, duration, getExpJump, rewordShow;
    std::string mainRewardTips, onlyAwards;
};
DESCRIBE_RECORD(SurvivalPassGroupsMeta,
                (group, libaoId, payProperty, unlockPicture, unlockPictureDes, unlockDes, timeType, startTime, duration,
                 getExpJump, rewordShow, mainRewardTips, onlyAwards),
                (GetMetaWithGroup))

struct BattlePassBuyMeta : PassSeasonMeta<BattlePassBuyMeta> {
    std::string getExpJump;
};
DESCRIBE_RECORD(BattlePassBuyMeta,
                (group, libaoId, payProperty, unlockPicture, unlockPictureDes, unlockDes, getExpJump),
                (GetMetaWithGroup))

}  // namespace game
