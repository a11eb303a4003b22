#pragma once

#include "engine/time/Clock.h"
#include "support/LogCapture.h"
#include "support/UiTest.h"
#include "ui/lists/DataListComponent.h"
#include "ui/views/BaseScriptItemRendererView.h"

#include <fmt/format.h>

namespace game {

// Lists of numbers, whose rows copy the inactive object "row".
class ListTest : public support::UiTest {
protected:
    struct Row : BaseScriptItemRendererView {
        void set_data(Value data) override {
            BaseScriptItemRendererView::set_data(data);
            ++bindings;
            if (const auto call = onBound) call();
        }
        void Refresh() override { ++refreshes; }

        int bindings = 0, refreshes = 0;
        std::function<void()> onBound;
    };

    ListTest() { engine::Log::toConsole = false; }

    static std::string RowTemplate(int width, int height, std::string_view pivot = "Center") {
        return fmt::format(R"({{"name": "row", "active": false, "components": [{{"type": "ScriptViewSkin"}},
            {{"type": "Widget", "width": {}, "height": {}, "pivot": "{}", "depth": 1, "resizesCollider": true}}]}},)",
                           width, height, pivot);
    }

    static Ref<engine::List> Numbers(int count, int from = 0) {
        const auto numbers = MakeRef<engine::List>();
        for (int i = 0; i < count; ++i) numbers->items.emplace_back(from + i);
        return numbers;
    }

    template <class List>
    List& Wired(std::string_view path) {
        List& list = Part<List>(path);
        list.set_itemFactory(MakeRef<MainGenericItemRendererFactory>([this] {
            ++made;
            engine::Clock::Advance(secondsPerRow);
            return MakeRef<Row>();
        }));
        list.onSelectItemChanged
            .Add([this](int from, Value old, int to, Value chosen) {
                const auto entry = [](const Value& value) { return value.IsNone() ? "-" : value.ToText(); };
                heard += fmt::format("{}:{}>{}:{} ", from, entry(old), to, entry(chosen));
            })
            .Keep();
        list.onValidateDataComplete.Add([this] { heard += "complete "; }).Keep();
        return list;
    }

    static Row& RowAt(auto& list, int index) { return *Weak(dynamic_cast<Row*>(list.GetItemRendererAt(index))); }
    std::string Heard() { return std::exchange(heard, {}); }
    Vector3 PlaceOf(std::string_view path) const { return ObjectAt(path).transform->LocalPosition(); }

    // The finger rests before it leaves, so that nothing coasts.
    void Pull(Vector2 from, Vector2 by) {
        player.Down(Pixel(from.x, from.y));
        player.Move(Pixel(from.x, from.y) + by, 10);
        StepFrames(30);
        player.Up();
    }

    int made = 0;
    double secondsPerRow = 0;
    std::string heard;
};

}  // namespace game
