/*
 * Declares the records that hold the puzzle's rows, along with a few plain structs that are not
 * rows themselves. Each record names its fields in a description, through which its columns are
 * filled. Records with derived fields or an index override UpdatePropertyFrom, which works on the
 * filled fields and so has to run after them. Lookups by level or battle number go through the
 * nested Index types, which those overrides fill while the rows load.
 */
#pragma once

// The puzzle's rows among the game's tables. Native code reads the mini levels with their events and behaviours; the
// rest is for scripts.

#include "config/records/MetaBase.h"
#include "config/tables/parts/SmallRecords.h"

namespace game {

// "1:2|3:4"; none for an empty cell.
template <class T>
using PuzzlePairs = std::optional<std::vector<std::vector<T>>>;

// One page of a puzzle level, whose file is "Level/" and `json`.
struct PuzzleMiniLevel_QRVMeta : MetaBase<PuzzleMiniLevel_QRVMeta> {
    std::string json, targetIcon, prefab, bgSound;
    // These numbers have no default, so they mean something only once a row has been read.
    int showTarget, button, bgCtrl, sn;
    std::vector<int> eventList;
    float scale;
};
// The first list names the fields filled from columns of the same name, so renaming one cuts it
// off from its column. The second is for what no column fills directly, such as derived fields and
// methods; here there is none.
DESCRIBE_RECORD(PuzzleMiniLevel_QRVMeta,
                (json, showTarget, targetIcon, prefab, eventList, button, scale, bgSound, bgCtrl, sn), ())

// Something that happens in a story level.
struct PuzzleMiniEvent_QRVMeta : MetaBase<PuzzleMiniEvent_QRVMeta> {
    int type, sn;
    std::string param1, param2;
    std::vector<int> behaviourList;
};
DESCRIBE_RECORD(PuzzleMiniEvent_QRVMeta, (type, param1, param2, behaviourList, sn), ())

// An answer to such an event. Type 1 plays the time line `param1`.
struct PuzzleMiniBehaviour_QRVMeta : MetaBase<PuzzleMiniBehaviour_QRVMeta> {
    int type, sn;
    std::string param1, param2, sound;
};
DESCRIBE_RECORD(PuzzleMiniBehaviour_QRVMeta, (type, param1, param2, sound, sn), ())

struct PuzzleMiniEventMetaData {
    // Has a default, unlike the numbers of the records, because no row fills this struct.
    int eventId = 0;
    std::string param1, param2;
    // Points to the behaviour records instead of copying them, so it owns nothing and must not
    // outlive them.
    std::vector<const PuzzleMiniBehaviour_QRVMeta*> behaviours;
};
BOOST_DESCRIBE_STRUCT(PuzzleMiniEventMetaData, (), (eventId, param1, param2, behaviours))

BOOST_DEFINE_FIXED_ENUM_CLASS(MiniLevelType, int32_t, None, TimeLimit, SetpLimit, Maze, PuzzleBattle)

struct MiniLevelReward {
    // `star` is the key that GetRewardId searches for. It is compared as text, so "3" and "03" are
    // different stars.
    std::string star, rewardId;
};
BOOST_DESCRIBE_STRUCT(MiniLevelReward, (), (star, rewardId))

struct MiniLevelData {
    std::string star, type, param, Des, rewardId;
};
BOOST_DESCRIBE_STRUCT(MiniLevelData, (), (star, type, param, Des, rewardId))

// A level of a chapter.
struct PuzzleLevel_QRVMeta : MetaBase<PuzzleLevel_QRVMeta> {
    // `before` is the key under which this level's `sn` is indexed as a follower, and a nonzero
    // `challenge` makes the level a boss level.
    int chapter, before, challenge, consume, allrewards, sn;
    std::string title, puzzleChessBoard, bg;
    // `unlock` counts only with exactly two numbers, the kind of lock and its argument. `type` may
    // hold several numbers, each one a MiniLevelType.
    std::vector<int> unlock, type, cost;
    std::vector<std::string> key;
    // A cell "1:2|3:4" becomes {{"1", "2"}, {"3", "4"}}. The type does not force two entries on an
    // inner list, so check its size before indexing.
    PuzzlePairs<std::string> star;
    PuzzlePairs<int> reward;

    // Set for each record by UpdatePropertyFrom; a later change of `challenge` would not reach it.
    bool isBoss;
    std::optional<MiniLockState> miniLock;
    std::vector<MiniLevelReward> miniLevelRewards;  // empty, as the next
    std::vector<MiniLevelData> miniLevelDatas;

    // Builds a new list on each call, in the order of `type`: {4, 1} gives PuzzleBattle,
    // TimeLimit.
    std::vector<MiniLevelType> GetMiniLevelTypes() const;
    // Searches the list it is given, not the record's own, which stays empty. The first match
    // counts, and no match gives an empty text, the same as a reward without an id.
    static std::string GetRewardId(const std::vector<MiniLevelReward>& rewards, std::string_view star);

    // The first level that ever followed that one, also in earlier loads; 0 for none.
    static int GetIdByUnlockID(int unlockID) { return unLockDict()[unlockID]; }
    // Maps a level's `before` to the `sn` of the level that follows it.
    static const FirstWins<int, int>& unLockDict() { return Indexes().following; }

    struct Index {
        FirstWins<int, int> following;
        // Replaces the whole map, so it has to run before the new rows are added. Since the first
        // entry wins, an earlier one also beats a new row: if 4 led to 5, a new level 9 after 4
        // does not change that.
        void KeepFrom(const Index& earlier) { following = earlier.following; }
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PuzzleLevel_QRVMeta,
                (chapter, before, unlock, title, puzzleChessBoard, type, challenge, cost, star, key, reward, consume,
                 allrewards, bg, sn),
                (isBoss, miniLock, miniLevelRewards, miniLevelDatas, GetMiniLevelTypes, GetRewardId, GetIdByUnlockID,
                 unLockDict))

// A board of the chess-like variant.
struct PuzzleChessBoard_QRVMeta : MetaBase<PuzzleChessBoard_QRVMeta> {
    int isRandomNew, direction, conditionType, conditionParam, dropGroup, edgeCheck, performanceType, miniBattleType,
        sn;
    // Stands in the second list of the description, as its name differs from that of its column,
    // "template"; UpdatePropertyFrom reads it.
    int template_;
    std::vector<int> taskList;
    PuzzlePairs<int> baseRandom, initLayout, effectPerformance;

    // From "x|y"; else zero, or one.
    static Vector3 GetPosByString(std::string_view text);
    // The z of a scale is 1 even when x and y are given, so that depth is left unscaled; for a
    // position it is 0.
    static Vector3 GetScaleByString(std::string_view text);

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PuzzleChessBoard_QRVMeta,
                (isRandomNew, direction, baseRandom, initLayout, taskList, conditionType, conditionParam, dropGroup,
                 edgeCheck, effectPerformance, performanceType, miniBattleType, sn),
                (template_, GetPosByString, GetScaleByString))

struct PuzzleChessPieces_QRVMeta : MetaBase<PuzzleChessPieces_QRVMeta> {
    std::string icon;
    std::vector<std::string> injuredIcons;
    int isSelfFresh, relation, hitType, hitTimes, moveType, functionType, functionValue, sn;
    float zoomSize;
    PuzzlePairs<std::string> specialAnimation, specialEffects;
};
DESCRIBE_RECORD(PuzzleChessPieces_QRVMeta,
                (icon, isSelfFresh, injuredIcons, relation, hitType, hitTimes, moveType, functionType, functionValue,
                 zoomSize, specialAnimation, specialEffects, sn),
                ())

// The layout of that variant's screen.
struct PuzzleCheckerboard_QRVMeta : MetaBase<PuzzleCheckerboard_QRVMeta> {
    // Filled from the first two names of a stats cell, in this order.
    struct ConditionShowData {
        std::string bgSpriteName, titleKey;
    };

    int sizeH, sizeW, sn;
    float prefabZoom;
    std::string chessBgRGB, boardBgRGB, des;
    // Optional, unlike the stats lists below, so having no list can be told from having an empty
    // one.
    std::optional<std::vector<std::string>> pic;
    std::vector<float> offset, picPos, describePos, exitPos;
    std::vector<int> chessBgSize, chessFrameSize;
    // Each needs at least two names to give its condition below; further names are ignored there.
    std::vector<std::string> victoryStats, failStats, limitStats;
    PuzzlePairs<float> victoryPos, failPos, limitPos;

    // Derived once while the row is read, each from the stats list of the same name, and empty if
    // that list is too short.
    std::optional<ConditionShowData> victoryStatsCondition, failStatsCondition, limitStatsCondition;

    static std::optional<ConditionShowData> GetConditionShowData(const std::vector<std::string>& names);

    void UpdatePropertyFrom(const MetaRow& row) override;
};
BOOST_DESCRIBE_STRUCT(PuzzleCheckerboard_QRVMeta::ConditionShowData, (), (bgSpriteName, titleKey))
DESCRIBE_RECORD(PuzzleCheckerboard_QRVMeta,
                (sizeH, sizeW, pic, offset, picPos, chessBgSize, chessFrameSize, chessBgRGB, boardBgRGB, prefabZoom,
                 victoryStats, victoryPos, failStats, failPos, limitStats, limitPos, describePos, des, exitPos, sn),
                (victoryStatsCondition, failStatsCondition, limitStatsCondition, GetConditionShowData))

// When a game of that variant is decided. Its pairs "taskParam" stand in the map of its resultType, 1 to 3.
struct PuzzleResult_QRVMeta : MetaBase<PuzzleResult_QRVMeta> {
    // A resultType outside 1 to 3 is accepted, but leaves all three maps empty.
    int resultType, taskType, sn;

    // At most one of these is filled in a record: with resultType 3 it is dicTaskParamChoice. A
    // task that occurs twice in the cell makes the reading throw.
    ILDictionary<int, int> dicTaskParamSuccess, dicTaskParamFailure, dicTaskParamChoice;

    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(PuzzleResult_QRVMeta, (resultType, taskType, sn),
                (dicTaskParamSuccess, dicTaskParamFailure, dicTaskParamChoice))

struct PuzzleMiniItemBuy_QRVMeta : MetaBase<PuzzleMiniItemBuy_QRVMeta> {
    std::string backup, name, title, desc, use_desc, resource, resource_pck, resource_sub_1, resource_sub_2;
    int type, order, unlock_level, unlock_num, buy_able, buy_num, bug_limit, buy_price, buy_price_s, sn;
};
DESCRIBE_RECORD(PuzzleMiniItemBuy_QRVMeta,
                (backup, type, name, order, unlock_level, unlock_num, title, desc, use_desc, resource, resource_pck,
                 resource_sub_1, resource_sub_2, buy_able, buy_num, bug_limit, buy_price, buy_price_s, sn),
                ())

struct PuzzleMiniLevelList_QRVMeta : MetaBase<PuzzleMiniLevelList_QRVMeta> {
    int sort, levelId, levelType, difficulty, unlocking_condition, cost, star, revive, award, sn;
};
DESCRIBE_RECORD(PuzzleMiniLevelList_QRVMeta,
                (sort, levelId, levelType, difficulty, unlocking_condition, cost, star, revive, award, sn), ())

struct PuzzleMiniStarBox_QRVMeta : MetaBase<PuzzleMiniStarBox_QRVMeta> {
    int sort, costStar, reward, sn;
};
DESCRIBE_RECORD(PuzzleMiniStarBox_QRVMeta, (sort, costStar, reward, sn), ())

// No table fills the four below.

struct PuzzleMiniBattleMeta : MetaBase<PuzzleMiniBattleMeta> {
    std::string chessboard, icon, dropId, title, desc;
    // `intId` is the record's id as a number. It is not a column: UpdatePropertyFrom parses it and
    // enters the record under it.
    int time, intId;

    using MetaBase::GetMeta;
    // Would hide the base's GetMeta by name, were it not for the using declaration above. A miss
    // returns null, so callers have to check.
    static const PuzzleMiniBattleMeta* GetMeta(int intId);  // logs a miss
    static const PuzzleMiniBattleMeta* GetRandomMeta();     // throws without records

    struct Index {
        // Holds the addresses of the records, which must therefore stay where they are while the
        // index is in use.
        ILDictionary<int, const PuzzleMiniBattleMeta*> byIntId;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
// GetMeta is overloaded, so the cast tells the description which one is meant.
DESCRIBE_RECORD(PuzzleMiniBattleMeta, (chessboard, time, icon, dropId, title, desc),
                (intId, (const PuzzleMiniBattleMeta*(int))GetMeta, GetRandomMeta))

struct PuzzleMiniElement_QRVMeta : MetaBase<PuzzleMiniElement_QRVMeta> {
    std::string name, group, layer, prefab, resource, ground_layer, tap_anim, tap_fx, erase_anim, erase_fx, erase_sound;
    // The can_ fields are numbers and not bools, so values other than 0 and 1 survive the reading.
    int width, height, level, erase_color, tap_under_layer, can_swap, can_drop, can_shuffle, can_erase, frozen,
        explore_block, spread_block, hide_object, pass_same_level_msg, pass_neighbor_msg, can_match, sn;
};
DESCRIBE_RECORD(PuzzleMiniElement_QRVMeta,
                (name, group, layer, width, height, level, erase_color, prefab, resource, ground_layer, tap_anim,
                 tap_fx, tap_under_layer, erase_anim, erase_fx, erase_sound, can_swap, can_drop, can_shuffle, can_erase,
                 frozen, explore_block, spread_block, hide_object, pass_same_level_msg, pass_neighbor_msg, can_match,
                 sn),
                ())

struct PuzzleMiniGoal_QRVMeta : MetaBase<PuzzleMiniGoal_QRVMeta> {
    std::string name, resource;
    float scale;
    int sn;
};
DESCRIBE_RECORD(PuzzleMiniGoal_QRVMeta, (name, resource, scale, sn), ())

struct PuzzleMiniSwap_QRVMeta : MetaBase<PuzzleMiniSwap_QRVMeta> {
    std::string empty, normal, line_h, line_v, bomb, color_erase, square_erase, coin, tire, hanoi, collection,
        energy_bomb, match_bomb, ball;
    // The texts above start out empty by themselves, but this number is unset until a row fills
    // it.
    int sn;
};
DESCRIBE_RECORD(PuzzleMiniSwap_QRVMeta,
                (empty, normal, line_h, line_v, bomb, color_erase, square_erase, coin, tire, hanoi, collection,
                 energy_bomb, match_bomb, ball, sn),
                ())

}  // namespace game
