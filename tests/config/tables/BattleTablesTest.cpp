#include "config/tables/battle/NpcTables.h"
#include "config/tables/battle/RaidTables.h"
#include "foundation/log/OutputLogger.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(NpcTables, DerivesTipStyleTotalAndFootprint) {
    SetTexts("npcPowerTips001 = {0} of {1}");
    LoadTables(R"([Npc]
        id=1 style=-1 level=7 suggestTroops=1000|2 soilder1=301|50 soilder3=302:20 size=2|3 textureBattleReport=t
        id=2 suggestTroops=1000)");
    const NpcMeta &full = *NpcMeta::Get(1), &bare = *NpcMeta::Get(2);
    EXPECT_THAT(std::tie(full.style, full.suggestTip, full.soldierCount, full.headTexture),
                FieldsAre(7, "1000 of 2", 70, "Serialized/NpcHead/t"));
    EXPECT_EQ(full.Size(), Vector2Int(2, 3));
    EXPECT_THAT(full.grids(), SizeIs(6));

    EXPECT_EQ(bare.suggestTip, "");
    EXPECT_EQ(bare.Size(), Vector2Int(1, 1));
    EXPECT_THAT(bare.grids(), IsEmpty());
    EXPECT_ANY_THROW(LoadTables("[Npc]\n id=1 soilder2=301"));
}

TEST(NpcTables, TheCombinedCellsComeBeforeThoseOfATeam) {
    LoadTables("[Npc]\n id=1 soilder=a:10 soilder1=x|1 soilder2=b|20 hero=h:1:2|bad:1 hero1=x|1|1 hero3=k|3|4");
    const NpcMeta& npc = *NpcMeta::Get(1);
    EXPECT_THAT(npc.getSoldier(0).value(), FieldsAre("a", 10));
    EXPECT_THAT(npc.getSoldier(1).value(), FieldsAre("b", 20));
    EXPECT_FALSE(npc.getSoldier(2));
    EXPECT_THAT(npc.getHero(0).value(), FieldsAre("h", 1, 2, Eq(std::nullopt)));
    EXPECT_ANY_THROW(npc.getHero(1));
    EXPECT_EQ(npc.getHero(5)->heroId, "k");
    EXPECT_EQ(npc.getHero(-1)->heroId, "k");
}

TEST(NpcTables, TheNewerFormHasSkillsAndNeedsItsTip) {
    LoadTables("[NewNpcMeta]\n id=1 suggestTroops=1|2 hero2=h|1|2 hero2Skill=s|3,t|4 npcReward=a|1,b");
    EXPECT_THAT(NewNpcMeta::Get(1)->getHero(1)->skills.value(), ElementsAre(FieldsAre("s", 3), FieldsAre("t", 4)));
    EXPECT_THAT(NewNpcMeta::Get(1)->dropGroup(), Optional(ElementsAre("a", "b")));
    EXPECT_ANY_THROW(LoadTables("[NewNpcMeta]\n id=1 suggestTroops=1"));
}

TEST(NpcTables, HordesLeaveOutUnknownZombiesWhichABossLogs) {
    LoadTables(R"([Npc]
        id=1 ZombieGroup=11|2,13|1,12|-1  id=2 ZombieGroup=11
        [WorldBoss]
        id=1 ZombieGroup=11|1,12|2,13|1 zombieAnimationGroup=11|1
        [Zombie]
        id=11 asset=a  id=12 asset=b type=2)");
    std::vector<std::string> logged;
    const auto listening = OutputLogger::NewEntry.Add([&](const auto& entry) { logged.push_back(entry.Message); });
    EXPECT_THAT(NpcMeta::Get(1)->monsterPaths(), Optional(ElementsAre("a", "a")));
    EXPECT_FALSE(NpcMeta::Get(1)->monsterBattlePaths());
    EXPECT_ANY_THROW(NpcMeta::Get(2)->monsterPaths());

    const WorldBossMeta& boss = *WorldBossMeta::Get(1);
    EXPECT_FALSE(boss.Is3DModel);
    EXPECT_THAT(boss.monsterPaths(), Optional(ElementsAre("a", "b", "b")));
    EXPECT_TRUE(boss.Is3DModel);
    EXPECT_THAT(boss.monsterBattlePaths(), Optional(ElementsAre("a")));
    EXPECT_FALSE(boss.Is3DModel);
    EXPECT_THAT(logged, Contains(HasSubstr("zombized id exception :13")).Times(1));
}

TEST(Tables, ANumberThatWouldExhaustTheMemoryFailsItsRow) {
    const std::string huge = "11|2147483647";
    const std::array<std::string, 3> cases[] = {
        {"Npc", "size", "10000|10000"},
        {"Npc", "ZombieGroup", huge},
        {"Npc", "ZombieGroup", "1|9000,2|-9000,3|9000"},
        {"Npc", "zombieAnimationGroup", huge},
        {"WorldBoss", "size", huge},
        {"WorldBoss", "ZombieGroup", huge},
        {"WorldBoss", "zombieAnimationGroup", huge},
        {"CastlePosition", "castleSize", huge},
        {"NewResRefresh_QRV", "size", huge},
        {"DBuilding", "size", huge},
    };
    for (const auto& [table, column, cell] : cases) {
        EXPECT_THAT(
            [&] { LoadTables(fmt::format("[{}]\n id=7 {}={}", table, column, cell)); },
            ThrowsMessage<std::exception>(HasSubstr(table.substr(0, table.find('_')) + "Meta id 7: column " + column)));
    }
}

TEST(RaidTables, RewardGroupsHoldOnlyTheLastLoad) {
    for (int load = 0; load < 2; ++load) {
        LoadTables("[RaidSeasonRank_QRV]\n id=1 rewardGroup=1  id=2 rewardGroup=2  id=3 rewardGroup=1");
        EXPECT_THAT(Ids(RaidSeasonRank_QRVMeta::GetListByGroupID(1).value()), ElementsAre("1", "3"));
    }
    EXPECT_FALSE(RaidSeasonRank_QRVMeta::GetListByGroupID(3));
}

TEST(RaidTables, QueuesKnowWhatUnlocksThem) {
    LoadTables(R"([BattleQueue_QRV]
        id=1 condition=2|2001
        [BattleQueueMeta]
        id=1 buildingGroupId=g  id=2 buildingGroupId=g  id=3)");
    EXPECT_EQ(BattleQueue_QRVMeta::Get(1)->battleQueueType, BattleQueueType::Tech);
    EXPECT_EQ(BattleQueue_QRVMeta::Get(1)->battleQueueParam, "2001");
    EXPECT_EQ(BattleQueueMeta::GetTruckIdFromBuildGroup("g"), "2");
    EXPECT_EQ(BattleQueueMeta::GetTruckIdFromBuildGroup(""), "");
    EXPECT_THAT(BattleQueueMeta::Get(3)->unlockScienceIdList, ElementsAre(""));
    EXPECT_ANY_THROW(LoadTables("[BattleQueue_QRV]\n id=1 condition=2"));
}

}  // namespace
}  // namespace game
