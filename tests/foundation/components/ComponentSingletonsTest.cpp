#include "collections/CollectionsTypes.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/core/types/TypeOf.h"
#include "engine/scene/templates/Template.h"
#include "engine/time/Clock.h"
#include "foundation/components/CM_Singleton.h"
#include "foundation/components/ZSingleton.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::World;
using testing::ElementsAre;

namespace Puzzle {

class Manager : public ZSingleton::Singleton<Manager> {
public:
    using Singleton::BindBtns;
    using Singleton::ZLog;

    void Go() { ++clicks; }
    int clicks = 0;

    BOOST_DESCRIBE_CLASS(Manager, (Singleton<Manager>), (Go), (), ())
};

struct Chat : BaseGameSingleton<Chat> {
    void ClearData() override { ++cleared; }
    static inline int cleared = 0;
};

}  // namespace Puzzle

using Puzzle::Chat;
using Puzzle::Manager;

struct ComponentSingletons : support::EngineTest {
    ComponentSingletons() {
        AddCollectionsTypes();
        engine::Types::Add<Manager>();
    }

    support::LogCapture log;
};

TEST_F(ComponentSingletons, APuzzleManagerEndsWithTheGameAndIsMadeAnew) {
    const Weak<Manager> first = &Manager::Instance();
    EXPECT_EQ(&Manager::Instance(), first);
    EXPECT_EQ(first->sceneObject->name, "Puzzle.Manager");

    ZSingletonManager::Destroy();
    Step();
    EXPECT_FALSE(first || Manager::HasInstance());
    const Weak<SceneObject> host = Manager::Instance().sceneObject;
    EXPECT_THAT(ZSingletonManager::Singletons, ElementsAre(host));
    EXPECT_THAT(log.Lines(), ElementsAre());
}

TEST_F(ComponentSingletons, TheNewestInTheWorldWinsButNotATemplates) {
    const Weak<Manager> first = &Manager::Instance();
    const auto source = engine::MakeTemplate(R"({"name": "Game", "components": [{"type": "Puzzle.Manager"}]})");
    EXPECT_EQ(&Manager::Instance(), first);

    const SceneObject* copy = World::Copy(*source);
    EXPECT_THAT(log.Lines(), ElementsAre("Singleton Puzzle.Manager duplicated"));
    EXPECT_EQ(&Manager::Instance(), copy->Get<Manager>());
    EXPECT_TRUE(first);
}

TEST_F(ComponentSingletons, AChatManagerIsTheOldestInTheSceneOrANewOne) {
    Chat* oldest = World::Create("first")->Add<Chat>();
    Chat* other = World::Create("second")->Add<Chat>();
    EXPECT_EQ(&Chat::instance(), oldest);
    Step();
    World::DestroyNow(oldest);
    EXPECT_EQ(&Chat::instance(), other);

    Chat::cleared = 0;
    engine::Dispatcher::SendNow("MSG_GAME_MANAGER_CLEAR");
    EXPECT_EQ(Chat::cleared, 1);

    RestartEngine();
    EXPECT_EQ(Chat::instance().sceneObject->name, "Chat");
}

TEST_F(ComponentSingletons, AnAnimationCallsBackAtItsEndOrAtOnce) {
    Manager& manager = Manager::Instance();
    int calls = 0;
    EXPECT_EQ(manager.PlayAnimation("open", [&] { ++calls; }), 0);
    EXPECT_EQ(calls, 1);

    const auto clip = MakeRef<engine::AnimationClip>();
    clip->length = 1;
    auto* player = manager.Create<engine::ClipPlayer>();
    player->Add(clip.Get(), "open");
    EXPECT_EQ(manager.PlayAnimation("open", [&] { ++calls; }), 1);
    Step(0.75f);
    EXPECT_TRUE(player->IsPlaying("open"));
    EXPECT_EQ(calls, 1);
    Step(0.25f);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(calls, 2);
}

TEST_F(ComponentSingletons, ActiveButtonsAreBoundToTheMethodOfTheirName) {
    const SceneObject* dialog = World::Copy(*engine::MakeTemplate(R"({"name": "Dialog", "children": [
        {"name": "Go", "components": [{"type": "CanvasButton"}]},
        {"name": "Unknown", "components": [{"type": "CanvasButton"}]},
        {"name": "Hidden", "active": false, "children": [{"name": "Go", "components": [{"type": "CanvasButton"}]}]}]})"));
    Manager::Instance().BindBtns(*dialog->transform);
    for (const auto* button : dialog->AllBelow<engine::CanvasButton>(true)) button->onClick.Raise();
    EXPECT_EQ(Manager::Instance().clicks, 1);
}

TEST_F(ComponentSingletons, ConsoleLinesCarryTheLocalTime) {
    engine::Clock::SetWall(engine::SystemTime(std::chrono::milliseconds(65'020)));
    engine::Clock::SetZone(std::chrono::hours(13));
    Manager::ZLog("hello");
    EXPECT_THAT(log.Lines(), ElementsAre("ZLog >> 13:01:05.020, name: hello"));
}

}  // namespace
}  // namespace game
