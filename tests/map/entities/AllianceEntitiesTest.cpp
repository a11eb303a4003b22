#include "config/ClientConfig.h"
#include "engine/time/Clock.h"
#include "map/entities/EntityFixture.h"
#include "map/entities/bars/AllianceBars.h"
#include "map/nodes/AllianceSimpleInfoVO.h"
#include "map/territory/AllianceBoundVO.h"
#include "map/territory/MapBoundComponent.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::UnorderedElementsAre;

class AllianceEntities : public EntityFixture {
protected:
    using enum AllianceBuildingState;

    static Ref<AllianceSimpleInfoVO> Found(const std::string& id, const std::string& alias) {
        const Ref<AllianceSimpleInfoVO> alliance = AllianceSimpleInfoVO::Allocate();
        alliance->flagInfo = AllianceFlagInfo::Make("", "", 6, 4);
        alliance->UpdateFrom(id, "", alias, "country_a");
        AllianceSimpleInfoVOContent::instance().Add(id, *alliance);
        return alliance;
    }
    MapNodeAllianceBuildingVO& PutFort(int64_t alliance, AllianceBuildingState state = Compelete) {
        auto& fort = Put<MapNodeAllianceBuildingVO>(Building, ALLIANCE_BUILDING, "fort");
        fort.UpdateAllianceInfo(alliance, 1, 1, false, state, "fort", "", "");
        Load();
        return fort;
    }
    MapNodeAllianceCastleVO& PutCastle(const std::string& alliance, MapWorldCastleState state) {
        auto& castle = Put<MapNodeAllianceCastleVO>(Castle, ALLIANCE_CASTLE, "castle");
        castle.UpdateCastleInfo(alliance, false, "castle", "Ford", "", "1", int(state),
                                ClientConfig::serverTime() + 61'900, false);
        Load();
        return castle;
    }
};

TEST_F(AllianceEntities, ABarFollowsTheRecordOfWhoeverOwnsItsNode) {
    ZoomTo(5);
    const auto first = Found("1", "ONE"), second = Found("2", "TWO");
    PutFort(1);
    EXPECT_THAT(Texts(), ElementsAre("[d6c6b5][ONE]name[-]"));
    PutFort(2);
    EXPECT_TRUE(first->OnSimpleInfoChange.Empty());
    second->UpdateFrom("2", "", "NEW", "");
    EXPECT_THAT(Texts(), ElementsAre("[d6c6b5][NEW]name[-]"));
    const auto replacement = Found("2", "REP");
    replacement->UpdateFrom("2", "", "END", "");
    EXPECT_THAT(Texts(), ElementsAre("[d6c6b5][END]name[-]"));

    nodes.Clear();
    Load();
    EXPECT_TRUE(second->OnSimpleInfoChange.Empty() && replacement->OnSimpleInfoChange.Empty());
    PutFort(3);  // on the view that the others had
    EXPECT_THAT(Texts(), ElementsAre(""));
    const auto* skin = SkinOf<MapAllianceBuildingBarComponent>(ALLIANCE_BUILDING, MapComponentType::MAP_ALLIANCE_BAR);
    EXPECT_EQ(skin->flagBanner->colour.a, 0);
    Found("3", "LATE");
    EXPECT_EQ(skin->flagBanner->colour, AllianceFlagInfo::GetBannerColor(6));
    EXPECT_EQ(skin->flagBadge->SpriteName(), "ui_union_lianmeng_tuan");
    const int narrow = skin->namebg->width;
    Found("3", "MUCH LONGER");
    EXPECT_GT(skin->namebg->width, narrow);
}

TEST_F(AllianceEntities, ABorderComesBackIntoViewInTheBannersNewColour) {
    MapBoundComponent::LoadMaterials();
    ASSERT_TRUE(StepUntil([] { return MapBoundComponent::GetMaterial(1, false) != nullptr; }));
    AllianceBoundVOManager& bounds = AllianceBoundVOManager::instance();
    const Ref square = AllianceBoundVO::Get();
    square->RefreshInfo(1, 600, 600, here, 2, AllianceBoundVO::fortType, true, Compelete);
    bounds.AddBoundVO(1, here, *square);
    bounds.CalculateBoundPointList(1);
    const auto colour = [] {
        const auto* border = AllianceBoundVO::allianceBoundRoot->FirstBelow<engine::MeshRenderer>();
        return border->SharedMaterial()->GetColour("_Color");
    };
    const auto alliance = Found("1", "ONE");
    PutFort(1);
    EXPECT_EQ(colour(), AllianceFlagInfo::GetBannerColor(6));

    map.UpdateViewport({900, 900, 40, 40}, {300, 300, 40, 40}, map.GetDIstance(), map.GetLod());
    Load();
    alliance->flagInfo = AllianceFlagInfo::Make("", "", 9, 4);
    alliance->UpdateFrom("1", "", "ONE", "");
    ZoomTo(4);
    EXPECT_EQ(colour(), AllianceFlagInfo::GetBannerColor(9));
}

TEST_F(AllianceEntities, ABuildingSaysItsStateAndWearsAScaffoldWhileItIsWorkedOn) {
    Found("1", "ONE");
    const std::tuple<AllianceBuildingState, std::string, bool> cases[] = {{Constructing, "Begin", true},
                                                                          {Compelete, "UnderNoPlayer", false},
                                                                          {Repairing, "UnderRepair", true},
                                                                          {Garrison, "UnderGarrison", false},
                                                                          {Dismantling, "UnderDemolish", false},
                                                                          {Broken, "UnderDamage", false},
                                                                          {FreeBuild, "", false}};
    for (const auto& [state, key, scaffolded] : cases) {
        PutFort(1, state);
        EXPECT_THAT(Texts(),
                    ElementsAre(key.empty() ? "" : "[d6c6b5][ONE]name[-]([00FF00]allianceBuilding" + key + "[-])"));
        EXPECT_EQ(Sprites(ALLIANCE_BUILDING), scaffolded ? (Names{"fort", "scaffold"}) : Names{"fort"}) << key;
    }
}

TEST_F(AllianceEntities, AVictorySmokesAndADefeatBurnsUntilItsTimeIsUp) {
    auto& fort = PutFort(1);
    for (const auto& [status, effect] : {std::pair{1, "smoke"}, {2, "fire"}}) {
        fort.UpdateBuildingStatus(status, ClientConfig::serverTime() + 600'000);
        Load();
        EXPECT_THAT(Sprites(ALLIANCE_BUILDING), ElementsAre("fort", effect));
        engine::Clock::Advance(600);
        Frame();
        EXPECT_THAT(Sprites(ALLIANCE_BUILDING), ElementsAre("fort"));
    }
}

TEST_F(AllianceEntities, ACastleShowsItsStateAndCountsItsSiegeDown) {
    Found("2", "TWO");
    PutCastle("2", MapWorldCastleState::AVOID);
    EXPECT_THAT(Sprites(ALLIANCE_CASTLE), UnorderedElementsAre("castle", "shield"));
    EXPECT_THAT(Texts(), ElementsAre("1", "[TWO]Ford"));
    const auto* skin =
        SkinOf<MapAllianceCastleBottomBarComponent>(ALLIANCE_CASTLE, MapComponentType::MAP_CASTLE_INFO_BAR);
    EXPECT_EQ(skin->contentBg->width, skin->name->width + 190);

    PutCastle("2", MapWorldCastleState::PVE);
    EXPECT_THAT(Sprites(ALLIANCE_CASTLE), ElementsAre("castle"));

    auto& castle = PutCastle("2", MapWorldCastleState::PVP);
    EXPECT_THAT(Sprites(ALLIANCE_CASTLE), UnorderedElementsAre("castle", "swords"));
    EXPECT_EQ(skin->contentBg->width, skin->name->width + 130);
    for (const auto state : {MapWorldCastleState::PVE, MapWorldCastleState::PVP}) {
        castle.state = state;
        castle.RfreshAllianceId();  // twice within a frame
    }
    castle.clientTime = ClientConfig::serverTime() + 90'500;
    Step();
    EXPECT_EQ(skin->contentBg->width, skin->name->width + 130);
    EXPECT_THAT(Texts(), ElementsAre("1", "Ford", "CastleFighting", "00:01:30"));
    engine::Clock::Advance(100);
    Step();
    EXPECT_THAT(Texts(), Contains("00:01:30"));

    castle.level = 2;
    castle.RfreshAllianceId();  // its layout is queued, and finds no view
    map.Clear();
    Step();
    EXPECT_TRUE(GameMain::onNativeUpdate.Empty());
}

TEST_F(AllianceEntities, AFarIconGrowsWithTheDistanceAndKeepsItsSizeWhenItChanges) {
    ZoomTo(7);
    auto& castle = PutCastle("0", MapWorldCastleState::CLOSE);
    EXPECT_THAT(Sprites(ALLIANCE_CASTLE), UnorderedElementsAre("claim", "castle_red"));
    MapEntity& entity = *EntityAt(ALLIANCE_CASTLE);
    const Transform& icon = *dynamic_cast<MapSpriteComponent&>(*entity.GetComponent(2)).renderer()->transform;
    for (const auto& [distance, scale] : {std::pair{40.f, 3.f}, {400.f, 10.f}, {110.f, 6.5f}}) {
        entity.UpdateCameraDistance(distance, 7);
        EXPECT_EQ(icon.LocalScale().x, scale);
    }
    castle.UpdateCastleInfo("1", true, "castle", "", "", "", 0, 0, false);
    EXPECT_THAT(Sprites(ALLIANCE_CASTLE), ElementsAre("castle_blue"));
    EXPECT_EQ(icon.LocalScale().x, 6.5f);
}

}  // namespace
}  // namespace game
