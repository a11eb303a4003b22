#include "BoardViewFixture.h"
#include "StandInDisplay.h"
#include "engine/render/renderers/LineRenderer.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "puzzle/events/AudioEvents.h"
#include "puzzle/flow/messages/ZPatternHelper.h"
#include "puzzle/view/elements/SimpleViews.h"

#include <set>

namespace game {
namespace {

using namespace testing;

// Seven by seven, with these three rows in the middle. Nothing matches by itself, and a move is left at the top.
std::string Around(std::string_view head, std::string_view above, std::string_view middle, std::string_view below) {
    return fmt::format(
        "limit = 30\ngoal DIKUAI_CPU 1\ncreator a b d e f\nlevelProperty.isAutoShuffle = true\n{}\nboard\n"
        "e e d e f a b\nd b f a b d e\n{}\n{}\n{}\nb d e f a b d\ne f a b d e f",
        head, above, middle, below);
}

// The pieces stand at (3, 3) and to its right.
std::string With(std::string_view two, std::string_view head = "") {
    return Around(head, "f a b d e f a", fmt::format("b d e {} b d", two), "e f a b d e f");
}

class AnimationFixture : public BoardViewFixture {
public:
    static constexpr ZCoordinate middle{3, 3};

    AnimationFixture() {
        Logic().makeScreen = [this](ZEraseRuntimeData&) { return MakeRef<ScreenWithDisplay>(display.Get()); };
    }

    static ZEraseLogic& Logic() { return *engine::World::FindFirst<ZEraseLogic>(); }
    static ZEraseFlow& Flow() { return Level().eraseFlow(); }
    static ZPredefinedAnim& Anim() { return Flow().prefinedAnim(); }
    static ZEraseElement& Top(ZCoordinate cell = middle) { return *Level().eraseMap()->GetTopElement(cell); }

    static void Drag() { ASSERT_TRUE(Flow().Swap(middle, {4, 3})); }
    static void Tap() { ASSERT_TRUE(Flow().DoubleTap(middle)); }
    static void Hit(ZCoordinate cell = middle, std::string message = "bomb_erase") {
        Flow().InsertMsgsToTimeline({{.msg = message, .elements = {cell}, .group_id = ZPatternHelper::GetUniqueId()}});
    }

protected:
    using LevelFixture::Start;

    // The effects that are out, by the names of their templates.
    std::multimap<std::string, Transform*> Effects() const {
        std::multimap<std::string, Transform*> effects;
        for (const Transform* root : {&Anim().mapBoard()->currentMapGrid().effectRoot(), display->GetAnchor({})}) {
            for (Transform* effect : root->Children()) {
                const std::string& name = effect->sceneObject->name;
                effects.emplace(name.substr(0, name.find('(')), effect);
            }
        }
        return effects;
    }

    // All that were out meanwhile.
    std::set<std::string> Watch(float seconds) {
        std::set<std::string> seen;
        for (int frame = 0; frame < seconds / 0.04f; ++frame) {
            Step(0.04f);
            for (const auto& [name, effect] : Effects()) seen.insert(name);
        }
        return seen;
    }

    // Once all has come to rest.
    void ExpectTheBoardAsTheRulesHaveIt() {
        Level().Pause(false);  // no more hints
        Level().HideTapEffect();
        StepSeconds(12, 0.1f);
        EXPECT_THAT(Effects(), IsEmpty());
        EXPECT_EQ(FaultOfViews(), "");
        for (const auto& goal : Level().eraseRuntime().goal->targets()) {
            EXPECT_EQ(counted[goal->target], goal->current) << engine::EnumName(goal->target);
            EXPECT_EQ(Anim().InFlight(goal->target), 0) << engine::EnumName(goal->target);
        }
        EXPECT_THAT(errors, IsEmpty());
    }

    // After the level was released: what is left of it lies in the pool, and nothing stirs any more.
    void ExpectAllAtRest() {
        const auto poses = [] {
            std::vector<Vector3> all;
            for (Transform* part : Pool().sceneObject->AllBelow<Transform>(true))
                all.insert(all.end(), {part->LocalPosition(), part->LocalScale()});
            return all;
        };
        Step();
        EXPECT_FALSE(engine::World::FindFirst<engine::Renderer>());
        EXPECT_EQ(display->anchor->transform->ChildCount(), 0);
        const std::vector<Vector3> parked = poses();
        sounds.clear();
        counted.clear();
        StepSeconds(6, 0.25f);
        EXPECT_TRUE(poses() == parked);
        EXPECT_THAT(sounds, IsEmpty());
        EXPECT_THAT(counted, IsEmpty());
    }

    Ref<StandInDisplay> display = MakeRef<StandInDisplay>();
    std::vector<std::string> sounds, errors;
    std::map<ZLvTarget, int> counted;
    std::function<void()> onEvent = [] {};

private:
    Subscription _log = engine::Log::onMainThread.Add([this](const engine::LogLine& line) {
        if (line.kind >= engine::LogKind::Error || line.condition.starts_with("The callback"))
            errors.push_back(line.condition);
    });
    Ref<ZEventListener> _sounds = GameEvents::PlaySound::Listen([this](auto* sound) {
        sounds.push_back(sound->audioName);
        onEvent();
    });
    Ref<ZEventListener> _counts = GameEvents::EraseIncreaseTargetDisplay::Listen([this](auto* count) {
        ++counted[count->target];
        onEvent();
    });
};

struct Scene {
    std::string name;
    std::string sketch;
    std::function<void()> act;
    std::vector<std::string> effects;  // among others
    std::string sound;
};

void PrintTo(const Scene& scene, std::ostream* out) {
    *out << scene.name;
}

std::vector<Scene> Scenes() {
    using F = AnimationFixture;
    const auto hit = [] { F::Hit(); };
    const auto beside = [] { F::Hit(F::middle, "neighbor_notify"); };
    const auto play = [](auto build) { return [build] { F::Flow().Play(build(F::Anim())); }; };
    const std::string large = "f a b . . f a", plain = With("f a");
    // clang-format off
    return {
        {"Match", Around("goal NORMAL_A 99", "f a b d e f b", "b d e a f a a", "e f a b d e f"), [] { F::Flow().ComboMaxInterval = 0, F::Drag(); },
         {"fx_cuowu", "fx_break_blue", "fx_normal_diffuse"}, "m_combo_1"},
        {"Combine", Around("goal NORMAL_A 99", "f a b d a f a", "b d e a f a a", "e f a b a e f"), F::Drag, {"fx_cell_flash"}, "m_combine"},
        {"SwapBack", plain, F::Drag, {"fx_cuowu"}, "m_exchange"},
        {"Row", With("- a"), F::Tap, {"fx_dj_daodan", "fx_cell_flash"}, "m_line_erase"},
        {"Bomb", With("* a", "goal NORMAL_B 99"), F::Tap, {"Fx_baozha"}, "m_double_bomb"},
        {"Plane", With("+ a"), F::Tap, {"fx_shizi_A", "fx_cross_extra", "fx_shizi_baozha"}, "m_cross_2"},
        {"Rays", With("@ a", "goal NORMAL_A 99"), F::Drag, {"fx_ts_B", "fx_erase_color_tail", "FX_ts_A", "FX_ts_D", "fx_baozha_light"}, "m_color_erase"},
        {"Cross", With("- |"), F::Drag, {"fx_dj_daodan_b", "fx_dj_daodan"}, "m_combine_special"},
        {"ThreeLines", With("- *"), F::Drag, {"COMBINE_COURSE", "fx_dj_daodan_loop", "FX_QY_heng_bao", "fx_dj_daodan"}, "m_line_erase"},
        {"SuperBomb", With("* *"), F::Drag, {"SUPER_BOMB_CREAT", "FX_baozha_C"}, "m_double_bomb"},
        {"FullScreen", With("@ @"), F::Drag, {"COMBINE_COURSE", "FX_ts_C"}, "m_color_color"},
        {"ThreePlanes", With("+ +"), F::Drag, {"fx_cross_extra", "fx_shizi_baozha"}, "m_cross_1"},
        {"PlaneWithBomb", With("+ *"), F::Drag, {"COMBINE_COURSE", "fx_dj_daodan_boom", "Fx_baozha"}, "m_cross_2"},
        {"RaysOfRockets", With("@ |"), F::Drag, {"fx_erase_color_tail", "fx_dj_daodan"}, "m_booster_put"},
        {"Hammer", plain, [] { F::Flow().Spade(F::middle); }, {"HummerAnim"}, "m_one_erase"},
        {"Saw", plain, [] { F::Flow().LineEraseH({0, 3}); }, {"fx_dj_electric_saw"}, "m_line_erase"},
        {"Arrow", plain, [] { F::Flow().LineEraseV({3, 0}); }, {"fx_dj_arrow", "fx_dj_arrow_b"}, "m_line_erase"},
        {"BombSet", plain, [] { F::Flow().BoomSet(F::middle); }, {"fx_tihuan_baozha"}, "m_booster_put"},
        {"Shuffle", plain, [] { F::Flow().Shuffle(); }, {"fx_ui_dj_A"}, "m_shuffle"},
        {"FallWhileShuffling", plain, [hit] { F::Flow().Shuffle(), hit(); }, {"fx_ui_dj_A"}, "m_shuffle"},
        {"EnergyRocket", plain, play([](auto& anim) { return anim.EnergySpade(F::Flow(), F::middle).anim; }),
         {"FX_tishi", "fx_energy_rocket", "fx_tihuan_baozha"}, "m_airplane_fly"},
        {"Crate", With("w a", "w = WOOD_1\ngoal WOOD 1"), hit, {"fx_break_wood"}, "m_wood"},
        {"Stone", With("s a", "s = STONE_L2"), hit, {"fx_break_stone"}, "m_stone"},
        {"StoneHitTwiceAtOnce", With("s a", "s = STONE_L2\ngoal STONE 1"), [hit] { hit(), hit(); }, {"fx_break_stone"}, "m_stone"},
        {"Mouse", With("M a", "M = MOUSE_HOLE 1\ngoal MOUSE 2"), hit, {}, ""},
        {"ColourBox", With("B a", "B = COLOR_BOX2 5"), hit, {"fx_wood_2_red"}, "m_wood"},
        {"Jar", With("J a", "J = SPREAD_SAND_JAR2"), hit, {"FX_jam_bag2"}, "m_carpet_break"},
        {"Sand", With("fs a", "s = SAND_L1\ngoal SAND 1"), hit, {"fx_sand1"}, "m_ceramic"},
        {"Jam", With("-j a", "j = JAM\ngoal JAM 49"), F::Tap, {"fx_jam"}, "m_carpet"},
        {"Gift", With("G a", "G = GIFT_BOX1\ngifts *"), hit, {"FX_gift_1", "fx_fly_target"}, "m_drop_jump"},
        {"Bread", With("T a", "T = BREAD_MACHINE\ngoal BREAD 9"), beside, {"fx_bread", "FlyTargetUI"}, "m_target_collect"},
        {"Kit", With("K a", "K = MEDICALKIT_1\ngoal MEDICALKIT 1"), hit, {"fx_medicalkit", "FlyTargetUI"}, "m_target_collect"},
        {"Fruit", Around("F = COLLECTION1\n_ = in collectionTarget.collectPos\ncollectionTarget.isTarget = true\ngoal COLLECTION 1",
                         "f a b F e f a", "b d e f_ a b d", "e f a b d e f"), [] { F::Flow().Spade(F::middle); },
         {"fx_fly_collection1", "FX_ts_A_MG"}, "m_drop_collect"},
        {"Dish", Around("D = DISH 3\ngoal PLANT 3", large, "b d e D . b d", "e f a b d e f"), beside, {"fx_break_leaves"}, "m_plant_1"},
        {"LastPlant", Around("D = DISH 1\ngoal PLANT 1", large, "b d e D . b d", "e f a b d e f"), beside, {"fx_iron_gate_1"}, ""},
        {"Cake", Around("K = RAINBOW_CAKE 1:1\ngoal TOWEL 1", large, "b d e K . b d", "e f a b d e f"), hit, {"fx_iron_gate_1"}, "m_towel_box_collect"},
        {"Safe", Around("V = SAFEBOX_2", large, "b d e V . b d", "e f a b d e f"), hit, {"fx_SafeBox_3"}, ""},
        {"Bubbles", Around("M = BUBBLE_MACHINE", large, "b d e M . b d", "e f a b d e f"),
         [beside] { beside(), beside(), beside(); }, {"fx_fly_target"}, "m_bubblemaker_bubble"},
        {"Curtain", Around("C = CURTAIN 2:2:0:9", "f a b d a f a", "b d e a f b d", "eC f a b a e f"), F::Drag, {"fx_fly_target"}, "m_drop_jump"},
        {"CrossingRopes", Around("h = ROPE_HEAD1\nr = ROPE_BODY\nrope 1 3,3 4,3\nrope 2 4,4 4,3\ngoal ROPE_HEAD 1",
                                 "f a b d eh f a", "b d e fh ar b d", "e f a b d e f"), hit, {}, "m_wood"},
        {"Conveyor", plain, play([](auto& anim) { return anim.ConveyerMove(F::Top()); }), {}, ""},
        {"NineCells", plain, play([](auto& anim) { return anim.Square3x3Erase(F::Top()); }), {"fx_shizi_C", "fx_cell_flash"}, ""},
        {"ToCounter", plain, play([](auto& anim) { return anim.FlyToTarget(F::Top(), false, 0.1f); }), {"fx_fly_target"}, "m_target_collect"},
        {"InAnArc", plain, play([](auto& anim) { return anim.FlyToTarget(F::Top(), false, {}, "FlyCoin"); }), {"FlyCoin"}, "m_target_collect"},
        {"Currency", plain, play([](auto& anim) { return anim.FlyToCurrency(F::Top()); }), {"fx_fly_target"}, "m_collect_candy"},
        {"Bonus", plain, [] { F::Hit(F::middle, "bonus_time"); F::Anim().PlayShineToPosition(F::Top({0, 0}), 0); },
         {"FX_jiesuan_tuowei", "fx_tihuan_baozha", "FlyCoin"}, ""},
        {"Hint", plain, [] { F::Anim().HintSpecial({{F::middle}}, F::middle, {4, 3}); F::Anim().ShowHintLineRender({{F::middle}}); },
         {"fx_cell_flash", "FX_hint", "HintBorder"}, ""},
        {"Tap", plain, [] { F::Flow().SingleTap(F::middle); }, {"TapEffect"}, ""},
    };
    // clang-format on
}

class AnimationSceneTest : public AnimationFixture, public WithParamInterface<Scene> {};

TEST_P(AnimationSceneTest, IsSeenAndHeardAndLeavesTheBoardAsTheRulesHaveIt) {
    const Scene& scene = GetParam();
    Start({scene.sketch});
    scene.act();
    EXPECT_THAT(Watch(4), IsSupersetOf(scene.effects));
    if (!scene.sound.empty()) EXPECT_THAT(sounds, Contains(scene.sound));

    ExpectTheBoardAsTheRulesHaveIt();
    std::set<std::string> known;
    for (const auto& row : ZTableManager::Instance().GetAudio().entries()) known.insert(row->Resource);
    EXPECT_THAT(sounds, Each(AnyOfArray(known.begin(), known.end())));
}

// In each the rules run 16 ticks ahead of their animations, and several of those fall due at once.
TEST_P(AnimationSceneTest, SlowFramesEndInTheSamePicture) {
    Start({GetParam().sketch});
    GetParam().act();
    StepSeconds(4, 0.33f);
    ExpectTheBoardAsTheRulesHaveIt();
}

TEST_P(AnimationSceneTest, AnExitInItsMiddleLeavesNothingBehind) {
    for (const float seconds : {0.3f, 0.9f, 1.7f}) {
        SCOPED_TRACE(seconds);
        Start({GetParam().sketch});
        GetParam().act();
        StepSeconds(seconds, 0.04f);
        Logic().EndUnFinishedErase();
        ExpectAllAtRest();
    }
    EXPECT_THAT(errors, IsEmpty());
}

// Sounds and counts are sent from builders, which run inside the tick, from tweens and from the player's calls.
TEST_P(AnimationSceneTest, AListenerMayReleaseTheLevelAtAnyOfItsEvents) {
    for (const int fatal : {1, 2, 4}) {
        SCOPED_TRACE(fatal);
        onEvent = [] {};
        Start({GetParam().sketch});
        GetParam().act();
        onEvent = [left = fatal]() mutable {
            if (--left == 0) Logic().EndUnFinishedErase();
        };
        for (int frame = 0; frame < 40 && ZEraseManager::Instance().IsInM3(); ++frame) Step(0.06f);
        Logic().EndUnFinishedErase();
        ExpectAllAtRest();
    }
    EXPECT_THAT(errors, IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(All, AnimationSceneTest, ValuesIn(Scenes()), PrintToStringParamName());

using AnimationTest = AnimationFixture;

TEST_F(AnimationTest, ALevelMayBeReleasedInsideItsOwnTick) {
    for (int fatal = 1; fatal < 40; fatal += 4) {
        SCOPED_TRACE(fatal);
        Start({With("* *")});
        // Each response of the rules reports its score before it is applied.
        const Subscription responses = Level().eraseRuntime().ScoreUpdateEvent.Add([left = fatal]() mutable {
            if (--left == 0) Logic().EndUnFinishedErase();
        });
        Drag();
        Wait(2);
        ASSERT_FALSE(ZEraseManager::Instance().IsInM3());
        ExpectAllAtRest();
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(AnimationTest, AnEffectBeginsBeforeItFinishesAndComesBackOnTime) {
    struct Case {
        const char* effect;
        float duration, delay, frame;
        float begins, isBack;
    };
    const Case cases[] = {
        {"fx_break", 2, 0.5f, 0.125f, 0.5f, 2.5f},
        {"fx_break", 0.2f, 0.1f, 1, 1, 2},           // one frame spans it
        {"fx_break", 0, 0, 0.125f, 0.125f, 0.875f},  // its shards fly for 0.6 s
        {"FX_tishi", 0, 0, 0.125f, 0.125f, 3.25f},   // it loops
    };
    Start({With("f a")});
    Level().Pause(false);
    for (const auto& [effect, duration, delay, frame, begins, isBack] : cases) {
        SCOPED_TRACE(isBack);
        float now = 0;
        std::vector<float> calls;
        const auto begin = [&](SceneObject&) {
            calls.push_back(now);
            throw std::runtime_error("a script's mistake");
        };
        const auto finish = [&](SceneObject* shown) { calls.push_back(shown ? -1 : -2); };
        // A hair early, so that rounding can't cost a frame.
        Anim().FxWithDuration(effect, middle, duration, std::max(0.0f, delay - 0.001f), begin, finish);
        do {
            now += frame;
            Step(frame);
        } while (now < 5 && (calls.empty() || !Effects().empty()));
        EXPECT_THAT(calls, ElementsAre(begins, -1));
        EXPECT_EQ(now, isBack);
    }
}

TEST_F(AnimationTest, WhoKeepsAnEffectPutsItBackThoughTheLevelMayEndMeanwhile) {
    for (const bool isInTime : {true, false}) {
        SCOPED_TRACE(isInTime);
        Start({With("f a")});
        Weak<SceneObject> kept;
        const auto keep = [&](SceneObject& shown) { kept = &shown; };
        Anim().FxWithDuration("fx_break", middle, 0.2f, 0, keep, {}, nullptr, false, false);
        Wait(1);
        ASSERT_TRUE(kept && kept->ActiveInHierarchy());
        if (isInTime) Pool().PutFx("fx_break", kept);
        Logic().EndUnFinishedErase();
        EXPECT_FALSE(ZEraseManager::Instance().IsInM3());
        if (!isInTime) Pool().PutFx("fx_break", kept);
        ExpectAllAtRest();
    }
}

TEST_F(AnimationTest, ACurtainEndsInShardsWhenTheRulesOpenIt) {
    Start({Around("C = CURTAIN 2:2:0:3", "f a b d a f a", "b d e a f b d", "eC f a b a e f")});
    Drag();
    EXPECT_THAT(Watch(5), Contains("fx_curtain_3_broken"));
    EXPECT_FALSE(Level().eraseMap()->GetElement({0, 2}, ZElementLayer::CURTAIN));
    ExpectTheBoardAsTheRulesHaveIt();
}

TEST_F(AnimationTest, AMissingEffectIsLoggedOnceAndItsFlightStillCounts) {
    Start({With("f a")});
    for (const ZCoordinate cell : {middle, ZCoordinate{0, 0}})
        Flow().Play(Anim().FlyToTarget(Top(cell), true, {}, "fx_absent"));
    Wait(4);
    EXPECT_THAT(counted, ElementsAre(Pair(ZLvTarget::NORMAL_E, 1), Pair(ZLvTarget::NORMAL_F, 1)));
    EXPECT_FALSE(Top().view);
    EXPECT_THAT(Effects(), IsEmpty());
    EXPECT_THAT(errors, ElementsAre(HasSubstr("fx_absent")));
}

TEST_F(AnimationTest, AFlightToTheDisplayStaysOnTheScreen) {
    Start({With("f a")});
    Flow().Play(Anim().FlyToTargetWidget(Top({6, 3}), false, {}, 0));
    float farthest = 0;
    for (int frame = 0; frame < 20; ++frame) {
        Step(0.02f);
        for (const auto& [name, copy] : Effects()) farthest = std::max(farthest, copy->Position().x);
    }
    EXPECT_GT(farthest, 0.4f);
    EXPECT_LT(farthest, 9 / 16.0f);
}

TEST_F(AnimationTest, APlaneWhoseCellIsEmptiedTakesAnotherOrElseFliesOn) {
    for (const bool hasAnother : {true, false}) {
        SCOPED_TRACE(hasAnother);
        Start({fmt::format("goal STONE 2\ngoal DIKUAI_CPU 1\ns = STONE_L1\nboard\n+ # # # # # # s\n* # # # # # # {}",
                           hasAnother ? "s" : "#")});
        Flow().DisableDrop();
        Flow().Play(Anim().FlyPlane(Top({0, 1}), "fx_cross_extra", {7, 1}, Flow(), 100, -1, nullptr));
        Level().eraseMap()->RemoveElement({7, 1}, ZElementLayer::OBJECT);
        if (!hasAnother) {
            for (int y : {0, 1}) Level().eraseMap()->RemoveElement({0, y}, ZElementLayer::OBJECT);
        }
        for (int frame = 0; frame < 300 && !Effects().contains("fx_shizi_baozha"); ++frame) Step(0.02f);

        ASSERT_EQ(Effects().count("fx_shizi_baozha"), 1u);
        const ZCoordinate hit{7, hasAnother ? 0 : 1};
        EXPECT_EQ(Effects().find("fx_shizi_baozha")->second->LocalPosition().XY(), hit.ToMapPosition());
        EXPECT_FALSE(Effects().contains("fx_cross_extra"));
        Wait(0.5f);
        EXPECT_FALSE(Level().eraseMap()->GetTopElement({7, 0}));
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(AnimationTest, ASwapRaisesEveryLayerOfTheMovedPieceAndNoOther) {
    Start({With("fj aj", "j = BUBBLE")});
    const auto layersAt = [](ZCoordinate cell) {
        std::vector<std::string> layers;
        for (const ZElementLayer layer : {ZElementLayer::BUBBLE, ZElementLayer::OBJECT})
            layers.push_back(
                ZEraseElementView::Of(*Level().eraseMap()->GetElement(cell, layer))->renders()[0]->sortingLayer);
        return layers;
    };
    Drag();
    Wait(0.1f);
    EXPECT_THAT(layersAt({4, 3}), Each("Effect"));
    EXPECT_THAT(layersAt(middle), Each("Element"));
    Wait(1);
    for (const ZCoordinate cell : {middle, ZCoordinate{4, 3}}) EXPECT_THAT(layersAt(cell), Each("Element"));
}

TEST_F(AnimationTest, ABubbleMachineThatIsHitWhileItBlowsShowsThat) {
    Start({Around("M = BUBBLE_MACHINE", "f a b . . f a", "b d e M . b d", "e f a b d e f")});
    const auto hit = [] { Hit(middle, "neighbor_notify"); };
    hit(), hit(), hit();
    Wait(0.2f);
    hit();
    Wait(1);
    EXPECT_TRUE(ZEraseElementView::Of<ZEraseBubbleMachineView>(Top())->level2->ActiveSelf());
}

TEST_F(AnimationTest, AViewThatGoesToAnotherPieceIsLeftAloneByTheOldAnimation) {
    Start({With("f a")});
    Flow().Play(Anim().NormalErase(Top(), 0, false, 1));
    Wait(0.06f);
    const ZEraseElementView* view = ZEraseElementView::Of(Top());
    for (const ZCoordinate cell : {middle, ZCoordinate{4, 3}}) Anim().ReleaseElementView(Top(cell));
    ASSERT_EQ(Anim().CreateElementView(Top({4, 3})), view);
    Wait(0.5f);
    EXPECT_EQ(view->transform->LocalScale().x, 1);
    EXPECT_TRUE(view->sceneObject->ActiveSelf());
}

TEST_F(AnimationTest, RocketsStopAtWhatBlocksThemAndBurstOnlyThere) {
    Start({Around("s = STONE_L2", "f a b d e f a", "b s e - a b d", "e f a b d e f")});
    Tap();
    std::set<float> bursts;
    float farthestLeft = 1e6f, farthestRight = 0;
    for (int frame = 0; frame < 150; ++frame) {
        Step(0.02f);
        for (const auto& [name, effect] : Effects()) {
            const float x = effect->LocalPosition().x;
            if (name == "fx_dj_daodan_b") bursts.insert(x);
            if (name != "fx_dj_daodan") continue;
            EXPECT_EQ(effect->LocalPosition().y, 3.5f * 128);
            farthestLeft = std::min(farthestLeft, x);
            farthestRight = std::max(farthestRight, x);
        }
    }
    EXPECT_THAT(bursts, ElementsAre(2 * 128));
    EXPECT_EQ(farthestLeft, 2 * 128);
    EXPECT_GT(farthestRight, 9 * 128);
}

TEST_F(AnimationTest, ABlastShovesPlainPiecesAwayAndARangeOfZeroNone) {
    Start({With("f *")});
    Anim().BombAreaPush({0, 0}, 0, 80, 0.5f, 0);
    Anim().BombAreaPush(middle, 2, 300, 0, 0);
    Wait(0.06f);
    const auto shoved = [](ZCoordinate cell) {
        return ZEraseElementView::Of(Top(cell))->body()->content->LocalPosition().XY();
    };
    EXPECT_EQ(shoved({2, 3}).Normalised(), Vector2::Left());
    EXPECT_EQ(shoved({3, 4}).Normalised(), Vector2::Up());
    for (const ZCoordinate still : {middle, ZCoordinate{4, 3}, ZCoordinate{5, 4}, ZCoordinate{0, 0}})
        EXPECT_EQ(shoved(still), Vector2()) << still.ToString();
}

TEST_F(AnimationTest, OnceAnimationsAreSwitchedOffTheViewsStayAsTheyAre) {
    Start({With("* a")});
    const Ref bomb = &Top();
    Anim().isEmptyAnim = true;
    Tap();
    EXPECT_THAT(Watch(8), IsEmpty());
    EXPECT_TRUE(bomb->view && !bomb->currentCell());
    EXPECT_TRUE(Level().isWaitingForInput());
    EXPECT_THAT(sounds, IsEmpty());
}

TEST_F(AnimationTest, APlanesCurveBulgesUpwardOrToTheRight) {
    const float steep = std::tan(80 / engine::RadiansToDegrees) * 64;
    const std::tuple<Vector2, Vector2, Vector2> cases[] = {
        {{0, 0}, {128, 0}, {64, steep}}, {{128, 0}, {0, 0}, {64, steep}},          {{0, 0}, {0, 128}, {steep, 64}},
        {{0, 128}, {0, 0}, {steep, 64}}, {{0, 0}, {1280, 1024}, {777.2f, 340.5f}},  // the longest, at 15 degrees
    };
    for (const auto& [start, end, control] : cases)
        EXPECT_LT(Distance(ZPredefinedAnim::SquareFlyCurve(start, end).XY(), control), 0.1f) << control.x;
}

TEST_F(AnimationTest, AnOutlineRoundsEachCornerOfItsCells) {
    Start({With("f a")});
    const std::pair<std::vector<ZCoordinate>, int> cases[] = {{{{1, 1}}, 4 * 20 + 1},
                                                              {{{1, 1}, {2, 1}, {1, 2}}, 6 * 20 + 2 + 1}};
    for (const auto& [cells, points] : cases) {
        Anim().ShowHintLineRender(cells);
        const auto& line = *Effects().find("HintBorder")->second->sceneObject->Get<engine::LineRenderer>();
        EXPECT_EQ(line.PositionCount(), points);
        EXPECT_EQ(line.Position(0), line.Position(points - 1));
        Anim().HideHint();
    }
}

}  // namespace
}  // namespace game
