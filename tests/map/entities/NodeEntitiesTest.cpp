#include "config/ClientConfig.h"
#include "engine/widgets/WidgetListener.h"
#include "map/entities/EntityFixture.h"
#include "map/entities/bars/FieldBars.h"
#include "map/entities/bars/LevelBadge.h"
#include "map/marches/MapArmyVO.h"
#include "map/units/figures/MapWorldNPC.h"
#include "map/weather/Weather.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class NodeEntities : public EntityFixture {
protected:
    MapNodeNpcVO& PutCamp(Names monsters, int index = here) {
        auto& camp = Put<MapNodeNpcVO>(Camp, MONSTER, "", index);
        camp.monsterPaths = std::move(monsters);
        return camp;
    }
    static void Hold(MapNodeOccupyResVO& mine, MapNodeRelation relation) {
        mine.UpdateResCollectInfo(false, 0, "7", "holder", "", "", relation, false, 0, 0, 0, 0);
    }
};

TEST_F(NodeEntities, EachKindIsAModelThenASpriteThenNothing) {
    struct Case {
        int kind;
        MapObjectDisplayType type;
        std::string byLevel;  // m: its model, s: its sprite
    };
    const Case cases[] = {{Field, RESOURCE, "mmmmmss--"},         {Occupiable, OCCUPY_RESOURCE, "mmmmmss--"},
                          {Common, VILLAGE, "mmmmmss--"},         {Camp, MONSTER, "--mmm----"},
                          {Camp, MONSTER_GOLD, "mmmmmss--"},      {Centre, MONSTER_CENTER, "-mmmmss--"},
                          {Boss, WORLD_BOSS, "-mmmmss--"},        {Boss, WORLD_BOSS_2, "--mmmss--"},
                          {WorldEvent, WORLD_EVENT, "mmmmmss--"}, {Building, ALLIANCE_BUILDING, "--mmmsss-"}};
    for (size_t i = 0; i < std::size(cases); ++i) {
        MapNodeVO& node = Put(cases[i].kind, cases[i].type, "wheat", here + i);
        node.smallAsset = "gold_small";
        if (auto* mine = dynamic_cast<MapNodeOccupyResVO*>(&node)) Hold(*mine, MapNodeRelation::NPC);
        if (auto* camp = dynamic_cast<MapNodeNpcVO*>(&node)) camp->monsterPaths = {node.asset};
        if (auto* boss = dynamic_cast<MapNodeWorldBossVO*>(&node)) boss->centerPicture = node.asset;
        if (auto* event = dynamic_cast<MapWorldEventVO*>(&node)) event->isEnable = true;
        if (auto* fort = dynamic_cast<MapNodeAllianceBuildingVO*>(&node))
            fort->buildingType = 1, fort->Lod7Icon = "gold_small";
    }
    for (const int level : {0, 1, 2, 3, 4, 5, 6, 7, 8, 6, 4, 1}) {
        ZoomTo(level);
        for (size_t i = 0; i < std::size(cases); ++i) {
            const char shown = cases[i].byLevel[level];
            EXPECT_EQ(Sprites(cases[i].type, here + i), shown == '-' ? Names() : Names{shown == 'm' ? "wheat" : "gold"})
                << "case " << i << " at level " << level;
        }
    }
    nodes.Clear();
    Load();
    EXPECT_EQ(instances().HandedOutCount(), 0);
    EXPECT_EQ(HUDRoot::mapUIScaleRoot->transform->ChildCount(), 0);
}

TEST_F(NodeEntities, ALevelsBadgeShowsAtLevelsOneToFive) {
    Put(Field, RESOURCE, "wheat").level = 7;
    Put(Centre, MONSTER_CENTER, "nest", here + 3600).level = 7;
    for (const int level : {6, 5, 4, 1, 0, 1, 5, 6}) {
        ZoomTo(level);
        EXPECT_EQ(Texts(), level >= 1 && level <= 5 ? Names(2, "7") : Names()) << level;
    }
}

// Nodes of all kinds, each with two states that its components' conditions ask for. Whatever way the camera and the
// nodes have come, they look like new ones.
TEST_F(NodeEntities, WhatShowsDependsOnTheLevelAndTheNodeAloneAndNotOnTheWayThere) {
    using Tell = std::function<void(MapNodeVO&, bool)>;
    const auto gather = [](MapNodeVO& node, bool friendly) {
        auto& field = dynamic_cast<MapNodeResVO&>(node);
        field.UpdateOwnerInfo(false, "1", friendly ? "Ingrid" : "", "", "", "", "", "", "", MapNodeRelation::FRIEND);
        field.AddChange(MapNodeVOField::ARMY_INFO);
    };
    const auto hold = [](MapNodeVO& node, bool friendly) {
        auto& mine = dynamic_cast<MapNodeOccupyResVO&>(node);
        mine.stationHeroMetaId = friendly ? "" : "guard";
        Hold(mine, friendly ? MapNodeRelation::FRIEND : MapNodeRelation::SELF);
    };
    const auto finish = [](MapNodeVO& node, bool finished) {
        dynamic_cast<MapWorldEventVO&>(node).UpdateEventInfo(true, 1, "find", finished, "icon_gift");
        node.AddChange(MapNodeVOField::STATUS);
    };
    const auto build = [](int type) {
        return [type](MapNodeVO& node, bool own) {
            const auto state = own ? AllianceBuildingState::Compelete : AllianceBuildingState::Constructing;
            auto& building = dynamic_cast<MapNodeAllianceBuildingVO&>(node);
            if (type == 2) building.smallAsset = "world_shaotai";
            building.UpdateAllianceInfo(1, 1, type, own, state, "fort", "", "");
            building.UpdateBuildingStatus(own, ClientConfig::serverTime() + 1'000'000'000);
        };
    };
    const auto fight = [](MapNodeVO& node, bool fighting) {
        const auto state = fighting ? MapWorldCastleState::PVP : MapWorldCastleState::AVOID;
        dynamic_cast<MapNodeAllianceCastleVO&>(node).UpdateCastleInfo(fighting ? "0" : "1", false, "castle", "Ford", "",
                                                                      "1", int(state), 0, false);
    };
    const auto troop = [](MapNodeVO& node, bool) {
        if (auto* camp = dynamic_cast<MapNodeNpcVO*>(&node)) camp->monsterPaths = {"Monsters/brute"};
        if (auto* boss = dynamic_cast<MapNodeWorldBossVO*>(&node)) boss->monsterPaths = {"Monsters/boss"};
    };
    const struct {
        int kind;
        MapObjectDisplayType type;
        std::string look;
        Tell tell;
    } cases[] = {{Field, RESOURCE, "wheat", gather},
                 {Occupiable, OCCUPY_RESOURCE, "gold", hold},
                 {Common, VILLAGE, "village", troop},
                 {Camp, MONSTER, "", troop},
                 {Camp, MONSTER_GOLD, "tents", troop},
                 {Centre, MONSTER_CENTER, "nest", troop},
                 {Boss, WORLD_BOSS, "lair", troop},
                 {Boss, WORLD_BOSS_2, "dragon", troop},
                 {WorldEvent, WORLD_EVENT, "chest", finish},
                 {Building, ALLIANCE_BUILDING, "fort", build(1)},
                 {Building, ALLIANCE_BUILDING, "tower", build(2)},
                 {Castle, ALLIANCE_CASTLE, "castle", fight}};
    const auto tellAll = [&](bool state) {
        for (size_t i = 0; i < std::size(cases); ++i) cases[i].tell(*nodes.GetNode(here + i), state);
        Load();
    };
    const auto look = [&] {
        StepSeconds(0.6f, 0.2f);  // until bars have faded
        std::vector<std::string> all;
        for (size_t i = 0; i < std::size(cases); ++i) {
            const auto* entity = EntityAt(cases[i].type, here + i);
            if (!entity) continue;
            for (const auto* picture : entity->sceneObject->AllBelow<engine::SpriteRenderer>()) {
                if (!picture->GetSprite()) continue;
                const bool pale = picture->sceneObject->name == "SpriteComponent" && picture->colour.a < 1;
                all.push_back(fmt::format("{} {}{}", cases[i].look, picture->GetSprite()->name, pale ? " pale" : ""));
            }
        }
        for (const Transform* bar : HUDRoot::mapUIScaleRoot->transform->Children()) {
            float alpha = 0;
            for (const auto* widget : bar->sceneObject->AllBelow<engine::Widget>(/*inactiveToo=*/true)) {
                const Transform* part = widget->transform;  // the outermost is off where it lies outside the screen
                while (part->Parent() != bar && part->sceneObject->ActiveSelf()) part = part->Parent();
                if (part->Parent() == bar) alpha = std::max(alpha, widget->alpha);
            }
            const std::string& name = bar->sceneObject->name;
            const bool floats = name.starts_with("MapResBubbleBar");  // its text comes and goes
            if (bar->sceneObject->ActiveSelf() && (floats || alpha > 0))
                all.push_back(floats ? name : fmt::format("{} {}", name, alpha));
        }
        std::ranges::sort(all);
        return all;
    };

    constexpr int levels = 9;
    std::vector<std::string> anew[levels][2];
    for (int level = 0; level < levels; ++level) {
        ZoomTo(level);
        for (const bool state : {false, true}) {
            nodes.Clear();
            Load();
            for (size_t i = 0; i < std::size(cases); ++i) Put(cases[i].kind, cases[i].type, cases[i].look, here + i);
            tellAll(state);
            anew[level][state] = look();
        }
    }
    bool state = true;
    for (int from = 0; from < levels; ++from) {
        for (int to = 0; to < levels; ++to) {
            ZoomTo(from);
            EXPECT_EQ(look(), anew[from][state]) << "at " << from;
            tellAll(state = !state);
            EXPECT_EQ(look(), anew[from][state]) << "after a change at " << from;
            ZoomTo(to);
            EXPECT_EQ(look(), anew[to][state]) << "from " << from << " to " << to;
        }
    }
}

TEST_F(NodeEntities, OneThatIsBoundAgainWhileItsAssetsLoadShowsOnlyItsNewNode) {
    auto& first = Put<MapNodeWorldBossVO>(Boss, NONE, "lair");
    auto& second = Put<MapNodeWorldBossVO>(Boss, NONE, "dragon", here + 1);
    first.centerPicture = first.asset, first.monsterPaths = {"Monsters/boss", "Monsters/brute"}, first.level = 1;
    second.centerPicture = second.asset, second.monsterPaths = {"Monsters/zombie_front"}, second.level = 2;

    const auto entity = MakeRef<MapNodeWorldBossEntity>();
    const auto bind = [&](MapNodeVO& node) {
        const auto records = MakeRef<VisibleQueue>();
        node.GetDisplayData(*records);
        entity->Reinitialize(*records->GetNext());
        for (const int level : {5, 4}) entity->UpdateCameraDistance(16, level);
    };
    bind(first);
    ASSERT_GT(instances().PendingCount(), 0);
    entity->Recycle();
    second.smallAsset = "missing";
    bind(second);
    Load();

    Names sprites;
    for (const auto* renderer : entity->sceneObject->AllBelow<engine::SpriteRenderer>(/*inactiveToo=*/true)) {
        if (renderer->GetSprite()) sprites.push_back(renderer->GetSprite()->name);
    }
    EXPECT_THAT(sprites, testing::UnorderedElementsAre("dragon", "zombie"));
    EXPECT_THAT(Texts(), ElementsAre("2"));
    EXPECT_EQ(instances().HandedOutCount(), 4);  // with the badge of each level
}

TEST_F(NodeEntities, NodesThatComeBackBeforeTheMapHasSeenThemGoAreBoundAnew) {
    Put(Field, RESOURCE, "wheat");
    Put(Field, RESOURCE, "timber", here + 1);
    Load();
    for (const char* look : {"ore", "gold"}) {  // the objects change cells, and change back
        nodes.Clear();
        auto& field = Put<MapNodeResVO>(Field, RESOURCE, look);
        Put(Field, RESOURCE, "timber", here + 1);
        Load();
        EXPECT_EQ(EntityAt<MapNodeResEntity>(RESOURCE)->content(), &field);
        EXPECT_THAT(Sprites(RESOURCE), ElementsAre(look));
    }
}

TEST_F(NodeEntities, ALateRecyclingLeavesWhatTheNodesNextEntityHasSet) {
    auto& mine = Put<MapNodeOccupyResVO>(Occupiable, OCCUPY_RESOURCE, "gold");
    Load();
    nodes.Destroy(here);
    ASSERT_EQ(&Put(Occupiable, OCCUPY_RESOURCE, "gold", here + 1), &mine);
    const auto records = MakeRef<VisibleQueue>();
    mine.GetDisplayData(*records);
    map.Reinitialised(*records->GetNext(), 16, 4);
    Load();

    EXPECT_THAT(MapNodeOccupyResEntity::showEntityMap.KeyList(), ElementsAre(here + 1));
    MapNodeOccupyResVO::ShowSelectEffect(here + 1, true);
    Load();
    EXPECT_THAT(Sprites(OCCUPY_RESOURCE, here + 1), ElementsAre("gold", "ring"));
    nodes.Clear();
    Load();
    EXPECT_FALSE(mine.OnSelect || mine.OnOwnerChanage);
}

TEST_F(NodeEntities, AMissingTemplateGivesWayToTheDefaultOncePerName) {
    Put(Common, VILLAGE, "missing");
    PutCamp({"missing", "Monsters/brute", "../../../etc/passwd"}, here + 1);
    Load();
    EXPECT_THAT(Sprites(VILLAGE), ElementsAre("tents"));
    EXPECT_THAT(Sprites(MONSTER, here + 1), testing::UnorderedElementsAre("brute", "zombie", "zombie"));
}

TEST_F(NodeEntities, ACampsMonstersAreKnownByItsCellAndItsSelectionEndsWithIt) {
    MapWorldNPCManager& troops = MapWorldNPCManager::instance();
    PutCamp({"Monsters/brute"});
    Load();
    EXPECT_EQ(troops.GetController(here)->members().size(), 1u);
    for (const int index : {here, here, here + 1}) MapNodeNpcEntity::ShowSelect(index);
    Load();
    EXPECT_THAT(MapNodeNpcEntity::showEntityIndexList, ElementsAre(here, here));
    EXPECT_THAT(Sprites(MONSTER), ElementsAre("brute", "ring"));

    nodes.Destroy(here);
    Load();
    PutCamp({"Monsters/brute"}, here + 1);
    Load();
    EXPECT_THAT(Sprites(MONSTER, here + 1), ElementsAre("brute"));
    EXPECT_THAT(troops.monsterMap.KeyList(), ElementsAre(here + 1));
}

TEST_F(NodeEntities, ACampThatComesIntoViewDuringItsBattleFights) {
    PutCamp({"Monsters/brute"}).monsterBattlePaths = {"Monsters/zombie_front"};
    Ref<MapArmyVO> march;
    MapArmyVOContent::instance().CreateOrRetrive("m", march);
    march->UpdateFrom("", 600, 590, 600, 600, 0, 1000, 1000, 1, 1, 1, 0, "");
    StepSeconds(0.1f);
    ASSERT_EQ(march->armyState(), ArmyState::Battle);
    Load();
    EXPECT_THAT(Sprites(MONSTER), ElementsAre("zombie"));
    MapArmyVOContent::instance().Remove("m");
    EXPECT_THAT(Sprites(MONSTER), ElementsAre("brute"));
}

TEST_F(NodeEntities, AFieldFollowsItsGathererAndTheNight) {
    const auto weather = MakeRef<WeatherDayAndNight>();
    WeatherManager::Instance().AddWeather(*weather);
    weather->SetEnable(true);
    weather->SetState(weather->Day, weather->stage_2, true);
    auto& field = Put<MapNodeResVO>(Field, RESOURCE, "wheat");
    Load();
    const auto skin = [&] { return SkinOf<MapCollectInfoComponent>(RESOURCE, MapComponentType::ARMY_INFO_BAR); };
    field.UpdateOwnerInfo(false, "1", "Ingrid", "", "", "", "", "", "", MapNodeRelation::FRIEND);
    field.AddChange(MapNodeVOField::STATUS);
    Load();
    EXPECT_FALSE(skin());
    field.AddChange(MapNodeVOField::ARMY_INFO);
    Load();
    EXPECT_EQ(skin()->resIcon->SpriteName(), "Allies gathering");

    for (const int state : {weather->Night, weather->Day}) {
        weather->SetState(state, state == weather->Night ? weather->stage_4 : weather->stage_2, true);
        Load();
        EXPECT_EQ(Sprites(RESOURCE), state == weather->Night ? (Names{"wheat", "fireflies"}) : Names{"wheat"});
    }
}

TEST_F(NodeEntities, AFriendsMineIsPaleFromAfarAlsoWhenThePackComesLate) {
    ZoomTo(5);
    auto& mine = Put<MapNodeOccupyResVO>(Occupiable, OCCUPY_RESOURCE, "gold");
    Hold(mine, MapNodeRelation::FRIEND);
    Load();
    StepSeconds(0.6f);
    const auto* icon = EntityAt(OCCUPY_RESOURCE)->sceneObject->FirstBelow<engine::SpriteRenderer>();
    EXPECT_EQ(icon->colour.a, 0.5f);
    EXPECT_EQ(SkinOf<MapLevelInfoComponent>(OCCUPY_RESOURCE, MapComponentType::MAP_LEVEL_INFO)->level->alpha, 0.5f);

    Hold(mine, MapNodeRelation::ENEMY);
    EXPECT_THAT(Sprites(OCCUPY_RESOURCE), ElementsAre("gold_enemy"));
    EXPECT_EQ(icon->colour.a, 1);
    ZoomTo(6);
    Hold(mine, MapNodeRelation::FRIEND);
    EXPECT_THAT(Sprites(OCCUPY_RESOURCE), IsEmpty());
}

TEST_F(NodeEntities, AMineShowsWhoGathersBeforeWhoHoldsItAndFloatsItsYield) {
    auto& mine = Put<MapNodeOccupyResVO>(Occupiable, OCCUPY_RESOURCE, "gold");
    mine.stationHeroMetaId = "guard", mine.speedPerHour = 3600, mine.headTex = "leader_queen";
    Hold(mine, MapNodeRelation::SELF);
    Load();
    const auto* skin = SkinOf<MapOccupyResInfoComponent>(OCCUPY_RESOURCE, MapComponentType::OCCUPY_RES_INFO_BAR);
    EXPECT_EQ(skin->ownerIcon->SpriteName(), "ui_chrome_icon_zhanlingziji");
    mine.ownerName = "Ragnar";
    for (const int baseLevel : {0, 1}) {
        ClientConfig::playerBaseLv = baseLevel;
        Hold(mine, MapNodeRelation::ENEMY);
        EXPECT_EQ(skin->head->ActiveAndEnabled(), baseLevel > 0);
    }
    EXPECT_EQ(skin->head->splitAlpha->name, "leader_queen");
    EXPECT_FALSE(skin->ownerIcon->ActiveAndEnabled());
    EXPECT_EQ(skin->collectIcon->SpriteName(), "ui_chrome_icon_caijidiren");

    EXPECT_THAT(Texts(), ElementsAre("1"));
    StepSeconds(3);
    EXPECT_THAT(Texts(), testing::UnorderedElementsAre("1", "+4"));
    const Weak<engine::TextureWidget> head = skin->head;
    nodes.Clear();
    Load();
    EXPECT_TRUE(GameMain::onNativeUpdate.Empty());
    EXPECT_FALSE(head->splitAlpha);
}

TEST_F(NodeEntities, AnEventsBubbleIsTappedUntilTheEventIsOver) {
    auto& event = Put<MapWorldEventVO>(WorldEvent, WORLD_EVENT, "chest");
    event.UpdateEventInfo(true, 1, "find", false, "icon_gift");
    int taps = 0;
    event.onBubbleClicked = [&](MapWorldEventVO* tapped) { taps += tapped == &event; };
    Load();
    ZoomTo(3);
    EXPECT_NEAR(EntityAt<MapLodEntity>(WORLD_EVENT)->GetLod(3)->sceneObject->transform->LocalScale().x, 0.303f, 1e-3);
    const Weak<SceneObject> button =
        SkinOf<MapEventBubbleComponent>(WORLD_EVENT, MapComponentType::MAP_EVENT_BUBBLE)->button;
    button->Send("OnClick");
    EXPECT_EQ(taps, 1);

    event.finish = true;
    event.AddChange(MapNodeVOField::STATUS);
    Step();
    EXPECT_FALSE(button->ActiveInHierarchy());
    nodes.Clear();
    Load();
    EXPECT_TRUE(button->Get<engine::WidgetListener>()->onClick.Empty());
}

TEST_F(NodeEntities, ABarHasOneGuideHoweverOftenItIsAskedWhileThatLoads) {
    Put(Common, VILLAGE, "village");
    Load();
    auto& bar =
        dynamic_cast<BaseMapEntityUIComponent&>(*EntityAt(VILLAGE)->GetComponent(MapComponentType::MAP_LEVEL_INFO));
    const int before = instances().HandedOutCount();
    for (const float x : {1, 2}) {
        bar.RemoveGuide();
        bar.AddGuide({x, 0, 0}, 5, "Effects/Map/effect_map_tap");
    }
    Load();
    EXPECT_EQ(instances().HandedOutCount(), before + 1);
    EXPECT_EQ(bar.viewObject->transform->Children().back()->LocalPosition().x, 2);
    bar.OnDisappear();
    EXPECT_EQ(instances().HandedOutCount(), before);
}

}  // namespace
}  // namespace game
