#include "ui/lists/effects/EasyParticles.h"

#include "support/UiTest.h"

namespace game {
namespace {

class EasyParticlesTest : public support::UiTest {};

TEST_F(EasyParticlesTest, AGroupSortsItsListAndClipsWhatDoesNotDeclareTheRange) {
    Show(R"({"name": "panel", "components": [{"type": "Panel", "startingRenderQueue": 3010, "clipping": "SoftClip",
                                              "clipRegion": [0, 48, 192, 192]}], "children": [
        {"name": "group", "components": [{"type": "EasyParticleGroup", "allItems": [
            {"renderer": "panel/plain", "order": 2}, {"renderer": "panel/knowing"}, {"renderer": "panel/free", "clip": false}]}]},
        {"name": "plain", "components": [{"type": "ParticleRenderer", "sharedMaterials": ["WorldMap/Marker"]}]},
        {"name": "knowing", "components": [{"type": "ParticleRenderer", "sharedMaterials": ["UI/Skins/Effect"]}]},
        {"name": "free", "components": [{"type": "ParticleRenderer", "sharedMaterials": ["WorldMap/Marker"]}]}]})");
    const auto isSortedAndClipped = [this](const char* path, int order, Vector4 range) {
        StepFrames(2);
        engine::Properties properties;
        Part<engine::Renderer>(path).GetProperties(properties);
        return Part<engine::Renderer>(path).sortingOrder == order &&
               Distance(properties.Get<Vector4>(engine::Shader::PropertyId("_ClipRange0")), range) < 1e-3f;
    };
    EXPECT_TRUE(isSortedAndClipped("panel/plain", 3012, {0.5f, 0.25f, 5, 5}));
    EXPECT_TRUE(isSortedAndClipped("panel/knowing", 3010, {}));
    EXPECT_TRUE(isSortedAndClipped("panel/free", 3010, {}));
    Part<engine::Panel>("panel").startingRenderQueue = 3020;
    Part<EasyParticleGroup>("panel/group").SetManualRefreshPanel(nullptr);
    EXPECT_TRUE(isSortedAndClipped("panel/plain", 3022, {0.5f, 0.5f, 1 / 1.125f, 0.5f}));
}

TEST_F(EasyParticlesTest, ALayerGivesItsWidgetsDepthsFromOneBase) {
    Show(R"({"name": "base", "components": [{"type": "Widget", "depth": 4}]}, {"name": "apart"},
        {"name": "layer", "components": [{"type": "EasyParticleLayer", "autoWidget": "base",
                                          "layers": [{"obj": "apart", "order": 2}, {"obj": "layer/b", "order": -1}]}], "children": [
            {"name": "a", "components": [{"type": "KitParticleWidget"}]}, {"name": "b", "components": [{"type": "KitParticleWidget"}]}]})");
    const auto depths = [this] {
        std::vector<int> found;
        for (const char* path : {"layer", "layer/a", "layer/b", "apart"})
            found.push_back(Part<KitParticleWidget>(path).depth);
        return found;
    };
    EXPECT_THAT(depths(), testing::ElementsAre(4, 4, 3, 6));
    Part<EasyParticleLayer>("layer").set_Depth(10);
    EXPECT_THAT(depths(), testing::ElementsAre(10, 10, 9, 12));
}

}  // namespace
}  // namespace game
