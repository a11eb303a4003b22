/*
 * Writes small files into a temporary content folder and loads them by path, checking identity,
 * references between files and the messages for bad ones. A path has no extension: the requested
 * type picks among files of one name, and "#" names an entry inside an atlas. Failure shows as a
 * null result, and the log tells whether it was also reported.
 */
#include "engine/assets/Assets.h"

#include "engine/assets/Mesh.h"
#include "engine/assets/Sprite.h"
#include "engine/core/types/TypeOf.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace engine {

// The defaults show which members a file left alone. The link is Weak, so two recipes can point at
// each other without either owning the other.
struct Recipe : DataAsset {
    int cost = 5;
    int time = 9;
    Weak<Recipe> next;
    BOOST_DESCRIBE_CLASS(Recipe, (DataAsset), (cost, time, next), (), ())
};

namespace {

using namespace testing;

class AssetsTest : public support::OwnContentTest {
protected:
    AssetsTest() { Types::Add<Recipe>(); }
    void Put(const std::string& file, std::string_view content) { temporaryContent.Write(file, content); }

    support::LogCapture log;
};

TEST_F(AssetsTest, APathGivesTheSameObjectUntilItIsUnloaded) {
    // The three leading bytes are the UTF-8 byte order mark, which must not show up in the text.
    Put("Texts/hello.txt", "\xEF\xBB\xBFhello");
    const Weak<TextAsset> first = Assets::Load<TextAsset>("Texts/hello");
    ASSERT_TRUE(first);
    EXPECT_EQ(first->name + first->Text(), "hellohello");
    // A doubled slash leads to the same object, not to a second copy.
    EXPECT_EQ(Assets::Load(TypeOf<TextAsset>(), "Texts//hello"), first);
    // Neither a wrong type nor an absent file is an error here: both give null, and the log stays
    // empty to the end.
    EXPECT_EQ(Assets::Load<Texture>("Texts/hello"), nullptr);
    EXPECT_EQ(Assets::Load<TextAsset>("Texts/other"), nullptr);

    const TextAsset* memory = first;
    Assets::Unload(first);
    EXPECT_FALSE(first);
    EXPECT_NE(Assets::Load<TextAsset>("Texts/hello")->Id(), memory->Id());
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(AssetsTest, NoPathLeavesTheContent) {
    // The extension is dropped because load paths have none; with it, the loads could fail for the
    // wrong reason. The file is tried by its absolute path and by a relative one that climbs out
    // of the content, and both are logged, unlike a file that is merely absent.
    const auto outside = dataFolder.Write("secret.txt", "secret").replace_extension();
    EXPECT_EQ(Assets::Load<TextAsset>(outside.string()), nullptr);
    EXPECT_EQ(Assets::Load<TextAsset>(outside.lexically_relative(temporaryContent.Path()).string()), nullptr);
    EXPECT_THAT(log.Lines(), SizeIs(2));
}

TEST_F(AssetsTest, FilesReferToEachOtherAlsoUnderOneName) {
    Put("ui.png", support::Png(8, 16));
    Put("Shaders/Flat.shader", R"({"properties": ["_MainTex", "_GrayEffect"], "renderQueue": 3000})");
    Put("ui.mat", R"({"shader": "Shaders/Flat", "textures": {"_MainTex": "ui"}, "colours": {"_Color": "#FF0000"}})");
    Put("ui.spriteatlas",
        R"({"material": "ui", "entries": [{"name": "ok", "x": 1, "y": 2, "width": 4, "height": 6}]})");

    const Sprite* sprite = Assets::Load<Sprite>("ui#ok");
    ASSERT_TRUE(sprite);
    // The atlas counts y from the top and the rect from the bottom: 16 high, less 2 and less 6,
    // leaves 8.
    EXPECT_EQ(sprite->rect, (Rect{1, 8, 4, 6}));
    EXPECT_EQ(sprite->texture, Assets::Load<Texture2D>("ui"));
    EXPECT_EQ(Assets::Load<Sprite>("ui#ok"), sprite);
    EXPECT_EQ(Assets::Load<Sprite>("ui#no"), nullptr);

    const Material& material = *Assets::Load<Material>("ui");
    EXPECT_EQ(material.shader, Shader::Find("Flat"));
    EXPECT_EQ(material.renderQueue, 3000);
    EXPECT_EQ(material.values.Get<Colour>(Shader::PropertyId("_Color")), Colour::Red());
    // A value can be stored for a property the shader doesn't list; Has goes by the shader's list,
    // not by the stored values.
    EXPECT_FALSE(material.Has(Shader::PropertyId("_Color")));
    EXPECT_TRUE(material.Has(Shader::PropertyId("_GrayEffect")));
}

TEST_F(AssetsTest, DataAssetsKeepTheirDefaultsAndMayFormACircle) {
    Put("egg.asset", R"({"type": "Recipe", "cost": 1, "next": "hen"})");
    Put("hen.asset", R"({"type": "Recipe", "next": "egg"})");
    const Recipe* egg = Assets::Load<Recipe>("egg");
    ASSERT_TRUE(egg);
    EXPECT_EQ(std::pair(egg->cost, egg->time), std::pair(1, 9));
    // Loading egg needs hen, which needs egg again, so an asset must be findable while it is still
    // being filled in.
    EXPECT_EQ(egg->next->next, egg);
}

TEST_F(AssetsTest, AnEndlessChainIsRefused) {
    // Each file names the next, up to one that doesn't exist. The depth limit has to strike before
    // that end is reached, which is why the first message is about depth.
    for (int i = 0; i < 100; ++i)
        Put(fmt::format("{}.asset", i), fmt::format(R"({{"type":"Recipe","next":"{}"}})", i + 1));
    EXPECT_EQ(Assets::Load<Recipe>("0"), nullptr);
    EXPECT_THAT(log.Lines().at(0), HasSubstr("too deeply"));
}

TEST_F(AssetsTest, ADamagedFileIsNamedWithItsFault) {
    // The path is the first letter of the file name, so each case needs a letter of its own.
    const struct {
        std::string file, content, fault;
    } cases[] = {
        {"a.png", support::Png(4, 4).substr(0, 40), "PNG"},
        {"b.tex", "text", "neither"},
        {"c.mat", "{\n\"shader\": ", "line 2"},
        {"d.mat", R"({"shader": "Lost"})", "Lost"},
        {"e.asset", R"({"type": "Recipe", "price": 1})", "price"},
        {"f.asset", R"({"type": "Camera"})", "Camera"},
        {"g.asset", "[]", "type"},
        {"h.asset", R"({"type": "Mesh", "vertices": [[0, 0, 0]], "submeshes": [[0, 0, 1]]})", "triangle"},
    };
    for (const auto& [file, content, fault] : cases) {
        Put(file, content);
        // The second attempt makes sure that a failed load doesn't leave a half-made asset to be
        // found.
        for (int attempt = 0; attempt < 2; ++attempt)
            EXPECT_EQ(Assets::Load<Asset>(file.substr(0, 1)), nullptr) << file;
        EXPECT_THAT(log.Lines(), Contains(AllOf(HasSubstr(file), HasSubstr(fault))));
    }
}

TEST_F(AssetsTest, AMeshFindsItsNormalsAndBounds) {
    Mesh mesh;
    // The edges are 0.001 long, so their cross product is just 0.000001 in size, and a normal
    // taken from it must still get full length. The corner lies away from the origin to catch
    // bounds that start from zero, whose minimum would have x 0 instead of 1.
    mesh.vertices = {{1, 0, 0}, {1, 0.001f, 0}, {1.001f, 0, 0}};
    mesh.SetTriangles({0, 1, 2});
    mesh.RecalculateNormals();
    mesh.RecalculateBounds();
    EXPECT_THAT(mesh.normals, Each(Vector3::Back()));
    EXPECT_EQ(mesh.bounds.Min(), (Vector3{1, 0, 0}));
}

}  // namespace
}  // namespace engine
