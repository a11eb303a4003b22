#include "city/CityFixture.h"
#include "city/editing/CityEntitiesEditTool.h"
#include "city/editing/CityGridObjectAsyncTemplate.h"
#include "city/editing/CityTileHighLighter.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "foundation/events/ApplicationFacade.h"
#include "resources/ResourceFacade.h"
#include "support/Pictures.h"

namespace game {
namespace {

using testing::ElementsAre;

class EditFileTest : public CityFixture {
protected:
    EditFileTest() {
        ApplicationFacade::instance().RegisterObserver("SendDeleteBuildingCommand", this, [this](auto& notification) {
            deleted.push_back(notification.body.template As<int64_t>());
        });
        tool.StartEditting();
        tool.CreateEntity("3", "1", "1", "69", "farm", -1, 0, 2);
        tool.RefreshEntityData(65537, 12, 20);
    }

    CityEntitiesEditTool& tool = *engine::World::Create()->Add<CityEntitiesEditTool>();
    const std::filesystem::path file = std::filesystem::path(engine::Application::dataFolder) / "CityEditConfig.txt";
    std::vector<int64_t> deleted;
};

TEST_F(EditFileTest, ComesBackAsItWasWritten) {
    tool.CreateEntity("1", "2", "2", "138", std::string(35, 'm'), 65539, 0, 0);
    const auto placed = tool.results;
    tool.SaveEditting();
    constexpr auto line = "{:10},{:20},{:10},{:30},{:40},{:10},{:10},{:10}\n";
    EXPECT_THAT(*engine::ReadTextFile(file),
                testing::StartsWith(fmt::format(line, "clientId", "id", "size", "model", "x", "y", "area", "type") +
                                    fmt::format(line, "65537", "1372", "3", "farm", "12", "20", "17", "2")));
    tool.LoadEditting();
    EXPECT_EQ(tool.results, placed);
    EXPECT_THAT(deleted, ElementsAre(65537, 65539));
    EXPECT_EQ(tool.GenerateId(), 65538);

    tool.EndEditting();
    tool.LoadEditting();
    EXPECT_TRUE(tool.results.empty() && log.Lines().empty());
}

TEST_F(EditFileTest, AMissingFileLeavesTheLayout) {
    tool.LoadEditting();
    EXPECT_EQ(std::tuple(tool.results.size(), deleted.size(), log.Lines().size()), std::tuple(1, 0, 1));
}

TEST_F(EditFileTest, ADamagedOrEmptyLineEndsTheLoad) {
    for (const auto& [third, errors] : {std::pair{"", 0}, {"3,0,1,m,0", 1}, {"x,0,1,m,0,0", 1}, {"3,0,1,m,0,0,a", 1}}) {
        const size_t before = log.Lines().size();
        engine::WriteFile(file, fmt::format("head\r\n1,0,1,m,0,0\r\n2,0,1,m,0,0, 9\r\n{}\r\n4,0,1,m,0,0\r\n", third));
        tool.LoadEditting();
        ASSERT_EQ(tool.results.size(), 2u) << third;
        EXPECT_EQ(std::pair(tool.results[0].unLockArea, tool.results[1].unLockArea), std::pair(0, 9));
        EXPECT_EQ(int(log.Lines().size() - before), errors) << third;
    }
}

class GridObjectsTest : public CityFixture {
protected:
    GridObjectsTest() {
        Pack(
            {{"Bundle_A/Art/Items.png", support::Png(8, 4)},
             {"Bundle_A/Art/Sheet.spriteatlas",
              R"({"texture": "Art/Items", "pixelsPerUnit": 2, "entries": [{"name": "a", "width": 4, "height": 4},
                                                                             {"name": "b", "x": 4, "width": 4, "height": 4}]})"},
             {"Bundle_A/Art/Dull.mat", "{}"},
             {"Bundle_A/Prefabs/Pack.template", R"({"name": "Pack", "components": [{"type": "AdvancedEngineSpritePack",
                   "groups": [{"mat": "Art/Dull", "sprites": [{"path": "bld_lv0_diji_color", "sprite": "Art/Sheet#a"},
                                                              {"path": "ui_dikuailv_1", "sprite": "Art/Sheet#a"},
                                                              {"path": "ui_dikuaihong_1", "sprite": "Art/Sheet#b"}]}]}]})"},
             {"Bundle_A/Prefabs/CityBuilding/BuildingSelectTriangle.template",
              R"({"name": "Selector", "components": [{"type": "SpriteRenderer"}]})"},
             {"Bundle_A/Prefabs/CityBuilding/BuildingItemTemplate.template",
              R"({"name": "Item", "children": [{"name": "[Model]", "components": [{"type": "SpriteRenderer"}]}]})"},
             {"Bundle_A/Prefabs/Effects/Building/scene_building_build.template",
              R"({"name": "Square", "components": [{"type": "SpriteRenderer"}], "children": [{"name": "[Arrows]"}]})"}});
    }

    static Colour ColourOf(const Transform& shown, std::string_view name) {
        engine::Properties values;
        shown.sceneObject->Get<engine::Renderer>()->GetProperties(values);
        return values.Get<Colour>(engine::Shader::PropertyId(name));
    }

    SceneObject* const building = engine::World::Create();
};

TEST_F(GridObjectsTest, AHiddenSquareKeepsItsTintAndIsUsedFirst) {
    using Square = CityTileHighLighter::TileHighLightObject;
    const auto first = CityTileHighLighter::AddHightLighter(building, 1, {}, true);
    const auto second = CityTileHighLighter::AddHighLight(building, 3);
    const Transform &hidden = *building->transform->Children()[0], &shown = *building->transform->Children()[1];
    EXPECT_EQ(shown.LocalPosition(), Vector3(0.015f, 0.015f, 0.0003f));
    EXPECT_EQ(shown.LocalScale(), Vector3::One() * 0.6f);
    EXPECT_FALSE(hidden.Find("[Arrows]")->sceneObject->ActiveSelf());

    CityTileHighLighter::Reset(first.Get(), building->transform);
    CityTileHighLighter::ChangeHighLightColor(false);
    EXPECT_EQ(ColourOf(hidden, "_TintColor"), Square::availableCol);
    EXPECT_EQ(ColourOf(shown, "_TintColor"), Square::inavailableCol);
    EXPECT_EQ(CityTileHighLighter::AddHighLight(building, 1), first);

    engine::World::DestroyNow(building);
    EXPECT_TRUE(CityTileHighLighter::AddHighLight(engine::World::Create(), 1)->visable());
}

TEST_F(GridObjectsTest, TheSelectorPulsesInTheColourOfItsPlace) {
    CitySpriteSetter::Make(nullptr, ResourceFacade::instance().LoadTemplate("Pack")->Get<AdvancedEngineSpritePack>());
    const auto selector = MakeRef<CityTileHighLighter::BuildingSelecter>();
    const Weak<SceneObject> object = selector->sceneObject();
    selector->set_Available(true);
    EXPECT_EQ(selector->renderer()->GetSprite()->rect.x, 0);
    selector->set_Available(false);
    EXPECT_EQ(selector->renderer()->GetSprite()->rect.x, 4);

    selector->PlayAnim(1, 3);
    StepSeconds(0.5f);
    EXPECT_NEAR(selector->renderer()->Size().x, 3, 0.1f);
    StepSeconds(0.5f);
    EXPECT_NEAR(selector->renderer()->Size().x, 1, 0.1f);
    selector->Hide(building->transform);
    StepSeconds(0.3f);
    EXPECT_NEAR(selector->renderer()->Size().x, 1, 0.1f) << "the pulse has ended";
    EXPECT_EQ(object->transform->Parent(), building->transform);
    selector->Dispose();
    StepSeconds(20);
    EXPECT_FALSE(object);
}

TEST_F(GridObjectsTest, AGridObjectTakesWhatWasSetBeforeItArrived) {
    CitySpriteSetter::Make(nullptr, ResourceFacade::instance().LoadTemplate("Pack")->Get<AdvancedEngineSpritePack>());
    const auto plate = MakeRef<CityGridObjectAsyncTemplate>(building->transform);
    plate->Load("bld_lv0_diji_color");
    plate->set_size(4);
    plate->set_color(Colour::Red());
    FinishLoads();
    EXPECT_EQ(plate->templateObject()->name, "bld_lv0_diji_color");
    EXPECT_NEAR(plate->renderTrans->LocalScale().x * 2, 0.04f * std::sqrt(2.0f), 1e-6f);

    plate->PlaySelectedEffect(0.2f);
    StepSeconds(0.5f);
    EXPECT_NEAR(ColourOf(*plate->renderTrans, "_Color").a, 0.2f, 0.01f);
    plate->StopSelectEffect();
    EXPECT_EQ(ColourOf(*plate->renderTrans, "_Color"), Colour::Red());
    plate->Load("");
    EXPECT_FALSE(plate->templateObject());
}

}  // namespace
}  // namespace game
