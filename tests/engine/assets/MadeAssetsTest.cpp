#include "engine/assets/Assets.h"
#include "engine/assets/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "support/EngineTest.h"
#include "support/Programs.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

class MadeAssetsTest : public support::OwnContentTest {
protected:
    // Into the folder "Made" of the content. Gives the tool's complaint.
    std::string Make(const std::string& list, std::string_view text) {
        const auto tool = support::ContentFolder().parent_path() / "bin/make-assets";
        const auto [code, complaint] =
            support::RunProgram({tool, dataFolder.Write(list, text), temporaryContent / "Made", "Made"});
        EXPECT_EQ(code == 0, complaint.empty());
        return complaint;
    }

    static Colour32 PixelOf(const std::string& path, int x, int y) {
        const Sprite* sprite = Assets::Load<Sprite>(path);
        if (!sprite) throw std::runtime_error("there is no " + path);
        return ToColour32(sprite->texture->Pixel(Round(sprite->rect.x) + x, Round(sprite->rect.y) + y));
    }
};

TEST_F(MadeAssetsTest, AnAtlasHoldsEachLayeredSpriteUprightAndPadded) {
    ASSERT_EQ(Make("A.art", R"(atlas Pieces size=16 unit=8
        _base = box fill=#0000FF
        #{09..10} slice=1,2 pivot=0.5,0 = @_base \
            + box scale=0.5 at=0.25,0.75 fill={#FF0000|#00FF00}
        apple size=64 = 🍎
        dull size=64 = 🍎 grey
        round = disc alpha=0.5)"),
              "");
    EXPECT_EQ(PixelOf("Made/Pieces##09", 0, 15), (Colour32{255, 0, 0}));
    EXPECT_EQ(PixelOf("Made/Pieces##10", -4, 19), (Colour32{0, 255, 0}));
    EXPECT_EQ(PixelOf("Made/Pieces##10", 0, 7), (Colour32{0, 0, 255}));
    EXPECT_EQ(PixelOf("Made/Pieces#round", 8, 8), (Colour32{255, 255, 255, 128}));
    EXPECT_EQ(PixelOf("Made/Pieces#round", 0, 0).a, 0);
    EXPECT_GT(PixelOf("Made/Pieces#apple", 32, 24).r, 2 * PixelOf("Made/Pieces#apple", 32, 24).g);
    EXPECT_EQ(PixelOf("Made/Pieces#dull", 32, 24).r, PixelOf("Made/Pieces#dull", 32, 24).g);

    const Sprite* sprite = Assets::Load<Sprite>("Made/Pieces##09");
    EXPECT_EQ(sprite->border, (Vector4{1, 2, 1, 2}));
    EXPECT_EQ(sprite->LocalBounds().Max(), (Vector3{1, 2, 0}));
    EXPECT_FALSE(Assets::Load<Sprite>("Made/Pieces#_base"));
}

TEST_F(MadeAssetsTest, GroundHasNoSeam) {
    ASSERT_EQ(Make("A.art", "textures size=256\nSoil = ground fill=#000000,#FFFFFF grain=0 patches=2"), "");
    const Texture2D* soil = Assets::Load<Texture2D>("Made/Soil");
    ASSERT_TRUE(soil);
    float contrast = 0;
    for (int at = 0; at < 256; ++at) {
        EXPECT_NEAR(soil->Pixel(0, at).r, soil->Pixel(255, at).r, 0.02);
        EXPECT_NEAR(soil->Pixel(at, 0).r, soil->Pixel(at, 255).r, 0.02);
        contrast = std::max(contrast, std::abs(soil->Pixel(at, 0).r - soil->Pixel(at, 128).r));
    }
    EXPECT_GT(contrast, 0.1);
}

TEST_F(MadeAssetsTest, AFamilyMakesATemplateForEachRow) {
    ASSERT_EQ(Make("Trees.template.family", R"(// Trees.
        name | tag | size=1
        Oak  | Old | 3
        Fir  | Young
---
{ "name": "${name}", "tag": "${tag}", "scale": [${size}, ${size}, 1] })"),
              "");
    EXPECT_EQ(Assets::Load<SceneObject>("Made/Oak")->transform->LocalScale(), (Vector3{3, 3, 1}));
    EXPECT_EQ(Assets::Load<SceneObject>("Made/Fir")->transform->LocalScale(), Vector3::One());
    EXPECT_EQ(Assets::Load<SceneObject>("Made/Fir")->tag, "Young");
}

TEST_F(MadeAssetsTest, AFaultIsNamedWithItsLine) {
    const std::array<const char*, 3> cases[] = {
        {"A.art", "atlas A\na = box raduis=3", "A.art:2: \"raduis\" means nothing"},
        {"A.art", "a = box fill=red", "A.art:1: fill takes colours"},
        {"A.art", "a = 👨‍🌾", "no single character"},
        {"A.art", "a = Ж", "has no U+0416"},
        {"A.art", "a = box\na = disc", "A.art:2: a is there twice"},
        {"A.art", "{a|b|c} = {box|disc}", "differ in length"},
        {"A.art", "a size=0 = box", "1 to 4096"},
        {"A.mat.family", "name\na\n---\n${colour}", "A.mat.family:4: there is no column colour"},
        {"A.mat.family", "name | colour\na\n---", "A.mat.family:2: colour is missing"},
    };
    for (const auto& [list, text, complaint] : cases) EXPECT_THAT(Make(list, text), testing::HasSubstr(complaint));
}

}  // namespace
}  // namespace engine
