#include "ui/lists/effects/KitParticleWidget.h"

#include "support/UiTest.h"

namespace game {
namespace {

class KitParticleWidgetTest : public support::UiTest {};

TEST_F(KitParticleWidgetTest, SortsAndClipsItsOwnRenderersOnly) {
    Show(R"({"name": "panel", "components": [{"type": "Panel", "startingRenderQueue": 3005, "clipping": "SoftClip",
                                              "clipRegion": [0, 48, 192, 192]}], "children": [
        {"name": "a", "components": [{"type": "KitParticleWidget"}], "children": [
            {"name": "own", "components": [{"type": "ParticleRenderer", "sortingOrder": 2, "sharedMaterials": ["UI/Skins/Effect"]}]},
            {"name": "bare", "components": [{"type": "ParticleRenderer"}]},
            {"name": "other", "components": [{"type": "UIPlaceHolderWidget", "depth": 1},
                                             {"type": "ParticleRenderer", "sharedMaterials": ["UI/Skins/Effect"]}]}]}]})");
    auto& widget = Part<KitParticleWidget>("panel/a");
    const auto orders = [&] {
        StepFrames(2);
        std::vector<int> found;
        for (const auto* renderer : widget.sceneObject->AllBelow<engine::Renderer>())
            found.push_back(renderer->sortingOrder);
        return found;
    };
    const auto clipsAt = [&](Vector4 range) {
        Step();
        engine::Properties properties;
        Part<engine::Renderer>("panel/a/own").GetProperties(properties);
        return Distance(properties.Get<Vector4>(engine::Shader::PropertyId("_ClipRange0")), range) < 1e-3f;
    };
    for (const bool enabled : {true, false, true}) {
        widget.SetEnabled(enabled);
        EXPECT_THAT(orders(), testing::ElementsAre(enabled ? 3007 : 2, 0, 0));
    }
    EXPECT_TRUE(clipsAt({0.5f, 0.25f, 5, 5}));
    widget.SetManualRefreshPanel(nullptr);
    EXPECT_TRUE(clipsAt({0.5f, 0.5f, 1 / 1.125f, 0.5f}));
    widget.DisableManualClipRegion();
    EXPECT_TRUE(clipsAt({0.5f, 0.25f, 5, 5}));
}

}  // namespace
}  // namespace game
