#include "engine/scene/Probe.h"

namespace engine {
namespace {

using testing::ElementsAre;

MATCHER_P3(IsAt, x, y, z, "") {
    *result_listener << arg.x << ", " << arg.y << ", " << arg.z;
    return (arg - Vector3(x, y, z)).SquaredLength() < 1e-7f;
}

struct TransformTest : ProbeTest {
    TransformTest() {
        parent->SetLocalPosition({10, 0, 0});
        parent->SetLocalAngles({0, 90, 0});
        parent->SetLocalScale({2, 3, 4});
    }

    Transform* parent = Make("parent")->transform;
    Transform* child = Make("child", parent->sceneObject)->transform;
};

TEST_F(TransformTest, ConvertsBetweenLocalAndWorld) {
    child->SetLocalPosition({1, 1, 1});
    EXPECT_THAT(child->Position(), IsAt(14, 3, -2));
    EXPECT_THAT(child->Forward(), IsAt(1, 0, 0));
    EXPECT_THAT(child->LocalToWorld().TransformPoint({1, 0, 0}), IsAt(14, 3, -4));
    EXPECT_THAT(child->WorldToLocal().TransformPoint({14, 3, -4}), IsAt(1, 0, 0));
    EXPECT_THAT(child->ToLocal({14, 3, -4}), IsAt(1, 0, 0));

    child->Translate({0, 0, 4});
    EXPECT_THAT(child->LocalPosition(), IsAt(1, 1, 2));
    child->Rotate({0, 0, 90});
    EXPECT_THAT(child->Right(), IsAt(0, 1, 0));
    EXPECT_THAT(child->WorldScale(), IsAt(3, 2, 4));
    child->Rotate({0, 0, 90}, Space::World);
    EXPECT_THAT(child->Forward(), IsAt(0, 1, 0));
    child->LookAt(child->Position() + Vector3(0, 0, -5));
    EXPECT_THAT(child->Forward(), IsAt(0, 0, -1));

    parent->SetLocalScale({0, 1, 1});
    EXPECT_THAT(parent->ToLocal({11, 2, 7}), IsAt(0, 2, 1));
}

TEST_F(TransformTest, SetParentKeepsTheChosenPose) {
    child->SetLocalPosition({1, 1, 1});
    child->SetParent(nullptr, Keep::WorldPose);
    EXPECT_THAT(child->LocalPosition(), IsAt(14, 3, -2));
    EXPECT_THAT(child->LocalAngles(), IsAt(0, 90, 0));
    EXPECT_THAT(child->LocalScale(), IsAt(2, 3, 4));
    child->SetParent(parent, Keep::WorldPose);
    EXPECT_THAT(child->LocalScale(), IsAt(1, 1, 1));
    child->SetParent(nullptr, Keep::LocalPose);
    EXPECT_THAT(child->Position(), IsAt(1, 1, 1));

    child->SetParent(parent, Keep::LocalPose);
    EXPECT_THROW(parent->SetParent(child, Keep::LocalPose), std::invalid_argument);
}

TEST_F(TransformTest, FindsByPathActivityAndOrder) {
    SceneObject* hidden = Make("hidden", parent->sceneObject);
    SceneObject* inner = Make("child", hidden);
    const auto probes = parent->sceneObject->AllBelow<Probe>();
    hidden->transform->SetSiblingIndex(0);
    EXPECT_EQ(child->SiblingIndex(), 1);
    EXPECT_EQ(World::Find("child"), inner);
    EXPECT_EQ(World::Find("parent/child"), child->sceneObject);
    EXPECT_EQ(World::Find("/child"), nullptr);

    hidden->SetActive(false);
    EXPECT_EQ(World::Find("hidden/child"), nullptr);
    EXPECT_EQ(parent->Find("hidden/child"), inner->transform);
    EXPECT_THAT(parent->sceneObject->AllBelow<Probe>(), ElementsAre(probes[0], probes[1]));
    EXPECT_THAT(parent->sceneObject->AllBelow<Probe>(true), ElementsAre(probes[0], probes[2], probes[3], probes[1]));
    EXPECT_THAT(inner->AllAbove<Probe>(), ElementsAre(probes[3], probes[2], probes[0]));
}

TEST_F(TransformTest, ASubclassTakesThePlaceOfThePlainOne) {
    struct Boxed : Transform {};
    SceneObject* object = parent->sceneObject;
    const Weak<Transform> plain = parent;
    Boxed* boxed = object->Add<Boxed>();
    EXPECT_FALSE(plain);
    EXPECT_EQ(object->Get<Probe>()->transform, boxed);
    EXPECT_EQ(child->Parent(), boxed);
    EXPECT_THAT(World::Roots(), ElementsAre(boxed));
    EXPECT_THROW(object->Add<Boxed>(), std::invalid_argument);

    const SceneObject* copy = World::Copy(*object);
    EXPECT_THAT(copy->All<Transform>(), ElementsAre(copy->Get<Boxed>()));
    EXPECT_THAT(copy->transform->Find("child")->Position(), IsAt(10, 0, 0));
}

TEST_F(TransformTest, AMovedObjectTellsItsListenersOnceUntilItsPoseIsRead) {
    struct Boxed : Transform {};
    struct Listener : Component {
        void OnMoved() override { ++moves; }
        int moves = 0;
    };
    SceneObject* object = child->sceneObject;
    auto* disabled = object->Add<Listener>();
    disabled->SetEnabled(false);
    object->Add<Probe>();
    auto* destroyed = object->Add<Listener>();

    const auto movesAfter = [&](const auto& change) {
        object->transform->LocalToWorld();
        const int before = disabled->moves;
        change();
        parent->Translate({1, 0, 0});
        return disabled->moves - before;
    };
    EXPECT_EQ(movesAfter([] {}), 1);
    EXPECT_EQ(destroyed->moves, 1);
    EXPECT_EQ(movesAfter([&] { World::DestroyNow(destroyed); }), 1);
    EXPECT_EQ(movesAfter([&] { object->Add<Boxed>(); }), 1);
    EXPECT_EQ(movesAfter([&] { object->transform->SetParent(nullptr); }), 1);
    EXPECT_EQ(movesAfter([] {}), 0);
}

}  // namespace
}  // namespace engine
