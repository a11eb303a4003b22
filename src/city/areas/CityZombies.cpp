#include "city/areas/CityZombies.h"

#include "city/areas/UnlockLandVO.h"
#include "engine/core/Log.h"

namespace game {

void CityZombieVO::UpdateFrom(UnlockLandVO* area, int64_t serverIdentity, std::string deadRisingId, uint8_t wIndex,
                              std::string /*zombieAsset*/, std::string winAnim, std::string loseAnim) {
    unlock = area;
    wallIndex = wIndex;
    serverId = serverIdentity;
    _activityDeadRisingNPCMetaId = std::move(deadRisingId);
    winTimeline = std::move(winAnim);
    loseTimeline = std::move(loseAnim);
}

const ActivityDeadRisingNPCMeta* CityZombieVO::deadRisingNpcMeta() const {
    const std::string& id = _activityDeadRisingNPCMetaId;
    return id.empty() ? nullptr : ActivityDeadRisingNPCMeta::Get(id);
}

const NpcMeta* CityZombieVO::npcMeta() const {
    const ActivityDeadRisingNPCMeta* rising = deadRisingNpcMeta();
    if (!rising || rising->npcId.empty()) return _npcMeta;
    const NpcMeta* npc = NpcMeta::Get(rising->npcId);
    if (!npc) engine::Log::Error("DeadRisingActivity No Npc " + rising->npcId);
    return npc;
}

void CityZombieVO::DoDispose() {
    serverId = -1;
    unlock = nullptr;
    _npcMeta = nullptr;
    _activityDeadRisingNPCMetaId.clear();
}

void CityWallZombieVO::UpdateFrom(UnlockLandVO* area, int64_t serverIdentity, std::string deadRisingId, uint8_t wIndex,
                                  std::string zombieAsset, std::string winAnim, std::string loseAnim) {
    DoDispose();
    CityZombieVO::UpdateFrom(area, serverIdentity, std::move(deadRisingId), wIndex, std::move(zombieAsset),
                             std::move(winAnim), std::move(loseAnim));
}

void CityWallZombieVO::UpdateFrom(UnlockLandVO* area, int64_t serverIdentity, std::string innermapRefreshId,
                                  std::string npcId, uint8_t wIndex) {
    UpdateFrom(area, serverIdentity, {}, wIndex, {}, {}, {});
    innermapNpcRefreshMeta = InnermapNpcRefreshMeta::Get(innermapRefreshId);
    _npcMeta = NpcMeta::Get(npcId);
    if (!_npcMeta) engine::Log::Error("innermapnpcrefresh npc id error");
    if (!innermapNpcRefreshMeta) {
        engine::Log::Error("innermapNpcRefreshMeta npc meta error ,no meta with id " + innermapRefreshId);
    }
}

void CityWallZombieVO::DoDispose() {
    CityZombieVO::DoDispose();
    innermapNpcRefreshMeta = nullptr;
    winTimeline = loseTimeline = {};
    remainTime = updateTime = -1;
}

}  // namespace game
