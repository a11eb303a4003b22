#include "BoardViewFixture.h"
#include "engine/device/Screen.h"
#include "engine/render/Draw.h"
#include "puzzle/core/board/ZSegmentConfig.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/view/elements/SimpleViews.h"

namespace game {
namespace {

using BoardViewTest = BoardViewFixture;
using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(BoardViewTest, EveryKindAndTargetHasItsTemplateAndSprite) {
    ZEraseManager& manager = ZEraseManager::Instance();
    for (const Ref<M3ElementRow>& row : ZTableManager::Instance().GetM3Element().entries()) {
        if (row->Id == ZElementName::EMPTY) continue;
        Pool().PutElement(Pool().GetElement(row->Prefab, nullptr), row->Prefab);
        if (row->Prefab == "Plain" || row->Prefab == "Large") manager.GetElementResource(row->Id);
    }
    for (const Ref<M3GoalRow>& row : ZTableManager::Instance().GetM3Goal().entries())
        manager.GetTargetResource(row->Id);
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(BoardViewTest, ThePageIsFittedAndConvertsBetweenCellsAndTheScreen) {
    engine::screen.width = 540;
    engine::screen.height = 960;
    Start({"a b c\nd e f"});
    TheBoard().FixBoardIntoRect({0, 0.5f, 0}, 1153, 2000);

    EXPECT_NEAR(engine::Distance(Pixel(1, 0.5f), Vector2{270, 720}), 0, 0.01f);
    EXPECT_NEAR(Pixel(1, 0).x - Pixel(0, 0).x, 64, 0.01f);
    EXPECT_EQ(TheBoard().input().GetTouchCoordinate(Pixel(2.49f, 0.51f)), (ZCoordinate{2, 1}));
    EXPECT_EQ(TheBoard().input().GetTouchCoordinate(Pixel(2.51f, 0)), ZCoordinate::invalid);
    EXPECT_TRUE(TheBoard().IsWorldPosOnBoard(TheBoard().GetMapBoardRect()[2]));
    EXPECT_FALSE(TheBoard().IsWorldPosOnBoard(TheBoard().Coordinate2WordPos(2.52f, 0)));
    EXPECT_NEAR(ZEraseManager::Instance().GetElementPosByCoord({1, 1}).y, 480 + 64, 0.1f);
}

TEST_F(BoardViewTest, TheNextPageSlidesInWithoutAJump) {
    engine::screen.width = 540;
    engine::screen.height = 960;
    Start({"a b\nc d", "a b c"});
    const Weak<Transform> first = ViewAt({0, 0}).transform;
    const Vector3 before = first->Position();
    ZEraseElement& growing = PieceAt({1, 0});
    ViewAt({1, 0}).Release(true);

    bool hasArrived = false;
    TheBoard().MoveToPage(1, [&] { hasArrived = true; });
    TheBoard().CreateElement(&growing);
    EXPECT_EQ(TheBoard().currentMapGrid().views().size(), 3u);
    EXPECT_LT(engine::Distance(first->Position(), before), 1e-4f);
    Wait(0.9f);
    EXPECT_FALSE(hasArrived || Level().canOperate());
    Wait(0.2f);
    EXPECT_TRUE(hasArrived);
    EXPECT_FALSE(first->sceneObject->ActiveInHierarchy());
    EXPECT_EQ(TheBoard().input().GetTouchCoordinate(Pixel(2, 0)), (ZCoordinate{2, 0}));

    TheBoard().Wander({});
    Wait(4.1f);
    EXPECT_FALSE(TheBoard().isMoving());
    EXPECT_LT(engine::Distance(first->Position(), before), 1e-4f);
}

TEST_F(BoardViewTest, AFallingViewSpeedsUpArrivesAndBounces) {
    Start({"a\n.\n.\n.\n.\n.\n.\n.\n.\n.\n.\n."});
    Ref<ZEraseElement> piece;
    ForEachSlot(*Level().eraseMap(), [&](auto&, auto, ZEraseElement& only) { piece = &only; });
    const Transform& view = *ZEraseElementView::Of(*piece)->transform;

    std::vector<float> heights;
    for (int tick = 0; tick < 100; ++tick) {
        heights.push_back(view.LocalPosition().y);
        Step(BotGame::tickSeconds);
    }
    EXPECT_GT(heights[0] - heights[1], 0);
    EXPECT_GT(heights[20] - heights[21], heights[0] - heights[1]);
    EXPECT_NEAR(std::ranges::min(heights), 64 - 10, 0.5f);
    EXPECT_FALSE(piece->dropInfo.hasMove());
    EXPECT_EQ(FaultOfViews(), "");
}

TEST_F(BoardViewTest, PiecesThatFallTogetherDontOverlap) {
    Start({".\n.\n.\n.\n.\n.\n.\n."});
    float closest = 1e6f;
    for (int tick = 0; tick < 60; ++tick, Step(BotGame::tickSeconds)) {
        std::vector<float> heights;
        for (const ZEraseElementView* view : TheBoard().currentMapGrid().views())
            heights.push_back(view->transform->LocalPosition().y);
        std::ranges::sort(heights);
        for (size_t i = 1; i < heights.size(); ++i) closest = std::min(closest, heights[i] - heights[i - 1]);
    }
    EXPECT_GT(closest, 0.65f * ZEraseDefine::CELL_SIZE);
}

TEST_F(BoardViewTest, AnInterruptedBounceLeavesNoDent) {
    Start({"a"});
    ViewAt({0, 0}).DoBounce();
    Wait(0.1f);
    ViewAt({0, 0}).EndBounce();
    ViewAt({0, 0}).SetPosition(ZCoordinate{0, 0});
    ViewAt({0, 0}).DoBounce();
    Wait(0.3f);
    EXPECT_EQ(FaultOfViews(), "");
}

TEST_F(BoardViewTest, APieceFadesThroughAWormHole) {
    ZEraseConfig::segConfig().FALL_INIT_SPEED = 10;  // it shall still be on its way when the level has begun
    Start({"worm 0,0 2,1\nboard\n# # .\na # ."});
    engine::SpriteRenderer& icon = *ViewAt<ZErasePlainElementView>({2, 0}).icon;
    ASSERT_TRUE(icon.SharedMaterial());
    EXPECT_LT(icon.SharedMaterial()->GetColour("_Color").a, 0.98f);
    EXPECT_TRUE(TheBoard().currentMapGrid().groundView().GetWormHoleView({0, 0})->effectOnce->ActiveSelf());
    Wait(1.5f);
    EXPECT_FALSE(icon.SharedMaterial());
    EXPECT_EQ(FaultOfViews(), "");
}

TEST_F(BoardViewTest, APushedPieceSwingsOutAndComesToRest) {
    Start({"a"});
    const ZEraseElementView& view = ViewAt({0, 0});
    view.body()->AddForce({9000, 0}, 0);
    Step(BotGame::tickSeconds);
    EXPECT_NEAR(view.content()->LocalPosition().x, (400 - 600 * 0.02f) * 0.02f, 0.3f);
    Wait(5);
    EXPECT_FALSE(view.body()->Enabled());
    EXPECT_LT(view.content()->LocalPosition().Length(), 3);

    view.body()->AddForce({9000, 0}, 0);
    StepSeconds(5, 0.33f);
    EXPECT_LT(view.content()->LocalPosition().Length(), 3);
}

TEST_F(BoardViewTest, TilesJoinAndFollowTheirViews) {
    Start({"j = JAM\nboard\naj bj c"});
    ZEraseElementView& left = ViewAt({0, 0}, ZElementLayer::SAND);
    const ZEraseGroundMesh& mesh = *left.elementViewLayer()->sceneObject->Get<ZEraseGroundMesh>();
    const auto masks = [&] {
        return std::vector{mesh.MaskAt(0, 0), mesh.MaskAt(1, 0), mesh.MaskAt(2, 0), mesh.MaskAt(1, 1),
                           mesh.MaskAt(3, 1)};
    };
    EXPECT_THAT(masks(), ElementsAre(8, 12, 4, 3, 0));
    left.Release(true);
    EXPECT_THAT(masks(), ElementsAre(0, 8, 4, 2, 0));
}

TEST(UVAdaptersTest, PickTheirFields) {
    const auto ground = MakeRef<ZUVGroundAdapter>();
    EXPECT_EQ(ground->GetUV(0, 0, 0, 2), (Vector2{1 / 3.0f - 0.01f, 0.01f}));
    EXPECT_EQ(ground->GetUV(1, 0, 0, 2), (Vector2{1 / 3.0f - 0.01f, 0.51f}));
    EXPECT_EQ(ground->GetUV(0, 0, 3, 0), (Vector2{0.955f, 0.155f}));
    EXPECT_EQ(MakeRef<ZUVElementAdapter>()->GetUV(0, 0, 3, 5), (Vector2{0.49f, 0.49f}));

    const auto decorated = MakeRef<ZUVElementAdapter>(true);
    EXPECT_EQ(decorated->GetUV(2, 3, 0, 15), decorated->GetUV(3, 2, 0, 15));
    EXPECT_GT(decorated->GetUV(2, 3, 0, 15).y, 0.6f);
}

TEST_F(BoardViewTest, TheGuideDimsTheOtherPiecesAndTheirCovers) {
    const auto shade = [](ZCoordinate cell, ZElementLayer layer) {
        const engine::Material* material = ViewAt(cell, layer).renders()[0]->SharedMaterial();
        return material ? material->GetColour("_Color") : Colour{};
    };
    Start({"J = JELLY_L1\nboard\na bJ"});
    const Colour bright = shade({1, 0}, ZElementLayer::JELLY), dim{2 / 3.0f, 2 / 3.0f, 2 / 3.0f, 0.94f};
    ZEraseManager::Instance().SetGuideElement(std::vector{ZCoordinate{0, 0}});
    Start({"J = JELLY_L1\nboard\na bJ"});
    for (const bool isGuided : {true, false}) {
        if (!isGuided) ZEraseManager::Instance().SetGuideElement({});
        EXPECT_EQ(shade({0, 0}, ZElementLayer::OBJECT), bright);
        EXPECT_EQ(shade({1, 0}, ZElementLayer::OBJECT), isGuided ? dim : bright);
        EXPECT_EQ(shade({1, 0}, ZElementLayer::JELLY), isGuided ? dim : bright);
    }
}

TEST_F(BoardViewTest, AnEndedPlayLeavesNothingButIdleViewsForTheNext) {
    const std::vector<std::string> pages = {"C = CURTAIN 2:2:0:5\nboard\na b\ncC *", "a b c"};
    Start(pages);
    const int created = Pool().createdCount();
    Send(GameEvents::EraseEndGame::Create());
    Step();
    EXPECT_THAT(engine::Draw::Frame(), IsEmpty());
    EXPECT_FALSE(engine::World::FindFirst<ZEraseMapBoard>());

    Start(pages);
    EXPECT_EQ(Pool().createdCount(), created);
    EXPECT_EQ(FaultOfViews(), "");
}

}  // namespace
}  // namespace game
