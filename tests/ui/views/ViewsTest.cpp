#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/device/Screen.h"
#include "engine/scene/World.h"
#include "foundation/threading/RoutineHosts.h"
#include "support/LogCapture.h"
#include "support/UiTest.h"
#include "ui/root/UIContainer.h"
#include "ui/views/BaseScriptItemRendererView.h"
#include "ui/views/BehaviourSkin.h"
#include "ui/views/SmallComponents.h"
#include "ui/widgets/canvas/EventTriggerListener.h"

namespace game {
namespace {

using engine::Label;
using testing::ElementsAre;

class ViewsTest : public support::UiTest {};

TEST_F(ViewsTest, ASkinFindsPartsByHintThenByName) {
    Show(R"({"name": "a", "components": [{"type": "Label"}]}, {"name": "b", "components": [{"type": "Label"},
        {"type": "AdvancedScriptViewSkin", "singlePropList": [["text", "a:Label"], ["box", "a"], ["text", "b:Label"]],
         "multiplePropList": [["all", ["a:Label", "b:Label"]], ["all"], ["none"]], "singleIntPropList": [["n", 4], ["n", 5]]}]})");
    const auto& skin = Part<AdvancedScriptViewSkin>("b");
    for (const auto& [hint, path] : {std::pair{2, "b"}, {0, "a"}, {1, "a"}, {-1, "a"}, {7, "a"}}) {
        EXPECT_EQ(skin.Part<Label>("text", hint), &Part<Label>(path));
    }
    EXPECT_FALSE(skin.Part<Label>("box") || skin.Part<Label>("Text"));
    EXPECT_EQ(skin.GetMultipleProperty("all", "Widget", 1)->size(), 2u);
    EXPECT_FALSE(skin.GetMultipleProperty("none", "Widget", 2));
    EXPECT_THROW(skin.GetMultipleProperty("all", "Panel"), engine::ValueError);
    EXPECT_EQ(std::pair(skin.GetSingleIntProperty("n"), skin.GetSingleIntProperty("m")), std::pair(4, -1));
    EXPECT_TRUE(std::isnan(skin.GetSingleFloatProperty("n")));
}

struct RecordingHost : IItemRendererHost {
    void Reposition(bool) override {}
    void OnItemEventRaised(IItemRenderer*, std::string_view eventName, Value param) override {
        const std::string event = std::string(eventName) + (param.If<bool>() ? (param.As<bool>() ? "+" : "-") : "");
        if (events.empty() || events.back() != event) events.push_back(event);
    }
    Value context() const override { return {}; }

    std::vector<std::string> events;
};

struct CountingRow : BaseScriptItemRendererView {
    void DoClick() override { ++clicks; }
    int clicks = 0;
};

TEST_F(ViewsTest, ARowRaisesTouchesToItsHostAndGoesWithItsObject) {
    SceneObject& shown =
        Show(R"({"name": "row", "active": false, "scale": [2, 2, 1], "components": [{"type": "ScriptViewSkin"},
        {"type": "Widget", "width": 100, "height": 40, "pivot": "Left", "resizesCollider": true}]})");
    const auto factory = MainGenericItemRendererFactory::Of<CountingRow>();
    const Weak row = RefCast<CountingRow>(factory->CreateItem(&ObjectAt("row")));
    row->viewObject()->transform->SetParent(shown.transform, engine::Keep::LocalPose);
    const auto host = MakeRef<RecordingHost>();
    row->set_host(host.Get());
    Step();
    const auto heard = [&] { return std::exchange(host->events, {}); };

    player.Tap(Pixel(50, 0));
    EXPECT_THAT(heard(), ElementsAre("Press+", "Press-", "Click"));
    auto& skin = *row->viewObject()->Get<ScriptViewSkin>();
    skin.messageDisabled = true;
    player.Tap(Pixel(50, 0));
    player.Drag(Pixel(50, 0), Pixel(50, 300));
    EXPECT_THAT(heard(), ElementsAre("DragStart", "Drag", "DragEnd"));
    skin.messageDisabled = false;
    row->set_enabled(false);
    player.Tap(Pixel(50, 0));
    EXPECT_THAT(heard(), ElementsAre("Press+", "Press-"));
    EXPECT_EQ(row->clicks, 2);

    EXPECT_NEAR(row->center().x, 100 / 960.0, 1e-5);
    EXPECT_EQ(row->size(), (Vector2{200, 80}));
    row->viewObject()->Get<engine::Widget>()->SetHeight(10);
    EXPECT_EQ(row->size().y, 80);
    row->MarkSizeDirty();
    EXPECT_EQ(row->size().y, 20);

    factory->DestroyItem(row);
    EXPECT_THROW(row->id(), std::invalid_argument);
    StepFrames(2);
    EXPECT_FALSE(row);
}

TEST_F(ViewsTest, ABehaviourSkinTicksWhileItsCountIsAboveZero) {
    engine::World::Create()->Add<RunTimer>();
    Show(
        R"({"name": "a", "components": [{"type": "RectTransform"}, {"type": "CanvasImage"}, {"type": "BehaviourSkin", "needChgList": [
        ["picture", "RectTransform", "a:RectTransform", "a"], ["odd", "Label", null, "a"]]}]})");
    const Weak skin = &Part<BehaviourSkin>("a");
    EXPECT_EQ(skin->GetComponentInBehaviourSkin<engine::CanvasImage>("picture"), &Part<engine::CanvasImage>("a"));
    const support::LogCapture log;
    for (auto& record : skin->needChgList) record.SetComponentValue();
    EXPECT_THAT(log.Lines(), ElementsAre("Label  should be included!"));

    int ticks = 0, ends = 0;
    const auto ticksInAFrame = [&] {
        Step();
        return std::exchange(ticks, 0);
    };
    skin->add_OnUpdateEvent([&] { ++ticks; });
    EXPECT_EQ(ticksInAFrame(), 1);
    skin->SetEnabled(false);
    EXPECT_EQ(ticksInAFrame(), 0);
    skin->SetEnabled(true);
    skin->remove_OnUpdateEvent([] {});
    EXPECT_EQ(ticksInAFrame(), 0);
    skin->add_OnUpdateEvent([&] { engine::World::DestroyNow(skin); });
    skin->OnDestoryEvent.Add([&] { ++ends; }).Keep();
    EXPECT_EQ(ticksInAFrame(), 1);
    EXPECT_EQ(ticksInAFrame(), 0);
    EXPECT_EQ(ends, 1);
}

TEST_F(ViewsTest, ALabelReportsTheFirstCoordinateOfItsText) {
    Show(
        R"({"name": "a", "components": [{"type": "Label"}, {"type": "CoordinateLabelEventGenerator", "label": "a"}]})");
    Step();
    std::optional<Vector2Int> clicked;
    Part<CoordinateLabelEventGenerator>("a").onCoordinateClick.Add([&](Vector2Int at) { clicked = at; }).Keep();
    const std::pair<const char*, std::optional<Vector2Int>> cases[] = {
        {"Go to 512, 33 now", {{512, 33}}},
        {"X:120   Y:88", {{120, 88}}},
        {"box x : 7 y: 9", {{7, 9}}},
        {"x12y34", {{12, 34}}},
        {"x1y2 7 3,4", {{3, 4}}},
        {"1,2 and 3,4", {{1, 2}}},
        {"99999999999,1", {}},
        {"12, or x:3", {}},
        {"", {}},
    };
    for (const auto& [text, coordinate] : cases) {
        Part<Label>("a").SetText(text);
        Tap("a");
        EXPECT_EQ(std::exchange(clicked, {}), coordinate) << text;
    }
    EXPECT_EQ(CoordinateLabelEventGenerator::FormatCoordinateInString("at 12,34 (12,34)"),
              "at X:12   Y:34 (X:12   Y:34)");
}

TEST_F(ViewsTest, ACoverHandsTheReleaseOnAndStaysOverABattleItem) {
    Show(R"({"name": "canvas", "components": [{"type": "Canvas"}, {"type": "Raycaster"}], "children": [
        {"name": "button", "components": [{"type": "CanvasImage"}]},
        {"name": "cover", "components": [{"type": "CanvasImage"}, {"type": "ItemUsePost"}]}]})");
    Part<engine::Canvas>("canvas").camera = UIContainer::uiCamera;
    SceneObject &button = ObjectAt("canvas/button"), &cover = ObjectAt("canvas/cover");
    std::string heard;
    EventTriggerListener::Get(button)->onUp = [&](auto...) { heard += "up "; };
    EventTriggerListener::Get(button)->onClick = [&](auto...) { heard += "click "; };
    cover.Get<ItemUsePost>()->OnPassEvent.Add([&] { heard += "passed "; }).Keep();
    for (const auto& [name, expected] :
         {std::pair{"BattleItemClick", "click up "}, {"BattleItemClick", "click up "}, {"button", "up passed "}}) {
        EXPECT_TRUE(cover.ActiveSelf());
        button.name = name;
        player.Tap(Pixel(0, 0));
        EXPECT_EQ(std::exchange(heard, {}), expected);
    }
    EXPECT_FALSE(cover.ActiveSelf());
}

TEST_F(ViewsTest, AtTheirStartEffectsFitATallScreenAndSpritesGetTheirNames) {
    engine::screen.height = 2400;
    MakeRoot();
    Show(R"({"name": "on", "scale": [2, 2, 2], "components": [{"type": "SpriteWidget", "sprite": "own"},
            {"type": "ParticleAdapter", "particles": ["on"]}]},
        {"name": "off", "components": [{"type": "SpriteWidget", "sprite": "own"},
            {"type": "UIGeneralSpriteName", "spriteSelect": "on", "spriteUnselect": "off", "Select_Name": "lit"}]})");
    EXPECT_EQ(ObjectAt("on").transform->LocalScale(), Vector3::One() * 1.6f);
    EXPECT_EQ(Part<engine::SpriteWidget>("on").SpriteName() + Part<engine::SpriteWidget>("off").SpriteName(), "litown");
}

}  // namespace
}  // namespace game
