#include "BoardViewFixture.h"
#include "puzzle/view/effects/FlyElements.h"
#include "puzzle/view/effects/ZEraseTweenExtension.h"
#include "puzzle/view/elements/SimpleViews.h"
#include "puzzle/view/elements/ZEraseCollection1View.h"
#include "puzzle/view/elements/ZEraseCurtainElementView.h"
#include "puzzle/view/elements/ZEraseLoggersElementView.h"
#include "puzzle/view/elements/ZEraseRainbowCakeView.h"
#include "puzzle/view/elements/ZEraseRopeView.h"

namespace game {
namespace {

using ElementViewsTest = BoardViewFixture;
using enum ZElementLayer;

// The names of the renderers that show, in the order of the template.
std::string Showing(const ZEraseElementView& view) {
    std::string names;
    for (const engine::Renderer* part : view.sceneObject->AllBelow<engine::SpriteRenderer>()) {
        if (part->Enabled()) names += (names.empty() ? "" : " ") + part->sceneObject->name;
    }
    return names;
}

TEST_F(ElementViewsTest, EachShowsTheStateOfItsPiece) {
    const struct {
        std::string_view head, board;
        ZCoordinate cell;
        ZElementLayer layer;
        std::string_view showing;
    } cases[] = {
        {"X = COLOR_BOX2 5", "X", {}, WOOD, "red2"},
        {"X = COLOR_BOX3 1", "X", {}, WOOD, "blue3"},
        {"X = DISH 3", ". .\nX .", {}, OBJECT, "dish plant5 plant6 plant7"},
        {"X = MOUSE_HOLE 1", "X", {}, OBJECT, "hole mouse"},
        {"X = MOUSE_HOLE 0", "X", {}, OBJECT, "hole eyes"},
        {"X = BUBBLE_MACHINE", ". .\nX .", {}, OBJECT, "tub"},
        {"X = RAINBOW_CAKE 1:20", ". .\nX .", {}, OBJECT, "cake 0 1 2 3 4 5"},
        {"X = RAINBOW_CAKE 1:2", ". .\nX .", {}, OBJECT, "cake 0 1"},
        {"H = ROPE_HEAD2\nr = ROPE_BODY\nrope 4 0,0 1,0 1,1 0,1", "r r\nH r", {0, 0}, ROPE, "level right head4"},
        {"H = ROPE_HEAD2\nr = ROPE_BODY\nrope 4 0,0 1,0 1,1 0,1", "r r\nH r", {1, 0}, ROPE, "level top"},
        {"H = ROPE_HEAD2\nr = ROPE_BODY\nrope 4 0,0 0,1", "r\nH", {0, 1}, ROPE, "upright"},
    };
    for (const auto& test : cases) {
        Start({fmt::format("creator a b d e f\n{}\nboard\n{}", test.head, test.board)});
        EXPECT_EQ(Showing(ViewAt(test.cell, test.layer)), test.showing) << test.head;
    }
}

// The parts of a template have the orders 10, 20 and so on here, whatever its author left there.
TEST_F(ElementViewsTest, EachPutsItsOwnPartsAmongThePieces) {
    const struct {
        std::string_view head, board;
        ZElementLayer layer;
        std::string_view orders;
    } cases[] = {
        {"X = COLOR_BOX1 1", "X", WOOD, "blue1 250, burst 190, glow 200"},
        {"X = DISH 1", ". .\nX .", OBJECT, "dish 253, plant7 254, burst 100, glow 110"},
        {"X = MOUSE_HOLE 1", "X", OBJECT, "hole 210, mouse 220, burst 40, glow 50"},
        {"X = BUBBLE_MACHINE", ". .\nX .", OBJECT, "tub 210, burst 40, glow 250"},
        {"X = RAINBOW_CAKE 1:1", ". .\nX .", OBJECT, "cake 262, 0 272, burst 80, glow 342"},
        {"X = UNIVERSALGEN1 BOMB:1:9:9:create_universal_same", "X", OBJECT, "icon 200, made 20, burst 30, glow 40"},
        {"X = BOMB", "X", OBJECT, "icon 215, burst 205, glow 235"},
        {"H = ROPE_HEAD2\nX = ROPE_BODY\nrope 4 1,0 0,0", "X H", ROPE, "level 460, right 480, burst 560, glow 570"},
    };
    for (const auto& test : cases) {
        Start({fmt::format("creator a b d e f\n{}\nboard\n{}", test.head, test.board)});
        const ZEraseElementView& shown = ViewAt({0, 0}, test.layer);
        SceneObject &burst = *engine::World::Create("burst"), &glow = *engine::World::Create("glow");
        burst.Add<engine::ParticleRenderer>();
        glow.Add<engine::SpriteRenderer>()->sortingLayer = "Effect";
        for (const SceneObject* part : {&burst, &glow}) part->transform->SetParent(shown.root());
        int order = 0;
        for (engine::Renderer* part : shown.sceneObject->AllBelow<engine::Renderer>(true)) {
            part->sortingOrder = order += 10;
        }

        SceneObject& made = *engine::World::Copy(*shown.sceneObject, shown.transform->Parent());
        made.Get<ZEraseElementView>()->InitElement(PieceAt({0, 0}, test.layer));
        std::string orders;
        for (const engine::Renderer* part : made.AllBelow<engine::Renderer>()) {
            if (!part->Enabled()) continue;
            orders += fmt::format("{}{} {}", orders.empty() ? "" : ", ", part->sceneObject->name, part->sortingOrder);
        }
        EXPECT_EQ(orders, test.orders) << test.head;
    }
}

TEST_F(ElementViewsTest, AReusedViewHasForgottenItsLastUse) {
    Start({"*"});
    ZEraseElementView& view = ViewAt({0, 0});
    engine::SpriteRenderer& icon = *view.sceneObject->FirstBelow<engine::SpriteRenderer>();
    view.SetToSpecialElement();
    view.DoAlpha(1, 0, 1);
    view.PlayTriggerAnim(1);
    view.body()->AddForce({300, 0}, 0.3f);
    Wait(0.2f);
    for (Transform* part : {view.root(), icon.transform.Get()}) part->SetLocalScale({1.06f, 0.92f, 1});  // by a clip
    view.Release(true);
    view.Release(true);

    ASSERT_EQ(TheBoard().CreateElement(&PieceAt({0, 0})), &view);
    Wait(0.2f);
    EXPECT_EQ(FaultOfViews(), "");
    EXPECT_EQ(view.content()->LocalPosition(), Vector3());
    for (const Transform* part : {view.root(), icon.transform.Get()}) EXPECT_EQ(part->LocalScale(), Vector3::One());
    EXPECT_EQ(std::tuple(icon.sortingLayer, icon.sortingOrder, icon.colour.a, icon.SharedMaterial()),
              std::tuple("Element", 205, 1.0f, nullptr));
    EXPECT_NE(Pool().GetElement("BOMB", nullptr), &view);
}

TEST_F(ElementViewsTest, ACakeGivesUpItsSlotsOfAColourInOrder) {
    Start({"X = RAINBOW_CAKE 3:1|1:1|3:1\nboard\n. .\nX ."});
    auto& view = ViewAt<ZEraseRainbowCakeView>({0, 0});
    for (const int slot : {1, 2, -1}) {
        EXPECT_EQ(view.FindEraseIndex(3), slot);
        static_cast<ZEraseTowelElement&>(PieceAt({0, 0})).Calc(3);
        view.UpdateColor();
    }
    EXPECT_EQ(view.GetTowelPostion(3), view.colorSprites[0]->transform->Position());
}

TEST_F(ElementViewsTest, ALogPointsFromItsSawAndGetsShorter) {
    Start({"X = LOGGERS 0:0:2:2\nboard\nX . ."});
    const Transform& end = *ViewAt<ZEraseLoggersElementView>({0, 0}).loggersTimber;
    EXPECT_LT(engine::Distance(end.Position(), TheBoard().Coordinate2WordPos(0, 0)), 1e-4f);
    static_cast<ZEraseLoggersElement&>(PieceAt({0, 0})).EraseLoggers();
    Wait(0.3f);
    EXPECT_LT(engine::Distance(end.Position(), TheBoard().Coordinate2WordPos(1, 0)), 1e-4f);
}

TEST_F(ElementViewsTest, ACurtainJoinsItsPiecesWhereverTheirTemplatesLie) {
    Start({"C = CURTAIN 3:2:0:2\nboard\nb c d\ndC e f"});
    auto& view = ViewAt<ZEraseCurtainElementView>({0, 0}, CURTAIN);
    for (Transform* tile : view.topLeftSprite->transform->Parent()->Children()) tile->SetLocalPosition({40, 70, 1});
    view.InitElement(*view.element());
    std::vector<Vector3> places;
    for (const Transform* part : view.root()->Children()) places.push_back(part->LocalPosition());
    EXPECT_THAT(places,
                testing::ElementsAre(Vector3{0, 128, 1}, Vector3{128, 128, 1}, Vector3{256, 128, 1}, Vector3{0, 70, 1},
                                     Vector3{128, 70, 1}, Vector3{256, 70, 1}, Vector3{168, 214, 0}));
}

TEST_F(ElementViewsTest, ACurtainOpensFourSecondsAfterItsLastPieceAndAPooledOneIsDeaf) {
    const std::string sketch = "C = CURTAIN 3:2:0:2\nboard\nb c d\ndC e f";
    Start({sketch});
    Start({sketch});
    auto& view = ViewAt<ZEraseCurtainElementView>({0, 0}, CURTAIN);
    auto& curtain = static_cast<ZEraseCurtainElement&>(*view.element());
    EXPECT_EQ(view.root()->Children().size(), 3 * 2 + 1);
    EXPECT_EQ(view._flyToPos, (Vector3{192, 96, 0}));

    int opened = 0;
    const auto count = [&](ZElementName kind) {
        Send(GameEvents::CurtainEraseElement::Create(kind, [&](ZEraseCurtainElement*) { ++opened; }));
        Send(GameEvents::CurtainRopeAnimEvent::Create(kind, 0.5f));
    };
    for (const std::string shown : {"1", "0", "0"}) {
        --curtain.curtainEraseElementNumber;
        count(ZElementName::NORMAL_A);
        count(ZElementName::NORMAL_A);
        EXPECT_EQ(view.sceneObject->FirstBelow<engine::TextMesh>()->Text(), shown);
    }
    Wait(3.9f);
    EXPECT_EQ(opened, 0);
    Wait(0.2f);
    EXPECT_EQ(opened, 1);

    view.Release(true);
    curtain.curtainEraseElementNumber = 0;
    LevelContext::Instance().page().curCurtainInfo.Set(ZElementName::NORMAL_A, &curtain);
    count(ZElementName::NORMAL_A);
    Wait(5);
    EXPECT_EQ(opened, 1);
}

TEST_F(ElementViewsTest, APageThatIsFilledAnewGoesOnWithWhatOpensAndTurns) {
    Start({"C = CURTAIN 1:1:0:1\nF = FLAP true\nboard\nbF a *\ndC e b"});
    ZEraseFlow& flow = Level().eraseFlow();
    flow.InsertMsgsToTimeline({{.msg = "bomb_erase", .elements = {{1, 1}}, .group_id = 1}});
    flow.set_operationRound(3);
    flow.timeline().InsertSwapDoneSegment();
    Wait(0.3f);
    TheBoard().ReFillElements(*Level().eraseMap());
    Wait(4.2f);
    EXPECT_FALSE(Level().eraseMap()->GetElement({0, 0}, CURTAIN));
    EXPECT_FALSE(PieceAt({0, 1}, FLAP).isActive);
    EXPECT_NEAR(ViewAt<ZEraseFlapView>({0, 1}, FLAP).spriteRender->transform->LocalScale().y, 0.1f, 0.01f);
}

TEST_F(ElementViewsTest, AGeneratorRefillsThePieceThatItShowsNow) {
    Start({"G = UNIVERSALGEN1 BOMB:1:9:9:create_universal_same\nboard\nb G"});
    Start({"G = UNIVERSALGEN1 BOMB:1:2:5:create_universal_same\nboard\nb c G"});
    auto& generator = static_cast<ZEraseUniversalGenElement&>(PieceAt({2, 0}));
    generator.genCountLimit = 0;
    Send(GameEvents::ElementFallEnd::Create());
    EXPECT_EQ(generator.genCountLimit, 5);
    EXPECT_EQ(ZEraseManager::universalGenDict().size(), 1);
}

TEST_F(ElementViewsTest, AFigureIdlesWithPausesAndGoesOnAfterALanding) {
    Start({"F = COLLECTION1\nboard\nF"});
    auto& view = ViewAt<ZEraseCollection1View>({0, 0});
    const auto seenWithin = [&](int seconds) {
        std::set<std::string> seen;
        for (int tenth = 0; tenth < 10 * seconds; ++tenth, Step(0.1f)) seen.insert(view.animPlayer->Current());
        return seen;
    };
    EXPECT_THAT(seenWithin(40), testing::ElementsAre("Idle", "LookAround", "Motionless"));
    view.PlayFallEndAnim(false);
    EXPECT_THAT(seenWithin(40), testing::ElementsAre("Bounce", "Idle", "LookAround", "Motionless"));
}

TEST_F(ElementViewsTest, AFlyingCopyRisesInAParabola) {
    Start({"a"});
    auto& flier = *engine::World::Create()->Add<ZEraseFlyElement>();
    flier.mainIcon = engine::World::Create()->Add<engine::SpriteRenderer>();
    flier.shadowIcon = engine::World::Create()->Add<engine::SpriteRenderer>();
    const Ref<ZEraseElement> towel = ZEraseElementFactory::Create(ZElementName::TOWEL);
    flier.SetElement(*towel);
    towel->SetCommonValue(ZEraseElement::CommonIntKey::COLOR, 5);
    flier.SetElement(*towel);
    EXPECT_EQ(flier.mainIcon->GetSprite(), ZEraseManager::Instance().GetElementSprite("TOWELRed"));
    EXPECT_EQ(flier.mainIcon->sortingOrder, 201);

    flier.FlyUpWithDuration(1, 512)->Ease(engine::EaseKind::Linear);
    Wait(0.5f);
    EXPECT_EQ(flier.shadowIcon->sortingOrder, 999);
    EXPECT_NEAR(flier.mainIcon->transform->LocalPosition().y, 512, 0.1f);
    EXPECT_NEAR(flier.mainIcon->transform->LocalScale().x, 1.512f, 0.001f);
    EXPECT_NEAR(flier.shadowIcon->transform->LocalScale().x, 0.659f, 0.001f);
}

TEST_F(ElementViewsTest, AChaseStopsWhereItIsWhenItsPieceLeaves) {
    Start({"a"});
    Transform& chaser = *engine::World::Create()->transform;
    ZEraseTweenExtension::DoElementChase(chaser, PieceAt({0, 0}), 1)->Ease(engine::EaseKind::Linear);
    Wait(0.5f);
    Level().eraseMap()->RemoveElement({0, 0}, OBJECT);
    Wait(1);
    EXPECT_LT(engine::Distance(chaser.LocalPosition(), Vector3{32, 32, 0}), 0.1f);
}

}  // namespace
}  // namespace game
