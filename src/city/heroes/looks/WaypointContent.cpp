#include "city/heroes/looks/WaypointContent.h"

#include "city/heroes/HeroContent.h"
#include "city/heroes/HeroEntity.h"
#include "city/heroes/HeroHelper.h"
#include "foundation/device/GameMain.h"

namespace game {
namespace {

const HeroEntity* EntityOfHero(std::string_view heroId) {
    const HeroElement* hero = HeroContent::instance().GetHeroById(heroId);
    return hero ? hero->entity.Get() : nullptr;
}

}  // namespace

WaypointElement::WaypointElement() {
    set_width(1);
    set_height(1);
    set_maximumLevel(2);
}

void WaypointElement::Init(std::string hero, MapCell snode, MapCell enode, int touch) {
    heroId = std::move(hero);
    startNode = snode;
    endNode = enode;
    touchId = touch;
    length = Distance(snode.position().XY(), enode.position().XY());
    UpdateDisplayData();
    set_position(HeroHelper::OwnCityInTree());
}

void WaypointElement::SetLength(float value) {
    const Ref<WaypointElement> self(this);
    length = value;
    onLencthChange.Raise(value);
}

void WaypointElement::UpdateDisplayData() {
    _display->centerIndex = static_cast<int>(_recordsMade++);
    _display->type = ByteOf(MapObjectDisplayType::CITY_NPC_PATH);
    _display->set_context(this);
}

void NPCPath::InitPath(const NpcDotPathVO& vo) {
    Clear();
    _heroId = vo.heroId;
    for (size_t i = 1; i < vo.path.size(); ++i) {
        _points.push_back(WaypointContent::instance().Get());
        _points.back()->Init(_heroId, vo.path[i], vo.path[i - 1], 1);
    }
}

void NPCPath::Update() {
    constexpr float leastChange = 0.0019999999f, reached = 0.001f;
    const HeroEntity* hero = _points.empty() ? nullptr : EntityOfHero(_heroId);
    if (!hero) return;
    const Ref step = _points.back();
    const float distance = Distance(hero->npcLocalPosition.XY(), step->endNode.position().XY());
    const bool shrinks = distance < AFFECT_DISTANCE && std::abs(_lastDistance - distance) >= leastChange;
    if (shrinks) _lastDistance = distance;
    if (distance < reached) {
        _lastDistance = 0;
        DropLast();
    }
    if (shrinks) step->SetLength(distance);  // last, since a listener may replace the path
}

void NPCPath::Clear() {
    while (!_points.empty()) DropLast();
}

void NPCPath::DropLast() {
    WaypointContent::instance().Recycle(*_points.back());
    _points.pop_back();
}

WaypointContent::WaypointContent() {
    _frames = GameMain::EachFrame([this] { Update(); });
}

void WaypointContent::AddPath(const NpcDotPathVO& vo) {
    if (!EntityOfHero(vo.heroId)) return;
    if (!GetPath(vo.heroId)) _paths.Add(vo.heroId, MakeRef<NPCPath>());
    GetPath(vo.heroId)->InitPath(vo);
}

void WaypointContent::RemovePath(std::string_view heroId) {
    if (NPCPath* path = GetPath(heroId)) path->Clear();
    _paths.Remove(heroId);
}

void WaypointContent::Update() {
    for (int i = 0; i < _paths.Count(); ++i) engine::Guarded([path = Ref(_paths.At(i))] { path->Update(); });
}

Ref<WaypointElement> WaypointContent::Get() {
    if (_caches.empty()) _caches.push_back(MakeRef<WaypointElement>());
    const Ref element = _caches.front();
    _caches.pop_front();
    element->Reinitialise();
    return element;
}

void WaypointContent::Recycle(WaypointElement& element) {
    if (!element.visible()) return;
    element.Recycle();
    _caches.emplace_back(&element);
}

}  // namespace game
