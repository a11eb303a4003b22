// A frame of 10,000 animated figures, up to the finished draw list, may take at most three times a plain loop over an
// array that does the same for each: matrix, sphere and frustum test, clip row. It may not allocate, and makes one draw
// call for each group that has a visible figure. All figures walk, and half of them are in view.

#include "Allocations.h"
#include "engine/app/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/core/Random.h"
#include "engine/render/Draw.h"
#include "engine/render/frame/Frustum.h"
#include "engine/scene/World.h"
#include "map/units/instancing/GPUInstanceRendererGroup.h"
#include "map/units/instancing/GPUInstanceRendererGroupUpdater.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;
using game::AnimationInfo;

constexpr int count = 10'000;
constexpr Vector2 halfView{90, 160};
constexpr float radius = 0.8f, frameSeconds = 1 / 60.0f;
constexpr Vector3 centre{0, 0, 0.4f};
const AnimationInfo walk{.name = "Walk", .length = 1, .animEndV = 0.25f, .isLoop = true, .isDefault = true};

Vector3 Anywhere() {
    return {Random::Float(-halfView.x, 3 * halfView.x), Random::Float(-halfView.y, halfView.y), Random::Float(1, 100)};
}

// To and fro, so that some cross the edge of the view in every frame.
Vector3 Sway(int frame) {
    return {float(std::abs(frame % 64 - 32)) / 8, 0, 0};
}

struct Stage {
    Stage() {
        Random::Seed(1);
        camera->sceneObject->tag = "Main";
        camera->orthographic = true;
        camera->size = halfView.y;
    }

    Engine engine{"."};
    Camera* camera = World::Create()->Add<Camera>();
};

void PlainLoop(benchmark::State& state) {
    struct Figure {
        Vector3 home;
        Quaternion rotation;
        Vector3 scale = Vector3::One();
        float time = 0;
    };
    Stage stage;
    std::vector<Figure> figures;
    for (int i = 0; i < count; ++i)
        figures.push_back({.home = Anywhere(), .rotation = {}, .time = Random::Float(0, 1)});
    std::vector<Matrix4> matrices(count);
    std::vector<float> rows(count), nextRows(count), blends(count);
    int seen = 0;
    for (int frame = 0; auto _ : state) {
        const Frustum frustum(*stage.camera);
        const Vector3 sway = Sway(frame++);
        seen = 0;
        for (Figure& figure : figures) {
            const Vector3 position = figure.home + sway;
            const Matrix4 matrix = Matrix4::Compose(position, figure.rotation, figure.scale);
            figure.time += frameSeconds;
            if (!frustum.Touches(position + centre * figure.scale.x, radius * figure.scale.x)) continue;
            figure.time = std::fmod(figure.time, walk.length);
            matrices[seen] = matrix;
            rows[seen] = nextRows[seen] =
                walk.animStartV + figure.time / walk.length * (walk.animEndV - walk.animStartV);
            blends[seen++] = 0;
        }
        benchmark::ClobberMemory();
    }
    state.counters["figures"] = seen;
}
BENCHMARK(PlainLoop);

// It stands in for the global renderer, which would load its asset from a bundle.
struct CrowdRenderer : Component {
    void OnAfterFrame() override {
        asset->UpdateFigures();
        asset->Render();
    }

    Ref<game::GPUInstanceRendererAsset> asset = MakeRef<game::GPUInstanceRendererAsset>();
};

void AnimatedFigures(benchmark::State& state) {
    Stage stage;
    game::GPUInstanceRendererAsset& asset = *World::Create()->Add<CrowdRenderer>()->asset;
    asset.mesh = Assets::Make<Mesh>();
    asset.material = Assets::Make<Material>();
    asset.boundingCenter = centre;
    asset.boundingRadius = radius;
    asset.animationInfos = {walk};
    std::vector<std::pair<Transform*, Vector3>> figures;
    for (int i = 0; i < count; ++i) {
        SceneObject& object = *World::Create();
        object.Add<game::GPUInstanceRendererGroupUpdater>()->OnAssetLoadReady(&asset);
        figures.emplace_back(object.transform, Anywhere());
    }

    int frame = 0;
    const auto step = [&] {
        const Vector3 sway = Sway(frame++);
        for (const auto& [transform, home] : figures) transform->SetLocalPosition(home + sway);
        stage.engine.Step(frameSeconds);
    };
    while (frame < 128) step();
    MeasureAndCount(state, step);
    state.counters["groups"] = asset.GroupCount();
    state.counters["calls"] = Draw::Frame().size();
    for (const DrawItem& item : Draw::Frame()) state.counters["figures"].value += item.instances.size();
}
BENCHMARK(AnimatedFigures);

}  // namespace
