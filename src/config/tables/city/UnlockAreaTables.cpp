/*
 * Loads the areas around the city, the events in them and the bubbles on their covers. An area
 * derives its position from its id, splits its pair cells and then enters the indexes, which
 * answer what comes next in the order of unlocking and which areas wait for a building, chapter,
 * mission or earlier area. The areas with an outline are also handed out through one shared queue.
 */
#include "config/tables/city/UnlockAreaTables.h"

#include "config/constants/CityMeasures.h"
#include "config/grids/CityGrid.h"
#include "config/records/BindTables.h"
#include "config/tables/battle/NpcTables.h"
#include "config/tables/story/InnermapStoryTables.h"
#include "foundation/log/OutputLogger.h"

namespace game {

void BindUnlockAreaTables(TableRegistry& tables) {
    tables.Add<AreaQueue, InnermapMeta::PuzzleMiniLevelType, InnermapMeta::PuzzleMiniData, InnermapMeta,
               InitialEventMeta, UnlockAreaBubbleMeta>();
}

const InnermapMeta* AreaQueue::Peek() const {
    if (_areas.empty()) throw std::out_of_range("The queue of areas is empty");
    return _areas.front();
}

const InnermapMeta* AreaQueue::Dequeue() {
    // Peek throws on an empty queue, so pop_front, which is undefined on an empty deque, is never
    // reached then.
    const InnermapMeta* area = Peek();
    _areas.pop_front();
    return area;
}

// The order of the last steps counts: AddToIndexes uses preNeedUnlockId, outlineOrder and
// exploreNeedBuilding as keys, so the cells and pairs must be read before it.
void InnermapMeta::UpdatePropertyFrom(const MetaRow& row) {
    Translate(explorationDesc, explorationReportDesc);
    forcePlayTimeLine = timeLineForce == 1;
    ReadCell(row, "outline", outlineOrder);
    ReadCell(row, "innermapMissionIdNew", innermapMissionId);
    ReadCell(row, "innermapId", preNeedUnlockId);
    ReadCell(row, "explorationReportHero", explorationReportHero, ",");
    ReadCell(row, "explorationReportBuild", explorationReportBuild, ",");
    ReadCell(row, "explorationReportChest", explorationReportChest, ",");
    ReadCell(row, "frogParam", dicFrogParam);
    ReadCell(row, "coverMonster", innermapMonsters, ",|");
    // The cover of the first pair: "c|m,d|n" gives c, as the text before the first bar.
    if (innermapMonsters) monsterCover = Split(row.ReadString("coverMonster"), '|').front();
    Place();
    ReadPairs(row);
    AddToIndexes();
}

void InnermapMeta::Place() {
    // The id must be a number, since both coordinates are worked out from it.
    index = Parse<int>(id);
    const Vector2Int area = CityGrid::UnlockIdToAreaCoord(index);
    const Vector2Int corner = CityGrid::UnlockIdToCoordinate(index);
    areaX = area.x;
    areaY = area.y;
    x = corner.x;
    y = corner.y;
    size = CityMeasures::UNLOCK_AREA_SIZE;
}

void InnermapMeta::ReadPairs(const MetaRow& row) {
    // A cell that is not a pair changes nothing, so resType stays -1 for an area without a price.
    if (const auto price = ParseExactPair<int>(row.ReadString("needResource"), '|'))
        std::tie(resType, resNeed) = *price;
    if (const auto tile = ParseExactPair<int>(enventpos, '|')) std::tie(eventBubbleX, eventBubbleY) = *tile;
    if (const auto building = ParseExactPair<int>(exploration, '|')) {
        // "12|3" asks for building 12 at level 3. The number goes back to text because byBuilding
        // has string keys.
        exploreNeedBuilding = fmt::to_string(building->first);
        exploreNeedBuildingLevel = building->second;
    }
    if (const auto trigger = ParseLeadingPair<int>(row.ReadString("triggerEvent"), '|')) {
        // "1|30" gives OldPuzzleMini with level 30.
        puzzleMiniData = {static_cast<PuzzleMiniLevelType>(trigger->first), trigger->second};
    }
}

void InnermapMeta::AddToIndexes() const {
    Index& areas = Indexes();
    // Areas without a condition are skipped, or they would all gather under the empty key.
    if (!preNeedUnlockId.empty()) areas.byEarlierArea.Add(preNeedUnlockId, id);
    if (!exploreNeedBuilding.empty()) areas.byBuilding.Add(exploreNeedBuilding, id);
    if (!needChapter.empty()) areas.byChapter.Add(needChapter, id);
    if (!exploreMission.empty()) areas.byMission.Add(exploreMission, id);
    if (!coverId.empty()) areas.withCover.push_back(id);
    if (outlineOrder > 0) {
        // Keeps the list sorted while it loads, and areas with an equal outlineOrder in the order
        // of their rows: a second 3 goes behind the first and before a 4.
        const auto place = std::ranges::upper_bound(areas.outlined, outlineOrder, {}, &InnermapMeta::outlineOrder);
        areas.outlined.insert(place, this);
    }

    // An area without an order is logged and stays out of the order of unlocking, but keeps the
    // entries made above.
    if (order == -1) return OutputLogger::Error("innermap order wrong");
    areas.byOrder.Add(order, id);
    if (order == 1) areas.first = this;
}

const InnermapUnlockMeta* InnermapMeta::unlockStory() const {
    return innermapUnlockId.empty() ? nullptr : InnermapUnlockMeta::Get(innermapUnlockId);
}

bool InnermapMeta::HasReportDisplay() const {
    return explorationReportHero || explorationReportBuild || explorationReportChest || !explorationReportDesc.empty();
}

int64_t InnermapMeta::GetFightPower() const {
    return NpcMeta::HasMeta(monsterid) ? NpcMeta::Get(monsterid)->power : power;
}

std::optional<std::string> InnermapMeta::GetMonserIdByCoverId(std::string_view cover) const {
    if (cover.empty() || !innermapMonsters) return "";
    return innermapMonsters->TryGetValue(cover);
}

int InnermapMeta::GetInnermapIdIntByOrder(int order) {
    const std::string* areaId = orderMap().Find(order);
    return areaId ? Parse<int>(*areaId) : -1;
}

std::string InnermapMeta::GetNextUnlockID(std::string_view areaId) {
    const InnermapMeta* area = Get(areaId);
    if (!area) return {};
    // Bounds the search so that the last area ends it. With 5 areas, a start at order 3 tries 4 to
    // 8 and skips gaps on the way. The sum is made in 64 bits and capped, so neither it nor
    // ++order can overflow.
    const int last = static_cast<int>(std::min<int64_t>(int64_t{area->order} + GetMetaTotalCount(), INT32_MAX));
    for (int order = area->order; order < last;) {
        if (const std::string* next = orderMap().Find(++order)) return *next;
    }
    return {};
}

const InnermapMeta* InnermapMeta::GetNextUnlock(std::string_view areaId) {
    const std::string next = GetNextUnlockID(areaId);
    return next.empty() ? nullptr : Get(next);
}

Ref<AreaQueue> InnermapMeta::GetOutlineOrderQueue() {
    // The first call must come after the load, since a queue filled from an empty list would stay
    // without areas.
    static const Ref<AreaQueue> shared = [] {
        const auto queue = MakeRef<AreaQueue>();
        for (const InnermapMeta* area : outLineOrders()) queue->Enqueue(area);
        return queue;
    }();
    return shared;
}

void InitialEventMeta::UpdatePropertyFrom(const MetaRow&) {
    hasAvailableFog = CityGrid::PositonInCityRange(fogEmptyPosX, fogEmptyPosY) && fogEmptySize > 0;
    const auto isSame = [&](const InitialEventMeta* other) {
        return other->x == x && other->y == y && other->value == value;
    };
    // Events with the same region, place and value are indexed once, by the first row, even if
    // their `display` differs.
    if (std::ranges::none_of(Indexes().byRegion[region], isSame)) Indexes().byRegion.Add(region, this);
}

std::optional<std::vector<const InitialEventMeta*>> InitialEventMeta::GetEvents(std::string_view areaId,
                                                                                bool isNextUnlock) {
    if (isNextUnlock) return Indexes().byRegion.TryGetValue(areaId);
    // A copy, so the erasing below leaves the index whole for later calls.
    std::vector<const InitialEventMeta*> events = Indexes().byRegion[areaId];
    std::erase_if(events, [](const InitialEventMeta* event) { return event->display != 0; });
    return events;
}

void UnlockAreaBubbleMeta::UpdatePropertyFrom(const MetaRow& row) {
    ReadCell(row, "textContent", texts);
    // A set, so a cover with several bubbles is listed once.
    Indexes().covers.insert(coverId);
}

}  // namespace game
