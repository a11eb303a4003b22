#include "engine/render/renderers/Renderer.h"
#include "engine/scene/World.h"
#include "map/NodeFixture.h"
#include "map/nodes/AllianceSimpleInfoVO.h"
#include "map/territory/AllianceBoundVO.h"
#include "map/territory/MapAllianceAreaUtils.h"
#include "map/territory/MapBoundComponent.h"

#include <thread>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using State = AllianceBuildingState;
using Areas = MapAllianceAreaUtils;

constexpr int fort = 1, tower = 2, castle = 100;

// Squares of half-width 2 in row 0, so that their x is their index: those five cells apart share a side.
class TerritoryTest : public NodeFixture {
protected:
    TerritoryTest() : NodeFixture(Content::Default) {}

    Ref<AllianceBoundVO> Add(int64_t alliance, int x, int type, bool effective = true, State state = State::Compelete) {
        const Ref square = AllianceBoundVO::Get();
        square->RefreshInfo(alliance, x, 0, x, 2, type, effective, state);
        bounds.AddBoundVO(alliance, x, *square);
        return square;
    }

    void LoadMaterials() {
        MapBoundComponent::LoadMaterials();
        ASSERT_TRUE(StepUntil([] { return MapBoundComponent::GetMaterial(0, true) != nullptr; }));
    }

    // The indices of the squares that its border goes round.
    static std::vector<int> Enclosed(const AllianceBoundVO& square) {
        std::vector<int> indices;
        for (const BoundPoint& point : square.pointList().value_or(std::vector<BoundPoint>()))
            indices.push_back(point.index);
        return indices;
    }

    std::vector<engine::MeshRenderer*> Borders() {
        Step();
        return AllianceBoundVO::allianceBoundRoot->AllBelow<engine::MeshRenderer>();
    }

    AllianceBoundVOManager& bounds = AllianceBoundVOManager::instance();
};

TEST_F(TerritoryTest, TheFirstFortOfAClusterDrawsItsBorder) {
    const Ref first = Add(7, 10, tower), second = Add(7, 15, fort), third = Add(7, 20, fort), keep = Add(7, 25, castle);
    const Ref fortless = Add(7, 50, tower), duplicate = Add(7, 15, tower);
    Add(7, 0, fort);
    bounds.CalculateBoundPointList(7);
    EXPECT_THAT(Enclosed(*second), ElementsAre(10, 15, 20, 25));
    for (const Ref<AllianceBoundVO>& square : {first, third, keep}) EXPECT_EQ(square->rootBoundIndex, 15);
    for (const Ref<AllianceBoundVO>& square : {first, third, keep, fortless}) EXPECT_FALSE(square->pointList());

    EXPECT_TRUE(bounds.IsConnectEffectiveBound(7, {30, 4, 0, 2}));
    EXPECT_FALSE(bounds.IsConnectEffectiveBound(7, {30, 5, 0, 2}));
    EXPECT_TRUE(bounds.IsConnent(7, *first, false));
    EXPECT_FALSE(bounds.IsConnent(7, *fortless, false));
    EXPECT_FALSE(bounds.IsConnent(8, *keep, true));

    bounds.CalculateBoundPointSingle(*second);
    EXPECT_THAT(Enclosed(*second), ElementsAre(15));
    EXPECT_EQ(third->point(), (BoundPoint{20, 0, 20, 2}));

    bounds.RemoveBoundVO(7, 20);
    bounds.CalculateBoundPointList(7);
    EXPECT_FALSE(bounds.IsConnent(7, *keep, false));  // it is cut off from the fort
}

TEST_F(TerritoryTest, StateAndForceDecideOnBorderAndArea) {
    LoadMaterials();
    const struct {
        int64_t alliance;
        int type;
        bool effective;
        State state;
        std::string border, area;
    } cases[] = {
        {7, fort, true, State::Garrison, "solid", "valid"},
        {7, fort, true, State::Constructing, "dotted", "invalid"},
        {7, tower, false, State::Broken, "dotted", "invalid"},
        {7, fort, true, State::Dismantling, "", ""},
        {7, castle, false, State::None, "dotted", ""},
        {7, castle, true, State::Constructing, "", ""},
        {0, castle, true, State::None, "solid", ""},
        {0, castle, false, State::None, "solid", ""},
    };
    AllianceBoundVO::allianceBoundRoot = engine::World::Create();
    for (const auto& [alliance, type, effective, state, border, area] : cases) {
        SCOPED_TRACE(fmt::format("{} {} {} {}", alliance, type, effective, static_cast<int>(state)));
        bounds.Initilize();
        Areas::Initilize();
        const Ref square = Add(alliance, 10, type, effective, state);
        bounds.CalculateBoundPointList(alliance);
        bounds.RefreshAllianceArea(alliance);
        bounds.RefreshAllianceInvalidArea(alliance);
        square->DrawBound();

        std::string drawn;
        for (const engine::MeshRenderer* renderer : Borders()) {
            const engine::Material& material = *renderer->SharedMaterial();
            drawn +=
                material.MainTexture() == MapBoundComponent::GetMaterial(1, true)->MainTexture() ? "dotted" : "solid";
            EXPECT_EQ(material.GetColour("_Color") == Colour::Grey(), alliance == 0);
        }
        EXPECT_EQ(drawn, border);
        EXPECT_EQ(Areas::IsInAllianceArea(12, 2), area == "valid");
        EXPECT_EQ(Areas::InAllianceInvalidArea(12, 2), area == "invalid");
        EXPECT_EQ(bounds.IsInSelfInEffectiveBound(alliance, 12, 2), !effective);
        bounds.RemoveBoundVO(alliance, 10);
        EXPECT_THAT(Borders(), IsEmpty());
    }
}

TEST_F(TerritoryTest, AnyNodeOfAClusterDrawsItsBorderAndIsToldOfChanges) {
    LoadMaterials();
    Add(7, 10, fort);
    Add(7, 15, tower);
    auto& node = Report<MapNodeAllianceBuildingVO>(Building, 15);
    node.allianceId = 7;
    node.OnAllinaceBoundChange = [&] { node.DrawBound(); };

    bounds.CalculateBoundPointList(7);
    EXPECT_FALSE(AllianceBoundVO::allianceBoundRoot);
    bounds.InitBoundListFinish = true;
    bounds.CalculateBoundPointList(7);
    Add(7, 20, tower);
    bounds.CalculateBoundPointList(7);

    ASSERT_EQ(Borders().size(), 1);
    const engine::MeshRenderer& border = *Borders()[0];
    const Ref alliance = AllianceSimpleInfoVO::Allocate();  // its record comes after its border
    alliance->flagInfo = AllianceFlagInfo::Make("", "", 9, 0);
    AllianceSimpleInfoVOContent::instance().Add("7", *alliance);
    node.DrawBound();
    EXPECT_EQ(border.SharedMaterial()->GetColour("_Color"), AllianceFlagInfo::GetBannerColor(9));
    EXPECT_NE(MapBoundComponent::GetMaterial(1, false)->GetColour("_Color"), AllianceFlagInfo::GetBannerColor(9));
    EXPECT_LT(Distance(border.WorldBounds().centre, MapUtils::GlobalGridPosToWorldPos(15, 0)), 0.001f);
    EXPECT_LT(Distance(border.WorldBounds().extents, {7.5f, 2.5f, 0}), 0.001f);
    node.SetBoundActive(false);
    EXPECT_THAT(Borders(), IsEmpty());
}

TEST_F(TerritoryTest, TheFirstAllianceKeepsACellAndARemovalClearsTheWholeSquare) {
    Areas::AddAllianceArea(1, 1, 2, 7);
    Areas::AddAllianceArea(4, 1, 2, 8);
    EXPECT_EQ(Areas::GetAllianceId(3, 1), 7);
    EXPECT_FALSE(Areas::IsInAllianceArea(3599, 0));
    EXPECT_FALSE(Areas::IsInAllianceArea(-1, 1));
    EXPECT_TRUE(Areas::isSelfAllianceArea(4, 1, "8"));
    EXPECT_FALSE(Areas::isSelfAllianceArea(4, 1, ""));
    EXPECT_FALSE(Areas::IsInOtherAlliaceArea(8, 5, 1, 1));
    EXPECT_TRUE(Areas::IsInOtherAlliaceArea(8, 5, 1, 2));
    for (const auto& [mine, foreign] : {std::pair{"", true}, {"7", true}, {"8", false}, {"eight", false}}) {
        EXPECT_EQ(Areas::IsOnOtherAllianceTerritory(mine, 4, 1), foreign) << mine;
    }
    Areas::RemoveAllianceArea(4, 1, 2);
    EXPECT_EQ(Areas::GetAllianceId(2, 1), 0);
    EXPECT_EQ(Areas::GetAllianceId(1, 1), 7);
}

using TerritoryThreads = TerritoryTest;

TEST_F(TerritoryThreads, TheFirstBuildRunsBesideAdditionsAndDrawing) {
    LoadMaterials();
    constexpr int alliances = 40, own = 3;
    for (int alliance = 1; alliance <= alliances; ++alliance) {
        Add(alliance, 10, fort);
        Add(alliance, 15, tower);
    }
    bounds.CalculateBoundPointList(alliances);
    bounds.GetBoundVO(alliances, 10)->DrawBound();
    const Weak<engine::MeshRenderer> early = Borders().at(0);

    std::atomic<bool> built = false;
    const std::jthread builder([&] {
        bounds.RefreshAllianceBoundPointList(true, own);
        built = true;
    });
    for (int round = 0; !built; ++round) {
        const int alliance = 1 + round % alliances;
        Add(alliance, 100 + round % 7 * 10, fort);
        Add(100 + round % 50, 10, fort);
        bounds.RemoveBoundVO(alliance, 100 + round % 5 * 10);
        bounds.GetBoundVO(alliance, 10)->DrawBound();
        Step();
    }

    Step();
    EXPECT_FALSE(early);
    for (int alliance = 1; alliance <= alliances; ++alliance) {
        EXPECT_EQ(Enclosed(*bounds.GetBoundVO(alliance, 10)).size(), alliance == own ? 0 : 2) << alliance;
    }
}

}  // namespace
}  // namespace game
