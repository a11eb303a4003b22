#pragma once

#include "city/areas/CityZombies.h"
#include "city/model/MapLandVO.h"

#include <set>

namespace game {

// The wall on one side of an area, which holds it. Its x and y are the area's.
class CityWallVO : public InnerCityNodeBaseVO {
public:
    struct FieldChange {
        static constexpr std::string_view ZOMBIE_VISIBILITY_STATE_CHANGE = "ZombieStateChange";
        static constexpr std::string_view DEAD_RISING_ZOMBIE_UPDATE = "DeadRisingZombieUpdate";
        static constexpr std::string_view DEAD_RISING_ZOMBIE_NEW_BORN = "DeadRisingZombieNewBorn";
        static constexpr std::string_view REFRESH_WALL = "RefreshWall";
        static constexpr std::string_view REFRESH_WALL_FIRE_EFFECT = "RefreshWallFireEffect";
    };

    // The tiles of a side. All are (0, -1) for a side or an area that isn't in the city.
    struct Tiles {
        static constexpr Vector2Int None{0, -1};

        Vector2Int wallCorner = None, doorCorner = None;
        Vector2Int visibleMin = None, visibleMax = None;  // of the covers that it hides, both included
    };

    static inline bool enableFourSideZombie = true;
    static inline int zombeStatePossiblity = 40;         // in percent
    static inline uint8_t visibleControllAreaWidth = 2;  // the depth of the strip that it hides
    static inline std::set<int> coverVisibleFilter{5};   // the types of event that it hides there

    // The -y wall of every area in the fourth column is a gate, and moves its defence centre there.
    void UpdateFrom(UnlockLandVO& area, int wIndex, const std::vector<std::string>& wallAsset,
                    const std::string& doorAsset);

    // Its world position is the area's centre; its own centre is the middle of its side.
    void RectifyCoorinateInfo() override;
    void UpdateQuadTreePosition() override;

    // Marks wall and gate on the path grid and hides the covers behind it, or undoes that. Scripts do the first; in
    // the player's own city, recycling does the second.
    void RefreshPathFinderInfo(bool add);
    static Tiles GetCornerCoordinate(int wallIndex, int unlockX, int unlockY);
    void SetCoverVisible(bool shown) const;

    // ---- Zombies

    bool zombieEnabled() const { return enableFourSideZombie || wallDir < 2 || wallZombieVo; }
    bool showZombie() const;
    void set_showZombie(bool wish);
    int getZombieState() const;  // 3 with a zombie of the server's; else drawn anew, 2 or 3
    const NpcMeta* npcMeta() const { return wallZombieVo ? wallZombieVo->npcMeta() : nullptr; }

    // Whether it is another zombie than before. Times below 1 are unset.
    bool AddDeadRisingZombie(std::string npcMetaId, int64_t serverIdentity, std::string zombieAsset,
                             std::string winAnim, std::string loseAnim);
    bool AddInnermapRefreshZombie(int64_t serverIdentity, std::string innermapRefreshId, std::string npcId,
                                  int64_t updateTime, int64_t remainTime);
    void RemoveWallZombie();

    Weak<UnlockLandVO> unlock;
    uint8_t wallDir = 0;  // its side
    bool isDoor = false;
    Ref<MapLandVO> defenseCenter;
    Ref<CityWallZombieVO> wallZombieVo;
    bool uiEnabled = true, uiEnabledOnNewWave = true;

protected:
    void DoDispose() override;

private:
    Vector2Int AreaCentre() const;
    void PlaceDefenseCenter() const;
    bool MakeRoomForZombie(int64_t serverIdentity);

    Tiles _tiles;  // as of the last RefreshPathFinderInfo
    bool _showZombie = true;

    BOOST_DESCRIBE_CLASS(CityWallVO, (InnerCityNodeBaseVO),
                         (enableFourSideZombie, zombeStatePossiblity, visibleControllAreaWidth, coverVisibleFilter,
                          UpdateFrom, RefreshPathFinderInfo, GetCornerCoordinate, SetCoverVisible, zombieEnabled,
                          showZombie, set_showZombie, getZombieState, npcMeta, AddDeadRisingZombie,
                          AddInnermapRefreshZombie, RemoveWallZombie, unlock, wallDir, isDoor, defenseCenter,
                          wallZombieVo, uiEnabled, uiEnabledOnNewWave),
                         (), ())
};
BOOST_DESCRIBE_STRUCT(CityWallVO::FieldChange, (),
                      (ZOMBIE_VISIBILITY_STATE_CHANGE, DEAD_RISING_ZOMBIE_UPDATE, DEAD_RISING_ZOMBIE_NEW_BORN,
                       REFRESH_WALL, REFRESH_WALL_FIRE_EFFECT))
BOOST_DESCRIBE_STRUCT(CityWallVO::Tiles, (), (wallCorner, doorCorner, visibleMin, visibleMax))

// The zombies that stand round a model of the wall, for looks.
struct WallContent {
    static constexpr std::string_view WallZombieInfo_PreSTR = "CityPrefab/Wall/Around/CityZombie_wall_{0}";
    static ILDictionary<std::string, std::vector<std::string>> WallZombieInfo;

private:
    BOOST_DESCRIBE_CLASS(WallContent, (), (WallZombieInfo_PreSTR, WallZombieInfo), (), ())
};

// A wall that rises or sinks, as scripts queue them.
class WallAnimStep : public Object {
public:
    std::string unlockId;
    int borderIndex = 0;
    bool isRise = false;

    BOOST_DESCRIBE_CLASS(WallAnimStep, (), (unlockId, borderIndex, isRise), (), ())
};

namespace ZIV::Framework::Map {

class CityWallVOContent final : public BaseInnerCityContent<CityWallVO>, public Singleton<CityWallVOContent> {
public:
    static CityWallVOContent& instance() { return Instance(); }

    void CacheVO(int count);  // makes so many ahead

private:
    friend Singleton;

    CityWallVOContent() = default;

    Ref<CityWallVO> Create() override { return MakeRef<CityWallVO>(); }

    BOOST_DESCRIBE_CLASS(CityWallVOContent, (BaseInnerCityContent<CityWallVO>), (instance, CacheVO), (), ())
};

}  // namespace ZIV::Framework::Map
}  // namespace game
