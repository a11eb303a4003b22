// A finger drags the chat's own rows through the middle of a conversation. A frame with 10,000 lines may take at most
// 1.2 times one with 200: both show the same lines around the middle.

#include "chat/ChatTypes.h"
#include "chat/records/ChatPlayerData.h"
#include "chat/views/lines/ChatItemRender.h"
#include "chat/views/lines/TalkReuseTableListComponent.h"
#include "engine/app/Engine.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "ui/UiTypes.h"

#include <benchmark/benchmark.h>

namespace {

using namespace game;

constexpr int64_t reader = 4097;

Ref<engine::List> Conversation(int count) {
    const auto lines = MakeRef<engine::List>();
    for (int i = 0; i < count; ++i) {
        const int kind = std::abs(i - count / 2) % 7;
        Protocol::ChatInfo info;
        info.Type = 1;
        // Kinds 0, 3 and 6 come from the reader, the others from uid 8193, so both own and foreign
        // lines pass by.
        info.FromUid = kind % 3 ? reader + 4096 : reader;
        info.FromName = "Mira";
        // The newest line comes first, and each further one is a minute older.
        info.Time = 1'700'000'000 - i * 60;
        info.Source = "en";
        std::string text = "Meet me at 345:678 [#003]";
        // Up to six repeats, so that the lines differ in length.
        for (int more = 0; more < kind; ++more) text += " and bring the siege engines";
        info.Message = text;
        lines->items.emplace_back(ChatVO::Make(info, 1));
    }
    return lines;
}

// A stroke is one finger down, 38 moves and one finger up. With way = -37 the finger goes from y =
// 1700 to y = 294. Eight strokes go one way and the next eight go back, so the drag is where it
// began after 640 frames.
void Drag(benchmark::State& state) {
    constexpr int strokeFrames = 40, strokesEachWay = 8;
    constexpr float speed = 37;
    const int count = static_cast<int>(state.range(0));

    engine::Log::toConsole = false;
    engine::Engine game(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content");
    AddUiTypes();
    AddChatTypes();
    ChatPlayerData::Init(1, reader, 0, "Ann", "", "", "", "1.0", "");
    const Weak list = engine::World::Copy(*engine::MakeTemplate(R"({"name": "root", "layer": "UI", "components": [
        {"type": "WidgetRoot"}, {"type": "Panel"}], "children": [
        {"name": "camera", "components": [{"type": "Camera", "orthographic": true, "size": 1, "nearClip": -1}, {"type": "WidgetEvents"}]},
        {"name": "area", "components": [{"type": "Widget", "width": 1080, "height": 1920}, {"type": "DragScrollView", "scrollView": "view"}]},
        {"name": "row", "template": "Chat/Row", "active": false},
        {"name": "view", "components": [{"type": "ScrollView", "movement": "Vertical", "dragEffect": "None"},
            {"type": "Panel", "depth": 1, "clipping": "SoftClip", "clipRegion": [0, 0, 1080, 1500]}], "children": [
            {"name": "list", "components": [{"type": "TalkReuseTableListComponent", "scrollView": "view", "itemTemplate": "row",
                "direction": "Up", "cellAlignment": "Bottom", "padding": [0, 20]}]}]}]})"))
                          ->FirstBelow<TalkReuseTableListComponent>();
    list->set_itemFactory(MainGenericItemRendererFactory::Of<ChatItemRender>());
    list->set_data(Conversation(count));
    game.Step();
    // Starting in the middle leaves room for the strokes in both directions.
    list->MoveToIndex(count / 2);

    // The starting values are the wrong way round on purpose, so that the first frame replaces
    // both.
    int frame = 0, lowest = count, highest = 0;
    for (auto _ : state) {
        const int step = frame % strokeFrames;
        // The step above must be taken before frame is raised here; both then belong to the same
        // frame.
        const float way = frame++ / strokeFrames / strokesEachWay % 2 ? speed : -speed;
        const Vector2 at{10, 960 + way * float(step - strokeFrames / 2)};
        if (step == strokeFrames - 1) {
            engine::Input::FingerUp(0);
        } else {
            step == 0 ? engine::Input::FingerDown(0, at) : engine::Input::FingerMove(0, at);
        }
        game.Step();
        lowest = std::min(lowest, list->GetHeadRenderer()->index());
        highest = std::max(highest, list->GetTailRenderer()->index());
    }
    state.counters["lines_passed"] = highest - lowest;
    // At an end the list cannot move on, and such frames would not compare with those in the
    // middle.
    if (lowest == 0 || highest == count - 1) state.SkipWithError("it reached an end");
    // The time means little unless new lines keep coming into view.
    if (highest - lowest < 30) state.SkipWithError("it hardly moved");
}
// The fixed number makes both sizes go through the same strokes: 6400 frames are ten rounds of
// 640.
BENCHMARK(Drag)->Arg(200)->Arg(10'000)->Iterations(6400);

}  // namespace
