/*
 * Checks a view that sits under a root, shows at most one guide effect and can follow an object in
 * the map. The fixture binds a counting view to a bare object. Guides load over several frames, so
 * the tests make their calls first, then wait for the loads and count what the object manager has
 * handed out.
 */
#include "map/views/EntityComponentView.h"

#include "foundation/components/UIFollowTarget.h"
#include "map/CameraRig.h"
#include "ui/UiTypes.h"
#include "ui/lists/effects/KitParticleWidget.h"
#include "ui/root/UIContainer.h"

namespace game {
namespace {

class EntityComponentViewTest : public CameraRig {
protected:
    struct CountingView : EntityComponentView {
        Transform* GetViewRoot() override { return root; }
        void OnDataChange() override { ++changes; }
        Weak<Transform> root = engine::World::Create("root")->transform.Get();
        int changes = 0;
    };

    EntityComponentViewTest() {
        AddUiTypes();
        object->Add<ScriptViewSkin>();
        // Moved away from the origin so that a local position of zero proves that binding the skin
        // resets it.
        object->transform->SetPosition({5, 5, 5});
        view->BindSkin(object, nullptr);
    }

    void AddGuide(float x, int depth) { view->AddGuide({x, 0, 0}, depth, "Effects/Map/effect_map_tap"); }
    int GuidesOnceLoaded() {
        EXPECT_TRUE(StepUntil([] { return InstantiatedObjectManager::instance().PendingCount() == 0; }));
        // A finished load may still have to be placed or handed back, so a few frames pass before
        // counting.
        StepFrames(6);
        return InstantiatedObjectManager::instance().HandedOutCount();
    }

    const Weak<SceneObject> object = engine::World::Create("view");
    const Ref<CountingView> view = MakeRef<CountingView>();
};

TEST_F(EntityComponentViewTest, SitsAtItsRootAndHearsOfOtherDataOnly) {
    EXPECT_EQ(object->transform->Parent(), view->root.Get());
    EXPECT_EQ(object->transform->LocalPosition(), Vector3());
    const auto first = MakeRef<MapElement>(), second = MakeRef<MapElement>();
    for (const auto& data : {first, first, second}) view->SetDisplayDate(data.Get());
    EXPECT_EQ(view->changes, 2);
}

// All three requests are made before a frame has run. They share one guide, which takes the values
// of the last request, even though the view disappeared in between.
TEST_F(EntityComponentViewTest, HasOneGuideHoweverOftenItIsAskedWhileThatLoads) {
    AddGuide(1, 10);
    view->OnDisappear();
    AddGuide(2, 20);
    AddGuide(3, 30);
    ASSERT_EQ(GuidesOnceLoaded(), 1);
    const Weak<SceneObject> guide = object->transform->Child(0)->sceneObject.Get();
    EXPECT_EQ(guide->transform->LocalPosition().x, 3);
    EXPECT_EQ(guide->Get<KitParticleWidget>()->depth, 30);

    view->RemoveGuide();
    EXPECT_EQ(GuidesOnceLoaded(), 0);
    // The object is still there to be asked: a removed guide goes back to the manager without its
    // widget.
    EXPECT_FALSE(guide->Get<KitParticleWidget>());
}

TEST_F(EntityComponentViewTest, AGuideThatIsStillLoadingGoesWithTheView) {
    AddGuide(1, 10);
    view->Dispose();
    EXPECT_EQ(GuidesOnceLoaded(), 0);
}

TEST_F(EntityComponentViewTest, FollowsItsAnchorWhileThatIsOnTheScreen) {
    StartCamera(20);
    UIContainer::uiCamera = engine::World::Create()->Add<engine::Camera>();
    UIContainer::uiCamera->orthographic = true;
    // Half the height of a screen of 1080 by 1920, so one UI unit is one pixel and the view's
    // position is the pixel minus (540, 960), rounded down.
    UIContainer::uiCamera->size = 960;
    SceneObject& label = *engine::World::Create();
    label.transform->SetParent(object->transform, engine::Keep::LocalPose);
    Transform& entity = *engine::World::Create()->transform;
    entity.SetPosition({-2, 3, 0});

    view->AddFollowTarget(&entity, "first");
    // A null target must leave the first one in force, as the position below shows.
    view->AddFollowTarget(nullptr, "second");
    const Vector3 pixel = camera->ToScreen(entity.Position());
    EXPECT_EQ(object->transform->LocalPosition(), (Vector3{std::floor(pixel.x - 540), std::floor(pixel.y - 960), 0}));
    EXPECT_TRUE(label.ActiveSelf());
    entity.SetPosition({-50, 3, 0});
    // The first position was set at once, but leaving the screen is noticed in a frame. It is the
    // view's child that gets switched off.
    Step();
    EXPECT_FALSE(label.ActiveSelf());

    view->Dispose();
    EXPECT_EQ(entity.ChildCount(), 0);
    EXPECT_FALSE(object->Get<UIFollowTarget>());
}

TEST_F(EntityComponentViewTest, AContextComesBackAsNew) {
    const auto context = UIComponentContext::Allcocate();
    context->targetName = "mapLevelFollow";
    UIComponentContext::Recycle(context.Get());
    // The same object is handed out again, so the name set above would leak to the next user if it
    // were not reset.
    EXPECT_EQ(UIComponentContext::Allcocate(), context);
    EXPECT_EQ(context->targetName, "followTarget");
}

}  // namespace
}  // namespace game
