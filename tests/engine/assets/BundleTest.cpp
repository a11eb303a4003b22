/*
 * Packs files into zip archives and loads assets from them, at once or in the background. A
 * bundle's files can refer to each other, to other loaded bundles and to the plain content, and
 * the tests check which of these a name finds. Background results arrive during later engine
 * steps, so a test must step or run the engine before it looks at them. The log is compared too,
 * since a damaged archive must be named.
 */
#include "engine/assets/Bundle.h"

#include "engine/assets/Sprite.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Timer.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <fstream>

namespace engine {
namespace {

using namespace testing;

class BundleTest : public support::OwnContentTest {
protected:
    // A prefix puts bytes ahead of the archive, for loads that begin at an offset.
    std::filesystem::path Pack(const std::string& name, const std::map<std::string, std::string>& files,
                               const std::string& prefix = {}) {
        ZipWriter writer(0);
        for (const auto& [file, content] : files) writer.Add(file, AsBytes(content));
        return dataFolder.Write(name, prefix + std::string(AsText(writer.Finish())));
    }

    support::LogCapture log;
};

TEST_F(BundleTest, ItsMainAssetDrawsOnItsOwnFilesOtherBundlesAndTheContent) {
    temporaryContent.Write("Flat.shader", "{}");
    Bundle* shared = Bundle::Load(Pack("shared.ab", {{"Art/skin.png", support::Png(2, 2)}}));
    const auto file =
        Pack("hero.ab",
             {{"Units/hero.mat", R"({"shader": "Flat", "textures": {"_MainTex": "Art/skin"}})"},
              {"Units/hero.template",
               R"({"name": "hero", "components": [{"type": "MeshRenderer", "sharedMaterials": ["Units/hero"]}]})"}},
             "junk");
    // The offset of 4 skips the four letters of "junk". The same file and offset give the same
    // bundle again.
    Bundle* bundle = Bundle::Load(file, 4);
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->name, "hero.ab");
    EXPECT_EQ(Bundle::Load(file, 4), bundle);

    const Weak<SceneObject> hero = dynamic_cast<SceneObject*>(bundle->Get("hero"));
    ASSERT_TRUE(hero);
    Material* material = hero->Get<Renderer>()->SharedMaterial();
    EXPECT_THAT(bundle->All<Material>(), ElementsAre(material));
    EXPECT_EQ(material->MainTexture(), shared->Get<Texture>("skin"));
    // References reach into other bundles, but asking a bundle directly finds just its own files.
    EXPECT_EQ(bundle->Get("skin"), nullptr);

    const Weak<Texture> skin = material->MainTexture();
    // True takes the loaded assets along, so hero turns null; false gives up the bundle but leaves
    // skin usable.
    bundle->Unload(true);
    shared->Unload(false);
    EXPECT_FALSE(hero);
    EXPECT_TRUE(skin);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(BundleTest, AMaterialFindsItsTextureElsewhereThoughItsAtlasIsANamesake) {
    temporaryContent.Write("ui.png", support::Png(2, 2));
    Bundle* bundle = Bundle::Load(Pack(
        "ui.ab", {{"ui.mat", R"({"textures": {"_MainTex": "ui"}})"}, {"ui.spriteatlas", R"({"material": "ui"})"}}));
    // The bundle has a "ui" of its own, but it is an atlas. The search for a texture must go on to
    // the content instead of stopping at the name.
    EXPECT_EQ(bundle->Get<Atlas>("ui")->MainTexture(), Assets::Load<Texture2D>("ui"));
    EXPECT_THAT(log.Lines(), IsEmpty());
}

using BundleThreads = BundleTest;

TEST_F(BundleThreads, CompletionsComeInALaterFrameAndAreNullOnFailure) {
    std::vector<EngineObject*> results;
    const auto keep = [&results](EngineObject* result) { results.push_back(result); };
    Bundle::LoadAsync(Pack("a.ab", {{"a.txt", "text"}}), 0, keep);
    Bundle::LoadAsync(dataFolder / "missing.ab", 0, keep);
    // Even a file that can't be opened doesn't call back from within LoadAsync; its null comes
    // with the others in the next step.
    EXPECT_THAT(results, IsEmpty());
    Step();
    ASSERT_THAT(results, ElementsAre(NotNull(), IsNull()));

    // Taking the vector out also empties it, so the second round is judged by itself.
    auto* bundle = static_cast<Bundle*>(std::exchange(results, {})[0]);
    bundle->GetAsync("a", keep);
    Step();
    bundle->GetAsync("a", keep);
    // The bundle goes while its second request is under way; the callback still comes, with null.
    bundle->Unload(false);
    Step();
    EXPECT_THAT(results, ElementsAre(NotNull(), IsNull()));
}

TEST_F(BundleThreads, FramesGoOnWhileTheFileIsRead) {
    const std::string bytes(AsText(*ReadFile(Pack("a.ab", {{"a.txt", "text"}}))));
    const auto slow = dataFolder / "slow.ab";  // can't be read before a timer has run
    // Opening a pipe for reading blocks until someone opens it for writing, and here that is the
    // timer, which needs a running frame. A load that read the file on the main thread would hang
    // at this point.
    ASSERT_EQ(mkfifo(slow.c_str(), 0600), 0);
    Timer::Schedule(0, [&] { std::ofstream(slow) << bytes; });
    Bundle* loaded = nullptr;
    Bundle::LoadAsync(slow, 0, [&](Bundle* bundle) {
        loaded = bundle;
        Application::Quit();
    });
    TheEngine().Run();
    ASSERT_TRUE(loaded);
    EXPECT_TRUE(loaded->Get("a"));

    Bundle::LoadAsync(dataFolder / "a.ab", 0, [](Bundle*) { ADD_FAILURE() << "its engine has ended"; });
    // The new engine must not deliver the result of a load that the old one began.
    RestartEngine();
    Step();
}

TEST_F(BundleTest, DamageIsNamed) {
    Pack("sound.ab", {{"a.txt", "the text"}});
    std::string bytes = dataFolder.Read("sound.ab");
    // A zip has its directory at the end, so the first 50 bytes can't be opened at all. The next
    // case is intact, but its offset of 1000 lies past the end of the file.
    EXPECT_EQ(Bundle::Load(dataFolder.Write("cut.ab", bytes.substr(0, 50))), nullptr);
    EXPECT_EQ(Bundle::Load(dataFolder.Write("short.ab", bytes), 1000), nullptr);
    // The text can be found as it is because Pack doesn't compress it. Changing one letter leaves
    // the directory intact, so the bundle opens and the fault shows up when a.txt is loaded and
    // fails its checksum.
    bytes[bytes.find("the text")] = 'T';
    EXPECT_EQ(Bundle::Load(dataFolder.Write("changed.ab", bytes))->Get("a"), nullptr);

    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("cut.ab"), HasSubstr("short.ab"),
                                         AllOf(HasSubstr("changed.ab"), HasSubstr("a.txt"))));
}

}  // namespace
}  // namespace engine
