/*
 * Makes heroes from a pool of reusable elements, finds them by id and hands commands on to them.
 * Take supplies the element and Init gives it its identity; registered heroes then enter _byId,
 * _heroes and heroList, while workers and fakes go to the caller alone. Recycling puts an element
 * back into the pool. Initialize has to run first, since Take refuses to work without the shared
 * blackboard.
 */
#include "city/heroes/HeroContent.h"

#include "city/heroes/HeroEntity.h"
#include "city/heroes/tree/HeroBehaviourTree.h"
#include "city/model/MapLandVO.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/scripting/HotFixUtilHelper.h"

namespace game {

void HeroContent::Initialize() {
    _allHeroBlackboard = MakeRef<Blackboard>();
    // Needs the board made just above, or Shared throws. An unset key reads as false, so without
    // this line IsHeroShown would not find the shared key true.
    ShowAllHeroes(true);
    BTFactory::instance().Initialize(Shared());
}

Blackboard& HeroContent::Shared() const {
    if (!_allHeroBlackboard) throw std::logic_error("HeroContent is not initialized");
    return *_allHeroBlackboard;
}

Ref<HeroElement> HeroContent::Take() {
    // Called only for its throw, so that a hero asked for before Initialize fails here, with the
    // pool untouched.
    Shared();
    if (_caches.empty()) _caches.push_back(MakeRef<HeroElement>());
    // This reference keeps the element alive through pop_front. Elements return at the back, so
    // the one that has waited longest is used first.
    const Ref element = _caches.front();
    _caches.pop_front();
    element->UpdateQuadTreePositon();  // the city may have moved while it lay here
    element->Reinitialise();
    return element;
}

// The type of birth, bool or text, picks the overload of Init. For a known id both birth and the
// last flag are ignored. A hero enters the containers only after Init, so one whose Init throws is
// not registered.
Ref<HeroElement> HeroContent::Register(const std::string& id, const auto& birth, bool isPlayStationedAndWorking) {
    if (HeroElement* known = GetHeroById(id)) return known;
    const Ref hero = Take();
    hero->Init(id, birth, isPlayStationedAndWorking);
    _byId.Add(id, hero);
    _heroes.push_back(hero);
    heroList.push_back(hero);
    return hero;
}

Ref<HeroElement> HeroContent::Create(const std::string& id, bool fixedPos, bool isPlayStationedAndWorking) {
    return Register(id, fixedPos, isPlayStationedAndWorking);
}

Ref<HeroElement> HeroContent::Create(const std::string& id, const std::string& bornPos,
                                     bool isPlayStationedAndWorking) {
    return Register(id, bornPos, isPlayStationedAndWorking);
}

void HeroContent::Recycle(std::string_view id) {
    // Holds the hero while the three containers let go of him. Scripts may already have taken him
    // out of heroList, and erase then finds nothing to do.
    const Ref hero = _byId[id];
    if (!hero) return;
    _byId.Remove(id);
    std::erase(_heroes, hero);
    std::erase(heroList, hero);
    RecyleWokerHero(hero.Get());
}

// Not being in _byId, workers can share a metaId, and the commands by id don't reach them.
Ref<HeroElement> HeroContent::CreateWorkerHero(const std::string& metaId, bool fixedPos, int64_t buildingId,
                                               bool isPlayStationedAndWorking) {
    const Ref worker = Take();
    worker->Init(metaId, fixedPos, isPlayStationedAndWorking);
    BlackboardName::BUILDING_ID.Set(worker->Board(), buildingId);
    worker->Board().Set(BlackboardName::B_IS_WORKER);
    return worker;
}

Ref<HeroElement> HeroContent::CreateFakeHero(const std::string& metaId, bool isPlayStationedAndWorking) {
    const Ref fake = Take();
    fake->Init(metaId, false, isPlayStationedAndWorking);
    return fake;
}

void HeroContent::RecyleWokerHero(HeroElement* element) {
    // Compares by pointer. An element pooled twice would be handed out as two different heroes.
    if (!element || std::ranges::count(_caches, element, &Ref<HeroElement>::Get) > 0) return;
    // Pooled before Recycle runs, so the pool already holds a reference, and a repeated call from
    // inside Recycle would be ignored.
    _caches.emplace_back(element);
    element->Recycle();
}

void HeroContent::Clear() {
    _byId.Clear();
    heroList.clear();
    // The exchange empties _heroes first, so a hero added or removed during a Recycle doesn't
    // disturb this loop. The pool and the shared board stay, and new heroes can be made without
    // another Initialize.
    for (const Ref<HeroElement>& hero : std::exchange(_heroes, {})) hero->Recycle();
}

HeroElement* HeroContent::GetRandomIdleHero() const {
    std::vector<Ref<HeroElement>> idle;
    std::ranges::copy_if(_heroes, std::back_inserter(idle),
                         [](const Ref<HeroElement>& hero) { return hero->IsIdle(); });
    return engine::Random::Of(idle).Get();
}

// Height is left out of the distance. The strict comparison keeps the earlier hero on a tie:
// distances 5, 3, 3 give the second. Without a cell each distance is 0, so the first candidate
// beats infinity and no later one beats him.
std::string HeroContent::GetLeisureHeroId(Cell cell) const {
    std::string nearest;
    float least = engine::Infinity;
    for (const Ref<HeroElement>& hero : _heroes) {
        if (!hero->entity || !hero->IsIdle()) continue;
        const float distance = cell ? Distance(hero->entity->npcLocalPosition.XY(), cell->position().XY()) : 0;
        if (distance < least) std::tie(nearest, least) = std::pair(hero->id, distance);
    }
    return nearest;
}

void HeroContent::ShowAllHeroes(bool show) {
    BlackboardName::ALL_VISIBLE.Set(Shared(), show);
}

void HeroContent::ShowHeroBubble(std::string_view heroId, std::string text, int time) {
    if (const Ref hero = _byId[heroId])
        hero->ShowBubble(std::move(text), static_cast<float>(time), BubblePriority::Low);
}

void HeroContent::PlayHeroAudio(std::string_view heroId, Vector3 position) {
    const HeroMeta* row = HeroMeta::Get(heroId);
    // An id without a row in the table gets "45", as does any gender other than 0.
    const Value voice = row && row->gender == 0 ? "46" : "45";
    ApplicationFacade::instance().SendNotification("PlayAudio",
                                                   MakeRef<engine::List>(std::vector<Value>{voice, position}));
}

void HeroContent::EnforceMove(std::string_view heroId, Vector3 position, const Callback& callback) {
    if (const Ref hero = _byId[heroId]) hero->EnforceMove(position, callback);
}

void HeroContent::EnforceMove(std::string_view heroId, MapCell cell, const Callback& callback, std::string_view,
                              float) {
    if (const Ref hero = _byId[heroId]) hero->EnforceMove(cell, callback);
}

void HeroContent::EnforcePlayAnim(std::string_view heroId, NpcAnimateType animation, float time,
                                  const Callback& callback) {
    if (const Ref hero = _byId[heroId]) hero->EnforcePlayAnim(animation, time, callback);
}

void HeroContent::EnforceCancel(std::string_view heroId) {
    if (const Ref hero = _byId[heroId]) hero->EnforceCancel();
}

void HeroContent::TransportOil(std::string_view heroId) {
    const Ref hero = _byId[heroId];
    // Checked before the script is asked, so an unknown id costs no call.
    if (!hero) return;
    const Value plant =
        HotFixUtilHelper::Ask("HeroHotfix::GetRandBuildingIdByGroupId", {BuildingMeta::GroupId::OilPowerPlant});
    hero->TransportOil(plant.Number<int64_t>("GetRandBuildingIdByGroupId"));
    PlayHeroAudio(heroId, hero->entityPosition());
}

void HeroContent::SendHeroClearLand(std::string_view heroId, MapLandVO* land) {
    // These cases end silently; only an id that is given but not registered is logged.
    if (!land || !land->eventTableMeta || heroId.empty()) return;
    const Ref hero = _byId[heroId];
    if (!hero)
        return engine::Log::Error(fmt::format("HeroContent.AssignedHeroCollectWork: heroid {0} is null", heroId));
    hero->ClearLand(*land);
    PlayHeroAudio(heroId, hero->entityPosition());
}

void HeroContent::RefreshOnBuildingMove(int64_t buildingId) {
    // Workers aren't in _heroes, so they are not told from here, although they carry a
    // BUILDING_ID.
    for (const Ref<HeroElement>& hero : _heroes) hero->RefreshOnBuildingMove(buildingId);
}

void HeroContent::AssignedHeroGoToTile(std::string_view heroId, Cell cell) {
    const Ref hero = _byId[heroId];
    // The overload that picks the hero itself also ends here: without a cell it still finds an
    // idle hero, but he isn't sent.
    if (hero && cell && !cell->isBlock) hero->AssignHeroGoToTile(*cell);
}

}  // namespace game
