#include "engine/canvas/Canvas.h"

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasSlider.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/Pointer.h"
#include "engine/core/types/TypeOf.h"
#include "engine/input/Gestures.h"
#include "engine/render/Draw.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

std::string pointerNotes;

struct Noting : PointerHandler {
    void Note(const char* event) {
        pointerNotes += (pointerNotes.empty() ? "" : " ") + sceneObject->name + "." + event;
    }
};

struct Pressable : Noting {
    void OnPointerDown(const PointerData&) override { Note("down"); }
    void OnPointerUp(const PointerData& data) override { Note(data.dragging ? "dragged" : "up"); }
    void OnPointerClick(const PointerData&) override { Note("click"); }
};

struct Draggable : Noting {
    void OnBeginDrag(const PointerData&) override { Note("begin"); }
    void OnDrag(const PointerData&) override { Note("drag"); }
    void OnEndDrag(const PointerData&) override { Note("end"); }
};

struct Hoverable : Noting {
    void OnPointerEnter(const PointerData&) override { Note("enter"); }
    void OnPointerExit(const PointerData&) override { Note("exit"); }
};

struct OpenOnTheLeft : Component, RaycastFilter {
    bool Catches(Vector2 screenPoint, Camera*) override { return screenPoint.x > 540; }
};

using testing::ElementsAre;

// On the screen of 1080 by 1920 a unit is two pixels. The list spans the pixels 340 to 740 and 760 to 1160; its row
// sticks out 200 pixels to the right.
class CanvasTest : public support::OwnContentTest {
protected:
    CanvasTest() {
        root = World::Copy(*MakeTemplate(R"({"name": "ui", "children": [
            {"name": "eye", "position": [3, 4, 5], "rotation": [20, 30, 0], "components": [{"type": "Camera"}]},
            {"name": "canvas", "components": [{"type": "RectTransform"}, {"type": "Raycaster"},
                                              {"type": "Canvas", "camera": "eye", "fitWidth": 540}], "children": [
                {"name": "list", "components": [{"type": "RectTransform", "sizeDelta": [200, 200]}, {"type": "Mask"},
                                                {"type": "CanvasImage"}], "children": [
                    {"name": "row", "components": [{"type": "CanvasImage"},
                        {"type": "RectTransform", "anchoredPosition": [100, 0], "sizeDelta": [200, 50]}], "children": [
                        {"name": "caption", "components": [{"type": "CanvasText", "text": "to arms", "fontSize": 20},
                                                           {"type": "RectTransform", "sizeDelta": [50, 50]}]}]}]},
                {"name": "close", "components": [{"type": "CanvasImage"}, {"type": "CanvasButton"},
                    {"type": "RectTransform", "anchorMin": [1, 1], "anchorMax": [1, 1], "anchoredPosition": [-50, -50]}]}
            ]}]})"));
        canvas = root->FirstBelow<Canvas>();
    }

    SceneObject& At(std::string_view path) { return *canvas->transform->Find(path)->sceneObject; }
    RectTransform& RectAt(std::string_view path) { return *At(path).Get<RectTransform>(); }
    static std::string Noted() { return std::exchange(pointerNotes, {}); }

    SceneObject& Put(std::string_view json) {
        SceneObject* object = World::Copy(*MakeTemplate(json));
        object->name.resize(object->name.find("(Clone)"));
        object->transform->SetParent(canvas->transform, Keep::LocalPose);
        return *object;
    }

    Weak<SceneObject> root;
    Weak<Canvas> canvas;
};

TEST_F(CanvasTest, ATapReachesTheFrontGraphicsHandlerAndNotTheWorld) {
    At("list").Add<Pressable>();
    At("list/row").Add<Pressable>();
    const Subscription world = Gestures::tap.Add([](const Gesture&) { pointerNotes += "world"; });
    const std::pair<Vector2, std::string> cases[] = {
        {{720, 960}, "row.down row.up row.click"}, {{400, 960}, "list.down list.up list.click"}, {{800, 960}, "world"}};
    for (const auto& [point, expected] : cases) {
        player.Tap(point);
        EXPECT_EQ(Noted(), expected);
    }

    player.Drag({640, 960}, {720, 960});  // from the row to its caption
    EXPECT_EQ(Noted(), "row.down row.up row.click");

    RectAt("list/row").SetLocalScale({});
    player.Tap({720, 960});
    EXPECT_EQ(Noted(), "list.down list.up list.click");
}

TEST_F(CanvasTest, AButtonClicksOnlyWhereItIsPressedAndReleased) {
    int clicks = 0;
    auto* button = At("close").Get<CanvasButton>();
    button->onClick.Add([&clicks] { ++clicks; }).Keep();
    player.Drag({1000, 1800}, {900, 1900});
    EXPECT_EQ(clicks, 1);
    player.Drag({1000, 1800}, {500, 1800});
    player.Drag({500, 1800}, {1000, 1800});
    button->interactable = false;
    player.Tap({1000, 1800});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(At("close").Get<Graphic>()->colour, Colour::White());

    button->interactable = true;
    button->onClick.Add([this] { World::DestroyNow(root); }).Keep();
    player.Tap({1000, 1800});
    EXPECT_EQ(clicks, 2);
}

TEST_F(CanvasTest, ADragTakesThePressAwayFromTheRow) {
    At("list").Add<Draggable>();
    At("list/row").Add<Pressable>();
    At("list/row").Add<Hoverable>();
    player.Drag({600, 960}, {600, 1040}, 2);
    EXPECT_EQ(Noted(), "row.enter row.down list.begin list.drag row.dragged row.exit list.drag list.end");
    player.Drag({600, 960}, {605, 960});
    EXPECT_EQ(Noted(), "row.enter row.down row.up row.click row.exit");
}

TEST_F(CanvasTest, CanvasesSortAndAFilterOpensAWayThrough) {
    SceneObject& veil = Put(R"({"name": "veil", "components": [{"type": "Raycaster"}, {"type": "RawImage"},
        {"type": "Canvas", "sortingLayer": "GameUI"},
        {"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}]})");
    veil.Add<OpenOnTheLeft>();
    EXPECT_THAT(Pointer::Hits({{600, 960}}), ElementsAre(&veil, &At("list/row"), &At("list")));
    EXPECT_THAT(Pointer::Hits({{400, 960}}), ElementsAre(&At("list")));
    canvas->sortingLayer = "UI";
    EXPECT_THAT(Pointer::Hits({{600, 960}}), ElementsAre(&At("list/row"), &At("list"), &veil));
}

TEST_F(CanvasTest, GraphicsAreDrawnInOrderClippedAndAsTheyAreNow) {
    Step();
    ASSERT_EQ(Draw::Frame().size(), 4u);
    const Batch& row = *Draw::Frame()[1].batch;
    const Batch& caption = *Draw::Frame()[2].batch;
    EXPECT_FALSE(Draw::Frame()[0].batch->clip);
    EXPECT_NEAR(row.clip.value().XMax(), 0, 0.01);
    EXPECT_NEAR(row.clip->height, 200, 0.01);
    ASSERT_EQ(caption.runs.size(), 2u);
    EXPECT_EQ(caption.runs[1].origin, (Vector3{-25, -20, 0}));

    auto* image = At("list/row").Get<CanvasImage>();
    image->spriteType = SpriteType::Filled;
    image->fillAmount = 0.25f;
    At("list/row/caption").Get<CanvasText>()->text = "go";
    At("close").SetActive(false);
    Step();
    EXPECT_EQ(Draw::Frame().size(), 3u);
    EXPECT_EQ(row.vertices.at(2).position, (Vector3{-50, 25, 0}));
    EXPECT_EQ(caption.glyphs.size(), 2u);
}

TEST_F(CanvasTest, AGraphicBringsItsRectangle) {
    SceneObject& bare = Put(R"({"name": "bare", "components": [{"type": "RawImage"}, {"type": "CanvasButton"}],
                                "children": [{"name": "label"}]})");
    SceneObject* label = bare.transform->Find("label")->sceneObject;
    label->Add<CanvasText>();
    EXPECT_THAT(Pointer::Hits({{450, 870}}), ElementsAre(label, &bare, &At("list")));
}

TEST_F(CanvasTest, RectanglesFollowAnchorsLayoutAndSlider) {
    Put(R"({"name": "dialog", "components": [{"type": "CanvasSlider", "value": 0.25, "fill": "bar"},
            {"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}], "children": [
        {"name": "bar", "components": [{"type": "RectTransform", "anchorMin": [0, 0], "anchorMax": [1, 0],
                                        "sizeDelta": [0, 20], "anchoredPosition": [0, 10]}]},
        {"name": "pair", "components": [{"type": "HorizontalLayout", "spacing": 10}, {"type": "RectTransform"}], "children": [
            {"name": "a", "components": [{"type": "RectTransform", "sizeDelta": [30, 30]}]},
            {"name": "off", "active": false, "components": [{"type": "RectTransform"}]},
            {"name": "b", "components": [{"type": "RectTransform", "sizeDelta": [60, 30], "pivot": [0, 0]}]}]}]})");
    Step();
    EXPECT_EQ(RectAt("dialog/bar").LocalPosition(), (Vector3{-202.5f, -470, 0}));
    EXPECT_EQ(RectAt("dialog/bar").LocalRect().width, 135);
    EXPECT_EQ(RectAt("dialog/pair/a").LocalPosition(), (Vector3{-35, 0, 0}));
    EXPECT_EQ(RectAt("dialog/pair/b").LocalPosition(), (Vector3{-10, -15, 0}));

    RectAt("dialog").SetOffsetMin({0, 60});
    EXPECT_EQ(RectAt("dialog").OffsetMax(), Vector2());
    const Vector3 corner = canvas->camera->ToScreen(RectAt("dialog/bar").WorldCorners()[0]);
    EXPECT_NEAR(Distance(corner.XY(), {0, 120}), 0, 0.01);
}

}  // namespace
}  // namespace engine
