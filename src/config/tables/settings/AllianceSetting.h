#pragma once

#include "config/constants/GameCurrencyEnum.h"
#include "config/tables/settings/SettingsBase.h"

namespace game {

class SettingReader;

namespace alliance_settings {

// Each is filled from the key of its name. Missing integers are -1, missing floats 0.
SETTING_GROUP(Texts, std::string, id, name, welcomeGift)
SETTING_GROUP(Ints, int, freeLevel, createConsume, changeNameConsume, changeShortNameConsume, changeFlagConsume,
              allianceReplaceBaseConsume, allianceReplaceLevelStep, allianceReplaceMaxDay, allianceReplaceFreeLevel,
              allianceInitState, technologyDonateLimit, technologyDonateRestore, sendAllMaillInterval,
              allianceSuggestNum, conditionToReplaceLeaderR1, conditionToReplaceLeaderR2, conditionToReplaceLeaderR3,
              conditionToReplaceLeaderR4, replaceLeaderCP, allianceHelpRewardDailyLimit, allianceGiftExpiredTime,
              allianceGiftMaxDeleteCount, allianceConveneTime, defenseValueReplyTime, allianceResBuildNum)
SETTING_GROUP(Longs, int64_t, donateMaxTime, donateStepTime, allianceReplaceExpireTime)
SETTING_GROUP(Floats, float, allianceReplaceLevelParam, domainRatio, dBuildingForSoldier,
              allianceBuildingRewardPerSecond, allianceResSpeed, allianceKeyTechnology)

}  // namespace alliance_settings

struct AllianceSettingValues : RawSettings,
                               alliance_settings::Texts,
                               alliance_settings::Ints,
                               alliance_settings::Longs,
                               alliance_settings::Floats {
    void Fill(SettingReader& keys);

    int allianeReplaceMaxConsume, broadcastInvite, allianceBuildingRewardDailyLimit;
    ILDictionary<GameCurrencyEnum, int64_t> allianceWareouseLimitMap, membersWarehouseLimitMap;
    SettingList<std::string> welcomeToJoin;
    float territoryProtectionValue;
};
BOOST_DESCRIBE_STRUCT(AllianceSettingValues,
                      (RawSettings, alliance_settings::Texts, alliance_settings::Ints, alliance_settings::Longs,
                       alliance_settings::Floats),
                      (allianeReplaceMaxConsume, broadcastInvite, allianceBuildingRewardDailyLimit,
                       allianceWareouseLimitMap, membersWarehouseLimitMap, welcomeToJoin, territoryProtectionValue))

// The costs, limits and rules that hold for all alliances. No key has to be there.
struct AllianceSetting : SettingsBase<AllianceSettingValues> {};
BOOST_DESCRIBE_STRUCT(AllianceSetting, (), (ReadByKey))

}  // namespace game
