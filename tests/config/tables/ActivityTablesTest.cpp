#include "config/tables/activity/ActivityTables.h"

#include "config/tables/activity/InvasionTables.h"
#include "config/tables/activity/RankedEventTables.h"
#include "config/tables/activity/WheelTables.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

std::vector<std::string> Texts(const RankRewards& rewards) {
    std::vector<std::string> texts;
    for (const auto& reward : rewards)
        texts.push_back(fmt::format("{}..{} {}", reward->start, reward->end, reward->RewardObjects()));
    return texts;
}

TEST(ActivityTables, DerivesWhatNoColumnHolds) {
    SetTexts("growth = Growth");
    LoadTables(R"([ActivityList]
        id=1 showType=1  id=2 showType=2
        [ActivityCycleTask]
        id=1 type=108 desc=growth
        [CrazyMission_QRV]
        id=1 unlock=3 groupDesc=growth reward=r  id=2 unlock=7  id=3 unlock=5
        [ActivityDeadRisingNPC]
        id=1 num=300  id=2 num=-1
        [activityTheGrivelerscNpc]
        id=12 level=2
        [LegendaryGeneralList]
        id=105 stageType=5 activityName=growth personalTarget=1|5000000000)");

    EXPECT_EQ(ActivityListMeta::Get(1)->renderType, 0);
    EXPECT_EQ(ActivityListMeta::Get(2)->renderType, 1);
    const IActivityMetaXDayYGroup& task = *ActivityCycleTaskMeta::Get(1);
    EXPECT_EQ(task.ActivityMissionType(), MissionType::UpgradeBuilding);
    EXPECT_EQ(task.Desc(), "growth");
    EXPECT_EQ(CrownedKingMissionMeta::MAX_DAY(), 7);
    EXPECT_EQ(CrownedKingMissionMeta::Get(1)->groupDesc, "Growth");
    EXPECT_EQ(CrownedKingMissionMeta::Get(1)->Rewards(), "r");
    EXPECT_EQ(ActivityDeadRisingNPCMeta::Get(1)->num, 44);
    EXPECT_EQ(ActivityDeadRisingNPCMeta::Get(2)->num, 255);
    EXPECT_EQ(ActivityTheGrivelerscNpcMeta::Get(12)->level, 2);

    const LegendaryGeneralListMeta& stage = *LegendaryGeneralListMeta::Get(105);
    EXPECT_EQ(stage.prepareStageId, 100);
    EXPECT_EQ(stage.activityName, "Growth");
    EXPECT_THAT(stage.targetScores, Optional(ElementsAre(1, 5'000'000'000)));
    EXPECT_EQ(stage.targetRewards, std::nullopt);

    LoadTables("[CrazyMission_QRV]\n id=1 unlock=2");
    EXPECT_EQ(CrownedKingMissionMeta::MAX_DAY(), 2);
}

TEST(ActivityTables, TheWheelGivesBackItsCostWithoutARange) {
    for (const auto& [range, least, most] :
         {std::tuple("40|60", 40, 60), {"", 50, 50}, {"40", 50, 50}, {"x|60", 0, 60}}) {
        LoadTables(fmt::format("[ActivityZhuanPan]\n id=1 costCp=50 feedbackRange=\"{}\"", range));
        EXPECT_EQ(ActivityZhuanPanMeta::Get(1)->minFeedback, least) << range;
        EXPECT_EQ(ActivityZhuanPanMeta::Get(1)->maxFeedback, most) << range;
    }
}

TEST(ActivityTables, TheWheelsNumbersOutlastALoad) {
    LoadTables("[ActivityZhuanPanNewSetting]\n id=1 name=onePrice times=100  id=2 name=fivePrice times=450");
    LoadTables("[ActivityZhuanPanNewSetting]\n id=1 name=onePrice times=90  id=2 name=other times=1");

    EXPECT_EQ(ActivityZhuanPanNewSettingMeta::onePrice(), 90);
    EXPECT_EQ(ActivityZhuanPanNewSettingMeta::fivePrice(), 450);
    EXPECT_EQ(ActivityZhuanPanNewSettingMeta::onePriceFirst(), 0);
}

TEST(ActivityTables, RankRewardsAreSortedAndReadLeniently) {
    LoadTables(R"([HellActivityMain]
        id=1 leaderboardrewards=4|10|b,1|3|a,2|2  id=2
        [LegendaryGeneralReward]
        id=1 rankReward=4|b,1-3|a,1-2-3|c,x|d,5|e|f)");

    EXPECT_THAT(Texts(HellActivityMainMeta::Get(1)->leadboardRewardList()), ElementsAre("1..3 a", "4..10 b"));
    EXPECT_THAT(HellActivityMainMeta::Get(2)->leadboardRewardList(), IsEmpty());

    const LegendaryGeneralRewardMeta& legendary = *LegendaryGeneralRewardMeta::Get(1);
    EXPECT_THAT(legendary.rewardsRange, Optional(ElementsAre("4", "1-3", "1-2-3", "x", "5")));
    EXPECT_THAT(legendary.rewards, Optional(ElementsAre("b", "a", "c", "d", "e")));
    EXPECT_THAT(Texts(legendary.leadboardRewardList()), ElementsAre("0..0 c", "0..0 d", "1..3 a", "4..4 b"));
    legendary.ProcessLeaderBoardRewards("9|z");
    EXPECT_THAT(legendary.leadboardRewardList(), SizeIs(4));

    EXPECT_THAT(LoadTables("[LegendaryGeneralReward]\n id=1 rankReward=1|a,2"), ElementsAre(HasSubstr("too few")));
}

TEST(ActivityTables, OnlyTheFirstEventOfATypeIsSplit) {
    for (int load = 0; load < 2; ++load) {
        LoadTables("[LegendaryGeneralEvent]\n id=1 type=t jumpinfo=a,b  id=2 type=t jumpinfo=c,d");
        EXPECT_THAT(LegendaryGeneralEventMeta::GetEventListByType("t"), Optional(ElementsAre("a", "b", "c,d")));
    }
    EXPECT_FALSE(LegendaryGeneralEventMeta::GetEventListByType("u"));
    EXPECT_THROW(LoadTables("[LegendaryGeneralEvent]\n id=1 type=t"), std::runtime_error);
}

TEST(ActivityTables, HellMissionsAreSortedByTypeOnlyOnce) {
    using Mission = HellActivityMissionMeta;
    LoadTables("[HellActivityMission]\n id=1 type=1 typename=one  id=2 type=2  id=3 type=1");
    EXPECT_EQ(Mission::Get(1)->typename_, "one");
    EXPECT_THAT(Ids(*Mission::GetMetaByType(2, Mission::GetMetaByType(1, std::nullopt))), ElementsAre("1", "3", "2"));
    EXPECT_EQ(Mission::GetMetaByType(3, std::nullopt), std::nullopt);

    LoadTables("[HellActivityMission]\n id=4 type=1");
    EXPECT_THAT(Ids(*Mission::GetMetaListByTypeUnsafe(1)), ElementsAre("1", "3"));
}

}  // namespace
}  // namespace game
