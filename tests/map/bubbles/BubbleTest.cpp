#include "config/tables/city/CoverTables.h"
#include "foundation/events/ApplicationFacade.h"
#include "map/MapTypes.h"
#include "map/bubbles/NPCBubble.h"
#include "map/marches/ArmyComponents.h"
#include "support/Tables.h"
#include "support/UiTest.h"
#include "ui/root/HUDRoot.h"

namespace game {
namespace {

using engine::behaviour::Blackboard;
using testing::ElementsAre;

class BubbleTest : public support::UiTest {
protected:
    struct Hero : IBubbleHero {
        Blackboard* HeroBlackboard() const override { return board.Get(); }
        const Ref<Blackboard> board = MakeRef<Blackboard>();
    };
    struct Land : IBubbleLand {
        const EventtableMeta* GetEventTableMeta() const override { return row; }
        const EventtableMeta* row = nullptr;
    };

    BubbleTest() {
        AddMapTypes();
        level->sceneObject->transform->SetPosition({0, 0, 10});
    }
    ~BubbleTest() override { level->Recycle(); }

    void Bind(BubbleComponent& component, const Value& context) {
        const auto record = MakeRef<MapDisplayData>();
        record->set_context(context);
        level->AddComponent(component);
        level->Reinitialize(*record);
        level->Appear(1, 5);
    }

    void Load() {
        ASSERT_TRUE(StepUntil([] { return InstantiatedObjectManager::instance().PendingCount() == 0; }));
    }

    // What the bubbles below that root say.
    static std::vector<std::string> Said(const SceneObject& root) {
        std::vector<std::string> lines;
        for (engine::Label* label : root.AllBelow<engine::Label>()) lines.push_back(label->Text());
        return lines;
    }

    const Ref<LodEntity> level = LodEntity::Make(0, 8);
};

TEST_F(BubbleTest, AnArmySaysTextsAlsoWhenItsFirstBubbleWentWhileItLoaded) {
    const auto march = MakeRef<MapArmyVO>();
    Bind(*MakeRef<ArmyBubbleComponent>(), march);
    march->ShowBubble("too early");
    march->HideBubble();
    Load();

    const auto list = [](std::vector<Value> items) { return Value(MakeRef<engine::List>(std::move(items))); };
    const std::pair<Value, std::vector<std::string>> cases[] = {
        {"Onward", {"Onward"}}, {list({7, 3.5f}), {"7"}}, {list({}), {}}, {list({"One"}), {"One"}}, {"", {}}, {4, {}}};
    for (const auto& [data, said] : cases) {
        march->ShowBubble(data);
        Step();
        EXPECT_EQ(Said(*HUDRoot::mapUIScaleRoot), said);
    }
    march->ShowBubble(list({"Brief", 3.5f}));
    StepFrames(200);
    EXPECT_EQ(Said(*HUDRoot::mapUIScaleRoot), std::vector<std::string>{"Brief"});
    StepFrames(20);
    EXPECT_THAT(Said(*HUDRoot::mapUIScaleRoot), ElementsAre()) << "its 3.5 s are over";

    march->ShowBubble("Farewell");
    level->Recycle();
    march->ShowBubble("Unheard");
    EXPECT_THAT(Said(*HUDRoot::mapUIScaleRoot), ElementsAre());
    EXPECT_EQ(InstantiatedObjectManager::instance().HandedOutCount(), 1);
}

TEST_F(BubbleTest, AHerosBubbleFollowsTheBlackboardAndPassesClicksOn) {
    support::LoadTables("[BubbleCondition]\n id=2 icon=bubble_food");
    std::vector<Value> opened;
    ApplicationFacade::instance().RegisterObserver("ShowStationNpcView", this,
                                                   [&](engine::Notification& told) { opened.push_back(told.body); });
    const auto hero = MakeRef<Hero>();
    const auto set = [&](std::string_view key, const Value& value) {
        hero->board->Set(key, value);
        StepFrames(3);
    };
    set("allVisible", true);
    set("visible", true);
    set("bubbleVo", BubbleVo::Make("Hello", 1, BubblePriority::Low));
    const auto component = MakeRef<NPCBubbleComponent>();
    Bind(*component, hero);
    Load();
    EXPECT_THAT(Said(*HUDRoot::mainCityUIScaleRoot), ElementsAre("Hello"));
    const NPCBubbleView& view = *component->bubble()->view();

    const auto land = MakeRef<Land>();
    const Ref work = BubbleVo::Make(HeroBubbleType::ClearWood, 1, BubblePriority::High);
    work->targetLand = land;
    set("bubbleVo", work);
    set("claerLandProgress", 0.25f);
    EXPECT_THAT(Said(*HUDRoot::mainCityUIScaleRoot), ElementsAre());
    EXPECT_EQ(view.bubbleIcon->SpriteName(), "bubble_food");
    EXPECT_EQ(view.progressBar->GetValue(), 0.25f);
    player.Tap(PixelOf(*view.progressBar->sceneObject));
    const EventtableMeta row{};
    land->row = &row;
    player.Tap(PixelOf(*view.progressBar->sceneObject));
    ASSERT_THAT(std::exchange(opened, {}), ElementsAre(Value(land)));

    const Ref skill = BubbleVo::Make(BubbleType::Skill, BubblePriority::High, 1, 42);
    skill->heroId = "h";
    set("bubbleVo", skill);
    player.Tap(PixelOf(*view.dialogStation));
    ASSERT_EQ(opened.size(), 1);
    EXPECT_THAT(opened[0].If<engine::List>()->items, ElementsAre(Value(1), Value("h"), Value(42)));

    hero->board->Unset("bubbleVo");
    set("claerLandProgress", 0.5f);
    EXPECT_FALSE(view.sceneObject()->ActiveSelf());
}

}  // namespace
}  // namespace game
