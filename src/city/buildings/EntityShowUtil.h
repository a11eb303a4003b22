#pragma once

#include "city/model/MapLandVO.h"
#include "map/framework/core/MapEntity.h"

namespace game {

// Hides buildings of the player, told by their group and the cover that their land had at first.
class EntityShowUtil {
public:
    // A building without an entity is remembered as hidden, until it is shown. One with an entity isn't.
    static void SetBuildingEntityShow(const std::string& GroupId, const std::vector<std::string>& CoverIdArr,
                                      bool isShow);

    // For an entity that is bound to the land. Nothing for a land without group or cover.
    static void SetBuildingEntityShowByCacheHide(const MapLandVO* land, MapEntity* entity);

    static MapLandVO* GetBuildingIdByCoverMetaID(const std::string& groupId, const std::string& coverId);
    static void AddCacheHideEntityData(const std::string& groupId, const std::string& coverId);
    static void RemoveCacheHideEntityData(const std::string& groupId, const std::string& coverId);

    static inline ILDictionary<std::string, ILDictionary<std::string, std::string>> cacheHideEntity;  // by group

private:
    BOOST_DESCRIBE_CLASS(EntityShowUtil, (),
                         (SetBuildingEntityShow, SetBuildingEntityShowByCacheHide, GetBuildingIdByCoverMetaID,
                          AddCacheHideEntityData, RemoveCacheHideEntityData, cacheHideEntity),
                         (), ())
};

}  // namespace game
