#include "engine/display/Display.h"

#include "engine/assets/Assets.h"
#include "engine/device/Screen.h"
#include "engine/render/Draw.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/World.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/pictures/TextureWidget.h"
#include "support/Pictures.h"
#include "support/Scripts.h"
#include "support/WidgetTest.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {
namespace {

// A pixel is two units of the widget root, whose camera clears to black.
class DisplayTest : public support::WidgetTest {
protected:
    DisplayTest() : WidgetTest(Content::Temporary) {
        screen.width = 540;
        screen.height = 960;
        screen.safeArea = {0, 0, 540, 960};
        temporaryContent.Write("white.png", support::Png(4, 4));
        temporaryContent.Write("halves.png", support::Png(1, 2, {{0, 0, 255, 255}, {255, 0, 0, 255}}));
    }
    ~DisplayTest() override { screen = {}; }

    void Look() {
        Step();
        _picture = display.Picture();
    }

    // Each channel as a digit: 0 none, 1 half, 2 full, ? anything else.
    std::string At(int x, int y) const {
        const Colour32 pixel = _picture.pixels.at((480 + y / 2) * 540 + 270 + x / 2);
        const auto digit = [](int value) {
            return value < 4 ? '0' : value > 251 ? '2' : std::abs(value - 128) < 4 ? '1' : '?';
        };
        return {digit(pixel.r), digit(pixel.g), digit(pixel.b)};
    }

    // The box round all pixels of that colour.
    Bounds Ink(std::string_view colour) const {
        std::optional<Bounds> box;
        for (int y = -960; y < 960; y += 2) {
            for (int x = -540; x < 540; x += 2) {
                if (At(x, y) != colour) continue;
                const Vector3 point{float(x), float(y), 0};
                box ? box->Encapsulate(point) : void(box.emplace(point, Vector3()));
            }
        }
        return box.value_or(Bounds());
    }

    Display display{Display::Kind::Offscreen};

private:
    Image _picture;
};

TEST_F(DisplayTest, ShowsOrderClippingAndTint) {
    Show(R"(
        {"name": "front", "position": [100, 0, 0], "components": [
            {"type": "TextureWidget", "texture": "white", "depth": 2, "width": 200, "colour": "#00FF0080"}]},
        {"name": "back", "components": [
            {"type": "TextureWidget", "texture": "white", "depth": 1, "width": 200, "colour": "#FF0000"}]},
        {"name": "upright", "position": [0, -400, 0], "components": [
            {"type": "TextureWidget", "texture": "halves", "height": 200}]},
        {"name": "clip", "position": [0, 400, 0], "components": [
            {"type": "Panel", "depth": 1, "clipping": "SoftClip", "clipRegion": [50, 0, 200, 100]}], "children": [
            {"name": "wide", "components": [
                {"type": "TextureWidget", "texture": "white", "width": 800, "height": 800, "colour": "#FFFF00"}]}]})");
    Look();
    EXPECT_EQ(At(-50, 0), "200");
    EXPECT_EQ(At(50, 0), "110");
    EXPECT_EQ(At(150, 0), "010");
    EXPECT_EQ(At(250, 0), "000");
    EXPECT_EQ(At(0, -310), "200");
    EXPECT_EQ(At(0, -490), "002");
    EXPECT_EQ(Ink("220"), Bounds::FromMinMax({-50, 350, 0}, {148, 448, 0}));

    Part<Widget>("back").depth = 3;
    Look();
    EXPECT_EQ(At(50, 0), "200");
}

TEST_F(DisplayTest, AShrunkTextureShowsTheMeanOfItsPixels) {
    // Two white columns, two black: each pixel of the screen has its middle between two of one colour.
    Pixels stripes(64 * 5, Colour32{0, 0, 0, 255});
    for (size_t at = 0; at < stripes.size(); at += 4) stripes[at] = stripes[at + 3] = {255, 255, 255, 255};
    temporaryContent.Write("stripes.png", support::Png(64, 5, stripes));
    Show(R"({"name": "far", "components": [{"type": "TextureWidget", "texture": "stripes", "width": 16}]})");
    Look();
    EXPECT_EQ(At(0, 0), "111");
}

TEST_F(DisplayTest, SetsTextInItsRoomWithItsRim) {
    Show(
        R"({"name": "text", "components": [{"type": "Label", "text": "HI", "fontSize": 100, "width": 600, "height": 100,
             "colour": "#FFFF00", "effect": "Outline", "effectColour": "#0000FF", "effectDistance": [8, 8]}]})");
    Label& label = Part<Label>("text");
    Look();
    const Bounds letters = Ink("220"), rim = Ink("002");
    EXPECT_LT(letters.centre.Length(), 8);
    EXPECT_NEAR(letters.Size().y, 70, 6);
    EXPECT_LT(Distance(rim.extents, letters.extents + Vector3{8, 8, 0}), 4);
    EXPECT_EQ(At(letters.Min().x + 20, 26), "000");  // within the H

    // Twelve fixed cells fill the label; the real letters are nearly twice as wide.
    label.SetText("MMMMMMMMMMMM");
    Look();
    EXPECT_NEAR(Ink("220").extents.x, 295, 6);

    label.SetText("城");
    label.alignment = Alignment::Right;
    Look();
    EXPECT_NEAR(Ink("220").centre.x, 250, 6);
}

TEST_F(DisplayTest, ASymbolFollowsTheRealLettersAndALinkIsFoundWhereItIsDrawn) {
    Show(R"({"name": "text", "components": [{"type": "SymbolSource"}, {"type": "Label", "symbols": "text",
             "fontSize": 100, "width": 500, "pivot": "Left", "colour": "#FFFF00"}]})");
    const auto atlas = MakeRef<Atlas>();
    atlas->texture = Assets::Load<Texture2D>("white");
    atlas->entries = {{"box", 0, 0, 4, 4}};
    Part<SymbolSource>("text").atlas = atlas;

    // The cells of these letters end at 300, the letters far sooner.
    Part<Label>("text").SetText("llllll[box]");
    Look();
    EXPECT_NEAR(Ink("222").Min().x, Ink("220").Max().x, 20);
    EXPECT_NEAR(Ink("222").Size().x, 100, 4);

    Label& label = Part<Label>("text");
    label.SetText("llllll[url=a][box]");
    Look();
    const Bounds link = Ink("222");
    EXPECT_LT(link.Min().x, 200);
    const auto linkAt = [&](float x) { return label.LinkAt(label.transform->ToWorld({x, 0, 0})); };
    EXPECT_EQ(linkAt(link.Min().x - 6), "");
    EXPECT_EQ(linkAt(link.Min().x + 6), "a");
    EXPECT_EQ(linkAt(link.Max().x - 6), "a");
}

TEST_F(DisplayTest, MoreGlyphsThanTheSheetHoldsAllShow) {
    std::string labels;
    for (int i = 0; i < 40; ++i) {
        labels +=
            fmt::format(R"({}{{"name": "l", "position": [{}, {}, 0], "components": [{{"type": "Label", "text": "■城",
            "fontSize": {}, "width": 700, "height": 330}}]}})",
                        i ? "," : "", i ? 150 : -300, i ? -500 : 500, 320 - i);
    }
    Show(labels);
    Look();
    EXPECT_EQ(At(-420, 500), "222");
    EXPECT_EQ(At(50, -500), "222");
}

TEST_F(DisplayTest, FollowsTheMaterialsValuesAndFlags) {
    using Change = std::function<void(Material&)>;
    const auto set = [](const char* name, Properties::Property value) -> Change {
        return [=](Material& material) { material.values.Set(Shader::PropertyId(name), value); };
    };
    const std::tuple<Change, std::string, std::string> cases[] = {
        {[](Material&) {}, "220", "220"},
        {set("_TintColor", Colour{0.5f, 1, 1, 1}), "120", "120"},
        {set("_Alpha", 0.5f), "111", "111"},
        {set("_ColorStrength", 0.5f), "110", "110"},
        {set("_GrayEffect", 1), "???", "???"},
        {set("_ClipRange0", Vector4{0, 0.5f, 1, 1}), "002", "220"},
        {set("_RectArr", std::vector<Vector4>{{0, -1, 1, 2}, {}}), "220", "002"},
        {[](Material& material) { material.shader->additive = true; }, "222", "222"},
        {[](Material& material) { material.shader->drawn = false; }, "002", "002"},
    };
    Camera::All()[0]->background = Colour::Blue();
    auto& sprite = *World::Create()->Add<SpriteRenderer>();
    sprite.sceneObject->layer = 9;
    sprite.SetSprite(Assets::Make<Sprite>(Texture2D::White(), Rect{0, 0, 4, 4}, Vector2{0.5f, 0.5f}, 8));
    sprite.colour = {1, 1, 0, 1};
    for (const auto& [change, left, right] : cases) {
        sprite.SetSharedMaterial(Assets::Make<Material>(Assets::Make<Shader>()));
        change(*sprite.SharedMaterial());
        Look();
        EXPECT_EQ(std::pair(At(-100, 0), At(100, 0)), std::pair(left, right));
    }
}

TEST_F(DisplayTest, InstancesOfSeveralCallsCoverEachOtherByDistance) {
    Mesh& quad = *Assets::Make<Mesh>();
    quad.vertices = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
    quad.colours = {Colour::Red(), Colour::Green(), Colour::Green(), Colour::Red()};
    quad.submeshes = {{0, 1, 2, 2, 3, 0, 0, 1, 99}};
    Material* material = Assets::Make<Material>();
    const auto at = [](float x, float z, float turn) {
        return Matrix4::Compose({x, 0, z}, Quaternion::Euler({0, 0, turn}), Vector3::One() / 4);
    };
    Draw::Instanced(quad, material, std::array{at(-0.3f, 5, 0), at(0.3f, 1, 0)}, {}, 9);
    Draw::Instanced(quad, material, std::array{at(-0.3f, 3, 180), at(0.3f, 3, 180)}, {}, 9);
    Look();
    EXPECT_EQ(At(-288, 238), "200");
    EXPECT_EQ(At(288, 238), "020");
}

TEST_F(DisplayTest, WhatWasDrawnIntoATextureInAFrameThatNobodySawShowsLater) {
    Show(
        R"({"name": "a", "components": [{"type": "TextureWidget", "texture": "halves", "width": 1080, "height": 1920}]})");
    Camera& camera = *Camera::All()[0];
    RenderTexture *first = RenderTexture::Take(54, 96), *second = RenderTexture::Take(27, 48);
    camera.target = first;
    camera.Draw();
    camera.target = nullptr;
    Draw::Copy(*first, second);
    RenderTexture::Give(first);
    Step();
    display.FollowFrame();

    auto& widget = Part<TextureWidget>("a");
    widget.texture = second;
    widget.SetSize(200, 200);
    Look();
    EXPECT_EQ(At(0, 90), "200");
    EXPECT_EQ(At(0, -90), "002");
}

TEST_F(DisplayTest, ACopyBlursAlongTheWayOfItsPass) {
    Show(R"({"name": "a", "components": [{"type": "TextureWidget", "width": 80, "height": 80}]})");
    Material& blur = *Assets::Make<Material>();
    blur.values.Set(Shader::PropertyId("_Parameter"), Vector4{1, -1, 0, 0});
    for (const auto& [pass, lower] : {std::pair(0, "002"), {1, "?0?"}, {2, "002"}}) {
        RenderTexture* target = RenderTexture::Take(40, 40);
        Draw::Copy(*Assets::Load<Texture2D>("halves"), target, &blur, pass);
        Part<TextureWidget>("a").texture = target;
        Look();
        EXPECT_EQ(At(0, -30), lower) << pass;
    }
}

TEST_F(DisplayTest, NamesADamagedFont) {
    const auto font = dataFolder.Write("broken.ttf", "no font");
    EXPECT_THAT(support::FailureOf([&] { Display(Display::Kind::Offscreen, font); }), testing::HasSubstr("broken.ttf"));
}

}  // namespace
}  // namespace engine
