#pragma once

#include "config/records/MetaBase.h"

namespace game {

// A named place on the world map.
struct WorldLocationMeta : MetaBase<WorldLocationMeta> {
    std::string name, desc, asset, smallAsset, icon;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(WorldLocationMeta, (name, desc, asset, smallAsset, icon), ())

// A mission on the world map.
struct WorldMissionMeta : MetaBase<WorldMissionMeta> {
    // The pictures that introduce it, and the path on which they move.
    struct VideoParam {
        Vector3 startPos, midPos, endPos;
        std::vector<std::string> picArray;
    };

    struct StarGoalMeta {
        int index = 0;
        int64_t maxProgress = 0;
        std::string desc, rewardId;
        int rewardCount = 0;
    };

    std::string icon, bigPic, name, desc;
    int quality, type;
    int64_t prepareTime;  // milliseconds

    VideoParam videoParam;
    std::optional<std::vector<std::string>> scrollingTextArray;
    std::vector<StarGoalMeta> starGoalMetas;  // the table has none

    // `reward` is "id|count"; anything else throws.
    static StarGoalMeta GenStarMission(int index, std::string_view descKey, std::string_view reward);

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(WorldMissionMeta, (icon, bigPic, name, desc, quality, type, prepareTime),
                (videoParam, scrollingTextArray, starGoalMetas, GenStarMission))
BOOST_DESCRIBE_STRUCT(WorldMissionMeta::VideoParam, (), (startPos, midPos, endPos, picArray))
BOOST_DESCRIBE_STRUCT(WorldMissionMeta::StarGoalMeta, (), (index, maxProgress, desc, rewardId, rewardCount))

// The reward for a mission's star, for cities up to a level.
struct WorldMissionStarRewardMeta : MetaBase<WorldMissionStarRewardMeta> {
    int maxLevel;

    std::string _itemId;
    int _itemCount;

    // The rows of the first maxLevel, in the table's order, that isn't below the level.
    static OptionalList<const WorldMissionStarRewardMeta*> GetMetaByCityLevel(int cityLevel);

    struct Index {
        Grouped<int, const WorldMissionStarRewardMeta*> byMaxLevel;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(WorldMissionStarRewardMeta, (maxLevel), (_itemId, _itemCount, GetMetaByCityLevel))

// The places and events of the world's exploration. No tables feed these four.
struct WorldExplorePlaceMeta : MetaBase<WorldExplorePlaceMeta> {
    std::string name, eventGroup, buildingPic1, buildingIcon, uiIcon, mailReportExplore, beforeDes, afterDes;
    int type, size;
};
DESCRIBE_RECORD(WorldExplorePlaceMeta,
                (name, eventGroup, buildingPic1, buildingIcon, uiIcon, mailReportExplore, beforeDes, afterDes, type,
                 size),
                ())

struct WorldExploreEventMeta : MetaBase<WorldExploreEventMeta> {
    std::string reward, placeID, preEvent;
    int type, StorylineTreeID, eventType, param1;
};
DESCRIBE_RECORD(WorldExploreEventMeta, (reward, placeID, preEvent, type, StorylineTreeID, eventType, param1), ())

struct WorldExplorePlacePosMeta : MetaBase<WorldExplorePlacePosMeta> {
    std::string worldExplorePlaceID;
    int x, y;
};
DESCRIBE_RECORD(WorldExplorePlacePosMeta, (worldExplorePlaceID, x, y), ())

struct WorldExploreViewMeta : MetaBase<WorldExploreViewMeta> {
    int type, viewSize, viewType;
};
DESCRIBE_RECORD(WorldExploreViewMeta, (type, viewSize, viewType), ())

}  // namespace game
