#include "config/tables/settings/Settings.h"

#include "collections/ResetAtEnd.h"
#include "collections/Singleton.h"
#include "config/ConfigTypes.h"
#include "config/MetaManager.h"
#include "config/constants/MapPlaceConfig.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/TableRegistry.h"
#include "config/tables/settings/AllianceSetting.h"
#include "support/Scripts.h"
#include "support/Tables.h"

#include <thread>

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

using Rows = std::map<std::string, std::string>;

std::string Table(std::string_view name, const Rows& rows) {
    std::string text = fmt::format("[{}]\n", name);
    for (const auto& [key, value] : rows) text += fmt::format("id={0} name={0} value=\"{1}\"\n", key, value);
    return text;
}

// The default content's settings with some of them changed; an empty value takes a key out.
std::string TableWith(Rows changes) {
    static const Rows defaults = [] {
        LoadDefaultTables();
        return Rows(Settings::Current().properties.begin(), Settings::Current().properties.end());
    }();
    changes.insert(defaults.begin(), defaults.end());
    return Table("Setting_QRV", changes);
}

std::vector<std::string> LoadWith(Rows changes) {
    return LoadTables(TableWith(std::move(changes)));
}

TEST(Settings, NumbersHaveDefaultsAndConversions) {
    ASSERT_THAT(LoadWith({{"scopeLimit", "x"},
                          {"cdTime", "7"},
                          {"initialEnergy", "90"},
                          {"gatherPrepareTime", "2.7"},
                          {"noticeActivityRemovedAfterSeconds", "0"},
                          {"shieldLogEntrySwitch", "2"},
                          {"cityFixLevelOpen", "2"},
                          {"petitionRefreshTime", "2147483647"},
                          {"worldBlackLandRegion", "20"}}),
                IsEmpty());

    const SettingValues& s = Settings::Current();
    EXPECT_EQ(s.scopeLimit, -1);
    EXPECT_EQ(s.roadEditLimit, 50);
    EXPECT_EQ(s.electricityLackParam, 0.5f);
    EXPECT_EQ(s.uploadAvatarCDTime, 7);
    EXPECT_EQ(s.baseStamina, 90);
    EXPECT_EQ(s.gatherPrepareTime, 2000);
    EXPECT_EQ(s.petitionStayTime, -60);
    EXPECT_EQ(s.petitionRefreshTime, -60);  // wrapped
    EXPECT_EQ(s.goldChest, 36000);
    EXPECT_EQ(s.noticeActivityRemovedAfterSeconds, INT32_MAX);
    EXPECT_FALSE(s.shieldLogEntrySwitch);
    EXPECT_TRUE(s.cityFixLevelOpen);
    EXPECT_EQ(MapPlaceConfig::HALF_BLACK_AREA_SIZE, 20);
    EXPECT_EQ(MapPlaceConfig::HALF_BLACK_FORBIDDEN_AREA_SIZE, 3);
}

TEST(Settings, TakesStructuredValuesApart) {
    ASSERT_THAT(LoadWith({{"europeatwarking", "5|9,7|8"},
                          {"avatarData", "a|0,b|1,c|1,d|2,a|3"},
                          {"cureGangPsd", "1,2,3"},
                          {"heroMovePath", "p|1,2,3,4,5;p|0,0"},
                          {"infantryLimit", "1|2,9,1|3"},
                          {"crowPosition", "1,2|3,4"},
                          {"TownHallUnlockSoldierLevel", "1|a,b;2"},
                          {"wallZombieRandomRange_csr", "-0.5|2.9"},
                          {"unlockLandInteract", "3,5,8"},
                          {"base_warning_unlock", "a:b||c"},
                          {"fortuneCatRechargeAbuildingBbuildingAndhero", "gift,hero|2,pic"}}),
                IsEmpty());

    const SettingValues& s = Settings::Current();
    EXPECT_THAT(s.kingdomOccupyTime, ElementsAre(Optional(ElementsAre(7, 9)), Optional(ElementsAre(7, 8))));
    EXPECT_THAT(s.avatarData.ToList(), ElementsAre(ElementsAre("a"), ElementsAre("", "a", "b", "c"),
                                                   ElementsAre("", "a", "d"), ElementsAre("", "a")));
    EXPECT_THAT(s.allAvatarHeadName, ElementsAre("a", "b", "c", "d"));
    EXPECT_THAT(s.currencyCurePriceMap.KeyList(), ElementsAre(6, 9, 10, 8, 11, 12));
    EXPECT_THAT(s.heroMovePath["p"], ElementsAre(Vector2Int{1, 2}, Vector2Int{3, 4}));
    EXPECT_THAT(s.infantryCounterRefation, ElementsAre(Pair(1, 3)));
    EXPECT_THAT(s.crowPosition, ElementsAre(Vector2Int{1, 2}, Vector2Int{3, 4}));
    EXPECT_THAT(s.cityUnlockSoldierMap, ElementsAre(Pair(1, ElementsAre("a", "b"))));
    EXPECT_EQ(s.wallZombieRandomRange_csr, (Vector2Int{-1, 2}));
    EXPECT_THAT(*s.base_warning_unlock, ElementsAre(Optional(SizeIs(2)), std::nullopt, Optional(SizeIs(1))));
    EXPECT_THAT(s.firstRechargeBHeroDict, Optional(ElementsAre(Pair("hero", 2))));
    EXPECT_THAT(s.useTrueWallWhenUnlockLands, ElementsAre("27", "28", "35", "36"));
    EXPECT_EQ(s.castleAssets[0], "WorldMap/Buildings/castle1");
    EXPECT_EQ(s.unlockLandInteract.GetNeedCityLevel(3), 8);
    EXPECT_EQ(s.unlockLandInteract.GetNeedCityLevel(0), 0);
    EXPECT_FALSE(s.unlockLandInteract.TryGetNeedCityLevel(4));
}

TEST(Settings, ABadValueEndsTheFillAndIsNamed) {
    const Rows cases = {{"vipLoginExp", "10|5|100|7"},
                        {"workerMoveSpeed", "1|2"},
                        {"infantryLimit", "7"},
                        {"unlockFashion", "10001"},
                        {"europeatwarming", ",1|2"},
                        {"avatarData", "a"},
                        {"unlockVip", "1|2001"},
                        {"hideexit", "1||2"},
                        {"heroMovePath", "p|"},
                        {"defaultVision", "1|1,1|2"},
                        {"TownHallUnlockSoldierLevel", "1|"},
                        {"worldMapPlayerSize", "2"},
                        {"worldMapPlayerSize", "10000|10000"},
                        {"CorpseTime", "1|2|x"},
                        {"cameraAdjustBoundary", "1,2,x"},
                        {"giftBagOfSuperHouse", "a|b,c"},
                        {"cureXituPsd", ""}};
    for (const auto& [key, value] : cases) {
        EXPECT_THAT(LoadWith({{key, value}}), ElementsAre(HasSubstr("setting " + key + ":")));
    }
}

TEST(Settings, SomeValuesOutlastALoad) {
    LoadWith({{"guideLandSpecialSetting", "a"},
              {"gIRForbiddenServerIDs", "1|x|2"},
              {"skillTriggerSoldierTypeProperty", "3|1,4|2,x|3"}});
    EXPECT_EQ(Settings::Size(), (Vector2Int{2, 2}));
    LoadWith({{"guideLandSpecialSetting", "b"}, {"worldMapPlayerSize", "3|3"}});

    EXPECT_EQ(Settings::Size(), (Vector2Int{2, 2}));
    EXPECT_THAT(Settings::Current().guideLandSpecialSetting, Optional(ElementsAre("a", "b")));
    EXPECT_THAT(Settings::Current().gIRForbiddenServerIDs, Optional(ElementsAre(1, 2)));
    EXPECT_THAT(Settings::Current().skillTriggerSoldierTypeProperties, IsSupersetOf({Pair(1, 3), Pair(2, 4)}));

    EXPECT_THAT(LoadTables(Table("Setting_QRV", {{"chatInputLimit", "1"}})),
                ElementsAre(HasSubstr("actionEnergyCostReduce")));
    EXPECT_EQ(Settings::Current().chatInputLimit, 200);
}

TEST(Settings, ReachTheWorldGridInEachRunThoughTheSameFileIsLoadedOnce) {
    const Bytes file =
        WriteTableFile(ParseTableSource(TableWith({{"worldBlackLandRegion", "20"}})), TableGeneration::Third);
    AddConfigTypes();
    ResetAtEnd::AddDescribed();
    for (int run = 0; run < 2; ++run) {
        MetaManager::StartParseMeta(file);
        EXPECT_EQ(MapPlaceConfig::HALF_BLACK_AREA_SIZE, 20) << run;
        Singletons::EndAll();
    }
}

TEST(Settings, TheFirstOfARepeatedNameWinsInEveryGeneration) {
    for (const auto generation : {TableGeneration::First, TableGeneration::Second, TableGeneration::Third}) {
        const auto errors = LoadTables(R"([AllianceSetting]
            id=1 name=freeLevel  id=2 name=freeLevel value=4  id=3 name=freeLevel value=5  id=4 name=freeLevel value=6
            id=5 name=createConsume value=7)",
                                       generation);

        EXPECT_THAT(errors, AllOf(Not(IsEmpty()), Each(HasSubstr("Setting has repeate key:freeLevel"))));
        EXPECT_EQ(AllianceSetting::Current().freeLevel, 4);
        EXPECT_EQ(AllianceSetting::Current().createConsume, 7);
    }
}

TEST(Settings, AlliancesHaveTheirOwn) {
    LoadTables(Table(
        "AllianceSetting",
        {{"allianceWarehouse", "1|5000,9,6|300000,1|1"}, {"domesticProtection", "3|0.25"}, {"donateMaxTime", "x"}}));

    const AllianceSettingValues& s = AllianceSetting::Current();
    EXPECT_THAT(s.allianceWareouseLimitMap,
                ElementsAre(Pair(GameCurrencyEnum::Diamond, 5000), Pair(GameCurrencyEnum::Food, 300000)));
    EXPECT_EQ(s.territoryProtectionValue, 0.25f);
    EXPECT_EQ(s.donateMaxTime, -1);
    EXPECT_EQ(s.broadcastInvite, -1);
}

TEST(Settings, ScriptsReadAndWriteThoseOfTheLastLoad) {
    TableRegistry::Game();
    engine::Domain domain;
    domain.AddListedTypes();
    CompileScript(domain, R"(void Run() {
        Check(Settings::chatInputLimit == 99 && AllianceSetting::createConsume == 500 && !Settings::newLogin);
        Settings::discordLink = "written";
        @Settings::unlockFood = Settings::GetVisibleConditions("4|3");
    })");
    LoadWith({{"chatInputLimit", "99"}});

    CallScript(domain, "Run");
    EXPECT_EQ(Settings::Current().discordLink, "written");
    EXPECT_EQ(Settings::unlockFood->size(), 1u);
}

TEST(Settings, ConditionsHaveTheClassOfTheirType) {
    const auto conditions = *ParseVisibleConditions("1|2001|5,2,96|7|8,4|3,42");

    ASSERT_EQ(conditions.size(), 5u);
    EXPECT_EQ(RefCast<StringIntParamVisibleCondition>(conditions[0])->value1, "2001");
    EXPECT_EQ(RefCast<SimpleVisibleCondition>(conditions[1])->type, VisibleConditionType::FirstGetItem);
    EXPECT_EQ(RefCast<DoubleIntParamVisibleCondition>(conditions[2])->value2, 8);
    EXPECT_EQ(RefCast<SinlgeIntParamVisibleCondition>(conditions[3])->value, 3);
    EXPECT_FALSE(conditions[4]);
    EXPECT_FALSE(ParseVisibleConditions(""));
}

TEST(SettingsThreads, TheMainThreadUsesThemDuringAReload) {
    LoadWith({});
    std::atomic<bool> done = false;
    const std::jthread loader([&] {
        for (int i = 0; i < 5; ++i) LoadWith({});
        done = true;
    });
    do {
        Settings::Current().discordLink += "x";
        ASSERT_EQ(Settings::Current().allAvatarHeadName.size(), 3u);
        std::this_thread::yield();
    } while (!done);
}

}  // namespace
}  // namespace game
