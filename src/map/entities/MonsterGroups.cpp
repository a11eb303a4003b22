#include "map/entities/MonsterGroups.h"

#include "map/framework/layout/MapUtils.h"
#include "map/marches/MapArmyVO.h"

namespace game {

void MonsterGroupTransformer::OnReinitialize(const MapDisplayData* display, Transform& group) {
    if (init) throw std::logic_error("OnReinitialize Call Multiple");
    if (!display) return;
    init = SetUp(*display, group, MapUtils::GlobalGridPosToWorldPos(display->centerX, display->centerY));
    if (!init) return;
    index = display->centerIndex;
    MapWorldNPCManager::instance().AddController(index, *npc);
    MapArmyVOContent::instance().FitMonsters({display->centerX, display->centerY});  // a battle may have begun unseen
}

// One that never showed still has the index of an earlier use, which may be another group's by now.
void MonsterGroupTransformer::OnRecycle(Transform&) {
    npc->OnRecycle();
    init = false;
    MapWorldNPCManager& manager = MapWorldNPCManager::instance();
    if (npc == manager.GetController(index)) manager.RemoveController(index);
}

bool MapNodeNpcEntity::NpcTransformer::SetUp(const MapDisplayData& display, Transform& group, Vector3 place) {
    const auto* camp = NodeOf<MapNodeNpcVO>(&display);
    if (camp) npc->OnReinitialize(&group, camp->monsterBattlePaths, place, {}, /*isWalk=*/true, /*randomType=*/1);
    return camp != nullptr;
}

bool MapNodeWorldBossEntity::MapWorldBossTransformer::SetUp(const MapDisplayData& display, Transform& group,
                                                            Vector3 place) {
    const auto* boss = NodeOf<MapNodeWorldBossVO>(&display);
    if (!boss) return false;
    is3DModel = boss->Is3DModel;
    npc->OnReinitialize(&group, boss->monsterBattlePaths, place, boss->metaId, /*isWalk=*/false, /*randomType=*/0);
    return true;
}

}  // namespace game
