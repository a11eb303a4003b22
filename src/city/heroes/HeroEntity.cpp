/*
 * Gives a hero a body on the map: it places him, moves him, plays his animation and lets him talk.
 * OnReinitialize ties the entity to a HeroElement and starts that hero's behaviour tree; Unbind
 * undoes this and can be called repeatedly. In between, OnUpdate moves him towards the last
 * destination, keeps the wanted animation playing and runs the bubble timer. His position is held
 * in the city's frame and turned into the map's through the pivot. A change of state or an
 * interrupt restarts the bubble rule.
 */
#include "city/heroes/HeroEntity.h"

#include "city/heroes/HeroHelper.h"
#include "city/heroes/looks/NPCComponent.h"
#include "city/heroes/tree/HeroBehaviourTree.h"
#include "city/model/MapLandVO.h"
#include "city/paths/PathFinderManager.h"
#include "config/Language.h"
#include "config/tables/story/GuideTables.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "foundation/text/Split.h"

namespace game {
namespace {

// A rule of placement that fails gives no cell, and the next is tried.
std::optional<MapCell> TryPlacing(const std::string& logPrefix, const auto& rule) {
    try {
        return rule();
    } catch (const std::exception& failure) {
        // The prefix tells which rule failed: "3," the station, "4," the building site, "5," the
        // tile of birth, "2," the heroes' hall.
        engine::Log::Error(logPrefix + failure.what());
        return {};
    }
}

}  // namespace

HeroEntity::HeroEntity() : _component(NPCComponent::Make(*MakeRef<PNNPCGetter>())) {
    set_name("HeroEntity");
    const Ref level = LodEntity::Make(0, 0);
    level->AddComponent(*_component);
    level->AddComponent(*MakeRef<NPCBubbleComponent>());
    AddLod(*level);
}

HeroEntity::~HeroEntity() = default;

void HeroEntity::OnReinitialize(MapDisplayData& record) {
    // An entity can be used again for another record, so the earlier hero's tree, links and
    // observers have to go first.
    Unbind();
    MapLodEntity::OnReinitialize(record);
    isOutsideRecyclable = false;
    const Ref<HeroElement> hero = NodeOf<HeroElement>(&record);
    if (!hero || !hero->behaviourTree) return;  // it is bound anew after Init

    // Held locally, as _tree and the element's link are weak here or may be replaced while scripts
    // run; the board below lives in this tree.
    const Ref tree = hero->behaviourTree;
    Blackboard& board = tree->blackboard();
    element = hero;
    hero->entity = this;
    _tree = tree;
    _visible = IsHeroShown(board);
    InitPosition();
    InitAnimation();
    for (const std::string_view key : {HERO_STATE.text, B_INTERRUPT.text}) {
        _observing.push_back(board.Observe(key, [this](engine::behaviour::Change, Value) { CheckBubble(); }));
    }
    RequestUpdate();

    // Scripts that placement and tree call may recycle him.
    if (!element) return Unbind();
    // The board must name the entity before the tree starts.
    ENTITY.Set(board, this);
    tree->Start(*this);
    CheckBubble();
}

void HeroEntity::Unbind() {
    // Dropping the links and recycling the tree could release the last reference to this entity
    // while it is still working.
    const Ref<HeroEntity> self(this);
    // Emptying _tree first means a nested or repeated call finds no tree and does not recycle it
    // twice.
    if (const Ref tree = std::exchange(_tree, nullptr).Lock()) {
        tree->Recycle();
        tree->blackboard().Unset(ENTITY);
    }
    // The hero may already be bound to another entity, whose link must stay.
    if (element && element->entity == this) element->entity = nullptr;
    element = nullptr;
    _observing.clear();
    _bubbleRule = nullptr;
    UnrequestUpdate();
}

void HeroEntity::OnRecycle() {
    Unbind();
    MapLodEntity::OnRecycle();
}

void HeroEntity::OnUpdate() {
    UpdateMove();
    // Repeated in each update so that a component showing another animation is brought back to the
    // wanted one.
    PlayAnimation(_curAnim);
    UpdateBubble();
}

void HeroEntity::Show(bool value) {
    _visible = value;
    RefreshAllComponent();
}

// Later rules override earlier ones: place of work, tile of birth, heroes' hall, a worker's
// station, then a random cell while the city is at level 1 or below. The remaining lines help when
// no cell was found: near a city building, then a free cell near the centre, then the centre
// itself.
void HeroEntity::InitPosition() {
    // The board and the id are taken up front because placement may run scripts that recycle the
    // hero.
    const Ref<Blackboard> board(&element->Board());
    const std::string hero = id();
    Cell cell = PlaceOfBirth(*board, PlaceOfWork(*board));
    if (board->IsSet(B_IS_WORKER)) cell = HeroHelper::GetCellByBuildingId(STATION_LAND.Of(*board));
    if (HeroHelper::CityLevel() <= 1) cell = HeroHelper::GetRandomCell(hero);
    if (!cell) cell = HeroHelper::GetRandTileNearBuildingGroupId(BuildingMeta::GroupId::City);
    if (!cell) cell = PathFinderManager::instance().GetFreeCellNearCentre(false);
    npcLocalPosition = cell.value_or(PathFinderManager::Centre).position();
    ResetPivot();
}

// Finds the cell that suits the state already on the board, so a hero who comes into view at work
// appears there. Other states give no cell.
HeroEntity::Cell HeroEntity::PlaceOfWork(const Blackboard& board) const {
    const HeroState state = HERO_STATE.Of(board);
    if (HeroHelper::Stationing(state)) {
        return TryPlacing("3,", [&] { return HeroHelper::GetCellByBuildingId(STATION_LAND.Of(board)); });
    }
    if (state == HeroState::Building) {
        return TryPlacing("4,", [&] { return HeroHelper::GetCellByBuildingId(BUILDING_ID.Of(board)); });
    }
    if (state == HeroState::ClearLand) {
        return TryPlacing("", [&] { return HeroHelper::GetCellByLand(HeroHelper::GatheredLand(board).Get()); });
    }
    return {};
}

// Takes the place of work as its fallback. If a birthplace is looked up but missing, that is
// logged, the fallback stays and B_BORN is set all the same. If the lookup throws, there is no
// cell and B_BORN is not set by that rule.
HeroEntity::Cell HeroEntity::PlaceOfBirth(Blackboard& board, Cell cell) const {
    const PathFinderManager& paths = PathFinderManager::instance();
    const auto bornAt = [&](Cell place) {
        if (!place) engine::Log::Error("HeroEntity.InitPosition:newPos is null");
        B_BORN.Set(board, true);
        return place ? place : cell;
    };
    if (board.IsSet(B_SET_BORN_POSITION)) {
        cell = TryPlacing("5,", [&] {
            const std::vector<int> tile = SplitAs<int>(B_SET_BORN_POSITION.Of(board), ',');
            // "12,30" gives the tile 12, 30; "12" alone throws, which TryPlacing logs.
            if (tile.size() < 2) throw std::invalid_argument("a tile of birth needs two numbers");
            return bornAt(paths.GetCell(tile[0], tile[1]));
        });
    }
    if (board.IsSet(B_FIXED_POSITION)) {
        cell = TryPlacing("2,", [&] {
            const MapLandVO* hall =
                HeroHelper::Building(HeroHelper::GetRandBuildingIdByGroupId(BuildingMeta::GroupId::HeroHall));
            return bornAt(hall ? paths.GetHeroHallPos(hall->x(), hall->y(), hall->gridSize()) : Cell());
        });
    }
    return cell;
}

void HeroEntity::SetNPCPos(Vector3 local) {
    npcLocalPosition = local;
    // With the pivot at (100, 50, 0) and no turn, the local point (2, 0, 0) lands at (102, 50, 0).
    set_position(_pivotPos + _pivotRot * local);
}

void HeroEntity::SetNPCWorldPosition(Vector3 world) {
    const Vector3 inParent = transform->Parent() ? transform->Parent()->ToLocal(world) : world;
    set_position(inParent);
    // The same sum backwards, so that the local position agrees with the one just set.
    npcLocalPosition = _pivotRot.Inverse() * (inParent - _pivotPos);
}

// The local position stays as it is and the outer one is computed again, so he moves and turns
// along with his city.
void HeroEntity::ResetPivot() {
    _pivotPos = HeroHelper::OwnCityPivot();
    _pivotRot = HeroHelper::CityTurn();
    SetNPCPos(npcLocalPosition);
}

std::optional<MapCell> HeroEntity::GetMyTile() const {
    return PathFinderManager::instance().GetCellByLocalPos(npcLocalPosition);
}

// The destination is in the city's frame, like npcLocalPosition. A new call replaces the old
// target, and the next update takes the first step.
void HeroEntity::MoveTo(Vector3 destination, float speed) {
    _destination = destination;
    _speed = speed;
    _moving = true;
}

void HeroEntity::UpdateMove() {
    if (!_moving) return;
    const Vector3 way = _destination - npcLocalPosition;
    const float length = way.Length();
    // After arrival the length is 0 and this ends the step, which also avoids a division by zero
    // below.
    if (!(length > 0)) return;
    // The part of the remaining way covered in this frame. With a delta of 0.1 and a speed of 5, a
    // way of 2 gives 0.25; a way of 0.4 gives 1.25, so he is put exactly on the destination
    // instead of past it.
    const float share = engine::Clock::Delta() * _speed / length;
    SetNPCPos(share >= 1 ? _destination : npcLocalPosition + way * std::max(0.0f, share));
    if (const Vector3 heading = _pivotRot * way.Normalised(); heading != Vector3::Zero()) SetNPCWorldLookAt(heading);
}

void HeroEntity::set_rotation(Quaternion value) {
    _rotation = value;
    // The callback is copied before the call, so it may replace or clear changeRotation while it
    // runs.
    if (const auto turn = changeRotation) turn(value);
}

void HeroEntity::LookAt(float degree) {
    // Zero degrees looks along Up; other angles turn from there about the Forward axis.
    SetNPCWorldLookAt(Quaternion::AngleAxis(degree, Vector3::Forward()) * Vector3::Up());
}

void HeroEntity::PlayAnimation(NpcAnimateType animation) {
    _curAnim = animation;
    // Starting an animation that already plays would begin it again with each update.
    if (_component->GetCurAnimation() != animation) _component->PlayAnimation(animation);
}

// Refines the plain Station that StartWokerWork sets into the state of a farm, iron factory or oil
// plant. At other buildings he stays in Station.
void HeroEntity::UpdateBlackboards() {
    if (!element || HERO_STATE.Of(element->Board()) != HeroState::Station) return;
    Blackboard& board = element->Board();
    const MapLandVO* station = HeroHelper::Building(STATION_LAND.Of(board));
    if (!station) return;
    if (station->groupId == BuildingMeta::GroupId::Farm) HERO_STATE.Set(board, HeroState::StationFarm);
    if (station->groupId == BuildingMeta::GroupId::IronFactory) HERO_STATE.Set(board, HeroState::StationIron);
    if (station->groupId == BuildingMeta::GroupId::OilPowerPlant) HERO_STATE.Set(board, HeroState::StationOilPower);
}

void HeroEntity::CheckBubble() {
    const Ref<HeroEntity> self(this);
    const Ref hero = element.Lock();
    if (!hero) return;
    // The old bubble belonged to the previous state, so it goes whatever its priority.
    hero->HideBubble();
    _bubbleRule = BubbleConditionMeta::Get(static_cast<int>(hero->GetBubbleType()));
    _first = true;
    if (_bubbleRule) ArmBubble();
}

void HeroEntity::ArmBubble() {
    // With delays of 3 and 8 and the clock at 100, he speaks somewhere between 103 and 108.
    _triggerTime = engine::Clock::RealNow() + engine::Random::Float(_bubbleRule->delayMin, _bubbleRule->delayMax);
}

void HeroEntity::UpdateBubble() {
    const double now = engine::Clock::RealNow();
    if (const BubbleConditionMeta* rule = _bubbleRule; rule && now >= _triggerTime) {
        // The timer goes on first: a script that throws must not be asked again in every frame.
        ArmBubble();
        // A rule that does not loop gets one chance until CheckBubble sets it again; the local
        // pointer still serves the call below.
        if (rule->loop == 0) _bubbleRule = nullptr;
        Speak(*rule, std::exchange(_first, false));
    }
    // Speaking may have run scripts that unbound the hero, so the links are checked afresh.
    if (!element || !element->blackboard) return;
    const BubbleVo* shown = BUBBLE_VO.Of(element->Board()).If<BubbleVo>();
    if (shown && shown->displayTime >= 0 && now >= shown->startTime + shown->displayTime) element->HideBubble();
}

void HeroEntity::Speak(const BubbleConditionMeta& rule, bool first) {
    const Ref hero = element.Lock();
    // The probability is in ten-thousandths: 2500 speaks about one time in four, 0 never. A failed
    // roll still uses up the first turn.
    if (!hero || engine::Random::Int(0, 10000) >= rule.probability) return;
    const HeroBubbleType kind = hero->GetBubbleType();
    if (kind == HeroBubbleType::None) return;
    // A working hero shows the bubble for his kind of work on the first turn, and on later ones
    // too if loopWhich is 0. Otherwise he says a random line of his own at a lower priority.
    if (rule.displayType == 1 && hero->Board().IsSet(B_IS_WORKING) && (first || rule.loopWhich == 0)) {
        hero->ShowBubble(kind, rule.duration, BubblePriority::Middle, V_TARGET_LAND.Of(hero->Board()));
    } else if (const HeroBubbleMeta* lines = HeroBubbleMeta::Get(hero->id)) {
        hero->ShowBubble(Language::GetContent(lines->GetRandomText(static_cast<int>(kind))), rule.duration,
                         BubblePriority::Low);
    }
}

}  // namespace game
