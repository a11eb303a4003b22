#include "config/ConfigTypes.h"
#include "config/tables/city/UnlockAreaTables.h"
#include "support/Scripts.h"
#include "support/Tables.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using namespace support;
using namespace testing;

TEST(UnlockAreaTables, TheOrderOfUnlockingSkipsGaps) {
    LoadTables(R"([Innermap_QRV]
        id=11 order=1   id=12 order=2   id=15 order=5   id=16 order=5   id=17   id=18 order=2147483647)");

    EXPECT_EQ(InnermapMeta::firstArea()->id, "11");
    EXPECT_EQ(InnermapMeta::GetNextUnlock("12")->id, "15");
    for (const char* area : {"15", "18", "99"}) EXPECT_EQ(InnermapMeta::GetNextUnlock(area), nullptr) << area;
    for (const auto& [order, area] : {std::pair(5, 15), {4, -1}, {-1, -1}})
        EXPECT_EQ(InnermapMeta::GetInnermapIdIntByOrder(order), area);
}

TEST(UnlockAreaTables, ReadsPlaceNeedsAndMonsters) {
    LoadTables(R"([Innermap_QRV]
        id=13 order=1 needResource=7|500 enventpos=4|5 exploration=10001|3 coverMonster=c1|m1,c2|m2,c1|m3
              frogParam=1:0.5|2|3:2|1:1.5 triggerEvent=2|1005 monsterid=7 power=10 explorationReportChest=a,b
        id=14 order=2 needResource=7 enventpos=4|5|6 exploration=10001 triggerEvent=2 monsterid=8 power=10
        [Npc]
        id=7 power=300)");

    const InnermapMeta& full = *InnermapMeta::Get(13);
    EXPECT_THAT(std::tie(full.areaX, full.areaY, full.x, full.y, full.size), FieldsAre(5, 1, 42, 10, 8));
    EXPECT_THAT(std::tie(full.resType, full.resNeed, full.eventBubbleX, full.eventBubbleY), FieldsAre(7, 500, 4, 5));
    EXPECT_THAT(InnermapMeta::GetBuildingLevelEffectedAreas("10001").value(), ElementsAre("13"));
    EXPECT_THAT(full.dicFrogParam, ElementsAre(Pair(1, 1.5f), Pair(3, 2.0f)));
    EXPECT_THAT(full.puzzleMiniData, Optional(FieldsAre(InnermapMeta::PuzzleMiniLevelType::NewPuzzleMini, 1005)));
    EXPECT_EQ(full.monsterCover, "c1");
    EXPECT_EQ(full.GetMonserIdByCoverId("c1"), "m1");
    EXPECT_EQ(full.GetMonserIdByCoverId("c3"), std::nullopt);
    EXPECT_EQ(full.GetMonserIdByCoverId(""), "");
    EXPECT_EQ(full.GetFightPower(), 300);
    EXPECT_TRUE(full.HasReportDisplay() && full.IsAreaHasMonstersToFight());

    const InnermapMeta& bare = *InnermapMeta::Get(14);
    EXPECT_THAT(std::tie(bare.resType, bare.resNeed, bare.eventBubbleX, bare.eventBubbleY), FieldsAre(-1, 0, -1, -1));
    EXPECT_EQ(bare.GetMonserIdByCoverId("c1"), "");
    EXPECT_EQ(bare.GetFightPower(), 10);
    EXPECT_FALSE(bare.puzzleMiniData || bare.HasReportDisplay() || bare.IsAreaHasMonstersToFight());
}

TEST(UnlockAreaTables, AReloadRenewsTheIndexesButNotTheSharedQueue) {
    constexpr std::string_view areas = R"([Innermap_QRV]
        id=1 order=1 outline=2 coverId=c   id=2 order=2 outline=1 innermapId=1 needChapter=k
        id=3 order=3 outline=2 innermapId=1 exploreMission=m   id=4 order=4)";
    LoadTables(areas);
    AddConfigTypes();
    engine::Domain domain;
    domain.AddListedTypes();
    CompileScript(domain, "string Take() { return InnermapMeta::GetOutlineOrderQueue().Dequeue().id; }");
    EXPECT_EQ(CallScript(domain, "Take").ToText(), "2");

    LoadTables(areas);
    EXPECT_THAT(Ids(InnermapMeta::outLineOrders()), ElementsAre("2", "1", "3"));
    EXPECT_THAT(InnermapMeta::GetCanExploreAreaAfterUnlock("1").value(), ElementsAre("2", "3"));
    EXPECT_THAT(InnermapMeta::chapterMissionMap(), ElementsAre(Pair("k", ElementsAre("2"))));
    EXPECT_THAT(InnermapMeta::exploreMissionMap(), ElementsAre(Pair("m", ElementsAre("3"))));
    EXPECT_THAT(InnermapMeta::cityHallRebuiltRefreshAreas(), ElementsAre("1"));

    const Ref<AreaQueue> queue = InnermapMeta::GetOutlineOrderQueue();
    EXPECT_EQ(queue->Dequeue()->id, "1");
    EXPECT_EQ(queue->Dequeue()->id, "3");
    EXPECT_THROW(queue->Dequeue(), std::out_of_range);
}

TEST(UnlockAreaTables, ListsAnInitialEventOnce) {
    LoadTables(R"([InitialEventMeta]
        id=1 region=r x=1 value=v fogEmptyPosX=2 fogEmptyPosY=65 fogEmptySize=1
        id=2 region=r x=1 value=v fogEmptyPosX=2 fogEmptyPosY=66 fogEmptySize=1
        id=3 region=r x=1 value=w display=1 fogEmptyPosX=2 fogEmptyPosY=2)");

    EXPECT_THAT(Ids(InitialEventMeta::GetEvents("r", true).value()), ElementsAre("1", "3"));
    EXPECT_THAT(Ids(InitialEventMeta::GetEvents("r", false).value()), ElementsAre("1"));
    EXPECT_FALSE(InitialEventMeta::GetEvents("s", true));
    EXPECT_THAT(InitialEventMeta::GetEvents("s", false), Optional(IsEmpty()));
    for (const int id : {1, 2, 3}) EXPECT_EQ(InitialEventMeta::Get(id)->hasAvailableFog, id == 1) << id;
}

}  // namespace
}  // namespace game
