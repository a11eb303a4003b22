#include "engine/render/Draw.h"

#include "engine/assets/Assets.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/frame/Batch.h"
#include "engine/render/renderers/LineRenderer.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The camera sees x from -9 to 9 and y from -16 to 16. A sprite is one unit square.
class DrawTest : public support::EngineTest {
protected:
    static Camera& AddCamera(std::string name) {
        Camera& added = *World::Create(name)->Add<Camera>();
        added.orthographic = true;
        added.size = 16;
        added.transform->SetPosition({0, 0, -10});
        return added;
    }

    SpriteRenderer& AddSprite(std::string name, Vector3 position = {}, Transform* parent = nullptr) const {
        auto& renderer = *World::Create(name)->Add<SpriteRenderer>();
        renderer.SetSprite(square);
        renderer.transform->SetPosition(position);
        renderer.transform->SetParent(parent, Keep::WorldPose);
        return renderer;
    }

    static Material* InQueue(int queue) {
        Material* material = Assets::Make<Material>();
        material->renderQueue = queue;
        return material;
    }

    // Runs a frame.
    std::string Drawn() {
        Step();
        std::string names;
        for (const DrawItem& item : Draw::Frame()) {
            names += item.renderer ? item.renderer->sceneObject->name : item.batch ? "batch" : item.mesh->name;
            names += ' ';
        }
        return names;
    }

    Camera& camera = AddCamera("main");
    Sprite* square = Assets::Make<Sprite>(Texture2D::White(), Rect{0, 0, 100, 100});
};

struct SightLog : Component {
    void OnVisible() override { heard += "visible "; }
    void OnInvisible() override { heard += "invisible "; }
    void OnBeforeDraw(Camera& camera) override {
        heard += camera.sceneObject->name + " ";
        if (beforeDraw) beforeDraw();
    }
    std::string heard;
    std::function<void()> beforeDraw;
};

TEST_F(DrawTest, CullingAgreesWithTheCamerasConversions) {
    camera.transform->SetPosition({1500, 40, -1500});
    camera.transform->SetAngles({45, 30, 10});
    camera.viewport = {0, 0.25f, 1, 0.5f};
    camera.farClip = 100;
    SpriteRenderer& dot = AddSprite("dot");
    dot.transform->SetLocalScale(Vector3::One() / 100);
    const std::pair<Vector3, bool> places[] = {{{0.01f, 0.01f, 50}, true},  {{0.99f, 0.99f, 99}, true},
                                               {{0.5f, 0.5f, 0.4f}, true},  {{-0.01f, 0.5f, 50}, false},
                                               {{1.01f, 0.5f, 50}, false},  {{0.5f, -0.01f, 50}, false},
                                               {{0.5f, 1.01f, 50}, false},  {{0.5f, 0.5f, 101}, false},
                                               {{0.5f, 0.5f, 0.2f}, false}, {{0.5f, 0.5f, -50}, false}};
    for (const bool orthographic : {false, true}) {
        camera.orthographic = orthographic;
        for (const auto& [place, seen] : places) {
            const Vector3 world = camera.ViewportToWorld(place);
            dot.transform->SetPosition(world);
            EXPECT_EQ(Drawn(), seen ? "dot " : "") << place.x << ' ' << place.y << ' ' << place.z;

            const Vector4 clip = camera.WorldToClip() * Vector4{world.x, world.y, world.z, 1};
            EXPECT_NEAR(clip.x / clip.w, place.x * 2 - 1, 0.01f);
            EXPECT_NEAR(clip.y / clip.w, place.y * 2 - 1, 0.01f);
            EXPECT_EQ(std::max({std::abs(clip.x), std::abs(clip.y), std::abs(clip.z)}) < clip.w, seen);
        }
    }
}

TEST_F(DrawTest, KeptBoundsFollowEveryChange) {
    Transform* top = World::Create()->transform;
    Transform* middle = World::Create()->transform;
    middle->SetParent(top, Keep::LocalPose);
    SpriteRenderer& sprite = AddSprite("a", {12, 0, 0}, middle);
    Sprite* wide = Assets::Make<Sprite>(Texture2D::White(), Rect{0, 0, 400, 100}, Vector2{0, 0.5f});
    const std::pair<std::function<void()>, bool> changes[] = {
        {[] {}, false},
        {[&] {
             top->SetLocalPosition({-3, 0, 0});
         },
         true},
        {[&] {
             middle->SetLocalScale({2, 2, 2});
         },
         false},
        {[&] {
             middle->Rotate({0, 0, 45}), middle->SetLocalScale(Vector3::One());
         },
         true},
        {[&] { sprite.transform->SetParent(nullptr, Keep::LocalPose); }, false},
        {[&] { sprite.SetSprite(wide), Step(), sprite.flipX = true; }, true},
        {[&] {
             sprite.SetSize({1, 1});
         },
         false},
        {[&] { sprite.SetEnabled(false), sprite.transform->SetPosition({}), Step(), sprite.SetEnabled(true); }, true},
        {[&] { sprite.sceneObject->layer = 5, camera.layers = 1; }, false},
    };
    for (int i = 0; const auto& [change, seen] : changes) {
        change();
        EXPECT_EQ(Drawn(), seen ? "a " : "") << i++;
    }

    LineRenderer& line = *World::Create("line")->Add<LineRenderer>();
    line.SetPositions({{20, 0, 0}, {30, 0, 0}});
    EXPECT_EQ(Drawn(), "");
    line.SetPosition(0, {-20, 0, 0});
    EXPECT_EQ(Drawn(), "line ");
    EXPECT_THROW(line.SetPosition(2, {}), std::out_of_range);
}

TEST_F(DrawTest, GoesBySortingLayerOrderQueueDistanceAndAge) {
    AddSprite("layer").sortingLayer = "Ground";
    AddSprite("order", {0, 0, 9}).sortingOrder = 3001;
    AddSprite("queue", {0, 0, 9}).SetSharedMaterial(InQueue(3001));
    AddSprite("near", {0, 0, -1});
    SpriteRenderer& older = AddSprite("older");
    AddSprite("younger");
    AddSprite("far", {0, 0, 1});
    AddSprite("negative", {0, 0, -5}).sortingOrder = -1;
    older.SetEnabled(false);
    older.SetEnabled(true);

    Mesh& mesh = *Assets::Make<Mesh>();
    mesh.name = "call";
    Draw::Mesh(mesh, {}, InQueue(2000), 0, {});
    const auto batch = MakeRef<Batch>();
    batch->sortingOrder = 3000;
    Draw::Submit(batch);
    EXPECT_EQ(Drawn(), "negative call far older younger near queue batch order layer ");
    EXPECT_EQ(Drawn(), "negative far older younger near queue order layer ");
}

TEST_F(DrawTest, AGroupTakesOnePlace) {
    SpriteRenderer& outer = AddSprite("outer");
    SpriteRenderer& inner = AddSprite("inner", {}, outer.transform);
    SpriteRenderer& leaf = AddSprite("leaf", {}, inner.transform);
    outer.sortingOrder = 9;
    inner.sortingOrder = 20;
    leaf.sortingOrder = 10;
    AddSprite("other").sortingOrder = 5;
    SortingGroup* group = outer.sceneObject->Add<SortingGroup>();
    inner.sceneObject->Add<SortingGroup>();
    EXPECT_EQ(Drawn(), "leaf inner outer other ");

    leaf.sceneObject->Add<SightLog>()->beforeDraw = [&] { leaf.transform->Translate({0.1f, 0, 0}); };
    EXPECT_EQ(Drawn(), "leaf inner outer other ");

    leaf.transform->SetParent(nullptr, Keep::WorldPose);
    World::Destroy(group);
    EXPECT_EQ(Drawn(), "inner other outer leaf ");
}

TEST_F(DrawTest, CamerasGoByDepthWithTheirOverlaysAndTellWhatTheySee) {
    Camera& early = AddCamera("early");
    Camera& overlay = AddCamera("overlay");
    early.depth = -1;
    overlay.depth = 5;
    early.overlays = {&overlay};
    SightLog& log = *AddSprite("a").sceneObject->Add<SightLog>();
    Step();
    EXPECT_EQ(std::exchange(log.heard, ""), "visible early overlay main ");
    EXPECT_TRUE(Draw::Passes()[0].clear && !Draw::Passes()[1].clear);

    early.SetEnabled(false);
    camera.layers = 0;
    Step();
    log.transform->SetPosition({50, 0, 0});
    StepFrames(2);
    log.transform->SetPosition({});
    Step();
    log.sceneObject->SetActive(false);
    EXPECT_EQ(log.heard, "overlay invisible visible overlay invisible ");
}

TEST_F(DrawTest, CallbacksMayEndWhatIsBeingDrawnAndTheListStaysReadable) {
    SightLog& log = *AddSprite("a").sceneObject->Add<SightLog>();
    SceneObject* second = AddSprite("b").sceneObject;
    SpriteRenderer& third = AddSprite("c");
    third.SetSharedMaterial(InQueue(7));
    third.OwnMaterial();
    log.beforeDraw = [&] {
        EXPECT_THROW(camera.Draw(), std::logic_error);
        World::DestroyNow(second);
        World::Destroy(third.sceneObject);
        World::DestroyNow(log.sceneObject);
    };
    Step();
    ASSERT_EQ(Draw::Frame().size(), 1u);
    EXPECT_TRUE(Draw::Frame()[0].renderer->Destroyed());
    EXPECT_EQ(Draw::Frame()[0].material->renderQueue, 7);
    EXPECT_EQ(Drawn(), "");
}

TEST_F(DrawTest, ACallKeepsItsValuesOfThatMoment) {
    const int step = Shader::PropertyId("_Step");
    const Mesh& mesh = *Assets::Make<Mesh>();
    Properties shared;
    std::vector<Matrix4> matrices(Draw::instanceLimit);
    for (const float value : {1.0f, 2.0f}) {
        shared.Set(step, value);
        matrices[0](0, 0) = value;
        Draw::Instanced(mesh, nullptr, matrices, shared);
    }
    Draw::Mesh(mesh, Matrix4::Compose({50, 0, 0}, {}, Vector3::One()), nullptr, 0, shared);
    matrices.emplace_back();
    EXPECT_THROW(Draw::Instanced(mesh, nullptr, matrices, shared), std::invalid_argument);
    Step();
    ASSERT_EQ(Draw::Frame().size(), 2u);
    EXPECT_EQ(Draw::Frame()[0].properties->Get<float>(step), 1);
    EXPECT_EQ(Draw::Frame()[0].instances[0](0, 0), 1);
    EXPECT_EQ(Draw::Frame()[1].properties->Get<float>(step), 2);
}

TEST_F(DrawTest, ACullingGroupReportsOnlyChanges) {
    AddCamera("elsewhere").transform->SetPosition({99, 0, -10});  // what it sees doesn't count
    std::vector<std::pair<int, bool>> heard;
    auto group = MakeRef<CullingGroup>(&camera, [&](int index, bool visible) { heard.emplace_back(index, visible); });
    group->spheres = {{{10, 0, 0}, 2}, {{10, 0, 0}, 0.5f}, {{}, -1}, {{}, 1}};
    group->count = 3;
    StepFrames(2);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre(std::pair(0, true)));

    group->spheres[0].radius = -1;
    group->count = 99;
    Step();
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre(std::pair(0, false), std::pair(3, true)));

    group->spheres[3].radius = -1;
    group = nullptr;
    Step();
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(DrawTest, AFeaturesPassesRunByTheirEventsOverWhatWasCulled) {
    struct Pass : RenderPass {
        void Configure(Commands& commands) override { commands.TakeTexture(int(event)); }
        void Execute(Commands& commands) override { commands.DrawRenderers({queues, 1}, {}, queues); }
        void CleanUp(Commands& commands) override { commands.ReleaseTexture(int(event)); }
        QueueKind queues = QueueKind::Opaque;
    };
    struct Feature : RenderFeature {
        void Create() override { late->event = RenderPassEvent::AfterRendering, late->queues = QueueKind::Transparent; }
        void AddPasses(Camera&, std::vector<Ref<RenderPass>>& queue) override {
            queue.insert(queue.end(), {late, early});
        }
        Ref<Pass> late = MakeRef<Pass>(), early = MakeRef<Pass>();
    };
    camera.features = {MakeRef<Feature>()};
    for (const int queue : {2500, 2501, 3000}) AddSprite("in").SetSharedMaterial(InQueue(queue));
    AddSprite("other layer").sceneObject->layer = 1;
    AddSprite("out", {50, 0, 0});
    Step();
    ASSERT_EQ(Draw::Commands().size(), 6u);
    EXPECT_EQ(Draw::Commands()[1].itemCount, 1);
    EXPECT_EQ(Draw::Commands()[3].itemCount, 2);
    EXPECT_EQ(Draw::Commands()[4].kind, RenderCommand::Kind::ReleaseTexture);

    camera.features[0]->active = false;
    Step();
    EXPECT_THAT(Draw::Commands(), IsEmpty());
}

TEST_F(DrawTest, ParticlesShowOnlyWhileTheyPlay) {
    ParticleSystem& parent = *World::Create()->Add<ParticleSystem>();
    ParticleSystem& system = *World::Create("spark")->Add<ParticleSystem>();
    system.sceneObject->Add<ParticleRenderer>()->sprite = square;
    system.transform->SetParent(parent.transform, Keep::LocalPose);
    system.startDelay = system.duration = system.startLifetime = 1;
    EXPECT_EQ(Drawn(), "");
    StepSeconds(10.5f);
    EXPECT_EQ(Drawn(), "spark ");

    parent.Pause();
    StepSeconds(5);
    parent.Play(false);
    EXPECT_TRUE(system.IsPaused());
    EXPECT_NEAR(system.Time(), 0.53f, 0.01f);

    system.loop = false;
    parent.Play();
    StepSeconds(1.4f);
    EXPECT_TRUE(system.IsPlaying());
    StepSeconds(0.1f);
    EXPECT_EQ(Drawn(), "");

    parent.sceneObject->SetActive(false);
    parent.sceneObject->SetActive(true);
    EXPECT_TRUE(system.IsPlaying() && system.Time() == 0);
}

TEST_F(DrawTest, ATrailForgetsItsOldEnd) {
    TrailRenderer& trail = *World::Create("trail")->Add<TrailRenderer>();
    for (int i = 0; i < 5; ++i) {
        trail.transform->Translate({1, 0, 0});
        Step(0.2f);
    }
    EXPECT_EQ(trail.WorldBounds(), Bounds({4, 0, 0}, {3, 1, 1}));
    StepSeconds(1);
    EXPECT_EQ(Drawn(), "");
}

}  // namespace
}  // namespace engine
