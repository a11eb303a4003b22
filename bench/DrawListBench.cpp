// A frame with 10,000 sprites, half of them in view, may take at most three times a plain cull and sort of an array.
// No frame here may allocate.

#include "Allocations.h"
#include "engine/app/Engine.h"
#include "engine/assets/Assets.h"
#include "engine/core/Random.h"
#include "engine/render/CullingGroup.h"
#include "engine/render/Draw.h"
#include "engine/render/renderers/LineRenderer.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"

#include <benchmark/benchmark.h>

namespace {

using namespace engine;

constexpr int count = 10'000;
constexpr Vector2 halfView{90, 160};

// The left half of the field is in view.
Vector3 Anywhere() {
    // x runs from -90 to 270, while a view around 0 covers -90 to 90.
    return {Random::Float(-halfView.x, 3 * halfView.x), Random::Float(-halfView.y, halfView.y), Random::Float(1, 100)};
}

// The camera never rests, so that neither side sorts the very same array twice in a row.
float Sway(int frame) {
    // Runs from -8 to 7 in steps of 1, then jumps back to -8.
    return float(frame % 16) - 8;
}

void PlainCullAndSort(benchmark::State& state) {
    struct Thing {
        Vector3 position;
        int order;
    };
    Random::Seed(1);
    std::vector<Thing> things, seen;
    for (int i = 0; i < count; ++i) things.push_back({Anywhere(), Random::Int(0, 4)});
    for (int frame = 0; auto _ : state) {
        const float middle = Sway(frame++);
        // Keeps the capacity, so the array soon stops growing.
        seen.clear();
        for (const Thing& thing : things) {
            // The margin of 0.5 keeps things whose centre is just outside: with the middle at 0, x
            // = 90.4 is kept and 90.5 is not.
            if (std::abs(thing.position.x - middle) < halfView.x + 0.5f &&
                std::abs(thing.position.y) < halfView.y + 0.5f)
                seen.push_back(thing);
        }
        // Lower orders come first, and within one order the larger z.
        std::ranges::sort(seen, [](const Thing& a, const Thing& b) {
            return a.order != b.order ? a.order < b.order : a.position.z > b.position.z;
        });
        benchmark::DoNotOptimize(seen);
    }
    state.counters["items"] = seen.size();
}
BENCHMARK(PlainCullAndSort);

struct Field {
    Field() {
        Random::Seed(1);
        camera->orthographic = true;
        camera->size = halfView.y;
    }

    SpriteRenderer& AddSprite(Vector3 position, Transform* parent = nullptr) const {
        SceneObject& object = *World::Create();
        object.transform->SetParent(parent);
        // Set after the parent, so that it counts from there: a soldier at 0.4 stands that far to
        // the right of its march.
        object.transform->SetLocalPosition(position);
        auto& renderer = *object.Add<SpriteRenderer>();
        renderer.SetSprite(sprite);
        renderer.SetSharedMaterial(material);
        renderer.sortingOrder = Random::Int(0, 4);
        return renderer;
    }

    // The 64 frames before the measuring are four rounds of the camera's 16 places, so that lists
    // can reach their size before allocations are counted. The change gets the same frame number
    // as the camera, and runs before the engine's step so that this very frame shows it.
    void Measure(
        benchmark::State& state, const std::function<void(int)>& change = [](int) {}) {
        int frame = 0;
        const auto step = [&] {
            camera->transform->SetLocalPosition({Sway(frame), 0, 0});
            change(frame++);
            engine.Step();
        };
        while (frame < 64) step();
        MeasureAndCount(state, step);
        // The length of the last frame's draw list, not a sum over all frames.
        state.counters["items"] = Draw::Frame().size();
    }

    // Members are made in this order and destroyed in reverse, so the engine is there before the
    // camera, sprite and material, and outlives these members.
    Engine engine{"."};
    Camera* camera = World::Create()->Add<Camera>();
    Sprite* sprite = Assets::Make<Sprite>(Texture2D::White(), Rect{0, 0, 100, 100});
    Material* material = Assets::Make<Material>();
};

void SpritesHalfInView(benchmark::State& state) {
    Field field;
    for (int i = 0; i < count; ++i) field.AddSprite(Anywhere());
    field.Measure(state);
}
BENCHMARK(SpritesHalfInView);

void SpritesOutOfView(benchmark::State& state) {
    Field field;
    // Moved to x from 910 to 1270, while the view never reaches beyond 97. What remains is the
    // cost of finding out that nothing is visible.
    for (int i = 0; i < count; ++i) field.AddSprite(Anywhere() + Vector3{1000, 0, 0});
    field.Measure(state);
}
BENCHMARK(SpritesOutOfView);

// All in view and moving, each with five soldiers and a line.
void FiveHundredMarches(benchmark::State& state) {
    Field field;
    std::vector<Transform*> marches;
    for (int i = 0; i < 500; ++i) {
        // Scaled to x from -27 to 81 and y from -144 to 144. Even the last soldier, 0.8 further
        // right, stays inside the view's right edge, which is at 82 when the camera is at -8.
        const Vector3 start = Scale(Anywhere(), {0.3f, 0.9f, 1});
        World::Create()->Add<LineRenderer>()->SetPositions({start, Anywhere()});
        marches.push_back(World::Create()->transform);
        marches.back()->SetLocalPosition(start);
        for (int soldier = 0; soldier < 5; ++soldier) field.AddSprite({soldier * 0.2f, 0, 0}, marches.back());
    }
    field.Measure(state, [&](int frame) {
        // Down in even frames and up in odd ones, so the marches move in every frame but do not
        // drift away.
        const Vector3 by{0, frame % 2 ? 0.1f : -0.1f, 0};
        for (Transform* march : marches) march->SetLocalPosition(march->LocalPosition() + by);
    });
}
BENCHMARK(FiveHundredMarches);

// In groups with a sphere and a float for each figure.
void InstancedFigures(benchmark::State& state) {
    Field field;
    const Mesh& mesh = *Assets::Make<Mesh>();
    const std::vector<Matrix4> matrices(1000);
    const std::vector<float> rows(matrices.size());
    std::vector<Ref<CullingGroup>> groups;
    // Ten groups of 1000 spheres make up the 10,000 figures.
    while (groups.size() * matrices.size() < count) {
        CullingGroup& group = *groups.emplace_back(MakeRef<CullingGroup>(field.camera, [](int, bool) {}));
        // The count rises with each sphere, so the two agree when the loop ends. The reference
        // stays valid while the vector grows, because the vector holds only Refs to the groups.
        for (; group.count < std::ssize(matrices); ++group.count) group.spheres.push_back({Anywhere(), 1});
    }
    Properties properties;
    // The property's id is looked up once, when the lambda is made, and not in each frame. The
    // groups' visibility is not used here: each draws all its 1000 matrices.
    field.Measure(state, [&, id = Shader::PropertyId("_Rows")](int) {
        for (size_t i = 0; i < groups.size(); ++i) {
            properties.SetFloats(id, rows);
            Draw::Instanced(mesh, field.material, matrices, properties);
        }
    });
}
BENCHMARK(InstancedFigures);

}  // namespace
