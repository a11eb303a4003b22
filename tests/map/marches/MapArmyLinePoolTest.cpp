#include "map/marches/MapArmyLinePool.h"

#include "config/ClientConfig.h"
#include "engine/render/Draw.h"
#include "engine/scene/World.h"
#include "map/MapFixture.h"
#include "map/framework/pools/GameBatchRenderManager.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class LinePoolTest : public MapFixture {
protected:
    Ref<MapArmyLine> Add(float width = 0.5f) { return pool->AllocateAline({1, 1}, {1, 5}, width, material.Get(), 7); }
    static float WidthOf(const MapArmyLine& line) { return Distance(line.mesh->vertices[0], line.mesh->vertices[1]); }

    // Layer and scroll of each line.
    std::vector<std::pair<int, float>> Drawn() {
        batches->OnRender();
        Step();
        std::vector<std::pair<int, float>> drawn;
        for (const engine::DrawItem& item : engine::Draw::Frame()) {
            drawn.emplace_back(item.layer, item.properties->Get<float>(engine::Shader::PropertyId("_Step")));
        }
        return drawn;
    }

    const Ref<GameBatchRenderManager> batches = MakeRef<GameBatchRenderManager>();
    const Ref<MapArmyLinePool> pool = MakeRef<MapArmyLinePool>();
    const Ref<engine::Material> material = MakeRef<engine::Material>();
};

TEST_F(LinePoolTest, ALineIsAQuadWhoseTextureRepeatsOnceAWidth) {
    const Ref line = Add();
    EXPECT_THAT(line->mesh->vertices, ElementsAre(Vector3{1.25f, 1, 0.011f}, Vector3{0.75f, 1, 0.011f},
                                                  Vector3{0.75f, 5, 0.011f}, Vector3{1.25f, 5, 0.011f}));
    EXPECT_THAT(line->mesh->uvs, ElementsAre(Vector2{1, 0}, Vector2{0, 0}, Vector2{0, 8}, Vector2{1, 8}));
    EXPECT_THAT(line->mesh->Triangles(), ElementsAre(0, 3, 2, 0, 2, 1));
    pool->UpdateLineParam(line.Get(), {2, 2}, {2, 2}, 1);
    EXPECT_EQ(line->mesh->vertices[0], (Vector3{2, 1.5f, 0.011f}));
}

TEST_F(LinePoolTest, TheLastLineTakesTheSlotOfARecycledOne) {
    const Ref first = Add(), second = Add(), third = Add();
    first->scrollDeta = 3;
    first->data = 4;
    pool->RecycleLine(first.Get());
    pool->RecycleLine(first.Get());
    EXPECT_EQ(pool->count(), 2);
    EXPECT_EQ(pool->GetAt(0), third.Get());
    EXPECT_EQ(pool->GetAt(2), nullptr);
    EXPECT_EQ(Add(), first);
    EXPECT_TRUE(first->active && first->scrollDeta == 0 && first->data.IsNone());
}

TEST_F(LinePoolTest, AZoomScalesEachLinesOwnWidthWhereItLiesNowInEveryPool) {
    const Ref moved = Add(), wide = Add(2);
    pool->UpdateLineParam(moved.Get(), {7, 0}, {9, 0}, 1);
    const auto other = MakeRef<MapArmyLinePool>();
    const Ref elsewhere = other->AllocateAline({}, {1, 0}, 3, nullptr, 0);
    for (const auto& [distance, factor] : {std::pair{4.0f, 0.1f}, {17.5f, 0.55f}, {90, 1}}) {
        pool->OnViewDistanceChanged(distance, 3, 3);
        other->OnViewDistanceChanged(distance, 3, 3);
        EXPECT_EQ(moved->mesh->vertices[1], (Vector3{7, factor / 2, 0.011f}));
        EXPECT_NEAR(WidthOf(*wide), 2 * factor, 1e-5f);
        EXPECT_NEAR(WidthOf(*elsewhere), 3 * factor, 1e-5f);
    }
}

TEST_F(LinePoolTest, ActiveLinesAreDrawnUpToLevelSix) {
    auto* camera = engine::World::Create()->Add<engine::Camera>();
    camera->transform->SetPosition({0, 0, -20});
    ClientConfig::supportGPUInstance = true;
    Add()->scrollDeta = 0.25f;
    Add()->active = false;
    EXPECT_THAT(Drawn(), ElementsAre(std::pair(10, 0.25f)));
    pool->OnViewDistanceChanged(60, 6, 7);
    EXPECT_THAT(Drawn(), IsEmpty());
    pool->OnViewDistanceChanged(2, 7, 0);
    batches->PostRender(*pool);
    EXPECT_THAT(Drawn(), ElementsAre(std::pair(0, 0.25f), std::pair(0, 0.25f)));
    pool->Dispose();
    EXPECT_THAT(Drawn(), IsEmpty());
}

}  // namespace
}  // namespace game
