#include "map/framework/input/TouchManager.h"

#include "engine/input/Collider.h"
#include "engine/input/Gestures.h"
#include "engine/scene/World.h"
#include "map/MapFixture.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class TouchManagerTest : public MapFixture {
protected:
    TouchManagerTest() {
        engine::Gestures::cameras = {{engine::World::Create()->Add<engine::Camera>()}};
        tower->transform->SetPosition({0, 0, 10});
        tower->Add<engine::BoxCollider>()->size = {2, 2, 2};
        Hear(touches.onClick, "click");
        Hear(touches.onLongPress, "long");
        Hear(touches.onDragStart, "start");
        Hear(touches.onDrag, "drag");
        Hear(touches.onDragEnd, "end");
        Hear(touches.onPinchIn, "in");
        Hear(touches.onPinchEnd, "pinched");
        touches.Start();
    }

    // Once for a run of the same.
    template <class Record>
    void Hear(Event<const Record&>& event, std::string name) {
        event
            .Add([this, name](const Record&) {
                if (heard.empty() || heard.back() != name) heard.push_back(name);
            })
            .Keep();
    }
    std::vector<std::string> Heard() { return std::exchange(heard, {}); }

    static constexpr Vector2 onTower{540, 960}, beside{100, 100};
    TouchManager& touches = TouchManager::instance();
    SceneObject* tower = engine::World::Create("Tower");
    std::vector<std::string> heard;
};

TEST_F(TouchManagerTest, AnObjectsHandlerTakesThePlaceOfTheEvent) {
    touches.RegisterSceneObjectClick(tower, [](const PointerEvent&) { FAIL(); });
    touches.RegisterSceneObjectClick(tower, [&](const PointerEvent& tap) {
        heard.push_back(fmt::format("{} by {} at {}", tap.pickedObject->name, tap.fingerIndex, tap.position.x));
        if (tap.fingerIndex < 0) touches.UnRegisterSceneObjectClick(tower);
    });
    player.Tap(onTower);
    player.Tap(beside);
    player.Down(onTower);
    StepSeconds(1);
    player.Up();
    touches.SimulateClick(541, 960);
    player.Tap(onTower);
    EXPECT_THAT(Heard(), ElementsAre("Tower by 0 at 540", "click", "long", "Tower by -1 at 541", "click"));
}

TEST_F(TouchManagerTest, SwipesAreDragsAndTheWheelPinchesOnlyInAnEditor) {
    player.Drag(onTower, beside);
    player.Drag(beside, onTower);
    player.Pinch(onTower, 400, 200);
    EXPECT_THAT(Heard(), ElementsAre("start", "drag", "end", "start", "drag", "end", "in", "pinched"));

    engine::Input::wheel = 1;
    touches.Update();
    EXPECT_THAT(Heard(), IsEmpty());
    touches.PinchByWheel();
    EXPECT_THAT(Heard(), ElementsAre("in", "pinched"));
}

TEST_F(TouchManagerTest, AfterClearNothingComesUntilItIsAllowedAgain) {
    touches.RegisterSceneObjectClick(tower, [](const PointerEvent&) { FAIL(); });
    touches.Clear();
    touches.Start();
    player.Tap(onTower);
    EXPECT_THAT(Heard(), IsEmpty());
    touches.SetTempDisabled(false);
    player.Tap(onTower);
    EXPECT_THAT(Heard(), ElementsAre("click"));
}

}  // namespace
}  // namespace game
