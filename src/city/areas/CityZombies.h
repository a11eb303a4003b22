#pragma once

#include "city/model/InnerCityNodeBaseVO.h"
#include "config/tables/activity/InvasionTables.h"
#include "config/tables/battle/NpcTables.h"
#include "config/tables/story/InnermapStoryTables.h"

namespace game {

class UnlockLandVO;

// A zombie of the server's that stands before one side of an area.
class CityZombieVO : public InnerCityNodeBaseVO {
public:
    // One of the dead-rising activity. Its asset isn't kept.
    virtual void UpdateFrom(UnlockLandVO* area, int64_t serverIdentity, std::string deadRisingId, uint8_t wIndex,
                            std::string zombieAsset, std::string winAnim, std::string loseAnim);

    const ActivityDeadRisingNPCMeta* deadRisingNpcMeta() const;
    const NpcMeta* npcMeta() const;  // one that the activity names and the table lacks is logged

    Weak<UnlockLandVO> unlock;
    uint8_t wallIndex = 0;
    int64_t serverId = -1;
    std::string winTimeline, loseTimeline;

protected:
    CityZombieVO() = default;

    void DoDispose() override;

    const NpcMeta* _npcMeta = nullptr;  // of one that isn't the activity's

private:
    std::string _activityDeadRisingNPCMetaId;

    BOOST_DESCRIBE_CLASS(CityZombieVO, (InnerCityNodeBaseVO),
                         (UpdateFrom, deadRisingNpcMeta, npcMeta, unlock, wallIndex, serverId, winTimeline,
                          loseTimeline),
                         (), ())
};

class CityDeadRisingZombie : public CityZombieVO {
    BOOST_DESCRIBE_CLASS(CityDeadRisingZombie, (CityZombieVO), (), (), ())
};

// The one that a wall holds. Each update begins from nothing.
class CityWallZombieVO : public CityZombieVO {
public:
    void UpdateFrom(UnlockLandVO* area, int64_t serverIdentity, std::string deadRisingId, uint8_t wIndex,
                    std::string zombieAsset, std::string winAnim, std::string loseAnim) override;

    // One of those that come back by themselves. Missing rows are logged.
    void UpdateFrom(UnlockLandVO* area, int64_t serverIdentity, std::string innermapRefreshId, std::string npcId,
                    uint8_t wIndex);

    const InnermapNpcRefreshMeta* innermapNpcRefreshMeta = nullptr;
    int64_t remainTime = -1, updateTime = -1;

protected:
    void DoDispose() override;

private:
    // clang-format off
    BOOST_DESCRIBE_CLASS(CityWallZombieVO, (CityZombieVO),
                         ((void (UnlockLandVO*, int64_t, std::string, uint8_t, std::string, std::string, std::string))
                              UpdateFrom,
                          (void (UnlockLandVO*, int64_t, std::string, std::string, uint8_t)) UpdateFrom,
                          innermapNpcRefreshMeta, remainTime, updateTime),
                         (), ())
    // clang-format on
};

}  // namespace game
