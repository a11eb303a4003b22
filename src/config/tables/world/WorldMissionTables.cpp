#include "config/tables/world/WorldMissionTables.h"

#include "config/Language.h"
#include "config/records/BindTables.h"

namespace game {
namespace {

using ItemAndCount = std::pair<std::string, int>;

WorldMissionMeta::VideoParam ReadVideo(const MetaRow& row) {
    std::vector<std::string> pictures = Split(row.ReadString("videoPic"), '|');
    if (pictures.empty()) throw std::invalid_argument("videoPic is empty");
    for (std::string& picture : pictures) picture = "UITexture/WorldMissionIcon/" + picture;

    std::string coordinates = row.ReadString("videoCoord");
    std::ranges::replace(coordinates, '|', ',');
    const std::vector<float> path = SplitAs<float>(coordinates, ',');
    if (path.size() < 6) throw std::invalid_argument("videoCoord has fewer than six numbers");
    return {{path[0], path[1], 0}, {path[2], path[3], 0}, {path[4], path[5], 0}, std::move(pictures)};
}

}  // namespace

void BindWorldMissionTables(TableRegistry& tables) {
    tables.Add<WorldLocationMeta, WorldMissionMeta::VideoParam, WorldMissionMeta::StarGoalMeta, WorldMissionMeta,
               WorldMissionStarRewardMeta, WorldExplorePlaceMeta, WorldExploreEventMeta, WorldExplorePlacePosMeta,
               WorldExploreViewMeta>();
}

void WorldLocationMeta::UpdatePropertyFrom(const MetaRow&) {
    Translate(name, desc);
    asset = "WorldMap/WorldLocation/" + asset;
}

void WorldMissionMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(name, desc);
    bigPic = "Materials/WorldMission/" + bigPic;
    if (__builtin_mul_overflow(prepareTime, 1000, &prepareTime)) throw std::overflow_error("prepareTime is too long");
    videoParam = ReadVideo(row);

    ReadCell(row, "rollingText", scrollingTextArray);
    if (!scrollingTextArray) return;
    for (std::string& text : *scrollingTextArray) Translate(text);
}

WorldMissionMeta::StarGoalMeta WorldMissionMeta::GenStarMission(int index, std::string_view descKey,
                                                                std::string_view reward) {
    const auto [item, count] = ParseCell<ItemAndCount>(reward);
    return {.index = index,
            .maxProgress = 1,
            .desc = Language::GetContent(descKey),
            .rewardId = item,
            .rewardCount = count};
}

void WorldMissionStarRewardMeta::UpdatePropertyFrom(const MetaRow& row) {
    std::tie(_itemId, _itemCount) = ParseCell<ItemAndCount>(row.ReadString("reward"));
    Indexes().byMaxLevel.Add(maxLevel, this);
}

OptionalList<const WorldMissionStarRewardMeta*> WorldMissionStarRewardMeta::GetMetaByCityLevel(int cityLevel) {
    for (const auto& [maxLevel, rows] : Indexes().byMaxLevel) {
        if (maxLevel >= cityLevel) return rows;
    }
    return std::nullopt;
}

}  // namespace game
