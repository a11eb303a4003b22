// 2,000 widgets, half pictures and half labels, up to the finished draw list. A frame in which nothing changed fills
// no widget and allocates nothing; one in which all move may take at most twice what Dear ImGui takes to make the
// vertices of as many images and labels.

#include "Allocations.h"
#include "engine/app/Engine.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"

#include <benchmark/benchmark.h>
#include <imgui/imgui.h>

namespace {

using namespace engine;

constexpr int count = 2'000;
constexpr const char* caption = "Level 12";

// From the top left of the screen; every other one is a label.
Vector2 PlaceOf(int index, int frame) {
    return Vector2Int{20 + index % 20 * 48 + frame % 16, 20 + index / 20 * 18}.ToFloat();
}

class Screenful {
public:
    // With the labels on a depth of their own there is one draw call, else one for each pair.
    explicit Screenful(int labelDepth) {
        _atlas->texture = Texture2D::White();
        _atlas->entries = {{"icon", 0, 0, 1, 1}};
        const SceneObject* root = World::Copy(*MakeTemplate(R"({"name": "root", "components": [{"type": "WidgetRoot"},
            {"type": "Panel"}, {"type": "Camera", "orthographic": true, "size": 1, "nearClip": -1}]})"));

        for (int i = 0; i < count; ++i) {
            SceneObject* object = World::Create();
            object->transform->SetParent(root->transform, Keep::LocalPose);
            _transforms.push_back(object->transform);
            Widget& widget = i % 2 == 0 ? AddPicture(*object) : AddLabel(*object, labelDepth);
            widget.afterFill = [this](Widget&, Geometry&) { ++fills; };
        }
        for (int frame = 0; frame < 4; ++frame) Move(frame), Step();
    }

    void Move(int frame) {
        for (int i = 0; i < count; ++i) {
            const Vector2 place = PlaceOf(i, frame);
            _transforms[i]->SetLocalPosition({place.x - 540, 960 - place.y});
        }
    }
    void Step() { _engine.Step(); }

    int64_t fills = 0;

private:
    Widget& AddPicture(SceneObject& object) const {
        SpriteWidget& sprite = *object.Add<SpriteWidget>();
        sprite.atlas = _atlas;
        sprite.SetSprite("icon");
        sprite.SetSize(16, 16);
        return sprite;
    }

    static Widget& AddLabel(SceneObject& object, int depth) {
        Label& label = *object.Add<Label>();
        label.depth = depth;
        label.SetText(caption);
        return label;
    }

    Engine _engine{"."};
    Ref<Atlas> _atlas = MakeRef<Atlas>();
    std::vector<Transform*> _transforms;
};

void Unchanged(benchmark::State& state) {
    Screenful widgets(1);
    int64_t work = 0;
    for (auto _ : state) {
        const int64_t before = widgets.fills + allocations;
        widgets.Step();
        work += widgets.fills + allocations - before;
    }
    state.counters["fillsAndAllocations"] = static_cast<double>(work);
    if (work > 0) state.SkipWithError("a frame in which nothing changed has filled a widget or allocated");
}
BENCHMARK(Unchanged);

void AllMoving(benchmark::State& state, int labelDepth) {
    Screenful widgets(labelDepth);
    int frame = 0;
    for (auto _ : state) {
        widgets.Move(++frame);
        widgets.Step();
    }
}
BENCHMARK_CAPTURE(AllMoving, OneDrawCall, 1);
BENCHMARK_CAPTURE(AllMoving, ThousandDrawCalls, 0);

void ImGuiImagesAndLabels(benchmark::State& state) {
    ImGui::CreateContext();
    ImGuiIO& io = ImGui::GetIO();
    io.DisplaySize = {1080, 1920};
    io.IniFilename = nullptr;
    io.Fonts->Build();

    int frame = 0;
    for (auto _ : state) {
        ++frame;
        ImGui::NewFrame();
        ImGui::SetNextWindowPos({0, 0});
        ImGui::SetNextWindowSize(io.DisplaySize);
        ImGui::Begin("screen", nullptr, ImGuiWindowFlags_NoDecoration);
        for (int i = 0; i < count; ++i) {
            const Vector2 place = PlaceOf(i, frame);
            ImGui::SetCursorPos({place.x, place.y});
            i % 2 == 0 ? ImGui::Image(io.Fonts->TexID, {16, 16}) : ImGui::TextUnformatted(caption);
        }
        ImGui::End();
        ImGui::Render();
    }
    state.counters["vertices"] = ImGui::GetDrawData()->TotalVtxCount;
    ImGui::DestroyContext();
}
BENCHMARK(ImGuiImagesAndLabels);

}  // namespace
