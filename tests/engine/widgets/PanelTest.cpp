#include "engine/widgets/Panel.h"

#include "engine/device/Screen.h"
#include "engine/input/Collider.h"
#include "engine/scene/World.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/SpriteWidget.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "support/LogCapture.h"
#include "support/WidgetTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

class PanelTest : public support::WidgetTest {
protected:
    ~PanelTest() override { screen = {}; }

    // In the root's units.
    Rect PlaceOf(std::string_view path) const {
        const auto& rect = Part<WidgetRect>(path);
        return TransformRect(SpaceChange(rect.transform, layer->transform), rect.LocalRect());
    }

    // The left edge of each quad, as they are drawn.
    static std::vector<float> QuadsOf(const SceneObject& panel) {
        std::vector<float> edges;
        for (const Ref<Batch>& call : panel.Get<Panel>()->DrawCalls()) {
            for (size_t i = 0; i < call->vertices.size(); i += 4) edges.push_back(call->vertices[i].position.x);
        }
        return edges;
    }

    // A solid box whose left edge is at x.
    static std::string Box(std::string_view name, int x, std::string_view more = "") {
        return fmt::format(R"({{"name": "{}", "position": [{}, 0, 0], "components": [
            {{"type": "TextureWidget", "solid": true, "pivot": "Left" {}}}]}})",
                           name, x, more);
    }
};

TEST_F(PanelTest, SetPivotMovesTheTransformAndSetRawPivotTheRectangle) {
    Show(R"({"name": "a", "scale": [2, 2, 1], "components": [
        {"type": "Widget", "width": 20, "height": 10, "resizesCollider": true}]})");
    auto& widget = Part<Widget>("a");
    widget.SetPivot(Pivot::TopLeft);
    EXPECT_EQ(PlaceOf("a"), (Rect{-20, -10, 40, 20}));
    EXPECT_EQ(widget.transform->LocalPosition(), (Vector3{-20, 10, 0}));

    widget.SetRawPivot(Pivot::BottomLeft);
    widget.SetSize(0, 5);
    EXPECT_EQ(PlaceOf("a"), (Rect{-20, 10, 4, 10}));
    EXPECT_EQ(Part<Collider>("a").LocalBounds(), Bounds({1, 2.5f}, {2, 5}));
}

TEST_F(PanelTest, AnchorsFollowTheScreenAndEachOtherInOneFrame) {
    Show(R"(
        {"name": "frame", "components": [{"type": "Widget", "anchors": {"target": "bar/text", "inset": -8}}]},
        {"name": "bar", "components": [{"type": "Widget", "anchors": {"inset": 20, "bottom": [1, -200]}}], "children": [
            {"name": "text", "components": [{"type": "Label", "text": "abcd", "fontSize": 20, "overflow": "ResizeFreely",
                                             "anchors": {"right": [1, -10], "top": [1, 0]}}]}]},
        {"name": "view", "components": [{"type": "Panel", "clipping": "SoftClip", "anchors": {"inset": 100}}]},
        {"name": "free", "components": [{"type": "Widget", "anchorUpdate": "OnEnable", "anchors": {"inset": 0}}]})");
    EXPECT_EQ(PlaceOf("bar"), (Rect{-520, 760, 1040, 180}));
    EXPECT_EQ(PlaceOf("frame"), (Rect{462, 912, 56, 36}));

    screen.height = 2400;
    Part<Label>("bar/text").SetText("ab");
    Part<Widget>("free").transform->SetLocalPosition({5, 0, 0});
    Step();
    EXPECT_EQ(PlaceOf("free").x, 5 - 540);
    EXPECT_EQ(PlaceOf("bar"), (Rect{-520, 1000, 1040, 180}));
    EXPECT_EQ(PlaceOf("frame"), (Rect{482, 1152, 36, 36}));
    EXPECT_EQ(PlaceOf("view"), (Rect{-440, -1100, 880, 2200}));
    EXPECT_EQ(layer->Get<Panel>()->WorldCorners()[2], (Vector3{0.45f, 1, 0}));
}

TEST_F(PanelTest, ACircleOfAnchorsEnds) {
    Show(R"({"name": "a", "components": [{"type": "Widget", "anchors": {"target": "b", "inset": 0}}]},
            {"name": "b", "components": [{"type": "Widget", "width": 50, "anchors": {"target": "a", "inset": 0}}]})");
    EXPECT_EQ(PlaceOf("a"), PlaceOf("b"));
}

TEST_F(PanelTest, DrawsByDepthThenHierarchyAndFollowsEveryChange) {
    Show(Box("a", 1, R"(, "depth": 1)") + "," + Box("b", 2) + "," + Box("c", 3) +
         R"(, {"name": "inner", "components": [{"type": "Panel"}]})");
    EXPECT_THAT(QuadsOf(*layer), ElementsAre(2, 3, 1));
    EXPECT_EQ(layer->Get<Panel>()->DrawCalls().size(), 1);

    const std::pair<std::function<void()>, std::vector<float>> changes[] = {
        {[&] { ObjectAt("c").transform->SetSiblingIndex(0); }, {3, 2, 1}},
        {[&] { Part<Widget>("a").depth = -1; }, {1, 3, 2}},
        {[&] {
             ObjectAt("").transform->SetLocalPosition({10, 0, 0});
         },
         {11, 13, 12}},
        {[&] { Part<Widget>("b").pivot = Pivot::Right; }, {11, 13, -88}},
        {[&] { ObjectAt("b").SetActive(false); }, {11, 13}},
        {[&] { Part<Widget>("a").alpha = 0; }, {13}},
        {[&] { ObjectAt("b").SetActive(true); }, {13, -88}},
        {[&] { ObjectAt("c").transform->SetParent(ObjectAt("inner").transform, Keep::LocalPose); }, {-88}},
        {[&] { World::Destroy(&Part<Panel>("inner")); }, {-88, 13}},
        {[&] { World::Destroy(&ObjectAt("b")); }, {13}},
        {[&] { Part<Widget>("inner/c").SetEnabled(false); }, {}},
    };
    for (const auto& [change, drawn] : changes) {
        change();
        Step();
        EXPECT_EQ(QuadsOf(*layer), drawn);
    }
}

TEST_F(PanelTest, APlaceHolderGetsAQueueBetweenItsNeighboursAndPanelsFollowByDepth) {
    struct Holder : Widget {
        bool IsPlaceHolder() const override { return true; }
    };
    Show(R"({"name": "top", "components": [{"type": "Panel", "depth": 1}], "children": [)" + Box("d", 0) + "]}," +
         Box("a", 0) + R"(, {"name": "holder"},)" + Box("b", 0));
    ObjectAt("holder").Add<Holder>();
    Step();

    std::vector<int> queues;
    for (const char* path : {"a", "holder", "b", "top/d"})
        queues.push_back(Part<Widget>(path).GetDrawCall()->renderQueue);
    EXPECT_THAT(queues, ElementsAre(3000, 3001, 3002, 3003));
}

TEST_F(PanelTest, NestedPanelsShareClipAlphaAndLayerAndFillOnlyWhatShows) {
    Show(R"({"name": "outer", "components": [
               {"type": "Panel", "alpha": 0.5, "clipping": "SoftClip", "clipRegion": [0, 0, 200, 200]}], "children": [
             {"name": "inner", "position": [50, 0, 0], "components": [
               {"type": "Panel", "clipping": "SoftClip", "clipRegion": [0, 0, 400, 100]}], "children": [)" +
         Box("in", 0, R"(, "alpha": 0.5)") + "," + Box("out", 50) + "]}]}");
    const Batch& call = *Part<Widget>("outer/inner/in").GetDrawCall();
    EXPECT_EQ(call.clip, (Rect{-150, -50, 200, 100}));
    EXPECT_EQ(call.layer, layer->layer);
    EXPECT_EQ(call.vertices[0].colour.a, 64);
    EXPECT_THAT(QuadsOf(ObjectAt("outer/inner")), ElementsAre(0));
    EXPECT_FALSE(Part<Widget>("outer/inner/out").IsVisible());

    int fills = 0;
    Part<Widget>("outer/inner/in").afterFill = [&](Widget&, Geometry&) { ++fills; };
    Part<Panel>("outer").clipOffset.x = 1;
    StepFrames(2);
    EXPECT_THAT(QuadsOf(ObjectAt("outer/inner")), ElementsAre(0, 50));
    EXPECT_EQ(fills, 0);
}

TEST_F(PanelTest, ACallbackMayDestroyThePanelThatIsBeingDrawn) {
    Show(R"({"name": "p", "components": [{"type": "Panel"}], "children": [)" + Box("a", 0) + "," +
         Box("b", 0, R"(, "anchors": {"inset": 0})") + "]}," + Box("c", 7));
    Part<Widget>("p/a").onDimensionsChanged = [&] { World::DestroyNow(&ObjectAt("p")); };
    Part<Widget>("p/a").width = 5;
    Step();
    EXPECT_THAT(QuadsOf(*layer), ElementsAre(7));
}

TEST_F(PanelTest, BoundsCountAClippingPanelAsItsClipArea) {
    Show(Box("a", 0) + R"(, {"name": "off", "active": false, "children": [)" + Box("b", 500) + R"(]},
        {"name": "clip", "components": [{"type": "Panel", "clipping": "SoftClip", "clipRegion": [-50, 0, 20, 20]}],
         "children": [)" +
         Box("c", 900) + "]}");
    const Transform& all = *ObjectAt("").transform;
    EXPECT_EQ(WidgetBounds(all, &all), Bounds::FromMinMax({-60, -50}, {100, 50}));
    EXPECT_EQ(WidgetBounds(all, &all, true).Max().x, 600);
    EXPECT_EQ(WidgetBounds(*ObjectAt("off").transform, nullptr), Bounds());
}

TEST_F(PanelTest, ASpriteThatItsAtlasLacksIsLoggedOnce) {
    const auto atlas = MakeRef<Atlas>();
    atlas->name = "Icons";
    Show(R"({"name": "a", "components": [{"type": "SpriteWidget", "sprite": "gold"}]})");
    auto& widget = Part<SpriteWidget>("a");
    const support::LogCapture log;
    widget.atlas = atlas;
    StepFrames(2);
    widget.SetSprite("");
    widget.width = 50;
    Step();
    EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::HasSubstr("a: the atlas Icons has no \"gold\"")));
}

TEST_F(PanelTest, PicturesAreSlicedTiledFilledAndFlipped) {
    const auto picture = MakeRef<Texture2D>(40, 40);
    Show(
        R"({"name": "a", "components": [{"type": "TextureWidget", "pivot": "BottomLeft", "border": [10, 10, 10, 10]}]})");
    auto& widget = Part<TextureWidget>("a");
    widget.texture = picture;

    // What the third corner of the last quad shows, and where.
    const struct {
        std::function<void()> change;
        size_t quads;
        Vector2 position, uv;
    } cases[] = {
        {[&] {}, 9, {100, 100}, {1, 1}},
        {[&] { widget.drawRegion.z = 0.1f; }, 6, {10, 100}, {1, 1}},
        {[&] { widget.drawRegion.z = 1, widget.spriteType = SpriteType::Tiled; }, 9, {100, 100}, {0.5f, 0.5f}},
        {[&] { widget.spriteType = SpriteType::Filled, widget.fillAmount = 0.25f; }, 1, {25, 100}, {0.25f, 1}},
        {[&] { widget.flip = SpriteFlip::Both; }, 1, {25, 100}, {0.75f, 0}},
        {[&] { widget.fillDirection = FillDirection::Radial360, widget.fillAmount = 0.5f; }, 2, {100, 0}, {0, 1}},
    };
    for (const auto& [change, quads, position, uv] : cases) {
        change();
        Step();
        const std::vector<Vertex>& vertices = widget.GetDrawCall()->vertices;
        ASSERT_EQ(vertices.size(), quads * 4);
        EXPECT_LT(Distance(vertices.end()[-2].position.XY(), position), 0.001f) << quads;
        EXPECT_EQ(vertices.end()[-2].uv, uv);
    }
}

}  // namespace
}  // namespace engine
