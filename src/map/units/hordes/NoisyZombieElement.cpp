/*
 * Keeps the data of one horde in step with its age. Create numbers it, lays out the route and
 * makes the display record, whose context leads back to the element. Update adds to the timer, and
 * the gathering progress, place, size and quadtree node follow from that. An entity hands the
 * loaded figures over through TakeHorde, after which they and the line last until Return.
 */
#include "map/units/hordes/NoisyZombieElement.h"

#include "map/marches/MapLineVO.h"
#include "map/units/hordes/NoisyZombieComponent.h"

namespace game {

NoisyZombieElement::NoisyZombieElement() = default;
NoisyZombieElement::~NoisyZombieElement() = default;

Ref<NoisyZombieElement> NoisyZombieElement::Create(ZombiePartyArgs& args, Vector2 worldStartPos, Vector2 worldEndPos,
                                                   float time, int lineType) {
    const auto horde = MakeRef<NoisyZombieElement>();
    horde->_id = _zombieSN++;
    horde->_args = &args;
    horde->_display = MakeRef<MapDisplayData>();
    horde->_display->centerIndex = horde->_id;
    horde->_display->type = ByteOf(MapObjectDisplayType::NOISY_ZOMBIE_GROUP);
    horde->_display->set_context(horde);
    horde->SetPositions(ToVector3(worldStartPos), ToVector3(worldEndPos), lineType);
    horde->_timer = time;
    horde->set_maximumLevel(4);
    horde->UpdateQuadtreeNode();
    horde->set_visible(true);
    return horde;
}

void NoisyZombieElement::SetPositions(Vector3 start, Vector3 dest, int lineType) {
    const Vector3 way = dest - start;
    // A route without length keeps the earlier direction, as when an arrived horde without a stop
    // distance gets a new destination.
    if (way.Normalised() != Vector3::Zero()) _moveDir = way.Normalised();
    constexpr float inset = 0.001f;
    // A route of 100 with a stopDistance of 10 leaves a length of 90, so the horde stops at
    // 89.999. A start within the stop distance gives 0, not a negative length.
    const float length = std::max(way.Length() - std::max(_args->stopDistance, 0.0f), 0.0f);
    _worldStopPos = start + _moveDir * (length - inset);
    _worldStartPos = length > inset ? start : _worldStopPos - _moveDir * inset;  // a horde looks along its route
    if (!ShowMapLine()) return;

    RemoveLine();
    _line = MapLineVOContent::instance().Get();
    _line->start = _worldStartPos;
    _line->end = _worldStopPos;
    _line->speed = 1;
    _line->lineStyle = lineType;
    _line->id = RouteID();
    _line->UpdatePos(false);
    _routeTimer = 0;  // the next Update takes its start to the horde
}

void NoisyZombieElement::UpdateQuadtreeNode() {
    _currentPos = Lerp(_worldStartPos.XY(), _worldStopPos.XY(), _gatherProgress);
    _currentSize = Lerp(_args->startSize, _args->endSize, _gatherProgress);
    set_position({-_currentPos.x, _currentPos.y});
    set_width(_currentSize.x);
    set_height(_currentSize.y);
}

void NoisyZombieElement::Update(float timeElapsed) {
    if (!_args) throw std::logic_error("a NoisyZombieElement is updated only between Create and Return");
    _timer += timeElapsed;
    _gatherProgress = GatherProgress(_timer, _args->gatherTime);
    UpdateQuadtreeNode();
    if (!ShowMapLine() || !_line) return;
    // This also takes away the line that SetPositions makes when an arrived horde is given a new
    // destination.
    if (_gatherProgress >= 1) return RemoveLine();

    // The line's start follows the horde every 3 seconds rather than at each call; its end stays
    // where it is.
    _routeTimer -= timeElapsed;
    if (_routeTimer > 0) return;
    _routeTimer = MAP_LINE_UPDATE_INTERVAL;
    _line->start = ToVector3(_currentPos);
    _line->UpdatePos(false);
}

void NoisyZombieElement::OnDestPositionChanged(Vector3 newDestPosition, int lineType) {
    if (!_args) return;
    // An arrived horde gets a route with no length left, so it stands at the new stop at once
    // instead of walking there.
    const Vector3 start = _gatherProgress >= 1 ? newDestPosition - _moveDir * _args->stopDistance
                                               : _worldStartPos + (newDestPosition - _worldStopPos);
    SetPositions(start, newDestPosition, lineType);
    UpdateQuadtreeNode();
    if (Component) Component->OnPositionChanged(_worldStartPos, _worldStopPos);
}

void NoisyZombieElement::RemoveLine() {
    // The member is emptied first, so a second call finds no line and recycles nothing twice.
    if (const Ref<MapLineVO> line = std::exchange(_line, nullptr)) MapLineVOContent::instance().Recycle(*line);
}

void NoisyZombieElement::Return() {
    Recycle();
    _gatherProgress = _timer = 0;
    // From here on Update throws and OnDestPositionChanged does nothing.
    _args = nullptr;
    _id = -1;
    {
        const auto lock = Lock();
        _display = nullptr;
    }
    RemoveLine();

    // A script may have set the component of an instance that it got by itself.
    const NoisyZombieComponent* component = std::exchange(Component, nullptr);
    // Settled before the lease ends, while _horde can still tell its own object from another.
    SceneObject* foreign = component && component->sceneObject != _horde.Get() ? component->sceneObject.Get() : nullptr;
    _horde.End();
    if (foreign) InstantiatedObjectManager::instance().Recycle(foreign);
}

void NoisyZombieElement::GetDisplayData(VisibleQueue& queue) {
    if (_display) queue.Add(*_display);
}

void NoisyZombieElement::TakeHorde(NoisyZombieComponent& component, InstanceLease instance) {
    Component = &component;
    _horde = std::move(instance);
}

// After Return there is no start size to compare with, so the scale is one.
Vector2 NoisyZombieElement::CurrentSizeScale() const {
    return _args ? FootprintScale(_currentSize, _args->startSize) : Vector2::One();
}

}  // namespace game
