#pragma once

// The plain records that tables and scripts build from cells.

#include "collections/ILDictionary.h"
#include "engine/core/math/Rect.h"
#include "foundation/Engine.h"

namespace game {

// The reward of a range of ranks, both ends included.
class IRankRewards : public virtual Object {
public:
    virtual int Start() const = 0;
    virtual int End() const = 0;
    virtual std::string RewardObjects() const = 0;
};
BOOST_DESCRIBE_STRUCT(IRankRewards, (), (Start, End, RewardObjects))

class LeaderboardReward : public IRankRewards {
public:
    LeaderboardReward(int first, int last, std::string reward) : start(first), end(last), _reward(std::move(reward)) {}
    static Ref<LeaderboardReward> Make(int first, int last, std::string reward) {
        return MakeRef<LeaderboardReward>(first, last, std::move(reward));
    }

    int Start() const override { return start; }
    int End() const override { return end; }
    std::string RewardObjects() const override { return _reward; }
    void set_RewardObjects(std::string reward) { _reward = std::move(reward); }

    // Below 0 when `a` starts before `b`.
    static int Sort(const LeaderboardReward& a, const LeaderboardReward& b);
    std::string ToString() const;

    int start, end;

private:
    std::string _reward;
};
BOOST_DESCRIBE_STRUCT(LeaderboardReward, (IRankRewards), (Make, set_RewardObjects, Sort, ToString, start, end))

// A slot of a lucky wheel.
struct WelfareWheelPosMeta {
    int Position = 0;
    std::string GetCp, Rate, Pic;  // the reward, its chance and its picture
};
BOOST_DESCRIBE_STRUCT(WelfareWheelPosMeta, (), (Position, GetCp, Rate, Pic))

// A text that shows on the map when an area has been explored.
struct ExploreCompleteStoryBubbleNode {
    int x = 0, y = 0;
    std::string storyText;
};
BOOST_DESCRIBE_STRUCT(ExploreCompleteStoryBubbleNode, (), (x, y, storyText))

// Buildings that a building's level makes available.
struct NewBuilding {
    std::string newBuildingGroup;
    int newBuildingCount = 0;
};
BOOST_DESCRIBE_STRUCT(NewBuilding, (), (newBuildingGroup, newBuildingCount))

// How many buildings of a group each level of another group allows.
struct UnlockCondition {
    std::string needBuildingGroup;
    ILDictionary<int, int> levelCountMap;
};
BOOST_DESCRIBE_STRUCT(UnlockCondition, (), (needBuildingGroup, levelCountMap))

// The groups of buildings that each level of one group unlocks.
struct ReversePrecondition {
    ILDictionary<int, std::vector<std::string>> preConditionUnlockBuildings;
};
BOOST_DESCRIBE_STRUCT(ReversePrecondition, (), (preConditionUnlockBuildings))

enum class DBuilingConditionType : int32_t { none, allianceMemberCount, alliancePower, allianceFund };
BOOST_DESCRIBE_ENUM(DBuilingConditionType, none, allianceMemberCount, alliancePower, allianceFund)

// What an alliance needs for one of its buildings.
struct DBuildingCondition {
    DBuilingConditionType type{};
    int value = 0;
};
BOOST_DESCRIBE_STRUCT(DBuildingCondition, (), (type, value))

enum class MiniTowerLockType : int32_t { Plane = 1, Building, Power, MatchChapter };
BOOST_DESCRIBE_ENUM(MiniTowerLockType, Plane, Building, Power, MatchChapter)

// What keeps a mini puzzle level locked.
struct MiniLockState {
    MiniTowerLockType lockType{};
    int param = 0;
};
BOOST_DESCRIBE_STRUCT(MiniLockState, (), (lockType, param))

// A block of a map's layout.
struct BlockMeta {
    int type = 0, styleIndex = 0;
    engine::RectInt viewRect;
    std::vector<Vector2Int> placeGrids;
};
BOOST_DESCRIBE_STRUCT(BlockMeta, (), (type, styleIndex, viewRect, placeGrids))

}  // namespace game
