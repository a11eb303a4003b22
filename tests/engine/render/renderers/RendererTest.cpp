#include "engine/render/renderers/Renderer.h"

#include "engine/assets/Assets.h"
#include "engine/scene/World.h"
#include "support/EngineTest.h"

namespace engine {
namespace {

class RendererTest : public support::EngineTest {
protected:
    Renderer* renderer = World::Create()->Add<MeshRenderer>();
    const int grey = Shader::PropertyId("_GrayEffect");
};

TEST_F(RendererTest, ItsOwnMaterialAndItsPropertiesAreCopies) {
    Material* shared = Assets::Make<Material>();
    shared->values.Set(grey, 1);
    renderer->SetSharedMaterial(shared);
    Material* own = renderer->OwnMaterial();
    shared->values.Set(grey, 2);
    EXPECT_EQ(renderer->OwnMaterial(), own);
    EXPECT_EQ(own->values.Get<float>(grey), 1);

    Properties properties;
    properties.Set(grey, 0.5f);
    renderer->SetProperties(properties);
    properties.Clear();
    renderer->GetProperties(properties);
    EXPECT_EQ(properties.Get<float>(grey), 0.5f);
}

TEST_F(RendererTest, ACopyShowsTheSourcesOwnMaterialButNeitherChangesNorLosesIt) {
    renderer->SetSharedMaterial(Assets::Make<Material>());
    renderer->OwnMaterial()->values.Set(grey, 1);
    Renderer* copy = World::Copy(*renderer->sceneObject)->Get<Renderer>();
    World::Copy(*renderer->sceneObject)->Get<Renderer>()->OwnMaterial()->values.Set(grey, 2);
    World::Destroy(renderer->sceneObject);
    Step();
    ASSERT_TRUE(copy->SharedMaterial());
    EXPECT_EQ(copy->SharedMaterial()->values.Get<int>(grey), 1);
}

TEST_F(RendererTest, ItsBoundsHoldTheTurnedAndScaledMesh) {
    Mesh* mesh = renderer->sceneObject->Add<MeshHolder>()->mesh = Assets::Make<Mesh>();
    mesh->bounds = {{1, 0, 0}, {2, 1, 0}};
    renderer->transform->SetLocalAngles({0, 0, 90});
    renderer->transform->SetLocalScale({2, 1, 1});
    EXPECT_EQ(renderer->WorldBounds(), Bounds({0, 2, 0}, {1, 4, 0}));
}

}  // namespace
}  // namespace engine
