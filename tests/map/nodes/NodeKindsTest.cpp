#include "config/ClientConfig.h"
#include "engine/time/Clock.h"
#include "map/NodeFixture.h"
#include "map/nodes/AllianceSimpleInfoVO.h"
#include "map/nodes/MapNodeAllianceCastleContext.h"

namespace game {
namespace {

using NodeKinds = NodeFixture;

TEST_F(NodeKinds, ARecycledNodeTellsNobodyAndItsCoordinateFollowsItsNextUse) {
    MapNodeVO& node = Report(Field, 3 + 3600 * 4);
    const Ref<ICoordinateVO> coordinate = &node.coordinate();
    EXPECT_EQ(node.position(), (Vector2{3.5f, 4.5f}));
    std::string heard;
    node.onFieldChanged.Add([&](const std::string& name) { heard += name; }).Keep();
    node.AddChange(MapNodeVOField::ARMY_INFO);
    Step();
    node.AddChange(MapNodeVOField::STATUS);
    nodes.Destroy(node.index());
    Step();
    EXPECT_EQ(heard, "ArmyInfo");

    EXPECT_EQ(&Report(Field, 9), &node);
    EXPECT_EQ(coordinate->x(), 9);
}

TEST_F(NodeKinds, OneFieldAtATimeHasTheHighlight) {
    std::string heard;
    for (const int index : {1, 2}) {
        auto& field = Report<MapNodeOccupyResVO>(Occupiable, index);
        field.OnSelect = [&, index] { heard += fmt::format("{}{} ", field.isSelect ? '+' : '-', index); };
    }
    Report(Field, 3);
    for (const int index : {1, 2, 3, 1}) MapNodeOccupyResVO::ShowSelectEffect(index, true);
    EXPECT_EQ(heard, "+1 -1 +2 -2 +1 ");

    nodes.Destroy(1);
    EXPECT_FALSE(Report<MapNodeOccupyResVO>(Occupiable, 8).isSelect);
}

TEST_F(NodeKinds, ANodeThatGoesLeavesTheEntriesThatAnotherHasTakenOver) {
    Report<MapWorldEventVO>(WorldEvent, 1).UpdateEventInfo(true, 77, "a", false, "");
    auto& newer = Report<MapWorldEventVO>(WorldEvent, 2);
    newer.UpdateEventInfo(true, 77, "b", false, "");
    nodes.Destroy(1);
    EXPECT_EQ(MapWorldEventVO::TryUpdateEventInfo(true, 77, "c", true, ""), &newer);
    nodes.Destroy(2);
    EXPECT_FALSE(MapWorldEventVO::TryUpdateEventInfo(true, 77, "c", true, ""));

    auto& castle = Report<MapNodeAllianceCastleVO>(Castle, 10);
    castle.InitArea({{{5, 0}}});
    castle.InitArea({{{0, 0}, {1, 0}, {0, -1}}});
    EXPECT_FALSE(nodes.GetAreaNode(15));
    EXPECT_EQ(nodes.GetAreaNode(-1), &castle);
    auto& building = Report<MapNodeAllianceBuildingVO>(Building, 12);
    building.InitArea({{{-1, 0}}});
    nodes.Destroy(10);
    EXPECT_FALSE(nodes.GetAreaNode(10));
    EXPECT_EQ(nodes.GetAreaNode(11), &building);
}

TEST_F(NodeKinds, ABuildingsStatusIsToldWhenItChangesAndEndsByItself) {
    auto& building = Report<MapNodeAllianceBuildingVO>(Building, 1);
    std::string heard;
    building.OnBuildingStateChange = [&] { heard += fmt::format("state{} ", building.Status()); };
    building.OnBuildingInfoChange = [&] { heard += "info "; };
    const int64_t end = ClientConfig::serverTime() + 5000;
    for (const int64_t until : {end, end, end + 1}) building.UpdateBuildingStatus(2, until);
    EXPECT_EQ(heard, "state2 info info ");
    engine::Clock::Advance(6);
    EXPECT_EQ(building.Status(), 0);
}

TEST_F(NodeKinds, ACastlesOwnerIsANumberOrHasNoTerritory) {
    auto& castle = Report<MapNodeAllianceCastleVO>(Castle, 1);
    const std::pair<const char*, std::optional<int64_t>> cases[] = {{"", 0}, {"0", 0}, {"12", 12}, {"x", {}}};
    for (const auto& [id, owner] : cases) {
        castle.UpdateCastleInfo(id, false, "icon", "", "", "", 2, 0, false);
        EXPECT_EQ(castle.TerritoryOwner(), owner) << id;
    }
    EXPECT_EQ(castle.Lod7Icon, "icon_red");
}

TEST_F(NodeKinds, TheFirstCastleKeepsACellAndItsRecordOutlivesTheAreas) {
    using Castles = MapNodeAllianceCastleContext;
    Report<MapNodeAllianceCastleVO>(Castle, 7).allianceId = "12";
    Castles::AddCastleArea(0, 0, 3, 7);
    Castles::AddCastleArea(6, 0, 3, 8);
    Castles::AddCastleArea(-9, 0, 3, 9);
    EXPECT_EQ(Castles::GetCastleAllianceId(3, 3), "12");
    EXPECT_EQ(Castles::GetCastleIndex(4, 3), 8);
    EXPECT_FALSE(Castles::GetCastleByIndexTryTry(9));
    EXPECT_FALSE(Castles::InCastleArea(11, 5, 1));
    EXPECT_TRUE(Castles::InCastleArea(11, 5, INT32_MAX));

    for (const int index : {7, 8, 7, 7}) Castles::AddAllianceCastle("12", index);
    Castles::GetAllianceCastleList("12")->items.emplace_back(int64_t{7});
    Castles::RemoveAllianceCastle("12", 7);
    EXPECT_THAT(Castles::GetCastleListByLevel("12", 1), testing::ElementsAre(7, 7, 7));

    Castles::Initilize();
    EXPECT_FALSE(Castles::InCastleArea(0, 0));
    EXPECT_EQ(Castles::SearchNearestCastle(3, 50)->index, 7);
    EXPECT_EQ(Castles::SearchNearestCastle(4, 50)->index, 8);
}

TEST(AllianceFlag, TakesTheFirstOfAListForWhatIsNotInIt) {
    const auto flag = AllianceFlagInfo::Make("nonsense", "lianmeng_tuan3", -1, 7);
    EXPECT_EQ(flag->bannerStyle, "lianmeng_beijing01");
    EXPECT_EQ(flag->bannerColor(), engine::ToColour({0xD6, 0x00, 0x7B}));
    EXPECT_EQ(flag->badgeColor(), engine::ToColour({0xFF, 0xBE, 0xFF}));
    EXPECT_FALSE(flag->Update("", "lianmeng_tuan3", -1, 7));
    EXPECT_TRUE(flag->Update("", "", 1, 2));
    EXPECT_EQ(flag->badgeColorIndex, 2);
}

}  // namespace
}  // namespace game
