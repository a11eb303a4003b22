// Marches and their lines as they are shown, with the sample's models.

#include "config/Language.h"
#include "config/device/DataCountUtils.h"
#include "engine/render/Draw.h"
#include "foundation/device/GameMain.h"
#include "foundation/events/ApplicationFacade.h"
#include "map/CameraRig.h"
#include "map/framework/effects/EffectManager.h"
#include "map/marches/MapArmyEntity.h"
#include "map/marches/MapLineEntity.h"
#include "map/nodes/MapNodeVOContents.h"
#include "map/nodes/NodeKinds.h"
#include "map/units/figures/MapWorldNPC.h"
#include "map/units/figures/SoldierComponent.h"
#include "platform/audio/AudioFacade.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using SoldierState = SoldierComponent::SoldierState;

class MarchEntityTest : public CameraRig {
protected:
    static constexpr int fighter = 1, explorer = 5, wave = 37;

    MarchEntityTest() {
        MapUtils::idString = "me";
        MapUtils::selfCityX = MapUtils::selfCityY = 600;
        StartCamera(12);
        map.AddPool(MapObjectDisplayType::ARYM, *MakeRef<MapArmyEntityPool>());
        map.AddPool(MapObjectDisplayType::ARYM_LINE, *MakeRef<MapLineEntityPoll>());
        MapContents::instance().AddContents(lines);
        Look(12, 3);
    }

    void Look(float distance, int level) {
        map.UpdateLod(map.GetLod(), level);
        map.UpdateViewport({}, {-20, -20, 40, 40}, distance, level);
        map.UpdateCameraDistance(distance, level);
    }

    // From two cells below the player's city up to it, in two seconds.
    Ref<MapArmyVO> Send(const std::string& id, int type, const std::string& owner = "other", int relation = 0) {
        Ref<MapArmyVO> march;
        marches.CreateOrRetrive(id, march);
        march->UpdateFrom(owner, 600, 598, 600, 600, 2000, 2000, 2000, 1, 1, type, relation, "");
        return march;
    }
    static void SendBack(MapArmyVO& march) {
        march.UpdateFrom(march.ownerId, 600, 600, 600, 598, 20'000, 20'000, 20'000, 1, 2, march.armyType, 0, "");
    }

    void Load() {
        Settle();
        ASSERT_TRUE(StepUntil([] { return InstantiatedObjectManager::instance().PendingCount() == 0; }));
    }
    void Run(float seconds) {
        for (int frame = 0; frame < seconds * 10; ++frame) {
            GameMain::Update();
            map.Update();
            Step(0.1f);
        }
    }

    // On the cell of the player's city.
    Ref<MapWorldNPC> PutMonsters() {
        MapNodeVOContents& nodes = MapNodeVOContents::instance();
        nodes.AddContent(2, *MakeRef<MapNodeNpcVOContent>());
        const int index = MapUtils::GlobalGridPosToGlobalIndex(600, 600);
        nodes.CreateOrRetrive(2, index)->UpdateBaseInfo(index, 600, 600, 2, 0, 0);
        auto monsters = MakeRef<MapWorldNPC>();
        monsters->OnReinitialize(engine::World::Create()->transform, {"Monsters/brute"}, {});
        MapWorldNPCManager::instance().AddController(index, *monsters);
        return monsters;
    }

    static SoldierState SoldiersOf(const MapArmyVO& march) {
        return march.entity->sceneObject->FirstBelow<SoldierComponent>()->state();
    }
    static std::vector<std::string> Sounds() {
        std::vector<std::string> playing;
        for (const std::string_view name : {ArmyComponent::MOVING_SOUND, ArmyComponent::BATTLE_SOUND}) {
            playing.insert(playing.end(), AudioFacade::GetAudioSourceDataListByAudioName(name).size(),
                           std::string(name));
        }
        return playing;
    }

    MapArmyVOContent& marches = MapArmyVOContent::instance();
    MapLineVOContent& lines = MapLineVOContent::instance();
};

TEST_F(MarchEntityTest, SoldiersSoundsAndNoticesFollowTheBattle) {
    EffectManager::instance().Initialize();
    Language::SetTexts({{"public696", "beat {0}"}});
    std::vector<std::string> told;
    for (const char* name : {"PlayAudio", "NOTIFICATION_CALLBACK", "ShowNotice"}) {
        ApplicationFacade::instance().RegisterObserver(name, this, [&](engine::Notification& notification) {
            const auto* list = notification.body.If<engine::List>();
            told.push_back((list ? list->items.at(0) : notification.body).ToText());
        });
    }
    const Ref march = Send("m", fighter, "me");
    Send("silent", fighter);
    Load();
    Run(0.5f);
    EXPECT_EQ(march->entity->position(), (Vector3{march->posX(), march->posY(), 0}));
    EXPECT_EQ(engine::World::Find("m")->tag, "Army");
    EXPECT_THAT(Sounds(), ElementsAre(ArmyComponent::MOVING_SOUND));

    Run(3);
    EXPECT_EQ(SoldiersOf(*march), SoldierState::Firing);
    EXPECT_THAT(Sounds(), ElementsAre(ArmyComponent::BATTLE_SOUND));
    march->BattleOver(true, "them");
    SendBack(*march);
    Run(2.5f);
    EXPECT_EQ(SoldiersOf(*march), SoldierState::Victory);
    EXPECT_THAT(told, ElementsAre("24", "1", "beat them"));

    Look(40, 6);
    Run(3);
    EXPECT_THAT(Sounds(), IsEmpty());
    Look(12, 3);
    EXPECT_EQ(SoldiersOf(*march), SoldierState::Return);

    Look(40, 6);
    for (const auto& [relation, icon] : {std::pair{1, "icon_friend"}, {2, "icon_enemy"}}) {
        march->UpdateFrom("me", 600, 600, 600, 598, 20'000, 20'000, 20'000, 1, 2, fighter, relation, "");
        Load();
        EXPECT_EQ(march->entity->sceneObject->FirstBelow<engine::SpriteRenderer>()->GetSprite()->name, icon);
    }
    marches.Remove("m");
    Settle();
    EXPECT_FALSE(march->entity);
    EXPECT_THAT(Sounds(), IsEmpty());
}

TEST_F(MarchEntityTest, AnEntityThatIsBoundAgainWhileItsModelLoadsShowsOnlyTheNewMarch) {
    const auto entity = MakeRef<MapArmyEntity>();
    for (const int type : {fighter, explorer}) {
        const auto records = MakeRef<VisibleQueue>();
        Send(std::to_string(type), type)->GetDisplayData(*records);
        entity->Recycle();
        entity->Reinitialize(*records->GetNext());
        entity->UpdateCameraDistance(12, 3);
    }
    ASSERT_TRUE(StepUntil([] { return InstantiatedObjectManager::instance().PendingCount() == 0; }));
    EXPECT_EQ(InstantiatedObjectManager::instance().HandedOutCount(), 1);
    EXPECT_FALSE(entity->sceneObject->FirstBelow<SoldierComponent>(true));
    EXPECT_TRUE(engine::World::Find("5/convoy"));
    entity->Recycle();
}

TEST_F(MarchEntityTest, AMarchThatIsReusedWithinAFrameGetsTheModelOfItsNewType) {
    const Ref first = Send("first", fighter);
    Load();
    marches.Remove("first");
    ASSERT_EQ(Send("second", wave), first);
    Load();
    EXPECT_FALSE(engine::World::Find("first"));
    ASSERT_TRUE(engine::World::Find("second/wave"));

    const auto state = [&] { return first->entity->sceneObject->FirstBelow<engine::Animator>()->Current(); };
    EXPECT_TRUE(state().Is("walk-4"));
    Run(2);
    EXPECT_TRUE(state().Is("attack-4"));
}

TEST_F(MarchEntityTest, OnlyAWaveOnThePlayersCityHasALevelAndTheRelationChoosesTheIcon) {
    const struct {
        int type, cityX, relation;
        bool hasLevel;
        std::string icon;
    } cases[] = {{wave, 600, 0, true, "map_06"},
                 {wave, 601, 1, false, "map_07"},
                 {fighter, 600, 2, false, "map_05"},
                 {explorer, 600, -1, false, "map_32"}};
    for (const auto& [type, cityX, relation, hasLevel, icon] : cases) {
        MapUtils::selfCityX = cityX;
        const auto records = MakeRef<VisibleQueue>();
        Send("m", type, "other", relation)->GetDisplayData(*records);
        const Ref record = records->GetNext();
        const Ref badge = ArmyLevelComponent::Make(MapLevelInfoDataFactory::Make(0, 0, 0));
        badge->set_data(record);
        EXPECT_EQ(badge->canShow(), hasLevel) << icon;
        EXPECT_EQ(MakeRef<ArmyIconNameGetter>()->GetSpriteName(record.Get(), 8), icon);
    }
}

TEST_F(MarchEntityTest, MonstersFightUntilTheLastMarchLeaves) {
    EffectManager::instance().Initialize();
    const Ref monsters = PutMonsters();
    const auto unitsAfter = [&](float seconds) {
        Run(seconds);
        Load();
        return monsters->battleNpc ? std::ssize(monsters->battleNpc->units()) : 0;
    };
    const Ref victor = Send("victor", fighter), other = Send("other", fighter);
    EXPECT_EQ(unitsAfter(2), 1);
    victor->BattleOver(true, "");
    SendBack(*victor);
    EXPECT_EQ(unitsAfter(2.5f), 1);
    ASSERT_EQ(victor->armyState(), ArmyState::Victory);
    marches.Remove("other");
    EXPECT_EQ(unitsAfter(0), 0);
    EXPECT_EQ(monsters->state, MapWorldNPC::State::Battle) << "the idle ones would stand beside the victor";
    Run(2);
    EXPECT_EQ(monsters->state, MapWorldNPC::State::Idle);
    monsters->OnRecycle();
}

TEST_F(MarchEntityTest, MonstersComeBackHoweverTheirAttackerLeavesThem) {
    EffectManager::instance().Initialize();
    const Ref monsters = PutMonsters();
    const std::function<void(MapArmyVO&)> leave[] = {
        [&](MapArmyVO& march) { marches.Remove(march.id); },
        [&](MapArmyVO& march) { march.UpdateFrom("me", 600, 598, 600, 590, 9000, 9000, 9000, 1, 1, explorer, 0, ""); },
        [](MapArmyVO& march) { march.set_armyState(ArmyState::PosNoNpc); },
    };
    for (const float seconds : {1, 3}) {  // after it was sent home: in its battle, and in its victory
        for (const auto& way : leave) {
            const Ref march = Send("m", fighter);
            Run(2);
            march->BattleOver(true, "");
            SendBack(*march);
            Run(seconds);
            EXPECT_EQ(march->armyState(), seconds < 2 ? ArmyState::Battle : ArmyState::Victory);
            EXPECT_EQ(monsters->state, MapWorldNPC::State::Battle);
            way(*march);
            EXPECT_EQ(monsters->state, MapWorldNPC::State::Idle);
            marches.Remove("m");
        }
    }
    monsters->OnRecycle();
}

TEST_F(MarchEntityTest, ALineFollowsItsEndsAndTheCamera) {
    Ref<MapLineVO> home, other;
    lines.CreateOrRetrive("home", home);
    home->UpdateFrom("home", 600, 600, 604, 600, 2);
    lines.CreateOrRetrive("other", other);
    other->UpdateFrom("other", 601, 601, 601, 601, 9);
    EXPECT_EQ(std::pair(home->maximumLevel(), other->maximumLevel()), (std::pair<uint8_t, uint8_t>(8, 6)));
    EXPECT_EQ(other->start, other->end);
    Settle();
    lines.LoadLineMaterial();  // also for those in view
    ASSERT_TRUE(StepUntil([&] { return lines.GetMaterial(3) != nullptr; }));
    Step();

    ASSERT_EQ(engine::Draw::Frame().size(), 1);  // the other's style has no material
    const auto& renderer = dynamic_cast<const engine::LineRenderer&>(*engine::Draw::Frame()[0].renderer);
    EXPECT_EQ(renderer.SharedMaterial(), lines.GetMaterial(2));
    EXPECT_EQ(renderer.Position(0), (Vector3{-0.8f, 0.5f, 0}));
    home->UpdateFrom("home", 600, 600, 600, 603, 1);
    EXPECT_EQ(renderer.Position(1), (Vector3{-0.5f, 3.2f, 0}));
    EXPECT_EQ(renderer.SharedMaterial(), lines.GetMaterial(1));

    for (const auto& [distance, width, tiling] :
         {std::tuple{12.0f, 0.05f, 10.0f}, {32.5f, 0.1008f, 5.5f}, {190, 0.5f, 1}}) {
        Look(distance, 5);
        Settle();
        EXPECT_NEAR(renderer.endWidth, width, 0.0001f);
        EXPECT_EQ(lines.GetMaterial(2)->TextureScale("_MainTex"), (Vector2{tiling, 1}));
    }
}

using LineMaterialTest = MapFixture;

TEST_F(LineMaterialTest, AMissingPackIsReported) {
    std::string reported;
    const Subscription heard = DataCountUtils::onEvent.Add([&](std::string_view name, auto&) { reported = name; });
    MapLineVOContent::instance().LoadLineMaterial();
    ASSERT_TRUE(StepUntil([&] { return !reported.empty(); }));
    EXPECT_EQ(reported, "lineMatPack_Null");
    EXPECT_EQ(MapLineVOContent::instance().GetMaterial(0), nullptr);
}

}  // namespace
}  // namespace game
