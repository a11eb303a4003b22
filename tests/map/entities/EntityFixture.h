#pragma once

#include "engine/assets/Assets.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/widgets/Label.h"
#include "foundation/device/GameMain.h"
#include "foundation/threading/Scheduler.h"
#include "map/CameraRig.h"
#include "map/NodeFixture.h"
#include "map/entities/AllianceEntities.h"
#include "map/entities/NodeEntities.h"
#include "map/entities/bars/BaseMapEntityUIComponent.h"
#include "ui/UiTypes.h"
#include "ui/root/HUDRoot.h"

namespace game {

// The map with the sample's assets, its camera and HUD, and a pool for each kind of node. It looks at the cell `here`.
class EntityFixture : public WithNodes<CameraRig> {
protected:
    using enum MapObjectDisplayType;
    using Names = std::vector<std::string>;

    static constexpr int here = 600 + 3600 * 600;

    EntityFixture() {
        AddUiTypes();
        engine::World::Copy(*engine::Assets::Load<SceneObject>("UI/UIContainer"));
        MapNodeUIBarContainer::cityInfoContainer = HUDRoot::mapUIScaleRoot->transform;
        MapNodeUIBarContainer::armyInfoContainer = HUDRoot::mapUIScaleRoot->transform;
        map.AddPool(RESOURCE, *MakeRef<MapNodeResEntityPool>());
        map.AddPool(OCCUPY_RESOURCE, *MakeRef<MapNodeOccupyResEntityPool>());
        map.AddPool(MONSTER, *MakeRef<MapNodeNpcEntityPool>());
        map.AddPool(MONSTER_GOLD, *MakeRef<MapNodeNpcSingleEntityPool>());
        map.AddPool(MONSTER_CENTER, *MakeRef<MapNodeNpcCenterEntityPool>());
        map.AddPool(VILLAGE, *MakeRef<MapNodeCommonEntityPool>());
        map.AddPool(WORLD_BOSS, *MakeRef<MapNodeWorldBossEntityPool>());
        map.AddPool(WORLD_BOSS_2, *MakeRef<MapNodeWorldBossSingleEntityPool>());
        map.AddPool(WORLD_EVENT, *MakeRef<MapWorldEventEntity::MapWorldEventEntityPool>());
        map.AddPool(ALLIANCE_BUILDING, *MakeRef<MapNodeAllianceBuildingEntityPool>());
        map.AddPool(ALLIANCE_CASTLE, *MakeRef<MapNodeAllianceCastleEntityPool>());
        StartCamera(16);
        EachFrame([] {
            GameMain::Update();
            TaskScheduler::instance().Update();
        });
        ZoomTo(4);
    }

    // With the sample's model and icon of that name.
    template <class Node = MapNodeVO>
    Node& Put(int kind, MapObjectDisplayType shownAs, const std::string& look, int index = here) {
        Node& node = Report<Node>(kind, index, shownAs);
        node.asset = kind == Castle ? look : "WorldMap/Buildings/" + look;
        node.smallAsset = look + "_small";
        return node;
    }

    void ZoomTo(int level) {
        const int before = manager.GetCurrentLod();
        const float scale = CameraRunTime::GetCameraScale(level) + 0.1f;
        manager.ChangeCameraScale(scale);
        manager.Update();
        ASSERT_EQ(manager.GetCurrentLod(), level);
        map.UpdateLod(before, level);
        map.UpdateCameraDistance(scale, level);
        map.UpdateViewport({580, 580, 40, 40}, {-20, -20, 40, 40}, scale, level);
        Load();
    }

    void Load() {
        Settle();
        ASSERT_TRUE(StepUntil([] { return instances().PendingCount() == 0; }));
        FinishLoads();
    }

    static InstantiatedObjectManager& instances() { return InstantiatedObjectManager::instance(); }

    template <class Entity = MapEntity>
    Entity* EntityAt(MapObjectDisplayType type, int index = here) {
        return dynamic_cast<Entity*>(map.GetEntity(ByteOf(type), index << 8 | ByteOf(type)));
    }

    // What is active of that entity, and in the HUD.
    Names Sprites(MapObjectDisplayType type, int index = here) {
        Names names;
        const MapEntity* entity = EntityAt(type, index);
        if (!entity) return names;
        for (const auto* renderer : entity->sceneObject->AllBelow<engine::SpriteRenderer>()) {
            if (renderer->GetSprite()) names.push_back(renderer->GetSprite()->name);
        }
        return names;
    }
    static Names Texts() {
        Names texts;
        for (auto* label : HUDRoot::mapUIScaleRoot->AllBelow<engine::Label>()) texts.push_back(label->Text());
        return texts;
    }
    template <class Bar>
    auto* SkinOf(MapObjectDisplayType type, uint8_t component) {
        return dynamic_cast<Bar&>(*EntityAt(type)->GetComponent(component)).skin();
    }
};

}  // namespace game
