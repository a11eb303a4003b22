// The reusing grid with one column. A frame of scrolling through 10,000 entries may take at most 1.2 times one through
// 100, and setting the data as long for both. No frame makes a renderer once the pool is warm, and one in which the
// same rows stay in view allocates nothing.

#include "Allocations.h"
#include "engine/app/Engine.h"
#include "engine/core/Log.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "ui/UiTypes.h"
#include "ui/lists/ReuseGridListComponent.h"
#include "ui/views/BaseScriptItemRendererView.h"

#include <benchmark/benchmark.h>

namespace {

using namespace game;

// Both must agree with the template below, with its cellHeight and the height of its clipRegion.
// 1270 / 120 means that between 10 and 11 rows fit into the view.
constexpr float rowHeight = 120, viewHeight = 1270;

class Column {
public:
    // The way is what the rows exceed the view by: 100 rows give 12,000 - 1270 = 10,730.
    explicit Column(int64_t count) : _way(float(count) * rowHeight - viewHeight) {
        engine::Log::toConsole = false;
        AddUiTypes();
        list = engine::World::Copy(*engine::MakeTemplate(R"({"name": "root", "components": [{"type": "WidgetRoot"},
            {"type": "Camera", "orthographic": true, "size": 1, "nearClip": -1}], "children": [
            {"name": "row", "active": false, "components": [{"type": "TextureWidget", "solid": true, "pivot": "TopLeft", "width": 900}],
             "children": [{"name": "text", "components": [{"type": "Label", "text": "A row", "depth": 1}]}]},
            {"name": "view", "position": [-450, 635, 0], "components": [{"type": "ScrollView", "movement": "Vertical"},
                {"type": "Panel", "clipping": "SoftClip", "clipRegion": [450, -635, 900, 1270]}], "children": [
                {"name": "list", "components": [{"type": "ReuseGridListComponent", "scrollView": "view", "itemTemplate": "row",
                    "columnLimit": 1, "cellWidth": 900, "cellHeight": 120}]}]}]})"))
                   ->FirstBelow<ReuseGridListComponent>();
        // Set before the data, so that made counts the renderers from the first one on.
        list->set_itemFactory(MakeRef<MainGenericItemRendererFactory>([this] {
            ++made;
            return MakeRef<BaseScriptItemRendererView>();
        }));
        for (int i = 0; i < count; ++i) entries->items.emplace_back(i);
        list->set_data(entries);
        _engine.Step();
        // 50 frames of 37 go 1850 far, past 15 rows, which warms the pool.
        for (int frame = 0; frame < 50; ++frame) Scroll(37);
        // Stops near the middle, 10 past the top of a row. With 100 entries 5365 / 120 rounds to
        // 45, so the list stands at 5410. A further 20 reaches 5430, where rows 45 to 55 are in
        // view as before; ScrollingWithinTheSameRows depends on this.
        Move(std::round(_way / 2 / rowHeight) * rowHeight + 10 - Scrolled());
        for (int frame = 0; frame < 3; ++frame) Move(0);
        // What the warm-up made doesn't count; from here on any renderer is one too many for
        // Scrolling.
        made = 0;
    }

    // To and fro between the ends.
    void Scroll(float speed) {
        // Turns before a step would pass an end, and otherwise keeps its direction. With a way of
        // 10,730 and a speed of 37, a list at 10,701 would come to 10,738, so it goes back to
        // 10,664.
        if (Scrolled() + speed > _way || Scrolled() < speed) _direction = Scrolled() < speed ? 1 : -1;
        Move(_direction * speed);
    }
    void Move(float by) {
        list->scrollView->MoveRelative({0, by, 0});
        list->scrollView->RestrictWithinBounds(/*instant=*/false);
        _engine.Step();
    }

    Weak<ReuseGridListComponent> list;
    Ref<engine::List> entries = MakeRef<engine::List>();
    int made = 0;

private:
    // The view starts at y = 635, half its height, so this is 0 at the top and grows as the list
    // moves up.
    float Scrolled() const { return list->scrollView->transform->LocalPosition().y - viewHeight / 2; }

    // Ready before the constructor's body builds the scene, and destroyed before the entries and
    // the list, as these are declared above it.
    engine::Engine _engine{"."};
    float _way;
    float _direction = 1;
};

void Scrolling(benchmark::State& state) {
    Column column(state.range(0));
    for (auto _ : state) column.Scroll(37);
    if (column.made > 0) state.SkipWithError("it made renderers");
}
BENCHMARK(Scrolling)->Arg(100)->Arg(10'000);

void ScrollingWithinTheSameRows(benchmark::State& state) {
    Column column(state.range(0));
    float by = 20;
    // The exchange hands out 20 and -20 in turn, so the list swings between two places and never
    // drifts into other rows.
    if (MeasureAndCount(state, [&] { column.Move(std::exchange(by, -by)); }) > 0) state.SkipWithError("it allocated");
}
BENCHMARK(ScrollingWithinTheSameRows)->Arg(10'000);

void SettingTheData(benchmark::State& state) {
    Column column(state.range(0));
    for (auto _ : state) {
        // The same filled list is handed over each time, so making the entries isn't measured, nor
        // is a step of the engine.
        column.list->set_data(column.entries);
        column.list->ForceUpdate();
    }
}
BENCHMARK(SettingTheData)->Arg(100)->Arg(10'000);

}  // namespace
