#include "engine/canvas/Pointer.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"
#include "engine/render/SortingLayers.h"

#include <map>

namespace engine {
namespace {

SceneObject* ObjectAbove(const SceneObject& object) {
    const Transform* parent = object.transform ? object.transform->Parent() : nullptr;
    return parent ? parent->sceneObject.Get() : nullptr;
}

// The lowest object that is or holds both.
SceneObject* HolderOfBoth(SceneObject* one, const SceneObject* other) {
    while (one && other && !other->transform->IsBelow(*one->transform)) one = ObjectAbove(*one);
    return other ? one : nullptr;
}

bool FiltersLetCatch(const SceneObject& object, Vector2 point, Camera* camera) {
    return std::ranges::all_of(object.AllAbove<RaycastFilter>(), [&](RaycastFilter* filter) {
        bool catches = true;
        if (dynamic_cast<Component*>(filter)->Enabled()) Guarded([&] { catches = filter->Catches(point, camera); });
        return catches;
    });
}

// One finger on the canvases, from its press to its release.
class CanvasTouch {
public:
    void Follow(const Touch& touch) {
        _data.finger = touch.finger;
        _data.position = touch.position;
        _data.delta = touch.delta;
        const std::vector<SceneObject*> hits = Pointer::Hits(_data);
        const Weak<SceneObject> over = hits.empty() ? nullptr : hits.front();
        if (over) Input::MarkOverUi(touch.finger);

        if (touch.phase == TouchPhase::Began) _data.pressPosition = touch.position;
        Hover(over);
        if (touch.phase == TouchPhase::Began) {
            _hit = over;
            _pressed = Pointer::ExecuteUp(over, Down, _data);
        }
        if (touch.phase == TouchPhase::Moved) Move();
        if (touch.IsOver()) Release(touch.phase == TouchPhase::Ended ? over : nullptr);
    }

private:
    using enum PointerEventKind;

    void Hover(Weak<SceneObject> over) {
        std::vector<Weak<SceneObject>> now;
        for (SceneObject* object = over; object; object = ObjectAbove(*object)) now.emplace_back(object);
        const auto tellThoseNotIn = [this](const auto& objects, const auto& others, PointerEventKind event) {
            for (SceneObject* object : objects) {
                if (!std::ranges::count(others, object, &Weak<SceneObject>::Get))
                    Pointer::Execute(object, event, _data);
            }
        };
        tellThoseNotIn(_hovered, now, Exit);
        tellThoseNotIn(now, _hovered, Enter);
        _hovered = std::move(now);
    }

    void Move() {
        if (_data.dragging) Pointer::Execute(_dragged, Drag, _data);
        if (_wentFar || Distance(_data.position, _data.pressPosition) < Pointer::dragThreshold) return;

        _wentFar = _data.dragging = true;
        _dragged = Pointer::ExecuteUp(_hit, BeginDrag, _data);
        if (_dragged) {
            Pointer::Execute(_dragged, Drag, _data);
        } else {
            _dragged = Pointer::ExecuteUp(_hit, Drag, _data);
        }
        _data.dragging = _dragged;
        if (!_dragged || _dragged == _pressed) return;
        Pointer::Execute(_pressed, Up, _data);
        _hit = _pressed = nullptr;
    }

    void Release(Weak<SceneObject> over) {
        if (_pressed) {
            Pointer::Execute(_pressed, Up, _data);
        } else {
            Pointer::ExecuteUp(_hit, Up, _data);  // nothing took the press, but the release may be wanted
        }
        Pointer::ExecuteUp(HolderOfBoth(_hit, over), Click, _data);
        Pointer::Execute(_dragged, EndDrag, _data);
        Hover(nullptr);
    }

    PointerData _data;
    Weak<SceneObject> _hit;  // at the press
    Weak<SceneObject> _pressed;
    Weak<SceneObject> _dragged;
    std::vector<Weak<SceneObject>> _hovered;
    bool _wentFar = false;
};

std::map<int, CanvasTouch> canvasTouches;           // by finger
std::map<int32_t, Weak<Raycaster>> liveRaycasters;  // by id

}  // namespace

std::vector<SceneObject*> Raycaster::Hits(const PointerData& data) const {
    const Canvas* canvas = sceneObject->Get<Canvas>();
    if (!canvas) return {};
    Camera* camera = canvas->EventCamera();
    if (camera && (!camera->ActiveAndEnabled() || !camera->PixelRect().Contains(data.position))) return {};

    std::vector<SceneObject*> hits;
    canvas->ForEachGraphic([&](Graphic& graphic) {
        const auto* rect = dynamic_cast<const RectTransform*>(graphic.transform.Get());
        if (!graphic.catchesTouches || !rect || !Pointer::Contains(*rect, data.position, camera)) return;
        hits.insert(hits.begin(), graphic.sceneObject);
    });
    std::erase_if(hits,
                  [&](SceneObject* hit) { return hit->Destroyed() || !FiltersLetCatch(*hit, data.position, camera); });
    return hits;
}

void Raycaster::OnEnabled() {
    liveRaycasters[Id()] = this;
}

void Raycaster::OnDisabled() {
    liveRaycasters.erase(Id());
}

std::vector<SceneObject*> Pointer::Hits(const PointerData& data) {
    std::map<std::tuple<float, uint64_t, int, int32_t>, Weak<Raycaster>, std::greater<>> frontToBack;
    for (const auto& [id, raycaster] : liveRaycasters) {
        const Canvas* canvas = raycaster->sceneObject->Get<Canvas>();
        if (!canvas) continue;
        const Camera* camera = canvas->EventCamera();
        const float depth = camera ? std::max(-Infinity, camera->depth) : Infinity;
        frontToBack[{depth, SortingLayerOf(canvas->sortingLayer), canvas->sortingOrder, canvas->Id()}] = raycaster;
    }
    std::vector<SceneObject*> hits;
    for (const auto& [rank, raycaster] : frontToBack) {
        if (raycaster) std::ranges::copy(raycaster->Hits(data), std::back_inserter(hits));
    }
    std::erase_if(hits, [](SceneObject* hit) { return hit->Destroyed(); });
    return hits;
}

bool Pointer::Execute(SceneObject* object, PointerEventKind event, const PointerData& data) {
    static constexpr std::array methods{&PointerHandler::OnPointerDown,  &PointerHandler::OnPointerUp,
                                        &PointerHandler::OnPointerClick, &PointerHandler::OnPointerEnter,
                                        &PointerHandler::OnPointerExit,  &PointerHandler::OnBeginDrag,
                                        &PointerHandler::OnDrag,         &PointerHandler::OnEndDrag};
    if (!object) return false;
    const auto method = methods.at(static_cast<size_t>(event));
    bool handled = false;
    for (PointerHandler* handler : object->All<PointerHandler>()) {
        if (!handler->ActiveAndEnabled()) continue;
        Guarded([&] { (handler->*method)(data); });
        handled |= !std::exchange(handler->_passed, false);
    }
    return handled;
}

SceneObject* Pointer::ExecuteUp(SceneObject* object, PointerEventKind event, const PointerData& data) {
    while (object && !Execute(object, event, data)) object = ObjectAbove(*object);
    return object;
}

std::optional<Vector2> Pointer::ScreenToLocal(const RectTransform& rect, Vector2 point, const Camera* camera) {
    const Ray ray = camera ? camera->ScreenRay(point) : Ray(ToVector3(point, 0), Vector3::Forward());
    const Plane plane(rect.Forward(), rect.Position());
    const float distance = plane.Distance(ray);
    const bool parallel = Approximately(Dot(ray.direction, plane.normal), 0);
    if (parallel || (camera && distance < 0)) return std::nullopt;
    return rect.ToLocal(ray.PointAt(distance)).XY();
}

bool Pointer::Contains(const RectTransform& rect, Vector2 point, const Camera* camera) {
    const std::optional<Vector2> local = ScreenToLocal(rect, point, camera);
    const Vector3 scale = rect.WorldScale();  // through a scale of zero, every point would be the pivot
    return local && scale.x != 0 && scale.y != 0 && rect.LocalRect().Contains(*local);
}

void Pointer::Dispatch() {
    for (const Touch& touch : std::vector(Input::touches)) {
        if (touch.phase == TouchPhase::Began && !Input::IsOverUi(touch.finger)) canvasTouches[touch.finger] = {};
        const auto known = canvasTouches.find(touch.finger);
        if (known != canvasTouches.end()) Guarded([&] { known->second.Follow(touch); });
        if (touch.IsOver()) canvasTouches.erase(touch.finger);
    }
}

void Pointer::Reset() {
    canvasTouches.clear();
}

}  // namespace engine
