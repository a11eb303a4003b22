// The city's heroes, and who does what. All of it is keys on their blackboards; the namespaces at the end are what
// their trees ask of the scripts.
namespace Heroes {

const string builder = "102", woodcutter = "103", drillmaster = "104", farmer = "105", scout = "106";
const array<string> idlers = {"101", "107"};

const array<Vector2Int> sights = {Vector2Int(31, 22), Vector2Int(27, 23), Vector2Int(34, 23)};  // beyond the gate
const float secondsOut = 7, secondsSeen = 9;

HeroContent@ all;
MapLandVO@ site, clearing;
double clearingSince = -1;
int trips, clearings;

void Open() {
    @all = HeroContent::instance();
    all.Initialize();
    WorldMap::AddLayer(MapObjectDisplayType::HERO, HeroEntityPool(), all);
    WorldMap::AddLayer(MapObjectDisplayType::CITY_NPC_PATH, WaypointEntityPool(), WaypointContent::instance());
    ReportObstacles();
    Lands::onChanged.insertLast(OnLandChanged);
    CityAreas::onUnlocked.insertLast(function(area) { WalkableAreaManager::instance().UnlockBlock(area.metaId); });
    ApplicationFacade::instance().RegisterObserver("GetNpcArriveCleanLandNotice", all, function(arrival) { BeginClearing(); });

    all.Create(idlers[0], false, true);
    all.Create(idlers[1], "45,42", true);
    const array<string> workers = {builder, woodcutter, drillmaster, farmer, scout};
    for (uint i = 0; i < workers.length(); ++i) all.Create(workers[i], false, true);
    GameMain::OnUpdateEvent.Add(AwaitEntities);
}

HeroElement@ Get(const string&in id) { return all.GetHeroById(id); }
int64 FirstOf(const string&in group) { return OwnCity::model.GetFirstBuildingLand(group).buildingId; }

// A state that is written by hand must come after the first that the hero derives himself.
void AwaitEntities() {
    for (int i = 0; i < all.heroList.Count(); ++i) {
        if (cast<HeroElement>(all.heroList[i]).entity is null) return;
    }
    GameMain::OnUpdateEvent.Remove(AwaitEntities);
    Timer::Schedule(0.1f, AssignWork);
}

void AssignWork() {
    Get(idlers[1]).BornComplete();

    Get(drillmaster).SetWorkQueueState(BlackboardName::BUILDING_ID, FirstOf(BuildingMeta::GroupId::ArcherTrainCamp));
    Get(drillmaster).SetWorkQueueState(BlackboardName::HERO_STATE, HeroState::TrainArcher);

    Get(farmer).SetWorkQueueState(BlackboardName::STATION_LAND, FirstOf(BuildingMeta::GroupId::Farm));
    Get(farmer).SetWorkQueueState(HeroQueueStatus::Stationed);

    Explore();
    ClearNext();
    FollowUpgrades();
    GameMain::OnUpdateEvent.Add(ShowProgress);
}

// The nearest idle hero walks there. False when the tile is taken, or nobody is idle.
bool Send(Vector2Int tile) {
    const MapCell@ cell = PathFinderManager::instance().GetCell(tile.x, tile.y);
    const string id = all.GetLeisureHeroId(cell);
    if (cell is null || cell.isBlock || id.isEmpty()) return false;
    all.AssignedHeroGoToTile(cell);
    all.ShowHeroBubble(id, Language::GetContent("bubble_sent"), 2);
    return true;
}

// ---- Where they may stroll

void ReportObstacles() {
    WalkableAreaManager@ areas = WalkableAreaManager::instance();
    areas.Clear();
    for (uint i = 0; i < Lands::all.length(); ++i) {
        MapLandVO@ land = Lands::all[i];
        if (!Lands::IsRoad(land)) areas.AddObstacle(land.x(), land.y(), land.gridSize());
    }
}

void OnLandChanged(MapLandVO@ land) {
    ReportObstacles();
    all.RefreshOnBuildingMove(land.buildingId);
}

// ---- The builder goes to whatever is being upgraded

void FollowUpgrades() {
    Timer::Schedule(0.5f, FollowUpgrades);
    HeroElement@ hero = Get(builder);
    if (site !is null) {
        if (Upgrades::IsUnderWay(site)) return;
        @site = null;
        hero.SetWorkQueueState(HeroQueueStatus::Idle);
        return;
    }
    for (uint i = 0; i < Lands::all.length() && site is null; ++i) {
        if (Upgrades::IsUnderWay(Lands::all[i])) @site = Lands::all[i];
    }
    if (site is null) return;
    hero.SetWorkQueueState(BlackboardName::WORKING_QUEUE, @site);
    hero.SetWorkQueueState(HeroQueueStatus::Working);
}

// ---- The woodcutter goes round the trees and bushes within the walls, which stay

void ClearNext() {
    if (Get(woodcutter).blackboard.IsSet(BlackboardName::B_CLICK_CELL)) {  // a tap has sent him elsewhere
        Timer::Schedule(1, ClearNext);
        return;
    }
    array<MapLandVO@> covers;
    for (uint i = 0; i < Lands::all.length(); ++i) {
        if (Lands::all[i].eventTableMeta !is null && Lands::all[i].unlocked) covers.insertLast(Lands::all[i]);
    }
    @clearing = covers[covers.length() - 1 - clearings++ % covers.length()];
    clearing.resDisplayType = clearing.eventTableMeta.resourcetype;
    all.SendHeroClearLand(woodcutter, clearing);
}

void BeginClearing() {
    clearingSince = Clock::Now();
    clearing.cleanLandState = CoverCleanState::CLEANING;
}

void ShowProgress() {
    if (clearingSince >= 0) Get(woodcutter).SetClearLandProgress(float(Clock::Now() - clearingSince) / clearing.eventTableMeta.workTime);
}

void EndClearing() {
    clearingSince = -1;
    clearing.cleanLandState = CoverCleanState::NONE;
    Get(woodcutter).SetWorkQueueState(HeroQueueStatus::Idle);
    Timer::Schedule(1, ClearNext);
}

// ---- The scout vanishes into the fog, turns up again, and goes on

class Trip {
    Vector2Int tile;
    double endsAt;

    const MapCell@ Cell() const { return PathFinderManager::instance().GetCell(tile.x, tile.y); }
}

void Explore() {
    Trip trip;
    trip.tile = sights[trips++ % sights.length()];
    while (CityAreas::IsUnlocked(CityAreas::At(trip.tile))) trip.tile.y -= CityConst::UNLOCK_AREA_SIZE;
    if (trip.tile.y < 0) trip.tile.y = 0;  // before the lowest wall
    trip.endsAt = Clock::Now() + secondsOut;
    Get(scout).SetWorkQueueState(BlackboardName::WORKING_QUEUE, @trip);
    Get(scout).SetWorkQueueState(HeroQueueStatus::Exploring);
    Timer::Schedule(secondsOut + secondsSeen, Explore);
}

}

namespace HeroHotfix {

int64 GetWorkBuilding(MapLandVO@ site) { return site.buildingId; }
HeroWorkType GetHeroWorkType(MapLandVO@ site) { return HeroWorkType::Build; }
int64 GetRandBuildingIdByGroupId(const string&in group) { return Heroes::FirstOf(group); }
void HeroBuildAccPerformanceOver(const string&in) {}

// The hero, the land and the milliseconds of his way: a real game would ask its server now.
void ClearLand(List@ estimate) {
    HeroElement@ hero = Heroes::Get(string(estimate[0]));
    hero.SetWorkQueueState(BlackboardName::GATHER_QUEUE_VO, estimate[1]);
    hero.SetWorkQueueState(HeroQueueStatus::Gathering);
}

}

namespace BehaviourTreeHelper {

MapLandVO@ GetLandByGatherVo(MapLandVO@ order) { return order; }
void NpcArrivedTileNodeNotify(List@ arrival) { Heroes::EndClearing(); }

float GetExploreRemainTime(Heroes::Trip@ trip) { return float(trip.endsAt - Clock::Now()); }
const MapCell@ GetExploreCell(Heroes::Trip@ trip) { return trip.Cell(); }
Vector3 GetExplorePos(Heroes::Trip@ trip) { return trip.Cell().position(); }

}

namespace WorkQueueUtils {

// Nobody here is hired for one job.
void RecyleWorker(int64) {}

}
