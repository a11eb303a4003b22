/*
 * Prepares the shaders of a bundle in two steps: a far-off triangle's material is given each
 * shader in turn, then each variant collection is warmed up and its counts are logged. The shaders
 * are also entered in a static map, whose weak references don't keep them alive.
 */
#include "resources/bundles/BundleShaderCollection.h"

#include "engine/assets/Bundle.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"

#include <fmt/format.h>

namespace game {

namespace {

SceneObject& MakeTriangleOutOfSight() {
    auto* mesh = engine::Assets::Make<engine::Mesh>();
    mesh->vertices = {{0, 0, 0}, {0.1f, 0, 0}, {0, 0.1f, 0}};
    mesh->uvs = {{0, 0}, {1, 0}, {0, 1}};
    mesh->SetTriangles({0, 1, 2});

    SceneObject* object = engine::World::Create("WarmShader");
    // The object stays active during the warm-up, so it is put 2 to the power of 31 units out on
    // every axis.
    object->transform->SetPosition(Vector3::One() * 2147483648.0f);
    object->Add<engine::MeshHolder>()->mesh = mesh;
    return *object;
}

}  // namespace

void BundleShaderCollection::WarmUp(engine::Bundle& bundle) {
    SceneObject& triangle = MakeTriangleOutOfSight();
    // Without shaders no material can be made, and the map keeps what an earlier bundle put there.
    if (const auto shaders = bundle.All<engine::Shader>(); !shaders.empty()) {
        InitShaders(shaders);
        auto* material = engine::Assets::Make<engine::Material>(shaders.front());
        // The material is shared with the renderer, so each shader set below reaches the triangle
        // as well.
        triangle.Add<engine::MeshRenderer>()->SetSharedMaterial(material);
        for (engine::Shader* shader : shaders) material->shader = shader;
    }
    triangle.SetActive(false);

    const auto collections = bundle.All<engine::ShaderVariants>();
    if (!collections.empty()) OutputLogger::Log("Prepare Warmup Shaders");
    for (engine::ShaderVariants* variants : collections) {
        variants->WarmUp();
        OutputLogger::Log(fmt::format("WarmUp Shader Variant ,Shader Count:{}", variants->shaderCount));
        OutputLogger::Log(fmt::format("WarmUp Shader Variant ,Variant Count:{}", variants->variantCount));
    }
}

void BundleShaderCollection::InitShaders(const std::vector<engine::Shader*>& shaders) {
    shaderMap.Clear();
    for (engine::Shader* shader : shaders) {
        // Null entries are skipped, since the key is read from the shader itself.
        if (shader) shaderMap.Set(shader->name, shader);
    }
}

}  // namespace game
