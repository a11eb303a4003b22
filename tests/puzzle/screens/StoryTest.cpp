#include "GameFixture.h"
#include "config/tables/settings/Settings.h"
#include "engine/assets/Assets.h"
#include "engine/device/Screen.h"
#include "engine/scene/templates/Template.h"
#include "engine/time/Clock.h"
#include "foundation/text/Parse.h"
#include "puzzle/flow/story/MatchItemBoard.h"
#include "puzzle/flow/story/SmallPuzzleStoryControl.h"
#include "puzzle/flow/story/SmallPuzzleStoryView.h"

namespace game {
namespace {

using engine::World;
using testing::ElementsAre;
using testing::IsEmpty;

class StoryTest : public GameFixture {
protected:
    static SmallPuzzleStoryControl& Story() { return SmallPuzzleStoryControl::Instance(); }
    static SmallPuzzleStoryView& View() { return Top<SmallPuzzleStoryView>(); }

    void OpenRescue() {
        Story().OpenPuzzleMiniStory(
            15, [this] { Note("exit"); }, {}, 3005);
        Wait(2);
    }

    // By a drag, or by a tap on a special.
    void MakeBotsMove() {
        ZBotAI bot(true);
        bot.Init(Level().eraseFlow());
        const Ref<ZBotAI::AIMove> move = bot.GetMove();
        const Vector2 from = Pixel(move->coFrom.x, move->coFrom.y);
        move->type == ZBotAI::AIMoveType::TAP ? player.Tap(from) : player.Drag(from, Pixel(move->coTo.x, move->coTo.y));
    }
};

TEST_F(StoryTest, ALevelIsMaskedUntilAScriptLiftsTheMaskAndEndsWithItsTimeLine) {
    OpenRescue();
    EXPECT_EQ(Script("Calls"), Value("stop guide101 bgm_city+ "));
    EXPECT_FALSE(Hud().isContentShown());
    EXPECT_EQ(View().targetIcon->SpriteName(), "Bandage");
    EXPECT_EQ(FaultOfViews(), "");
    MakeBotsMove();
    EXPECT_TRUE(Level().isWaitingForInput());
    SmallPuzzleStoryControl::ShowMask(false);
    MakeBotsMove();
    Wait(6);
    EXPECT_EQ(View().txtLeftMove->Text(), "17");
    EXPECT_LT(View().timelineMsg->director->Time(), 2.1);

    Level().eraseRuntime().goal->IncreaseTarget(ZLvTarget::MEDICALKIT, 9);
    for (int arrival = 0; arrival < 2; ++arrival)
        Send(GameEvents::EraseIncreaseTargetDisplay::Create(ZLvTarget::MEDICALKIT));
    EXPECT_EQ(Script("Calls"), Value("ui_click "));
    const int bandages = Level().eraseRuntime().goal->targets()[0]->current;
    EXPECT_EQ(View().txtTargetCount->Text(), fmt::format("{}/55", bandages + 5));
    Wait(7);
    EXPECT_NEAR(View().timelineMsg->director->Time(), 5, 1.1);

    View().OnTargetComplete();
    Wait(3);
    EXPECT_EQ(Heard(), "");
    Wait(3);
    EXPECT_EQ(Heard(), "exit");
    EXPECT_FALSE(World::FindFirst<SmallPuzzleStoryView>());
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(StoryTest, ItClosesThoughAPieceArrivesAfterItsEndAndADialogCoversIt) {
    OpenRescue();
    Level().eraseRuntime().goal->IncreaseTarget(ZLvTarget::MEDICALKIT, 5);
    View().OnTargetComplete();
    Send(GameEvents::EraseIncreaseTargetDisplay::Create(ZLvTarget::MEDICALKIT));
    EXPECT_EQ(View().txtTargetCount->Text(), "5/55");
    for (const bool isShown : {false, true}) {
        Wait(1.5f);
        View().sceneObject->SetActive(isShown);
    }
    Wait(6);
    EXPECT_EQ(Heard(), "exit");
}

TEST_F(StoryTest, TheWholeBoardStandsBelowTheBarOnEveryScreen) {
    const struct {
        int width, height, notch;
    } screens[] = {{1080, 1920, 0}, {1080, 2400, 200}, {1080, 1620, 0}, {768, 1024, 60}, {1768, 2208, 0}};
    Settings::Current().screenNotchType = 0;  // as at the start, before the tables are there
    for (const auto& [width, height, notch] : screens) {
        engine::screen.width = width;
        engine::screen.height = height;
        World::DestroyNow(UIManager::instance()->sceneObject);
        const Weak root = engine::Assets::Load<SceneObject>("UI/UIContainer");
        root->Get<UIManager>()->notchHeight = notch;
        World::Copy(*root);
        OpenRescue();

        const auto* bar = View().transform->Find("bar")->sceneObject->Get<engine::Widget>();
        const std::array<Vector3, 4> board = TheBoard().GetMapBoardRect();
        EXPECT_GT(ZEraseInputBoard::BoardCamera().ToScreen(board[0]).y, 0) << width << "x" << height;
        EXPECT_LT(board[1].y, bar->WorldCorners()[0].y) << width << "x" << height;
        Mode().ExitGame();
        Step();
    }
}

TEST_F(StoryTest, ThePrefaceCountsOnEachOfItsPages) {
    Story().OpenPuzzleMiniView(
        {101, 102}, [this] { Note("start"); }, [this] { Note("exit"); });
    GameEvents::GameLevelPageStarted::Listen([](auto*) { SmallPuzzleStoryControl::ShowMask(false); });
    std::set<std::string> counts;
    WaitFor(
        [&] {
            if (!Mode().isFighting) return true;
            counts.insert(View().txtTargetCount->Text());
            if (Level().eraseFlow().isRunning() && Level().CanUserBooster()) MakeBotsMove();
            return false;
        },
        200);
    EXPECT_EQ(Heard(), "start exit");
    EXPECT_THAT(counts, testing::IsSupersetOf({"0/9", "0/18", "18/18"}));
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(StoryTest, ALevelWithoutATimeLineIsMaskedTooAndClosesAtItsEnd) {
    Story().GetPuzzleMiniLevelData({1});
    data->HideUI = true;
    for (const auto& [goal, end] : {std::pair{3, "exit"}, {4, "fail exit"}}) {
        Play({Small(fmt::format("limit = 1\ngoal NORMAL_A {}\nlevelProperty.levelType = 2", goal))});
        EXPECT_TRUE(View().colliderMask->ActiveSelf());
        View().OnEnablePuzzle();
        Wait(0.3f);
        Move();
        Wait(3);
        EXPECT_EQ(Heard(), end);
    }
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(StoryTest, ItTellsWhichTargetWasCountedUntilItIsReleased) {
    Play({Small("goal NORMAL_A 9\ngoal NORMAL_B 9")});
    std::vector<int> counted;
    Story().IncreaseTargetDisplayEvent = [&](int index) { counted.push_back(index); };
    for (const ZLvTarget target : {ZLvTarget::NORMAL_B, ZLvTarget::ICE}) {
        Story().RegistEvent();
        Send(GameEvents::EraseIncreaseTargetDisplay::Create(target));
        Story().ReleaseEvent();
        Send(GameEvents::EraseIncreaseTargetDisplay::Create(ZLvTarget::NORMAL_A));
    }
    EXPECT_THAT(counted, ElementsAre(1, -1));
    EXPECT_EQ(Story().GetZLevelTargetData(1)->target, ZLvTarget::NORMAL_B);
    EXPECT_EQ(Story().GetZLevelTargetData(2), nullptr);
}

TEST_F(StoryTest, EventsAreFoundByTypeAndParameters) {
    support::LoadTables(R"([PuzzleMiniLevel_QRV]
        id=1 eventList=1|2|3|4|9
        [PuzzleMiniEvent_QRV]
        id=1 type=1 param1=10 param2=50 behaviourList=1|9|2
        id=2 type=1 param1=10 param2=40 behaviourList=1
        id=3 type=5 param1=JAM behaviourList=2
        id=4 type=6 behaviourList=1
        [PuzzleMiniBehaviour_QRV]
        id=1 type=1 param1=line param2=3
        id=2 type=2 param1=fx param2=x sound=bang)");
    Story().GetPuzzleMiniLevelData({1});
    const std::tuple<int, const char*, const char*> cases[] = {
        {1, "10:50", "3 fx|x"}, {1, "10:40", ""}, {1, "10", ""}, {2, "10:50", ""},
        {5, "JAM", "fx|x"},     {5, "ICE", ""},   {6, "2", "3"}, {8, "", ""},
    };
    for (const auto& [type, args, played] : cases) {
        Story().ParseEvent(type, args, [this](const std::string& step) { Note(step); });
        EXPECT_EQ(Heard(), played) << type << " " << args;
    }
    EXPECT_EQ(Story().GetAudioId(0), "bang");
    EXPECT_EQ(Story().GetAudioId(4), "");
    EXPECT_THROW(Story().OpenPuzzleMiniStory(5, {}, {}, 0), std::invalid_argument);
    EXPECT_FALSE(SmallPuzzleStoryControl::isMask);
}

using TimelineRevMsgTest = PuzzleFixture;

TEST_F(TimelineRevMsgTest, HoldsTheTimeLineInItsWindowsAndReadsItsEntries) {
    SceneObject* object = World::Copy(*engine::MakeTemplate(R"({"name": "story", "components": [
        {"type": "Director", "timeline": "Timeline/Rescue", "playWhenCreated": true},
        {"type": "TimelineRevMsg", "loopcliptime": ["2,5", "8,12"], "stopIndex": 5,
         "effects": ["120,-40|star|3.5", "120|star|x"]}],
        "children": [{"name": "star", "active": false}]})"));
    for (const char* part : {"zombie", "medic", "patient"})
        World::Create(part)->transform->SetParent(object->transform, engine::Keep::LocalPose);
    TimelineRevMsg& story = *object->Get<TimelineRevMsg>();
    StepSeconds(6, 0.1f);
    EXPECT_NEAR(story.director->Time(), 3, 0.2);
    EXPECT_FALSE(story.bgStop);
    story.Next(1);
    EXPECT_FALSE(story.IsInLoopClip());
    StepSeconds(10, 0.1f);
    EXPECT_NEAR(story.director->Time(), 9, 0.3);
    EXPECT_TRUE(story.bgStop && story.IsInLoopClip());
    story.Next(2);
    StepSeconds(18, 0.1f);
    EXPECT_TRUE(story.IsEndTime() && !story.bgStop);

    EXPECT_EQ(story.GetEffectEndPos(0), (Vector3{120, -40, 0}));
    story.OnPlayEffectEnd(0);
    EXPECT_EQ(story.director->Time(), 3.5);
    EXPECT_TRUE(World::Find("star"));
    EXPECT_THROW(story.GetEffectEndPos(1), FormatError);
    EXPECT_THROW(story.OnPlayEffectEnd(1), FormatError);
    EXPECT_THROW(story.OnPlayEffectEnd(2), std::out_of_range);
}

class MatchItemTest : public GameFixture {
protected:
    MatchItemTest()
        : GameFixture(R"script(
        SupportHotProxy support;

        // Rows of digits from the top, parted by '/'. 0 is an empty cell.
        void Lay(const string&in sketch) {
            SysModelHotProxy::Instance().InitCellList();
            const List@ rows = sketch.split("/");
            for (int y = 0; y < rows.Count(); y++) {
                const string row = rows[y];
                for (int x = 0; x < int(row.length()); x++) {
                    MatchItemHotProxy@ item = World::Create("item").Add<MatchItemHotProxy>();
                    item._Type = parseInt(row.substr(x, 1));
                    if (item._Type > 0) SysModelHotProxy::Instance().SaveItem(x, y, 0, 0, item);
                }
            }
        }

        string Name(const MatchItemHotProxy@ item) { return item is null ? "none" : item.OrderX + "" + item.OrderY; }

        string Move(int x, int y) {
            string found = Name(support.MoveChecker(x, y)) + ":";
            for (int i = 0; i < support.NeiObjOld.Count(); i++) found += " " + Name(support.NeiObjOld[i]);
            return found;
        })script") {}
};

TEST_F(MatchItemTest, AScriptFindsTheMovesThatMakeALine) {
    const std::tuple<const char*, int, int, const char*> cases[] = {
        {"112/001", 2, 1, "20: 20 10 00"},
        {"0010/0010/1231/0000", 3, 2, "22: 21 20 22"},
        {"112", 1, 0, "none: 21 20 22"},  // not through its own cell, and the last line stays
        {"010/121/030", 2, 1, "none: 21 20 22"},
        {"0000001/0000002/0000113", 6, 0, "none: 21 20 22"},
        {"0/0/0/0000001/0000112", 6, 3, "64: 64 54 44"},
        {"1", 7, 0, "none: 64 54 44"},
    };
    for (const auto& [sketch, x, y, found] : cases) {
        Script("Lay", {sketch});
        EXPECT_EQ(Script("Move", {x, y}).ToText(), found) << sketch;
    }
}

TEST_F(MatchItemTest, ItemsFallAndTroopsRiseAndFade) {
    engine::Clock::fixedStep = 1e7f;
    Step(1e7f);  // also after months
    engine::Clock::fixedStep = 0.02f;
    auto* item = World::Create()->Add<MatchItemHotProxy>();
    item->Tran = item->transform;
    item->StartMoveAnim(5, 300, 0, 0.5f);
    for (const float height : {300, 75, 0, 0}) {
        Step(0.25f);
        EXPECT_NEAR(item->Tran->LocalPosition().y, height, 0.01);
    }
    EXPECT_FALSE(item->showMoveAnim);

    auto* troops = World::Create()->Add<CommonAttackItemHotProxy>();
    auto* picture = World::Create()->Add<engine::SpriteWidget>();
    picture->alpha = 0.05f;
    troops->SetData(picture, nullptr, nullptr, nullptr);
    troops->speed = 1200;
    troops->Addspeed = 100;
    troops->endPos = 50;
    troops->OnArrived = [this] { Note("arrived"); };
    for (int step = 0; step < 4; ++step) Step(0.02f);
    EXPECT_NEAR(troops->transform->LocalPosition().y, 26 + 25, 0.01);
    EXPECT_NEAR(picture->alpha, 0.015, 1e-5);
    EXPECT_EQ(Heard(), "arrived arrived");
}

}  // namespace
}  // namespace game
