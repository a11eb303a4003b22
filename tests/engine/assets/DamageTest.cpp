/*
 * Damages files at random and checks that each still loads or is named in the log, and that
 * nothing stays in the world. SoundFiles gives a set whose members refer to one another; Damaged
 * spoils one of them or the whole archive, and Play loads the result, copies its templates and
 * scenes into the world and counts the assets. A second test does the same with a few fixed
 * faults, as plain files.
 */
#include "engine/assets/Bundle.h"
#include "engine/assets/Texture.h"
#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "support/EngineTest.h"
#include "support/LogCapture.h"
#include "support/Pictures.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

// The names bar, ui, intro and tile lead to a child of this object or to files in the set below,
// so a change there must be matched here.
const std::string board = R"({"name": "Board", "layer": "UI", "position": [1, 2, 3], "rotation": [0, 0, 45],
    "components": [{"type": "RectTransform", "pivot": [0, 1]}, {"type": "Panel", "clipping": "SoftClip"},
        {"type": "ProgressBar", "foreground": "bar", "value": 0.5},
        {"type": "Director", "timeline": "intro", "playWhenCreated": true}],
    "children": [
        {"name": "bar", "components": [{"type": "SpriteWidget", "atlas": "ui", "sprite": "ok", "colour": "#FFD700"}]},
        {"name": "tile", "active": true, "children": [{"name": "eye", "components": [{"type": "Camera"}]}],
         "components": [{"type": "SpriteRenderer", "sprite": "ui#ok", "sharedMaterials": ["ui"]},
                        {"type": "MeshHolder", "mesh": "tile"}]}]})";

// One file of each kind; they name each other.
std::map<std::string, std::string> SoundFiles() {
    // Each file has to give exactly one asset, as the test compares the number of assets with the
    // number of files. The scene holds the whole board once more, so its references are also
    // followed from there.
    return {
        {"Board.template", board},
        {"City.scene", R"({"objects": [{"name": "sun"}, )" + board + "]}"},
        {"ui.png", support::Png(8, 16)},
        {"photo.jpg", support::Jpeg(16, 8)},
        {"Flat.shader", R"({"properties": ["_MainTex"], "renderQueue": 3000})"},
        {"ui.mat", R"({"shader": "Flat", "textures": {"_MainTex": "ui", "_MaskTex": "photo"}, "floats": {"_A": 1}})"},
        {"ui.spriteatlas", R"({"material": "ui", "entries": [{"name": "ok", "y": 2, "width": 4, "height": 6}]})"},
        {"tile.asset", R"({"type": "Mesh", "vertices": [[0, 0, 0], [0, 1, 0], [1, 0, 0]], "submeshes": [[0, 1, 2]]})"},
        {"intro.asset", R"({"type": "TimelineAsset", "duration": 1,
                            "marks": [{"time": 0, "method": "SetValue", "argument": 1}]})"},
    };
}

// The results index strings and arrays, so count itself must never come out, and count must be at
// least 1.
size_t Below(size_t count) {
    return Random::Int(0, static_cast<int>(count));
}

// Mostly one value in the place of another, since text that is no JSON doesn't get far.
std::string Damaged(std::string bytes) {
    static constexpr std::string_view values[] = {
        "null",    "true",     "-1",         "0",           "2147483647",  "-2147483648",       "1e38",
        "1e999",   "[]",       "{}",         "[null]",      R"("")",       R"("Board")",        R"("City")",
        R"("ui")", R"("ui#")", R"("../ui")", R"("tile/:")", R"("Bundle")", R"("RectTransform")"};
    const size_t place = Below(bytes.size());
    const size_t colon = bytes.find(": ", place);
    // Text that starts with a brace has a value replaced four times out of five, if a colon
    // follows the chosen place. Pictures and packed archives go straight to the cruder damage
    // below.
    if (bytes[0] == '{' && colon != bytes.npos && Below(5) > 0) {
        // Skips opening brackets to reach the first item inside and replaces up to the next comma
        // or closing bracket. In "position": [1, 2, 3] the 1 is exchanged; in a list of objects it
        // is the first whole pair, name included.
        const size_t begin = bytes.find_first_not_of("[{", colon + 2);
        return bytes.replace(begin, bytes.find_first_of(",]}", begin) - begin, values[Below(std::size(values))]);
    }
    // One time in four a run of 1 to 40 bytes goes, fewer near the end, where erase stops by
    // itself; otherwise one byte gets a random value, which may be the old one.
    if (Below(4) == 0) return bytes.erase(place, 1 + Below(40));
    bytes[place] = static_cast<char>(Below(256));
    return bytes;
}

class DamageTest : public support::OwnContentTest {
protected:
    static std::string Packed(const std::map<std::string, std::string>& files) {
        ZipWriter writer(1);
        for (const auto& [file, content] : files) writer.Add(file, AsBytes(content));
        return std::string(AsText(writer.Finish()));
    }

    // Returns how many files gave an asset. Templates and scenes are also played for a moment.
    size_t Play(const std::string& archive) {
        Bundle* bundle = Bundle::Load(dataFolder.Write("all.ab", archive));
        if (!bundle) return 0;
        // The delay lets the copies live through the first Step and past the unloading of their
        // assets. Two default frames make about 0.033 s, so the second Step removes them.
        for (const SceneObject* source : bundle->All<SceneObject>()) World::Destroy(World::Copy(*source), 0.03f);
        for (const SceneFile* scene : bundle->All<SceneFile>()) {
            for (const Ref<SceneObject>& root : scene->roots) World::Destroy(World::Copy(*root), 0.03f);
        }
        const size_t loaded = bundle->All<EngineObject>().size();
        Step();
        bundle->Unload(true);
        Step();
        return loaded;
    }
};

TEST_F(DamageTest, WhereverItFallsAFileLoadsOrIsNamed) {
    // A fixed seed gives the same damage in each run, so a failure can be repeated.
    Random::Seed(1);
    const auto sound = SoundFiles();
    const std::string archive = Packed(sound);
    // Shows that the unspoiled set loads completely; without this, a lower count further down
    // would prove nothing.
    ASSERT_EQ(Play(archive), sound.size());

    for (int round = 0; round < 10; ++round) {
        for (const auto& [file, content] : sound) {
            // A fresh capture for each file, so that a message about an earlier one can't satisfy
            // the check.
            const support::LogCapture log;
            auto files = sound;
            files[file] = Damaged(content);
            // Damage may be harmless, such as one valid number for another. If no asset is lost,
            // no message is required; otherwise one must name a file inside the archive.
            if (Play(Packed(files)) == sound.size()) continue;
            EXPECT_THAT(log.Lines(), Contains(HasSubstr("all.ab/"))) << files[file];
        }
        // With the archive itself spoiled there is no fixed result to expect: it just has to get
        // through loading and playing.
        Play(Damaged(archive));
    }
    EXPECT_THAT(World::Roots(), IsEmpty());
}

TEST_F(DamageTest, AnAtlasOrFontThatMakesNoSenseIsNamed) {
    std::string flipped = support::Png(8, 16);
    // A PNG closes with a 12-byte end chunk, and the 4 bytes before it are a checksum. The flipped
    // bit thus lies in the data which that checksum covers.
    flipped[flipped.size() - 20] ^= 1;
    temporaryContent.Write("ui.png", support::Png(8, 16));
    const std::pair<std::string, std::string> files[] = {
        {"outside.spriteatlas", R"({"texture": "ui", "entries": [{"name": "ok", "x": 6, "width": 4, "height": 6}]})"},
        {"blind.spriteatlas", R"({"texture": "missing"})"},
        {"flipped.png", flipped},
        {"cut.png", flipped.substr(0, 50)},
        {"font.asset", R"({"type": "Font", "size": "large"})"},
    };
    for (const auto& [file, content] : files) {
        const support::LogCapture log;
        temporaryContent.Write(file, content);
        EXPECT_EQ(Assets::Load<EngineObject>(file.substr(0, file.find('.'))), nullptr);
        EXPECT_THAT(log.Lines(), Contains(HasSubstr(file)));
    }
    // Replaces the bad picture under the same path, which shows that a failed load isn't
    // remembered.
    temporaryContent.Write("flipped.png", support::Png(8, 16));
    EXPECT_NE(Assets::Load<Texture2D>("flipped"), nullptr) << "a mended file loads at once";
}

}  // namespace
}  // namespace engine
