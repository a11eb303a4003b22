#include "config/tables/settings/Settings.h"

#include "config/constants/GameCurrencyEnum.h"
#include "config/constants/MapPlaceConfig.h"
#include "config/tables/settings/SettingReader.h"
#include "engine/core/math/Scalar.h"
#include "engine/core/types/Shape.h"
#include "foundation/helpers/CommonUtil.h"
#include "foundation/log/OutputLogger.h"

namespace game {
namespace settings {
namespace {

constexpr IntsWithDefaults intDefaults = {.base_reinforce_unlock = 10,
                                          .max_marching_distance = 1000,
                                          .reconMoveSpeedBase = 1,
                                          .groundMoveSpeed = 1,
                                          .maxSoldiersNum = 1,
                                          .preLineSoldiersNum = 1,
                                          .zombieSiegeEnd = 3,
                                          .exploreRange = 3,
                                          .chestTime = 10,
                                          .rareCardPoolTimeSpd = 1,
                                          .scoutspeed = 1,
                                          .scoutresource = 1,
                                          .timeSpdLimit = 1,
                                          .protectLevelLimit = 8,
                                          .protectLevelLimitTestB = 9,
                                          .battleTipsLevel = 1,
                                          .healTipsLevel = 1,
                                          .guideJiSuProduce = 5,
                                          .guideResourceLimit = 5,
                                          .guideMissionTime = 5,
                                          .skillTriggerIntervalTime = 60,
                                          .skillTriggerAutoDisappearTime = 30,
                                          .allianceRewardsAppear = 1,
                                          .BuildWorkQueueGiftJumpId = 2,
                                          .roadEditing = 5,
                                          .heroBattleLevel = 8,
                                          .heroStationedLevel = 8,
                                          .roadEditLimit = 50,
                                          .recruitBubbleShowLv = 16,
                                          .equipMaterialComposeCount = 4,
                                          .heroEquipSwitch = 12};

constexpr FloatsWithDefaults floatDefaults = {.zombieSiegeRedAlertTime = -1,
                                              .zombieSiegeTipsTime = 10,
                                              .electricityLackParam = 0.5f,
                                              .CoverCollectionInterval = 1,
                                              .allianceResSpeed = 1};

void FillByOwnNames(Values& s, SettingReader& keys) {
    keys.Numbers<IntsOrMinusOne>(s, -1);
    keys.Numbers<IntsOrZero>(s, 0);
    keys.NumbersOr<IntsWithDefaults>(s, intDefaults);
    keys.Numbers<Longs>(s, -1);
    keys.Numbers<FloatsOrZero>(s, 0);
    keys.NumbersOr<FloatsWithDefaults>(s, floatDefaults);
    keys.Cells<Texts>(s);
}

void FillRenamedNumbers(Values& s, SettingReader& keys) {
    s.baseStamina = s.initialEnergy;
    s.baseTrainLimit = keys.Int("soldierTrainTimeBase");
    s.staminaBaseTime = keys.Int("actionExchangeTimes");
    s.staminaExchangeNum = keys.Int("actionExchangeNum");
    s.unlockDailyMissionCastleLevel = keys.Int("unlockDaily");
    s.unlockAllianceCityMove = keys.Int("unlocklianmengqiancheng");
    s.castleInfoMenuCityLevel = keys.Int("castleMenuInfoCityLevel");
    s.maxArmyQueueCount = keys.Int("troopMaxNum");
    s.towerRecoverySpeed = keys.Int("towerRecovery");
    s.nLimitGiftABTestId = keys.Int("TestFirstRechargeToSendHeroID");
    s._NewResNumMax = keys.Int("newResNumMax");
    s.immigrationSwitchAll = keys.Int("ImmigrationSwitchAll");

    s.uploadAvatarCDTime = keys.Int("cdTime", 0);
    s.illegalHeadBanTime = keys.Int("cdTimeRe", 0);
    s.facebookShareBase = keys.Int("facebookshareBase", 0);
    s.facebookShareTerrorist = keys.Int("facebookshareTerrorist", 0);
    s.seekNpcRange = keys.Int("seekRange", 0);
    s.seekResourceRange = keys.Int("resourceSeekRange", 0);
    s.hideCollectionPathLv = keys.Int("hideCollectionPath", 0);
    s.LimitGiftCountdownTime = keys.Int("TestFirstRechargeCountdownTime", 0);
    s._nSciencePromote = keys.Int("sciencePromote", 0);

    s.soldiersMaxLine = keys.Int("SoldiersMaxLine", 1);
    s.halfInitialVision = keys.Int("initialVision", 10);
    s.wallApears = keys.Int("wallAppears", 4);
    s.customAvatarVipLevelLimit = keys.Int("customAvatarJumpVip", 2);
    s.favoriteUpperLimit = keys.Int("favoriteNum", 100);

    s.timeItemWasteTipsValue = s.timeItemOverflowValue;
    s.maxDailyResHelpAmount = keys.Long("dailyMaximumAmountOfResourceAssistance");
    s.heroEquipExclusive = keys.Float("heroEquipexclusive");
    s.defaultAttackDurationTime = keys.Float("DefaultAttackDurationTime", 1);
}

void FillRenamedTexts(Values& s, SettingReader& keys) {
    s.newbieAutoBuildRoads = keys.Text("newBIeRoadWhole");
    s.initSoldiers = keys.Text("initSoldier");
    s.dailyOfferRewards = keys.Text("dailyOfferReward");
    s.dayAndNightTime = keys.Text("worldTimeClient");
    s.jvq2Url = keys.Text("jvq2URL");
    s.showPolicyBuildingLv = keys.Text("ShowPolicyBuildingLv");
    s.updateMailBgPath = keys.Text("announcementPic");
    s.wrenchItemId = keys.Text("wrenchId");
    s.callTradingCenterItemId = keys.Text("callTradingCenter");
    s.LimitGiftABTestId = keys.Text("TestFirstRechargeCountdownID");
    s.strFirstRechargeGift = keys.Text("FirstRechargeToSendHeroReward");
    s.strFirstRechargeGiftABTestId = keys.Text("TestFirstRechargeToHeroCountdownID");
    s.strMonthlyAndWeeklyTestId = keys.Text("TestWeeklyCardID");
    s.activityUnlockStr = keys.Text("unlockfuliBtn");
}

void FillConvertedNumbers(Values& s, SettingReader& keys) {
    s.unlockRankList = static_cast<float>(keys.Int("unlockRankList"));
    s.petitionStayTime = WrappingProduct(keys.Int("petitionStayTime"), 60);
    s.petitionRefreshTime = WrappingProduct(keys.Int("petitionRefreshTime"), 60);
    s.goldChest = WrappingProduct(keys.Int("goldChest", 10), 3600);
    s.gatherPrepareTime = WrappingProduct(engine::Truncate<int64_t>(keys.Float("gatherPrepareTime")), 1000);
    s.performTime = static_cast<float>(keys.Int("heroHelpBuildActionTime")) * 0.001f;
    s.cityFixLevelOpen = keys.Int("cityFixLevelOpen") > 0;
    s.workQueueGuideHeroAmountSwitch = keys.Int("workQueueGuideHeroAmountSwitch") == 1;
    s.shieldLogEntrySwitch = keys.Int("shieldLogEntrySwitch") == 1;

    const int removedAfter = keys.Int("noticeActivityRemovedAfterSeconds");
    s.noticeActivityRemovedAfterSeconds = removedAfter < 1 ? INT32_MAX : removedAfter;
}

void FillWorldGrid(Values&, SettingReader& keys) {
    const auto replace = [&](std::string_view key, std::atomic<int>& size) { size = keys.Int(key, size); };
    replace("worldProhibitTranslateRegion", MapPlaceConfig::HALF_BLACK_FORBIDDEN_AREA_SIZE);
    replace("worldBlackLandRegion", MapPlaceConfig::HALF_BLACK_AREA_SIZE);
}

void FillLists(Values& s, SettingReader& keys) {
    keys.Cells<IntsAtBars>(s, "|");
    keys.Read("actionExchangePrice", s.staminaPrice, "|");
    keys.Read("cardPool1", s.goldBoxProbability, "|");
    keys.Read("cardPool2", s.silverBoxProbability, "|");
    keys.Read("newResGoldSearchLevel", s.resGoldSearchLevel, "|");
    keys.Read("firstDaySupportHeroSetting", s.firstDaySurpportHero, "|");
    keys.Read("sellResourceType", s.sellResourceTypeSet, "|");

    keys.Cells<IntsAtCommas>(s, ",");
    keys.Read("alliancePanelLimit", s.autoJoinRequest, ",");
    keys.Read("unlockLandInteract", s.unlockLandInteract.cityLevels, ",");

    keys.Cells<FloatsAtCommas>(s, ",");
    keys.Read("equipCreatRatio", s.equipCreateRatio, ",");
    keys.Read("callHeroTimeSpd", s.callHeroTimeSpdArr, ",");

    keys.Cells<TextsAtBars>(s, "|");
    keys.Read("commonBossIdClientSwitchParam", s.lvduozheBossIds, "|");
    keys.Read("zombieSiegeTrigger", s.zombieSiegeTriggers, "|");
    keys.Read("loginpopupBuildingLevel", s.loginPopupBuildingLevel, "|");
    keys.Read("buildQueueWorker", s.buildQueueWorkers, "|");
    keys.Read("base_warning_unlock", s.base_warning_unlock, "|:");

    keys.Cells<TextsAtCommas>(s, ",");
    keys.Read("mobileBlock", s.walkableArea, ",");
    keys.Read("useTrueWallWhenUnlockLands", s.useTrueWallWhenUnlockLands, ",");
    if (s.useTrueWallWhenUnlockLands.empty()) s.useTrueWallWhenUnlockLands = {"27", "28", "35", "36"};

    s.castleAssets = Split(keys.Required("castleSuiface"), ',');
    for (std::string& asset : s.castleAssets) asset.insert(0, "WorldMap/Buildings/");
}

void FillConditions(Values& s, SettingReader& keys) {
    keys.Parsed<Conditions>(s, ParseVisibleConditions);
    s.unlockDispatch = ParseVisibleConditions(keys.Text("unlockControlCenter"));
    s.unlockSettingBtn = ParseVisibleConditions(keys.Text("unlockFoundationSetup"));
    s.unlockPower = ParseVisibleConditions(keys.Text("unlockPowerEntrance"));
}

void FillBuildingLevels(Values& s, SettingReader& keys) {
    const auto read = [&](std::string_view key, std::string& group, int& level) {
        std::tie(group, level) = keys.Required<std::pair<std::string, int>>(key, "|");
    };
    std::string unused;
    read("unlockCardDraw", s.unlockCardDrawBuildingGroupId, s.unlockCardDrawLv);
    read("routeDisplayConditions", s.routeDisplayConditionsBuildingGroupId, s.routeDisplayConditionsLv);
    read("waysToBuyDiamonds", s.waysToBuyDiamondsBuildingGroupId, s.waysToBuyDiamondsLv);
    read("collectionDescription", s.needMoreSurvivorBuildingGroupId, s.needMoreSurvivorBuildingLv);
    read("unlockCollectionWay", s.unlockCollectionWayBuildingGroupId, s.unlockCollectionWayBuildingLv);
    read("unlockFashion", unused, s.unlockFashionLv);
    read("unlockHeroHelpFunction", s.unlockHeroHelpGroupId, s.unlockHeroHelpLevel);
    read("unlockSkillTriggerFunction", s.unlockSkillTriggerGroupId, s.unlockSkillTriggerLevel);
    read("unlockWorkQueueAutoHideBtn", s.unlockWorkQueueAutoHideBtnGroupId, s.unlockWorkQueueAutoHideBtnLevel);
    read("workQueueNormalHeroAmountSwitch", s.workQueueNormalHeroAmountSwitchGroupId,
         s.workQueueNormalHeroAmountSwitchLevel);
    read("cityBuyHeroPop", s.cityBuyHeroTipBuildingGroupId, s.cityBuyHeroTipBuildingLv);

    s.allianceRecommendBuildGroupId = "10001";
    s.allianceRecommendNeedLevel = 4;
    if (constexpr auto key = "allianceRecommendCondition"; Parts(keys.Text(key), '|').Count() >= 2) {
        read(key, s.allianceRecommendBuildGroupId, s.allianceRecommendNeedLevel);
    }
}

void FillVectors(Values& s, SettingReader& keys) {
    const auto range = [&](std::string_view key) {
        const Vector2 ends = CommonUtil::SplitStringToVector2(keys.Text(key), '|');
        return Vector2Int{engine::Floor(ends.x), engine::Floor(ends.y)};
    };
    s.childBornInterval = CommonUtil::SplitStringToVector2(keys.Text("childBornInterval"), ',');
    s.bornInterval = CommonUtil::SplitStringToVector4(keys.Text("bornInterval"), ',');
    s.wallZombieRandomRange_csr = range("wallZombieRandomRange_csr");
    s.wallZombieRandomRange_gir = range("wallZombieRandomRange_gir");
    keys.Read("crowPosition", s.crowPosition, "|,");
    s.worldMapPlayerSizeGrids = CommonUtil::GetVector2IntArrBySize(keys.Text("worldMapPlayerSize"));
}

// Some of these only grow, or stay as the last load left them.
void FillSets(Values& s, SettingReader& keys) {
    if (const std::string& text = keys.Text("gIRForbiddenServerIDs"); !text.empty()) {
        const std::vector<int> servers = ParseGoodItems<int>(text, "|");
        s.gIRForbiddenServerIDs.emplace(servers.begin(), servers.end());
    }
    for (const std::string_view land : Parts(keys.Text("guideLandSpecialSetting"), '|')) {
        if (!s.guideLandSpecialSetting) s.guideLandSpecialSetting.emplace();
        s.guideLandSpecialSetting->emplace(land);
    }
    if (!keys.Text("upgradeEffectDisplay").empty()) keys.Read("upgradeEffectDisplay", s.upgradeEffectDisplay, ",");

    const std::string& triggers = keys.Required("skillTriggerSoldierTypeProperty");
    for (const auto& [soldierType, property] : ParseGoodItems<std::pair<int, int>>(triggers, ",|")) {
        s.skillTriggerSoldierTypeProperties.Set(property, soldierType);
    }
}

// "1|20,2|35". Among several items one without a value is skipped; alone it is an error.
IntMap IntPairs(SettingReader& keys, std::string_view key) {
    const std::string& text = keys.Required(key);
    if (text.find_first_of(",|") == text.npos) throw FormatError("it holds no pair");
    return ParsePairs<IntMap>(text, ',', '|', RepeatedKey::LastWins);
}

// "1|a,2|b". Every item must have a value.
template <class Key>
ILDictionary<Key, std::string> TextPairs(SettingReader& keys, std::string_view key) {
    ILDictionary<Key, std::string> map;
    for (const auto& pair : keys.Required<std::vector<std::pair<Key, std::string>>>(key, ",|"))
        map.Add(pair.first, pair.second);
    return map;
}

void FillMaps(Values& s, SettingReader& keys) {
    s.infantryCounterRefation = IntPairs(keys, "infantryLimit");
    s.cavalryCounterRefation = IntPairs(keys, "cavalryLimit");
    s.archerCounterRefation = IntPairs(keys, "archerLimit");
    s.stationRefreshCostMap = IntPairs(keys, "stationRefreshCost");
    s.firstRechargeItemMap = IntPairs(keys, "firstRecharge");
    s.numberOfEvents = IntPairs(keys, "numberofevents");
    s.defaultVision = ParsePairs<ILDictionary<int, float>>(keys.Text("defaultVision"), ',', '|');
    s.resourceTypeJobIDMap = TextPairs<int>(keys, "resourceTypeRelatedJobID");
    s.dicWorkerBuildGroupGiftId = TextPairs<std::string>(keys, "giftBagOfSuperHouse");
    s.resourceUnlockLevelMap = keys.Required<IntMap>("resourceUnlockCityLevel", "|:");

    keys.Read("TownHallUnlockSoldierLevel", s.cityUnlockSoldierMap, ";|,");
    for (const auto& [level, soldiers] : s.cityUnlockSoldierMap) {
        if (soldiers.empty()) throw FormatError(fmt::format("level {} has no soldiers", level));
    }
}

// Keys whose pieces go to fields of their own.
void FillPieces(Values& s, SettingReader& keys) {
    const auto worker = keys.AtLeast<float>(3, "workerMoveSpeed", '|');
    s.cityWorkerWalkSpeed = worker[0];
    s.cityWorkerRunSpeed = worker[1];
    s.cityWorkerTrompSpeed = worker[2];
    s.cityTuicheSpeed = worker[0] * 3;

    const auto hero = keys.AtLeast<int>(2, "playerMoveSpeed", '|');
    s.cityHeroWalkSpeed = static_cast<float>(hero[0]);
    s.cityHeroRunSpeed = static_cast<float>(hero[1]);

    const auto bounds = [&](std::string_view key, char separator) {
        const std::vector<float> pieces = keys.AtLeast<float>(2, key, separator);
        return std::pair(pieces[0], pieces[1]);
    };
    std::tie(s.zombieGroupBornMinTime, s.zombieGroupBornMaxTime) = bounds("CorpseTime", '|');
    std::tie(s.cameraAdjustMin, s.cameraAdjustMax) = bounds("cameraAdjustBoundary", ',');

    if (const auto explore = SplitAs<float>(keys.Text("worldExploreTimeSpd"), ','); explore.size() >= 5) {
        s.worldExploreTimeFactor = explore[0];
        s.worldExploreTimeMultiplier = explore[1];
        s.worldExploreTimeDivisor = explore[2];
        s.worldExploreTimePower = explore[3];
        s.worldExploreTimeAdd = explore[4];
    }
}

void FillVipLogin(Values& s, SettingReader& keys) {
    const auto pieces = keys.AtLeast<int>(3, "vipLoginExp", '|');
    s.vipLoginBasePoint = pieces[0];
    s.vipLoginGrowPoint = pieces[1];
    s.vipLoginMaxPoint = pieces[2];
    if (pieces.size() == 3) return;
    if (pieces.size() == 4) throw FormatError("its item has no points");
    s.vipLoginItemId = pieces[3];
    s.vipLoginItemExpPoint = pieces[4];
}

void FillCurePrices(Values& s, SettingReader& keys) {
    using enum GameCurrencyEnum;
    constexpr std::pair<std::string_view, GameCurrencyEnum> currencies[] = {
        {"cureShiWuPsd", Food},   {"cureGangPsd", Wood},   {"cureTieKuangPsd", Iron},     {"cureXituPsd", Gold},
        {"cureShiYouPsd", Water}, {"cureRanLiaoPsd", Oil}, {"cureDianLiPsd", Electricity}};

    s.currencyCurePriceMap.Clear();
    for (const auto& [key, currency] : currencies) {
        if (auto price = SplitAs<float>(keys.Required(key), ','); price.size() == 4) {
            s.currencyCurePriceMap.Add(static_cast<int>(currency), std::move(price));
        } else {
            OutputLogger::Error(fmt::format("Setting cureRes Error At {}", key));
        }
    }
}

void FillOccupyTimes(Values& s, SettingReader& keys) {
    const auto read = [&](std::string_view key) {
        auto entries = keys.Required<std::vector<SettingList<int>>>(key, ",|");
        if (entries.size() < 2 || !entries[0] || !entries[1]) throw FormatError("it needs two entries");
        entries[0]->front() = entries[1]->front();
        return entries;
    };
    s.kingdomOccupyTime = read("europeatwarking");
    s.kingdomFamousOccupyTime = read("europeatwarming");
}

// Every group but 0 begins with "no avatar". Groups 1 and 2 then offer those of group 0 before their own.
void FillAvatars(Values& s, SettingReader& keys) {
    s.allAvatarHeadName.clear();
    s.avatarData.Clear();
    for (const auto& [name, groupText] :
         keys.Required<std::vector<std::pair<std::string, std::string>>>("avatarData", ",|")) {
        const int group = ParseOrZero<int>(groupText);
        std::vector<std::string>& names = s.avatarData.GetOrAdd(group);
        if (names.empty() && group != 0) names.emplace_back();
        names.push_back(name);
        if (!name.empty() && std::ranges::count(s.allAvatarHeadName, name) == 0) s.allAvatarHeadName.push_back(name);
    }
    const std::vector<std::string>& common = s.avatarData[0];
    for (const int group : {1, 2}) {
        if (auto* names = s.avatarData.Find(group)) names->insert(names->begin() + 1, common.begin(), common.end());
    }
}

// "name|x,y,x,y;name|x,y"
void FillHeroPaths(Values& s, SettingReader& keys) {
    s.heroMovePath.Clear();
    for (const std::string_view path : Parts(keys.Text("heroMovePath"), ';')) {
        const auto [name, numbers] = ParseCell<std::pair<std::string, std::vector<int>>>(path, "|,");
        if (numbers.empty()) throw FormatError(fmt::format("the path '{}' has no points", name));
        std::vector<Vector2Int> points;
        for (size_t i = 0; i + 1 < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
        s.heroMovePath.Add(name, std::move(points));
    }
}

// "gift,hero|count,picture"
void FillFirstRechargeB(Values& s, SettingReader& keys) {
    const auto pieces = Split(keys.Text("fortuneCatRechargeAbuildingBbuildingAndhero"), ',');
    if (pieces.size() != 3) return;
    s.firstRechargeBGiftId = pieces[0];
    s.firstRechargeBPic = pieces[2];
    if (const auto hero = Split(pieces[1], '|'); hero.size() == 2) {
        s.firstRechargeBHeroDict = ILDictionary<std::string, int>{{hero[0], Parse<int>(hero[1])}};
    }
}

}  // namespace

void Values::Fill(SettingReader& keys) {
    // A table without rows ends here, before it can replace the last load's values by defaults.
    keys.Numbers<LeadingInts>(*this, -1);
    actionEnergyCostReduce = Split(keys.Required("actionEnergyCostReduce"), '|');

    for (const auto step :
         {FillByOwnNames, FillRenamedNumbers, FillRenamedTexts, FillConvertedNumbers, FillWorldGrid, FillLists,
          FillConditions, FillBuildingLevels, FillVectors, FillSets, FillMaps, FillPieces, FillVipLogin, FillCurePrices,
          FillOccupyTimes, FillAvatars, FillHeroPaths, FillFirstRechargeB}) {
        step(*this, keys);
    }
}

void Values::RefillWorldGrid() {
    SettingReader keys(*this);
    FillWorldGrid(*this, keys);
}

}  // namespace settings

Vector2Int Settings::Size() {
    static const Vector2Int size = CommonUtil::GetVector2IntSize(Current().worldMapPlayerSize);
    return size;
}

Ref<engine::List> Settings::GetVisibleConditions(std::string_view text) {
    return engine::ToValue(ParseVisibleConditions(text)).As<Ref<engine::List>>();
}

}  // namespace game
