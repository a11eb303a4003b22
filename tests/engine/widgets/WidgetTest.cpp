#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ProgressBar.h"
#include "support/EngineTest.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using Corners = std::array<Vector3, 4>;

class WidgetTest : public support::EngineTest {
protected:
    SceneObject* root = World::Copy(*MakeTemplate(R"({"name": "screen", "components": [
        {"type": "Panel", "alpha": 0.5, "clipping": "SoftClip", "clipRegion": [10, 0, 40, 20], "clipOffset": [0, 5]},
        {"type": "ProgressBar", "foreground": "title", "value": 0.25}],
      "children": [{"name": "title", "scale": [2, 2, 1], "components": [
        {"type": "Label", "text": "Go", "width": 20, "height": 10, "alpha": 0.5}]}]})"));
    Label* label = root->FirstBelow<Label>();
};

TEST_F(WidgetTest, KnowsItsPanelAndItsAlpha) {
    EXPECT_EQ(label->Text(), "Go");
    EXPECT_EQ(label->FinalAlpha(), 0.25f);
    EXPECT_EQ(label->GetPanel()->WorldCorners(), (Corners{{{-10, -5}, {-10, 15}, {30, 15}, {30, -5}}}));
}

TEST_F(WidgetTest, SetPivotMovesTheTransformAndSetRawPivotTheRectangle) {
    label->SetPivot(Pivot::TopLeft);
    EXPECT_EQ(label->WorldCorners(), (Corners{{{-20, -10}, {-20, 10}, {20, 10}, {20, -10}}}));
    EXPECT_EQ(label->transform->Position(), (Vector3{-20, 10, 0}));

    label->SetRawPivot(Pivot::BottomLeft);
    label->SetSize(0, 5);
    EXPECT_EQ(label->WorldCorners(), (Corners{{{-20, 10}, {-20, 20}, {-16, 20}, {-16, 10}}}));
}

TEST_F(WidgetTest, AProgressBarNotifiesOnARealChangeOnly) {
    auto* bar = root->Get<ProgressBar>();
    EXPECT_EQ(label->drawRegion.z, 0.25f);
    std::vector<float> seen;
    const Subscription watch = bar->onChange.Add([&] { seen.push_back(ProgressBar::current->GetValue()); });
    for (const float value : {0.25f, 2.0f, 1.0f, 0.5f}) bar->SetValue(value);

    EXPECT_THAT(seen, testing::ElementsAre(1, 0.5f));
    EXPECT_EQ(label->drawRegion.z, 0.5f);
    EXPECT_FALSE(ProgressBar::current);
}

}  // namespace
}  // namespace engine
