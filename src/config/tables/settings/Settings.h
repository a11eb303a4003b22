#pragma once

#include "config/tables/settings/SettingsBase.h"
#include "config/tables/settings/Unlocking.h"

#include <set>

namespace game {

class SettingReader;

// The fields of the game's settings. They stand in groups by how they are read, so that a new plain setting is one
// more name here, and nothing else.
namespace settings {

using IntMap = ILDictionary<int, int>;

// Each of these is filled from the key of its name.
SETTING_GROUP(LeadingInts, int, heroFragmentSynthesis, InitalEnergy, initialMatchEnergy)
SETTING_GROUP(IntsOrMinusOne, int, mainMissionUnlockChapter, dailyMissionUnlockChapter, PveRewardDropVersion,
              initialEnergy, scopeLimit, buildingFreeTime, superCollectionMaxNum, wallFireDamage, newResBubbleIsShow,
              groundMoveSpeedBase, battleMoveSpeedBase, exploreMoveSpeedBase, pveEnergyCost, rallyPveEnergyCost,
              joinPveEnergyCost, stationEnergyCost, robEnergyCost, rallyPvpEnergyCost, joinPvpEnergyCost,
              exploreEnergyCost, reconEnergyCost, guideResourceLack, guidePowerLack, castleFireCost, castleAutoRepair,
              scoutCost, healTimeLimit, healQueueNumLimit, healQueueInitNum, dmMaxnum, dmRefreshPrice, dmRefreshTime,
              zombieRange, activityBoneLevel, activityBoneWin, gamblingCost1, gamblingCost2, gamblingCount1,
              gamblingCount2, alliSlary1, alliProtectCost, activityKingdomWarLevel, allianceChestActivityCompose,
              activityIconTime, guideCreateArmy, dailyMissionSkip, guideDressEquip, activityWorldBossPowerLimit,
              useResourceLimit, resSearchLv, stationRefreshFreeTime, stationRefreshTime, nationChangeCost,
              playerRenamePrice, talentResetItemId, battleStamineCost0, battleStamineCost1, battleStamineCost2,
              battleStamineCost3, battleStamineCost4, battleStamineCost5, battleStamineCost6, battleStamineCost7,
              battleStamineCost8, battleStamineCost9, towerCoin, match3Energygold, match3Energyask, match3Energylimit,
              match3Energyhopemax, stamineLimit, initialBaseDurabilityLimit, durabilityRecoverySpeed,
              diamondDurabilityRecoveryNum, singleGainOfStamine, freeRefreshTradingCenter, tradingCenterDuration,
              pingTime, firstChargeButtonRotationInterval, UnlockLeaderboard1, UnlockLeaderboard2,
              unlockConstrucButtonByCastleLevel, bubbletimes1, cureCombatExpPsd, cureDevelopmentExpPsd,
              bubbletimesduration, occupyLandGuideSetting, screenNotchType, burnTimeOutCost,
              burnDurabilityDecreaseSpeed)
SETTING_GROUP(IntsOrZero, int, staminaGenerateSpeed, armySizeBase, scoutKingdomCost, mailKingdomCost,
              worldMissionStarRewardLimit, createTerroristLevel, searchBossRangeClient, worldBlackLandRegionMingCheng,
              worldProhibitTranslateRegionMingCheng, chatCastleLimit, worldMissionMarchTime, worldMissionUniteTime,
              chatInputLimit, initialHeroWorkNum, foodInitialUpperLimit, waterInitialUpperLimit, fuelInitialUpperLimit,
              electricityInitialUpperLimit, woodInitialUpperLimit, ironInitialUpperLimit, baseTrainCount,
              soldierTyrannize, dailyTaskUnlockCityLevel, guideCaijiLevel, dailyMissionMaxPoints,
              allianceHelpUnlockLevel, accountCanUnbound, deadRisingWave, deadRisingFail, unlockAreaAnimationTownLevel,
              allianceAccumulationRed, innermapBuoyHero, loginpopupChangeTimes, socketSendType, socketBreakReloading,
              battlePassBuyLevel, activityPowerRankUnlock)
SETTING_GROUP(IntsWithDefaults, int, base_reinforce_unlock, max_marching_distance, reconMoveSpeedBase, groundMoveSpeed,
              maxSoldiersNum, preLineSoldiersNum, zombieSiegeEnd, exploreRange, chestTime, rareCardPoolTimeSpd,
              scoutspeed, scoutresource, timeSpdLimit, protectLevelLimit, protectLevelLimitTestB, battleTipsLevel,
              healTipsLevel, guideJiSuProduce, guideResourceLimit, guideMissionTime, skillTriggerIntervalTime,
              skillTriggerAutoDisappearTime, allianceRewardsAppear, BuildWorkQueueGiftJumpId, roadEditing,
              heroBattleLevel, heroStationedLevel, roadEditLimit, recruitBubbleShowLv, equipMaterialComposeCount,
              heroEquipSwitch)
SETTING_GROUP(Longs, int64_t, marchBasicTime, timeItemOverflowValue, durabilityRecoveryTime)
SETTING_GROUP(FloatsOrZero, float, stamineRecovery, matchEnergyRecovery, heroStarRatio, heroLvRatio, heroPowerRatio1,
              heroPowerRatio2, equipMainRatio, scoreSoldier, scoreBuilding, scoreTerritory, scoreHero, strengthRatio,
              staminaRatio, agilityRatio, commandRatio, powerRatio, magicPowerBasic, magicPowerRatio, magicPowerMin,
              magicPowerMax, heroLvLimitRatio, equipDisassembleMaterial, equipDisassembleSliver, scoutTowerCost,
              giveContriRatio1, giveContriRatio2, alliSlary2, rapidProductionSpeed, soldierPowerParameter,
              pvePowerCompareParameter1, pvePowerCompareParameter2, pvePowerCompareParameter3,
              pvePowerCompareParameter4, diningcarconsumption, populationgrowthbase, populationgrowthrate,
              populationdeclinerate, populationguarantee, destroyFormulaParameter1, destroyFormulaParameter2,
              bubbleTime, bubbleProbability, cleaningTime, moveSpeedparam, resourceToGold, battlePassBuyExp,
              unlockAreaCameraHeight, rallyWarningTime, hospitalCoverageRate, hospitalWarningEffectRate, lensDwellTime,
              heroEquipGenius, resourceAidMarchSpeed)
SETTING_GROUP(FloatsWithDefaults, float, zombieSiegeRedAlertTime, zombieSiegeTipsTime, electricityLackParam,
              CoverCollectionInterval, allianceResSpeed)
SETTING_GROUP(Texts, std::string, clientSecrchRange, forceGuideVersion, unlockCoinGather, unlockFuelGather,
              unlockSteelGather, zombieSiegeVersion, gpuInstanceEnableVersion, ActivityCrazyMissionHeroItem,
              displayHeroId7Day, unlockDayNightFuncCondition, tutorialMissionPanelShow, PolicyChangeItemId,
              bindGoogleAccountChapterMissionID, discordLink, facebookGroupLink, clientZakayevNpcLevel,
              skillTriggerSoldierTypeProperty, skillTriggerQuickResourceProperty, skillTriggerResourceType6Property,
              skillTriggerResourceType7Property, skillTriggerResourceType8Property, skillTriggerResourceType9Property,
              skillTriggerResourceType10Property, skillTriggerResourceType11Property,
              skillTriggerResourceType12Property, heroRecruitmentJumpLibaoId, getHeroExpWayJumpLibaoId,
              mailNpcWinBanner, mailNpcLoseBanner, mailBossWinBanner, mailBossLoseBanner, mailPlayerWinBanner,
              mailPlayerLoseBanner, mailAllianceWinBanner, mailAllianceLoseBanner, mailDefaultWinBanner,
              mailDefaultLoseBanner, mailUnlockLandWinBanner, mailUnlockLandLoseBanner, workingStateIdleIcon,
              workingStateGatheringIcon, workingStateIdleDesc, workingStateGatheringDesc,
              FirstRechargeToSendHeroRewardB, allianceMoveCityItem, privacyAddress, marchQueue1StrongCoffee,
              marchQueue1CleanRetreat, marchQueue2StrongCoffee, marchQueue2CleanRetreat, marchQueue3StrongCoffee,
              marchQueue3CleanRetreat, marchQueue4StrongCoffee, marchQueue4CleanRetreat, newPlayerImmigrants,
              normalImmigration, warFeverBuffLevel, unlockHeroHelpFunction, unlockSkillTriggerFunction,
              unlockWorkQueueAutoHideBtn, workQueueNormalHeroAmountSwitch, resourceTypeRelatedJobID,
              cameraAdjustBoundary, worldExploreTimeSpd, worldMapPlayerSize)
SETTING_GROUP(IntsAtBars, SettingList<int>, recruitLegendGeneral, searchBossLevel, refreshinterval, resourceReserve,
              diamondDurabilityRecoveryCost, numberOfZombies, libaoIconSort, battleTipsJumpBuildingGroup,
              playerLevelPolicyChange, exploringReliefTime, exploringReliefTimeValue, useWrenchValue,
              scoutNoDefensiveFormationLevel, powerUpWaySwitch01, powerUpWaySwitch02, powerUpWaySwitch03,
              powerUpWaySwitch04, powerUpWaySwitchCityBuff, rallyUiPropertyTypeShow, reinforcementUiPropertyTypeShow,
              hideautobattle, hideexit, match3GuileLevelList)
SETTING_GROUP(IntsAtCommas, SettingList<int>, defenseHeroLimit, healQueueCost, equipLevelLimit, customizeQeue,
              firstDaySupportHeroInitPoint)
SETTING_GROUP(FloatsAtCommas, SettingList<float>, hurtRecovery, equipExtraRatio, equipLevelRate, alliDomainGatherRatio,
              cureExploreTimeSpd, slidingDistance)
SETTING_GROUP(TextsAtBars, SettingList<std::string>, heroesonthemap, superBuildQueueLibao)
SETTING_GROUP(TextsAtCommas, SettingList<std::string>, maxModelSoldierNum, initHero, heroFilterByStar,
              heroFilterByLabel, heroFilterByRelation, rallyFormationNumProperty, reinforcementFormationNumProperty)
SETTING_GROUP(Conditions, VisibleConditions, unlockConstructionQueue, unlockLibao, unlockElectricity, unlockFuel,
              unlockWater, unlockGold, unlockIron, unlockFuLi, unlockResearch, unlockArmyWorkQueue, unlockRenwu,
              unlockLiaotian, unlockYingxiong, unlockWupin, unlockLianmeng, unlockZhucheng, unlockYoujian,
              unlockDiamond, unlockOthers, unlockfuliBtn, unlockMainUiBuff, unlockMainUiBtnTrain, unlockMainUiBtnCure,
              unlockMainUiBtnProduce, unlockMainUiBtnExplore, buildEntranceOpeningConditions, unlockOffer, unlockVip,
              mainUiQueueBtnRedPointShowLevel)

// These have a key of another name, are converted, or are a piece of a value.
SETTING_GROUP(OtherInts, int, baseTrainLimit, staminaBaseTime, staminaExchangeNum, unlockDailyMissionCastleLevel,
              unlockAllianceCityMove, castleInfoMenuCityLevel, maxArmyQueueCount, towerRecoverySpeed,
              nLimitGiftABTestId, _NewResNumMax, immigrationSwitchAll, uploadAvatarCDTime, illegalHeadBanTime,
              facebookShareBase, facebookShareTerrorist, seekNpcRange, seekResourceRange, hideCollectionPathLv,
              LimitGiftCountdownTime, _nSciencePromote, soldiersMaxLine, halfInitialVision, wallApears,
              customAvatarVipLevelLimit, favoriteUpperLimit, baseStamina, petitionStayTime, petitionRefreshTime,
              goldChest, noticeActivityRemovedAfterSeconds, vipLoginBasePoint, vipLoginGrowPoint, vipLoginMaxPoint,
              vipLoginItemId, vipLoginItemExpPoint, allianceRecommendNeedLevel, unlockCardDrawLv,
              routeDisplayConditionsLv, waysToBuyDiamondsLv, needMoreSurvivorBuildingLv, unlockCollectionWayBuildingLv,
              unlockFashionLv, unlockHeroHelpLevel, unlockSkillTriggerLevel, unlockWorkQueueAutoHideBtnLevel,
              workQueueNormalHeroAmountSwitchLevel, cityBuyHeroTipBuildingLv)
SETTING_GROUP(OtherLongs, int64_t, timeItemWasteTipsValue, maxDailyResHelpAmount, gatherPrepareTime)
SETTING_GROUP(OtherFloats, float, heroEquipExclusive, defaultAttackDurationTime, unlockRankList, performTime,
              cityWorkerWalkSpeed, cityWorkerRunSpeed, cityWorkerTrompSpeed, cityTuicheSpeed, cityHeroWalkSpeed,
              cityHeroRunSpeed, zombieGroupBornMinTime, zombieGroupBornMaxTime, cameraAdjustMin, cameraAdjustMax,
              worldExploreTimeFactor, worldExploreTimeMultiplier, worldExploreTimeDivisor, worldExploreTimePower,
              worldExploreTimeAdd)
SETTING_GROUP(Switches, bool, cityFixLevelOpen, workQueueGuideHeroAmountSwitch, shieldLogEntrySwitch)
SETTING_GROUP(OtherTexts, std::string, newbieAutoBuildRoads, initSoldiers, dailyOfferRewards, dayAndNightTime, jvq2Url,
              showPolicyBuildingLv, updateMailBgPath, wrenchItemId, callTradingCenterItemId, LimitGiftABTestId,
              strFirstRechargeGift, strFirstRechargeGiftABTestId, strMonthlyAndWeeklyTestId, activityUnlockStr,
              allianceRecommendBuildGroupId, firstRechargeBGiftId, firstRechargeBPic, unlockCardDrawBuildingGroupId,
              routeDisplayConditionsBuildingGroupId, waysToBuyDiamondsBuildingGroupId, needMoreSurvivorBuildingGroupId,
              unlockCollectionWayBuildingGroupId, unlockHeroHelpGroupId, unlockSkillTriggerGroupId,
              unlockWorkQueueAutoHideBtnGroupId, workQueueNormalHeroAmountSwitchGroupId, cityBuyHeroTipBuildingGroupId)
SETTING_GROUP(OtherIntLists, SettingList<int>, staminaPrice, goldBoxProbability, silverBoxProbability,
              resGoldSearchLevel, firstDaySurpportHero, autoJoinRequest)
SETTING_GROUP(OtherFloatLists, SettingList<float>, equipCreateRatio, callHeroTimeSpdArr)
SETTING_GROUP(OtherTextLists, SettingList<std::string>, lvduozheBossIds, zombieSiegeTriggers, loginPopupBuildingLevel,
              buildQueueWorkers, walkableArea)
SETTING_GROUP(FilledTextLists, std::vector<std::string>, actionEnergyCostReduce, useTrueWallWhenUnlockLands,
              castleAssets, allAvatarHeadName)
SETTING_GROUP(OtherConditions, VisibleConditions, unlockDispatch, unlockSettingBtn, unlockPower)
SETTING_GROUP(IntMaps, IntMap, infantryCounterRefation, cavalryCounterRefation, archerCounterRefation,
              stationRefreshCostMap, firstRechargeItemMap, numberOfEvents, skillTriggerSoldierTypeProperties,
              resourceUnlockLevelMap)

struct Structures {
    Vector2 childBornInterval;
    Vector4 bornInterval;
    Vector2Int wallZombieRandomRange_csr, wallZombieRandomRange_gir;
    std::vector<Vector2Int> crowPosition, worldMapPlayerSizeGrids;
    std::vector<SettingList<int>> kingdomOccupyTime, kingdomFamousOccupyTime;
    SettingList<SettingList<std::string>> base_warning_unlock;
    std::optional<std::set<int>> sellResourceTypeSet, gIRForbiddenServerIDs;
    std::optional<std::set<std::string>> guideLandSpecialSetting, upgradeEffectDisplay;
    ILDictionary<int, float> defaultVision;
    ILDictionary<int, std::string> resourceTypeJobIDMap;
    ILDictionary<int, std::vector<float>> currencyCurePriceMap;
    ILDictionary<int, std::vector<std::string>> avatarData, cityUnlockSoldierMap;
    ILDictionary<std::string, std::string> dicWorkerBuildGroupGiftId;
    ILDictionary<std::string, std::vector<Vector2Int>> heroMovePath;
    std::optional<ILDictionary<std::string, int>> firstRechargeBHeroDict;
    UnlockFunctionStruct unlockLandInteract;
};
BOOST_DESCRIBE_STRUCT(Structures, (),
                      (childBornInterval, bornInterval, wallZombieRandomRange_csr, wallZombieRandomRange_gir,
                       crowPosition, worldMapPlayerSizeGrids, kingdomOccupyTime, kingdomFamousOccupyTime,
                       base_warning_unlock, sellResourceTypeSet, gIRForbiddenServerIDs, guideLandSpecialSetting,
                       upgradeEffectDisplay, defaultVision, resourceTypeJobIDMap, currencyCurePriceMap, avatarData,
                       cityUnlockSoldierMap, dicWorkerBuildGroupGiftId, heroMovePath, firstRechargeBHeroDict,
                       unlockLandInteract))

struct Values : RawSettings,
                LeadingInts,
                IntsOrMinusOne,
                IntsOrZero,
                IntsWithDefaults,
                Longs,
                FloatsOrZero,
                FloatsWithDefaults,
                Texts,
                IntsAtBars,
                IntsAtCommas,
                FloatsAtCommas,
                TextsAtBars,
                TextsAtCommas,
                Conditions,
                OtherInts,
                OtherLongs,
                OtherFloats,
                Switches,
                OtherTexts,
                OtherIntLists,
                OtherFloatLists,
                OtherTextLists,
                FilledTextLists,
                OtherConditions,
                IntMaps,
                Structures {
    // Stops, by throwing, at a key that must be there and isn't, or whose list doesn't parse.
    void Fill(SettingReader& keys);

    // Only what Fill puts into MapPlaceConfig, whose numbers end with a run. Any thread.
    void RefillWorldGrid();
};
BOOST_DESCRIBE_STRUCT(Values,
                      (RawSettings, LeadingInts, IntsOrMinusOne, IntsOrZero, IntsWithDefaults, Longs, FloatsOrZero,
                       FloatsWithDefaults, Texts, IntsAtBars, IntsAtCommas, FloatsAtCommas, TextsAtBars, TextsAtCommas,
                       Conditions, OtherInts, OtherLongs, OtherFloats, Switches, OtherTexts, OtherIntLists,
                       OtherFloatLists, OtherTextLists, FilledTextLists, OtherConditions, IntMaps, Structures),
                      ())

}  // namespace settings

using SettingValues = settings::Values;

// The game's global settings: `Settings::Current().chatInputLimit`. They are filled before the post steps of all other
// tables.
struct Settings : SettingsBase<SettingValues> {
    // The footprint of a player's city on the world map. The first answer holds for ever. Main thread.
    static Vector2Int Size();

    // A list of the script's own, for fields such as unlockFood.
    static Ref<engine::List> GetVisibleConditions(std::string_view text);

    // No key fills these: they are the scripts' own.
    static inline int cityOrderNum = 0;
    static inline VisibleConditions unlockFood, unlockWood;
    static inline bool newLogin = false;
};
BOOST_DESCRIBE_STRUCT(Settings, (),
                      (ReadByKey, Size, GetVisibleConditions, cityOrderNum, unlockFood, unlockWood, newLogin))

}  // namespace game
