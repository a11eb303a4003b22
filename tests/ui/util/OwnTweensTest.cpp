#include "ui/util/tweens/KitTweens.h"
#include "ui/util/tweens/ValueTweens.h"
#include "ui/widgets/ControlTest.h"

namespace game {
namespace {

using testing::ElementsAreArray;

class OwnTweensTest : public ControlTest {
protected:
    UTweener& ShowTween(std::string settings) {
        Show(R"({"name": "t", "components": [{"type": "CanvasImage"}, {"type": )" + settings + "}]}");
        return Part<UTweener>("t");
    }
    // After each of so many quarter seconds.
    std::vector<float> Course(size_t steps, const std::function<float()>& read) {
        std::vector<float> values;
        while (values.size() < steps) {
            Step(0.25f);
            values.push_back(read());
        }
        return values;
    }
    engine::CanvasImage& Image() const { return Part<engine::CanvasImage>("t"); }
};

TEST_F(OwnTweensTest, TheClockFollowsItsStyle) {
    const std::tuple<const char*, std::vector<float>, int> cases[] = {
        {R"("m_duration": 0.5)", {4, 8, 8}, 1},
        {R"("m_duration": 0.5, "m_reverse": true)", {4, 0, 0}, 1},
        {R"("m_duration": 0.5, "m_style": "PingPong")", {4, 8, 4, 0, 4}, 0},
        {R"("m_duration": 0.5, "m_style": "Loop", "m_delay": 0.5)", {0, 0, 4, 8, 8, 0, 4}, 0},
        {R"("m_duration": 0.5, "curve": {"keys": [[0, 0, 0, 0], [0.5, 3, 0, 0], [1, 0.5, 0, 0]]})", {8, 8}, 1}};
    for (const auto& [settings, course, ends] : cases) {
        SCOPED_TRACE(settings);
        UTweener& tween = ShowTween(std::string(R"("UTweenPosition", "m_local": true, "to": [8, 0, 0], )") + settings);
        int finished = 0;
        const Subscription counting = tween.onFinished.Add([&] { ++finished; });
        tween.Play();
        EXPECT_THAT(Course(course.size(), [&] { return tween.transform->LocalPosition().x; }),
                    ElementsAreArray(course));
        EXPECT_EQ(finished, ends);
        EXPECT_EQ(tween.Enabled(), ends == 0);
    }
}

TEST_F(OwnTweensTest, EachKindMovesItsOwnValueAndOnlySomeSnapToTheEnd) {
    const std::tuple<const char*, std::function<float()>, std::vector<float>> kinds[] = {
        {R"("UTweenScale", "from": [2, 2, 2], "to": [4, 4, 4])",
         [&] { return Image().transform->LocalScale().y; },
         {3, 4}},
        {R"("UTweenRotation", "to": [0, 0, 90])", [&] { return std::rint(Image().transform->Angles().z); }, {45, 90}},
        {R"("UTweenAlpha", "from": 0)", [&] { return Image().colour.a; }, {0.5f, 1}},
        {R"("UTweenImage", "from": 0)", [&] { return Image().fillAmount; }, {0.5f, 1}},
        {R"("UTweenWidth", "from": 10, "to": 30)", [&] { return Image().GetRect().SizeDelta().x; }, {20, 10}},
        {R"("UTweenHight", "from": 10, "to": 30)", [&] { return Image().GetRect().SizeDelta().y; }, {20, 10}}};
    for (const auto& [settings, read, course] : kinds) {
        ShowTween(std::string(settings) + R"(, "m_duration": 0.5)").PlayBackward();
        EXPECT_THAT(Course(2, read), ElementsAreArray(course)) << settings;
    }
}

TEST_F(OwnTweensTest, NoTimeAtAllIsTheWholeWay) {
    UTweener& tween = ShowTween(R"("UTweenScale", "to": [3, 3, 3], "m_duration": 0, "m_style": "Loop")");
    tween.Play();
    Step(0);
    EXPECT_EQ(tween.transform->LocalScale(), Vector3(3, 3, 3));
}

TEST_F(OwnTweensTest, AHandlerThatThrowsHearsOfTheEndOnce) {
    UTweener& tween = ShowTween(R"("UTweenScale", "m_duration": 0.1)");
    tween.onFinished.Add([] { throw std::runtime_error("broken"); }).Keep();
    tween.Play();
    StepSeconds(0.5f);
    EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::HasSubstr("broken")));
}

TEST_F(OwnTweensTest, OneThatPlaysWhenEnabledStaysEnabled) {
    UTweener& tween = ShowTween(R"("UTweenImage", "from": 0, "m_playMoment": "OnEnabled")");
    StepSeconds(1.1f);
    EXPECT_TRUE(tween.Enabled());
    tween.sceneObject->SetActive(false);
    tween.sceneObject->SetActive(true);
    Step(0.25f);
    tween.Pause();
    Step(0.25f);
    EXPECT_EQ(Image().fillAmount, 0.25f);
}

TEST_F(OwnTweensTest, AGroupSetsTheClocksOfItsTweens) {
    UTweener &longer = ShowTween(R"("UTweenAlpha", "m_duration": 3)"),
             &equal = ShowTween(R"("UTweenAlpha", "m_delay": 2)");
    auto& group = static_cast<UTweenGroup&>(ShowTween(R"("UTweenGroup")"));
    group.AddTweener(&longer);
    Step(0.25f);
    EXPECT_EQ(longer.GetTime(), group.GetTime());
    EXPECT_EQ(UTweener::MaxTweener({nullptr, &group, &longer, &equal}), &longer);
}

TEST_F(OwnTweensTest, FadesThatJoinLaterAreInStep) {
    const auto showFade = [&] {
        Show(
            R"({"name": "t", "components": [{"type": "Widget"}, {"type": "SyncTweenAlpha", "from": 0, "style": "PingPong"}]})");
        return &Part<SyncTweenAlpha>("t");
    };
    SyncTweenAlpha* first = showFade();
    StepSeconds(1.2f);
    const SyncTweenAlpha* second = showFade();
    StepSeconds(0.2f);
    EXPECT_EQ(second->alpha(), first->alpha());

    first->sceneObject->SetActive(false);
    StepSeconds(0.2f);
    first->sceneObject->SetActive(true);
    StepSeconds(0.1f);
    EXPECT_EQ(first->alpha(), second->alpha());
    EXPECT_NEAR(second->alpha(), 0.27f, 0.02f);
}

}  // namespace
}  // namespace game
