/*
 * Turns what happens to one hero into keys on his blackboard and works out from them the state he
 * is in. Init fetches a new tree and board, fills in starting values and watches four keys; when
 * one of them changes, OnStateChanged derives the state again from the whole board and stores it
 * with the visibility. Commands write their order and parameters to the same board. Bubbles pass
 * through one gate that compares priorities, and GetBubbleType picks the talk that fits the
 * current state. Init has to come before any command, since Board throws without a blackboard.
 */
#include "city/heroes/HeroElement.h"

#include "city/grid/CityUtils.h"
#include "city/heroes/HeroEntity.h"
#include "city/heroes/HeroHelper.h"
#include "city/heroes/tree/HeroBehaviourTree.h"
#include "city/model/MapLandVO.h"
#include "city/paths/PathFinderManager.h"
#include "city/paths/PathFinderProcessor.h"
#include "config/Language.h"
#include "config/tables/settings/Settings.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "map/framework/layout/MapUtils.h"

namespace game {
namespace {

// What it means to be stationed at a building: the state, and what a hero in the plain state Station talks about.
struct StationKind {
    std::string_view group;
    // These defaults are also the answer for a building whose group is in no table: he is hidden
    // and says nothing.
    HeroState state = HeroState::Hide;
    HeroBubbleType talk = HeroBubbleType::None;
};

// Looks up the station's building by its group. Without a building he gets the plain state Station
// and no talk; a car port gives Station with construction talk; other groups come from the table.
// The talk column matters even for rows with a state of their own, because StartWokerWork sets
// Station directly: a worker at a farm then still gets StationFood from here.
StationKind StationOf(const Blackboard& board) {
    using Group = BuildingMeta::GroupId;
    static constexpr StationKind kinds[] = {
        {Group::Farm, HeroState::StationFarm, HeroBubbleType::StationFood},
        {Group::IronFactory, HeroState::StationIron, HeroBubbleType::StationIron},
        {Group::OilPowerPlant, HeroState::StationOilPower, HeroBubbleType::StationOil},
        {Group::Hospital, HeroState::StationHospital, HeroBubbleType::StationHospital},
        {Group::InfantryTrainCamp, HeroState::StationInfantryTrainCamp, HeroBubbleType::StationInfantry},
        {Group::ArcherTrainCamp, HeroState::StationArcherTrainCamp, HeroBubbleType::StationArcher},
        {Group::CavalryTrainCamp, HeroState::StationCavalryTrainCamp, HeroBubbleType::StationRider},
        {Group::VehicleTrainCamp, HeroState::StationVehicleTrainCamp},
        {Group::ResearchCenter, HeroState::Hide, HeroBubbleType::StationResearch},
        {Group::Sawmill, HeroState::Hide, HeroBubbleType::StationWood},
    };
    const MapLandVO* building = HeroHelper::Building(BlackboardName::STATION_LAND.Of(board));
    if (!building) return {.state = HeroState::Station};
    const std::string_view group = building->groupId;
    if (std::ranges::count(BuildingMeta::carPorts, group) > 0)
        return {group, HeroState::Station, HeroBubbleType::StationConstruct};
    const StationKind* found = std::ranges::find(kinds, group, &StationKind::group);
    return found == std::end(kinds) ? StationKind() : *found;
}

Value AskAboutWork(ScriptCall method, const Blackboard& board) {
    return HotFixUtilHelper::Ask(method, {BlackboardName::WORKING_QUEUE.Of(board)});
}

// Has a side effect besides the state it returns: BUILDING_ID is stored, and HeroEntity reads it
// to place a hero in the state Building. Research and training hide him; kinds without a case,
// such as Cure, count as Working.
HeroState StartWork(Blackboard& board) {
    BlackboardName::BUILDING_ID.Set(
        board, AskAboutWork("HeroHotfix::GetWorkBuilding", board).Number<int64_t>("GetWorkBuilding"));
    switch (AskAboutWork("HeroHotfix::GetHeroWorkType", board).As<HeroWorkType>()) {
        case HeroWorkType::Build: return HeroState::Building;
        case HeroWorkType::Tech:
        case HeroWorkType::Train: return HeroState::Hide;
        default: return HeroState::Working;
    }
}

// Asks the script again instead of keeping the answer StartWork had, so the talk fits the queue as
// it is at this moment.
HeroBubbleType TalkAtWork(const Blackboard& board) {
    switch (AskAboutWork("HeroHotfix::GetHeroWorkType", board).As<HeroWorkType>()) {
        case HeroWorkType::Build: return HeroBubbleType::WorkingConstruct;
        case HeroWorkType::Tech: return HeroBubbleType::WorkingResearch;
        case HeroWorkType::Cure: return HeroBubbleType::WorkingHospital;
        case HeroWorkType::Train: return HeroBubbleType::WorkingInfantry;
        default: return HeroBubbleType::None;
    }
}

// Without land or its event data there is nothing to say. Otherwise the display type picks the
// line: 7 gives ClearWood, while a number outside 6 to 11, such as 12, gives Search.
HeroBubbleType TalkAtClearing(const MapLandVO* land) {
    using enum HeroBubbleType;
    if (!land || !land->eventTableMeta) return None;
    switch (land->resDisplayType) {
        case 6: return ClearTomato;
        case 7: return ClearWood;
        case 8: return ClearWater;
        case 9: return ClearSteel;
        case 10: return ClearCoin;
        case 11: return ClearGas;
        default: return Search;
    }
}

}  // namespace

HeroElement::HeroElement() {
    UpdateDisplayData();
    set_width(1);
    set_height(1);
    set_maximumLevel(0);
    UpdateQuadTreePositon();
}

HeroElement::~HeroElement() = default;

void HeroElement::UpdateQuadTreePositon() {
    // He is filed under the city's position and not his own, so walking needs no update of the
    // tree, but a move of the city does.
    set_position(HeroHelper::OwnCityInTree());
}

// An entity that stays out of view is found by the signature when the element leaves the tree: so that never changes.
void HeroElement::UpdateDisplayData() {
    // The index is given out while the record has no context yet, and set_context below ends that.
    // Later calls therefore keep the first number: the first record made gets 0, the next 1.
    if (_display->context().IsNone()) _display->centerIndex = static_cast<int>(_recordsMade++);
    _display->type = ByteOf(MapObjectDisplayType::HERO);
    _display->set_context(this);
}

Blackboard& HeroElement::Board() const {
    if (!blackboard) throw std::logic_error("a HeroElement has no blackboard before Init");
    return *blackboard;
}

// Used both for recycling and for a new Init. The local reference keeps the entity alive through
// Unbind, which clears the link in this element. Raising the edition also makes path answers
// requested in the earlier life invalid, see ClearLand.
void HeroElement::DismissEntity() {
    if (const Ref shown = entity.Lock()) shown->Unbind();
    ++_display->edition;
}

void HeroElement::Init(std::string heroId, bool fixedPos, bool playsStationedAndWorking) {
    // This must come first: it replaces the board, so anything written to the old one before it
    // would be lost.
    InitBlackBoard();
    blackboard->name = id = std::move(heroId);
    isPlayStationedAndWorking = playsStationedAndWorking;
    // The key is left out when the place is not fixed, because placement asks whether it is set
    // and not what it holds.
    if (fixedPos) B_FIXED_POSITION.Set(Board(), true);
}

void HeroElement::Init(std::string heroId, std::string bornPos, bool playsStationedAndWorking) {
    Init(std::move(heroId), false, playsStationedAndWorking);
    B_SET_BORN_POSITION.Set(Board(), bornPos);
}

void HeroElement::InitBlackBoard() {
    using engine::behaviour::Change;
    // The old tree has to be stopped through the entity before the references to it are replaced
    // below.
    DismissEntity();
    behaviourTree = BTFactory::instance().Get();
    blackboard = &behaviourTree->blackboard();
    NeedUpdate();  // so that the map sees the new edition

    Blackboard& board = Board();
    HERO_STATE.Set(board, HeroState::Idle);
    B_UNDER_CONTROL.Set(board, false);
    B_BORN.Set(board, false);
    WORK_QUEUE_STATE.Set(board, HeroQueueStatus::Idle);
    B_TRANSPORT_OIL.Set(board, false);
    VISIBLE.Set(board, true);

    // These subscriptions belong to the board of the previous life and must not drive the new one.
    _observing.clear();
    for (const std::string_view key :
         {B_UNDER_CONTROL.text, B_BORN.text, WORK_QUEUE_STATE.text, B_TRANSPORT_OIL.text}) {
        _observing.push_back(board.Observe(key, [this](Change, Value) { OnStateChanged(); }));
    }
    // Setting the key reports nothing; its removal does. That covers both CancelPerform and
    // DeriveState dropping the performance for an oil transport.
    _observing.push_back(board.Observe(B_PERFORMING, [this](Change change, Value) {
        if (change == Change::Removed) HotFixUtilHelper::Tell("HeroHotfix::HeroBuildAccPerformanceOver", {id});
    }));
}

void HeroElement::OnStateChanged() {
    // DeriveState can run scripts, and those may recycle or re-initialise him. Both references
    // keep the element and this board alive, so the two writes below go to the board the state was
    // derived from.
    const Ref<HeroElement> self(this);
    const Ref board = blackboard;
    if (!board) return;
    const HeroState state = DeriveState(*board);
    HERO_STATE.Set(*board, state);
    VISIBLE.Set(*board, state != HeroState::Hide);
}

// The order of the tests is the order of precedence: enforced control beats birth, birth beats
// exploring, exploring beats oil transport, and the rest of the queue comes last. With control and
// transport both set, the result is UnderControll, and the transport shows once control is given
// back. Working or stationed heroes that may not play it fall through to Idle.
HeroState HeroElement::DeriveState(Blackboard& board) const {
    const HeroQueueStatus queue = WORK_QUEUE_STATE.Of(board);
    if (B_UNDER_CONTROL.Of(board)) return HeroState::UnderControll;
    if (B_BORN.Of(board)) return HeroState::Born;
    if (queue == HeroQueueStatus::Exploring) return HeroState::Exploring;
    if (B_TRANSPORT_OIL.Of(board)) {
        board.Unset(B_PERFORMING);
        return HeroState::Transporting;
    }
    if (queue == HeroQueueStatus::Working && isPlayStationedAndWorking) return StartWork(board);
    if (queue == HeroQueueStatus::Stationed && isPlayStationedAndWorking) {
        // HERO_STATE still holds the previous state here, since the caller stores the new one
        // afterwards. The flag is thus true when he comes to the station from a state that does
        // not count as working.
        B_FIRST_GO_STATION.Set(board, !IsWorking(HERO_STATE.Of(board)));
        return StationOf(board).state;
    }
    if (queue == HeroQueueStatus::Gathering) {
        // If he is already clearing, the state stays the same and would not show that the order is
        // new, so the interrupt does.
        if (HERO_STATE.Of(board) == HeroState::ClearLand) B_INTERRUPT.Set(board, true);  // for the new order
        return HeroState::ClearLand;
    }
    return HeroState::Idle;
}

void HeroElement::BornComplete() {
    B_BORN_COMPLETE.Set(Board(), true);
    // Low priority lets any later bubble replace the greeting.
    ShowBubble(Language::GetContent("cityBuyHeroText12"), 5, BubblePriority::Low);
}

bool HeroElement::IsWorking(HeroState state) const {
    return HeroHelper::Working(state);
}

Vector3 HeroElement::entityPosition() const {
    return entity && entity->transform ? entity->transform->Position() : Vector3();
}

void HeroElement::AssignHeroGoToTile(MapCell cell) {
    B_CLICK_CELL.Set(Board(), true);
    V_CLICK_CELL.Set(Board(), cell);
}

void HeroElement::TransportOil(int64_t buildingId) {
    B_TRANSPORT_OIL.Set(Board(), true);
    OIL_TILE_ID.Set(Board(), buildingId);
}

void HeroElement::RefreshOnBuildingMove(int64_t buildingId) {
    // A hero stationed elsewhere, or not stationed, carries on undisturbed.
    if (HeroHelper::Stationing(State()) && STATION_LAND.Of(Board()) == buildingId) B_INTERRUPT.Set(Board(), true);
}

void HeroElement::ClearLand(MapLandVO& land) {
    // Stored before the request because the answer reads the land from the board, as does the talk
    // while clearing.
    V_TARGET_LAND.Set(Board(), &land);
    if (!entity) return engine::Log::Error("ClearLan  HeroElement null！！！");
    // The path may arrive after he was recycled or initialised again. The weak reference covers an
    // element that is gone, the edition one that lives on as another hero.
    const auto found = [self = Weak(this), life = _display->edition](const std::optional<CellPath>& path) {
        // A failed search is reported too, as an empty path, so the script still gets an answer.
        if (self && self->_display->edition == life) self->CountMoveTimeCallBack(path.value_or(CellPath()));
    };
    const Cell dest = PathFinderManager::instance().GetCell(land.x(), land.y());
    PathFinderProcessor::instance().Request(*PathAsyncRequest::Make(entity->GetMyTile(), dest, found));
}

void HeroElement::CountMoveTimeCallBack(const CellPath& path) const {
    const float cells = HeroHelper::GetAngelByPoints(path) + static_cast<float>(path.size());
    // The helper's result counts as extra cells on top of the path's length. With 10 cells in
    // total, a width of 2 and a speed of 5, for example, this is 10 * 2 / 5 * 0.5 * 1000 = 2000.
    const float milliseconds = cells * CityConst::CityRealWidth / Settings::Current().cityWorkerRunSpeed * 0.5f * 1000;
    const Value estimate = MakeRef<engine::List>(std::vector<Value>{id, V_TARGET_LAND.Of(Board()), milliseconds});
    HotFixUtilHelper::Tell("HeroHotfix::ClearLand", {estimate});
}

void HeroElement::Perform(MapLandVO* land) {
    PERFORMANCE_TARGET_LAND.Set(Board(), land);
    B_PERFORMING.Set(Board(), true);
}

void HeroElement::StartWokerWork(int64_t buildingId, int64_t stationId) {
    // Written directly, without DeriveState, so it holds until a watched key changes and the state
    // is derived anew.
    HERO_STATE.Set(Board(), HeroState::Station);
    BUILDING_ID.Set(Board(), buildingId);
    STATION_LAND.Set(Board(), stationId);
    // The opposite errand is removed before the new one is set, so the board does not hold both;
    // EndWorkerWork mirrors this.
    Board().Unset(WORKER_GOTO_HOME);
    Board().Set(WORKER_GOTO_WORK);
}

void HeroElement::EndWorkerWork(int64_t stationId) {
    STATION_LAND.Set(Board(), stationId);
    Board().Unset(WORKER_GOTO_WORK);
    Board().Set(WORKER_GOTO_HOME);
}

// The common start of the enforced commands; they add their type and parameters after it.
void HeroElement::SetControlled(const Callback& callback) {
    // Reporting the previous command may run its callback, which may change this hero's life. The
    // reference keeps the board valid for the lines after it.
    const Ref<Blackboard> board(&Board());
    B_UNDER_CONTROL.Set(*board, true);
    B_INTERRUPT.Set(*board, true);
    // The earlier command must be reported before the new callback is stored, or the new one would
    // be told of a failure that is not its own.
    ReportEnforcedCommand(*board, false);
    if (callback) ENFORCE_COMPLETE_CALLBACK.Set(*board, callback);
}

void HeroElement::EnforceMove(Vector3 worldPoint, const Callback& callback, const Value&) {
    const Ref<Blackboard> board(&Board());
    SetControlled(callback);
    const Vector2Int tile = CityUtils::WorldPostoCityGridPos(worldPoint, MapUtils::selfCityX, MapUtils::selfCityY);
    HERO_CONTROLLED_TYPE.Set(*board, HeroControlledType::Move);
    // The target is kept in the city's own frame, the reverse of HeroEntity::SetNPCPos. With the
    // pivot at (10, 0, 0) and no turn, the world point (13, 0, 0) becomes (3, 0, 0).
    ENFORCE_MOVE_TO_POS.Set(*board, HeroHelper::CityTurn().Inverse() * (worldPoint - HeroHelper::OwnCityPivot()));
    ENFORCE_MOVE_TO_CELL.Set(*board, PathFinderManager::instance().GetCell(tile.x, tile.y));
}

void HeroElement::EnforceMove(MapCell cell, const Callback& callback, const Value&, std::string_view, float) {
    // Goes through the world position so that both forms of the move fill the same keys.
    const Vector3 local = cell.position();
    EnforceMove(CityUtils::CityFloatGridPosToWorldPos(local.x, local.y, MapUtils::selfCityX, MapUtils::selfCityY),
                callback);
}

void HeroElement::EnforcePlayAnim(NpcAnimateType animation, float time, const Callback& callback) {
    const Ref<Blackboard> board(&Board());
    SetControlled(callback);
    HERO_CONTROLLED_TYPE.Set(*board, HeroControlledType::PlayAnim);
    ENFORCE_ANIMATION.Set(*board, animation);
    ENFORCE_ANIMATION_TIME.Set(*board, time);
}

void HeroElement::ShowBubble(std::string text, float displayTime, BubblePriority priority) {
    ShowBubble(*BubbleVo::Make(std::move(text), displayTime, priority));
}

void HeroElement::ShowBubble(Value skillVo) {
    const auto seconds = static_cast<float>(Settings::Current().skillTriggerAutoDisappearTime);
    ShowBubble(*BubbleVo::Make(BubbleType::Skill, BubblePriority::High, seconds, std::move(skillVo)));
}

void HeroElement::ShowBubble(HeroBubbleType heroBubbleType, float displayTime, BubblePriority priority,
                             MapLandVO* land) {
    const Ref record = BubbleVo::Make(heroBubbleType, displayTime, priority);
    record->targetLand = land;
    ShowBubble(*record);
}

// The other forms end here. The start time and hero are stamped on an accepted record, and the
// entity measures the display time from that moment.
void HeroElement::ShowBubble(BubbleVo& record) {
    const BubbleVo* shown = BUBBLE_VO.Of(Board()).If<BubbleVo>();
    // An equal priority replaces the shown bubble: Low gives way to Low, but Middle stays when Low
    // arrives.
    if (shown && shown->priority > record.priority) return;
    record.startTime = engine::Clock::RealNow();
    record.heroId = id;
    BUBBLE_VO.Set(Board(), &record);
}

HeroBubbleType HeroElement::GetBubbleType() const {
    // State would throw without a board, so a hero before Init is answered here with no talk.
    if (!blackboard) return HeroBubbleType::None;
    switch (State()) {
        case HeroState::Idle: return HeroBubbleType::Idle;
        case HeroState::Station: return StationOf(Board()).talk;
        case HeroState::StationFarm: return HeroBubbleType::StationFood;
        case HeroState::StationWater: return HeroBubbleType::StationWater;
        case HeroState::StationWood: return HeroBubbleType::StationWood;
        case HeroState::Working: return TalkAtWork(Board());
        case HeroState::ClearLand: return TalkAtClearing(V_TARGET_LAND.Of(Board()));
        case HeroState::Building: return HeroBubbleType::WorkingConstruct;
        case HeroState::TrainInfantry: return HeroBubbleType::WorkingInfantry;
        case HeroState::TrainArcher: return HeroBubbleType::WorkingArcher;
        case HeroState::TrainRider: return HeroBubbleType::WorkingRider;
        case HeroState::Exploring: return HeroBubbleType::Exploring;
        default: return HeroBubbleType::None;
    }
}

}  // namespace game
