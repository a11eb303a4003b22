#pragma once

// The square areas around the city, which are unlocked one after the other.

#include "config/records/MetaBase.h"

#include <set>

namespace game {

struct InnermapMeta;
struct InnermapUnlockMeta;

// Areas that wait for their turn. Main thread only.
class AreaQueue : public Object {
public:
    int Count() const { return static_cast<int>(_areas.size()); }
    void Enqueue(const InnermapMeta* area) { _areas.push_back(area); }

    // Both throw std::out_of_range when there is none.
    const InnermapMeta* Peek() const;
    const InnermapMeta* Dequeue();

private:
    std::deque<const InnermapMeta*> _areas;

    BOOST_DESCRIBE_CLASS(AreaQueue, (), (Count, Enqueue, Peek, Dequeue), (), ())
};

// One area. Its id is its place in the grid of areas.
struct InnermapMeta : MetaBase<InnermapMeta> {
    enum class PuzzleMiniLevelType : int32_t { OldPuzzleMini = 1, NewPuzzleMini };
    BOOST_DESCRIBE_NESTED_ENUM(PuzzleMiniLevelType, OldPuzzleMini, NewPuzzleMini)

    // The puzzle level that an area's event opens.
    struct PuzzleMiniData {
        PuzzleMiniLevelType levelType{};
        int levelId = 0;
    };
    using AreaIds = Grouped<std::string, std::string>;

    std::string getDrop, timeLineName, enventpos, exploration, explorationReward, monsterid, title, storyText, coverId,
        innermapUnlockId, explorationDesc, needChapter, exploreMission, explorationReportDesc;
    int order = -1, defaultState, needLevel, power, timeLineRotate, timeLineForce, explorationTime, camerGird, chapter;

    int index, areaX, areaY;
    int x, y, size;  // in tiles
    int outlineOrder, resType = -1, resNeed, eventBubbleX = -1, eventBubbleY = -1, exploreNeedBuildingLevel;
    bool forcePlayTimeLine;
    std::string innermapMissionId, preNeedUnlockId, monsterCover, exploreNeedBuilding;
    std::optional<std::vector<std::string>> explorationReportHero, explorationReportBuild, explorationReportChest;
    std::optional<ILDictionary<std::string, std::string>> innermapMonsters;  // by cover
    LastWins<int, float> dicFrogParam;
    std::optional<PuzzleMiniData> puzzleMiniData;

    const InnermapUnlockMeta* unlockStory() const;  // null when it has none
    bool HasReportDisplay() const;
    int64_t GetFightPower() const;  // its monster's, or else its own
    bool IsAreaHasMonstersToFight() const { return innermapMonsters && !innermapMonsters->empty(); }

    // Empty for no cover and for an area without monsters; nothing when only this cover has none.
    std::optional<std::string> GetMonserIdByCoverId(std::string_view cover) const;

    // The order of unlocking, which may have gaps. A miss is empty, -1 or null.
    static const InnermapMeta* firstArea() { return Indexes().first; }
    static const FirstWins<int, std::string>& orderMap() { return Indexes().byOrder; }
    static const std::string& GetInnermapIdByOrder(int order) { return orderMap()[order]; }
    static int GetInnermapIdIntByOrder(int order);
    static std::string GetNextUnlockID(std::string_view areaId);
    static const InnermapMeta* GetNextUnlock(std::string_view areaId);

    // The areas that wait for something.
    static OptionalList<std::string> GetBuildingLevelEffectedAreas(std::string_view group) {
        return Indexes().byBuilding.Group(group);
    }
    static OptionalList<std::string> GetChapterMissionEffectedAreas(std::string_view chapterId) {
        return Indexes().byChapter.Group(chapterId);
    }
    static OptionalList<std::string> GetCanExploreAreaAfterUnlock(std::string_view areaId) {
        return Indexes().byEarlierArea.Group(areaId);
    }
    static const AreaIds& chapterMissionMap() { return Indexes().byChapter; }
    static const AreaIds& exploreMissionMap() { return Indexes().byMission; }
    static std::span<const std::string> cityHallRebuiltRefreshAreas() { return Indexes().withCover; }

    // The queue is filled from the list on the first call, and not again by a reload: what one caller takes is gone
    // for all.
    static std::span<const InnermapMeta* const> outLineOrders() { return Indexes().outlined; }
    static Ref<AreaQueue> GetOutlineOrderQueue();

    struct Index {
        const InnermapMeta* first = nullptr;
        FirstWins<int, std::string> byOrder;
        AreaIds byBuilding, byChapter, byMission, byEarlierArea;
        std::vector<std::string> withCover;
        std::vector<const InnermapMeta*> outlined;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;

private:
    void Place();
    void ReadPairs(const MetaRow& row);
    void AddToIndexes() const;
};
DESCRIBE_RECORD(InnermapMeta,
                (getDrop, timeLineName, enventpos, exploration, explorationReward, monsterid, title, storyText, coverId,
                 innermapUnlockId, explorationDesc, needChapter, exploreMission, explorationReportDesc, order,
                 defaultState, needLevel, power, timeLineRotate, timeLineForce, explorationTime, camerGird, chapter),
                (index, areaX, areaY, x, y, size, outlineOrder, resType, resNeed, eventBubbleX, eventBubbleY,
                 exploreNeedBuildingLevel, forcePlayTimeLine, innermapMissionId, preNeedUnlockId, monsterCover,
                 exploreNeedBuilding, explorationReportHero, explorationReportBuild, explorationReportChest,
                 innermapMonsters, dicFrogParam, puzzleMiniData, unlockStory, HasReportDisplay, GetFightPower,
                 IsAreaHasMonstersToFight, GetMonserIdByCoverId, firstArea, orderMap, GetInnermapIdByOrder,
                 GetInnermapIdIntByOrder, GetNextUnlockID, GetNextUnlock, GetBuildingLevelEffectedAreas,
                 GetChapterMissionEffectedAreas, GetCanExploreAreaAfterUnlock, chapterMissionMap, exploreMissionMap,
                 cityHallRebuiltRefreshAreas, outLineOrders, GetOutlineOrderQueue))
BOOST_DESCRIBE_STRUCT(InnermapMeta::PuzzleMiniData, (), (levelType, levelId))

// An event that is in an area from the start. No table feeds it.
struct InitialEventMeta : MetaBase<InitialEventMeta> {
    std::string region, value;
    int x, y, display, fogEmptyPosX, fogEmptyPosY, fogEmptySize;

    bool hasAvailableFog;

    // For the area that is unlocked next: all its events, or nothing. For others: those whose `display` is 0.
    static std::optional<std::vector<const InitialEventMeta*>> GetEvents(std::string_view areaId, bool isNextUnlock);

    struct Index {
        Grouped<std::string, const InitialEventMeta*> byRegion;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(InitialEventMeta, (region, value, x, y, display, fogEmptyPosX, fogEmptyPosY, fogEmptySize),
                (hasAvailableFog, GetEvents))

// What is said on a cover, and how often.
struct UnlockAreaBubbleMeta : MetaBase<UnlockAreaBubbleMeta> {
    std::string coverId;
    float duration, delayMin, delayMax;

    std::optional<std::vector<std::string>> texts;  // language keys

    static const std::set<std::string>& walkAroundCovers() { return Indexes().covers; }

    struct Index {
        std::set<std::string> covers;
    };
    void UpdatePropertyFrom(const MetaRow& row) override;
};
DESCRIBE_RECORD(UnlockAreaBubbleMeta, (coverId, duration, delayMin, delayMax), (texts, walkAroundCovers))

}  // namespace game
