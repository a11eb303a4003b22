#include "engine/scene/Probe.h"

#include <random>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using ComponentTest = ProbeTest;

TEST_F(ComponentTest, IsCreatedInsideAddAndStartedAfterIt) {
    Probe::actions["a.created"] = [](Probe& probe) { EXPECT_EQ(World::FindFirst<Probe>(), &probe); };
    Probe* probe = Make("a")->Get<Probe>();
    EXPECT_EQ(Journal(), "a.created a.enabled");
    StepFrames(2);
    EXPECT_EQ(Journal(), "a.started a.frame a.frame");

    probe->SetEnabled(true);
    probe->SetEnabled(false);
    Step();
    EXPECT_EQ(Journal(), "a.disabled");
    EXPECT_TRUE(probe->sceneObject->ActiveInHierarchy());
    probe->SetEnabled(true);
    Step();
    EXPECT_EQ(Journal(), "a.enabled a.frame");
}

TEST_F(ComponentTest, ComesToLifeWithTheOthersAtTheFirstActivation) {
    SceneObject* root = World::Create("root");
    root->SetActive(false);
    SceneObject* child = Make("child", root);
    root->Add<Probe>();
    Make("off", root)->Get<Probe>()->SetEnabled(false);
    World::DestroyNow(Make("never", root));
    Step();
    EXPECT_EQ(Journal(), "");
    EXPECT_TRUE(child->ActiveSelf());

    root->SetActive(true);
    Step();
    EXPECT_EQ(Journal(),
              "root.created child.created off.created root.enabled child.enabled "
              "child.started root.started child.frame root.frame");
}

TEST_F(ComponentTest, FollowsItsParentsActivityAndKeepsItsPlaceInTheFrame) {
    SceneObject* pool = World::Create();
    pool->SetActive(false);
    SceneObject* a = Make("a");
    Make("b");
    Journal();

    a->transform->SetParent(pool->transform, Keep::LocalPose);
    Step();
    EXPECT_EQ(Journal(), "a.disabled b.started b.frame");
    EXPECT_TRUE(a->ActiveSelf());
    a->transform->SetParent(nullptr, Keep::LocalPose);
    Step();
    EXPECT_EQ(Journal(), "a.enabled a.started a.frame b.frame");
}

TEST_F(ComponentTest, AnExceptionStopsNobodyElse) {
    struct Broken : Component {
        void OnFrame() override { throw std::runtime_error("broken"); }
    };
    Make<Broken>("a");
    Make("b");
    StepFrames(2);
    EXPECT_THAT(Journal(), testing::EndsWith("b.frame b.frame"));
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("broken"))) << "a frame like the one before is no news";
}

TEST_F(ComponentTest, DestroyLeavesItAliveUntilTheFrameEnds) {
    SceneObject* root = World::Create();
    const Weak<SceneObject> a = Make("a", root);
    const Weak<Probe> below = Make("b", a)->Get<Probe>();
    const Ref<Probe> held = below.Lock();
    Step();
    Journal();

    World::Destroy(a, 5);
    World::Destroy(a);
    World::Destroy(nullptr);
    EXPECT_EQ(World::Find("a/b"), below->sceneObject);
    EXPECT_EQ(root->transform->ChildCount(), 1);
    Step();
    EXPECT_EQ(Journal(), "a.frame b.frame a.disabled b.disabled a.destroyed b.destroyed");
    EXPECT_FALSE(a || below || held->sceneObject || held->transform);
    EXPECT_EQ(root->transform->ChildCount(), 0);
    EXPECT_THROW(World::Destroy(root->transform), std::invalid_argument);
}

TEST_F(ComponentTest, ADelayedDestroyTakesOnlyTheComponent) {
    SceneObject* a = Make("a");
    World::Destroy(a->Get<Probe>(), 1);
    Step(0.9f);
    EXPECT_TRUE(a->Get<Probe>());
    Step(0.1f);
    EXPECT_FALSE(a->Get<Probe>());
    EXPECT_THAT(Journal(), testing::EndsWith("a.frame a.disabled a.destroyed"));
}

TEST_F(ComponentTest, MayTearDownItsWholeTreeFromItsOwnTickAndGoOn) {
    SceneObject* mode = Make("mode");
    Make("later", mode);
    Step();
    Journal();
    Probe::actions["mode.frame"] = [](Probe& probe) {
        SceneObject* object = probe.sceneObject;
        World::DestroyNow(object);
        Probe::Write(object->name);
        EXPECT_TRUE(probe.Destroyed());
        EXPECT_THROW(probe.transform->Position(), std::logic_error);
    };
    Step();
    EXPECT_EQ(Journal(), "mode.frame mode.disabled later.disabled mode.destroyed later.destroyed mode");
}

TEST_F(ComponentTest, AChildCanBeRescuedFromOnDestroyed) {
    SceneObject* view = Make("view");
    const Weak<SceneObject> item = Make("item", view);
    const Weak<SceneObject> late = Make("late", view);  // can't rescue itself
    Probe::actions["late.destroyed"] = [&](Probe&) { late->transform->SetParent(nullptr, Keep::LocalPose); };
    Probe::actions["view.destroyed"] = [&](Probe&) { item->transform->SetParent(nullptr, Keep::LocalPose); };
    Journal();
    World::DestroyNow(view);
    EXPECT_EQ(Journal(), "view.disabled item.disabled late.disabled view.destroyed item.enabled late.destroyed");
    EXPECT_EQ(late, nullptr);
    EXPECT_EQ(World::Find("/item"), item);
}

// Does something at random to the scene in each of its callbacks, and checks that they come in a legal order.
class Meddler : public Component {
public:
    static inline std::mt19937 chance;
    static inline std::vector<Weak<SceneObject>> objects;
    static inline int movesLeft = 0, alive = 0;

    static void Meddle() {
        if (movesLeft-- <= 0) return;
        const auto any = [] { return objects[chance() % objects.size()].Get(); };
        std::erase_if(objects, [](const auto& object) { return !object; });
        if (objects.size() < 12) objects.emplace_back(World::Create());
        SceneObject *object = any(), *other = any();
        Meddler* meddler = object->Get<Meddler>();
        switch (chance() % 12) {
            case 0: return object->SetActive(false);
            case 1:
            case 2: return object->SetActive(true);
            case 3: return World::Destroy(object);
            case 4: return World::DestroyNow(object);
            case 5: return World::DestroyNow(meddler);
            case 6: return meddler ? meddler->SetEnabled(!meddler->Enabled()) : void();
            case 7:
            case 8:
                if (!other->transform->IsBelow(*object->transform)) object->transform->SetParent(other->transform);
                return;
            default: object->Add<Meddler>();
        }
    }

private:
    static Routine Linger() {
        struct Finally {
            ~Finally() { Meddle(); }
        } finally;
        for (;; Meddle()) co_await NextFrame();
    }

    void Check(bool legal) {
        EXPECT_TRUE(legal && _created && !_destroyed);
        if (chance() % 2) Meddle();
    }
    void OnCreated() override {
        ++alive;
        Check(!std::exchange(_created, true));
    }
    void OnEnabled() override { Check(!std::exchange(_on, true) && ActiveAndEnabled()); }
    void OnStarted() override { StartRoutine(Linger()); }
    void OnFrame() override { Check(_on && ActiveAndEnabled()); }
    void OnDisabled() override { Check(std::exchange(_on, false)); }
    void OnDestroyed() override {
        EXPECT_TRUE(_created && !_on && !std::exchange(_destroyed, true));
        --alive;
        Meddle();
    }

    bool _created = false, _on = false, _destroyed = false;
};

TEST_F(ComponentTest, CallbacksStayInOrderWhateverTheyDoToTheScene) {
    for (int frame = 0; frame < 1500; ++frame) {
        Meddler::movesLeft = 40;
        for (int i = 0; i < 5; ++i) Meddler::Meddle();
        Step();
    }
    Meddler::movesLeft = 100;
    EndEngine();
    EXPECT_EQ(Meddler::alive, 0);
    EXPECT_THAT(log.Lines(), ElementsAre());
}

}  // namespace
}  // namespace engine
