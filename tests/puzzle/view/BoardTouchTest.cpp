#include "BoardViewFixture.h"

namespace game {
namespace {

using enum ZGestureRecognizer2d::GestureType;

class BoardTouchTest : public BoardViewFixture {
protected:
    BoardTouchTest() { Start({"d e f e\nb a c -\na b a d"}); }

    std::string Settled() {
        Wait(3);
        EXPECT_EQ(FaultOfViews(), "");
        return Picture(*Level().eraseMap());
    }

    const std::string untouched = "defe/bac-/abad";
    const std::string swapped = "...e/def-/bbcd";
};

TEST_F(BoardTouchTest, ADragSwaps) {
    player.Drag(Pixel(1, 1), Pixel(1.3f, -2));
    EXPECT_EQ(Settled(), swapped);
}

TEST_F(BoardTouchTest, TwoTapsSwap) {
    player.Tap(Pixel(1, 1));
    player.Tap(Pixel(1, 0));
    EXPECT_EQ(Settled(), swapped);
}

TEST_F(BoardTouchTest, ASwapWithoutAMatchGoesBack) {
    player.Drag(Pixel(0, 2), Pixel(1, 2));
    EXPECT_EQ(Settled(), untouched);
}

TEST_F(BoardTouchTest, ADoubleTapSetsASpecialOffOnce) {
    player.Tap(Pixel(3, 1));
    player.Tap(Pixel(3, 1));
    EXPECT_EQ(Settled(), "..../defe/abad");
    EXPECT_EQ(Level().eraseRuntime().moveUsed, 1);
}

TEST_F(BoardTouchTest, ATapBesideThePageForgetsTheChosenPiece) {
    player.Tap(Pixel(1, 1));
    player.Tap(Pixel(6, 1));
    player.Tap(Pixel(1, 0));
    EXPECT_EQ(Settled(), untouched);
}

TEST_F(BoardTouchTest, NothingIsReadWithTwoFingersOrWhileSwitchedOff) {
    player.Down({10, 10}, 1);
    player.Drag(Pixel(1, 1), Pixel(1, 0));
    player.Up(1);

    Level().Pause(true);
    player.Drag(Pixel(1, 1), Pixel(1, 0));
    Level().Resume();

    ZGestureRecognizer2d::CanCtrl = false;
    player.Drag(Pixel(1, 1), Pixel(1, 0));
    EXPECT_EQ(Settled(), untouched);
}

TEST_F(BoardTouchTest, APlayMayEndInsideTheTouch) {
    const auto listener =
        GameEvents::EraseLevelOperated::Listen([](auto*) { Send(GameEvents::EraseEndGame::Create()); });
    player.Drag(Pixel(1, 1), Pixel(1, 0));
    Wait(1);
    EXPECT_FALSE(ZEraseManager::Instance().IsInM3());
    EXPECT_THAT(errors, testing::IsEmpty());
}

using GestureRecognizerTest = support::EngineTest;

TEST_F(GestureRecognizerTest, TellsGesturesByDistanceAndTime) {
    struct Stroke {
        float after, from, over, to;  // seconds, and pixels along x
    };
    const struct {
        std::vector<Stroke> strokes;
        std::string_view reported;
    } cases[] = {
        {{{0, 0, 0, 29}}, "T"},
        {{{0, 0, 0, 30}}, "TG"},
        {{{0, 0, 0, 30.01f}}, "G"},
        {{{0, 0, 50, 0}}, "G"},
        {{{0, 0, 0, 0}, {0.4f, 10, 10, 10}, {0.2f, 10, 10, 10}}, "TTDT"},
        {{{0, 0, 0, 0}, {0.6f, 0, 0, 0}, {0.2f, 0, 0, 0}}, "TTTD"},
        {{{0, 0, 0, 0}, {0.1f, 90, 90, 90}, {0.1f, 90, 90, 90}}, "TTT"},
    };
    for (const auto& [strokes, expected] : cases) {
        std::string reported;
        std::vector<Ref<ZGestureRecognizer2d>> gestures;
        for (const auto type : {TAP, DOUBLE_TAP, DRAG}) {
            gestures.push_back(ZGestureRecognizer2d::CreateGesture(
                type, [&](auto found, Vector2, Vector2) { reported += "TDG"[int(found)]; }));
        }
        for (const Stroke& stroke : strokes) {
            StepSeconds(stroke.after);
            for (const auto& gesture : gestures) {
                gesture->OnTouchBegin({stroke.from, 0});
                gesture->OnTouchMoved({stroke.over, 0});
                gesture->OnTouchEnd({stroke.to, 0});
            }
        }
        EXPECT_EQ(reported, expected);
    }
}

}  // namespace
}  // namespace game
