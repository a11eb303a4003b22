/*
 * Finds what lies under a finger or the mouse and sends that object messages such as OnPress,
 * OnDrag, OnClick and OnHover. Dispatch takes the touches first, then the mouse, then the keys.
 * Follow keeps a record for each finger in _touches, so that the object pressed at the start hears
 * the touch wherever it moves. TargetAt asks the cameras of the instances in _all and picks the
 * hit that ranks highest by DrawRank. A press also selects its object, and the selected one gets
 * the keys.
 */
#include "engine/widgets/WidgetEvents.h"

#include "engine/core/Log.h"
#include "engine/input/Gestures.h"
#include "engine/input/Physics.h"
#include "engine/scene/Layers.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"

namespace engine {
namespace {

// Orders the objects under a point as they are drawn.
struct DrawRank {
    int panelDepth;
    // Keeps panels of equal depth apart, so that their widgets don't mix.
    int32_t panelId;
    int depth;
    std::vector<int> path;  // of sibling indices

    // Compares the members in the order they are declared, so that one must stay. Paths compare
    // like words: 0,2 is below 0,2,1, which is below 1, so a child beats its parent and a later
    // sibling an earlier one.
    auto operator<=>(const DrawRank&) const = default;
};

// None for what doesn't show at that point. A collider without a widget ranks with the nearest one above it.
std::optional<DrawRank> RankOf(const SceneObject& object, Vector3 point) {
    const Panel* panel = object.Above<Panel>();
    if (!panel || !panel->Enabled() || !panel->ShowsPoint(point)) return std::nullopt;
    const WidgetRect& nearest = *object.Above<WidgetRect>();
    if (nearest.FinalAlpha() <= leastVisibleAlpha) return std::nullopt;

    const auto* widget = object.Get<Widget>() ? object.Get<Widget>() : dynamic_cast<const Widget*>(&nearest);
    // Without any widget it gets the lowest depth and so loses to the panel's widgets.
    DrawRank rank{panel->depth, panel->Id(), widget ? widget->depth : std::numeric_limits<int>::min()};
    for (const Transform* at = object.transform; at != panel->transform; at = at->Parent()) {
        // Inserted at the front because the walk goes upwards, while the path must read from the
        // panel down.
        rank.path.insert(rank.path.begin(), at->SiblingIndex());
    }
    return rank;
}

void Tell(SceneObject* object, std::string_view method, const Value& argument = {}) {
    // Inactive objects hear nothing through here; Drag and Release call Send directly where the
    // message must arrive anyway.
    if (object && object->ActiveInHierarchy()) object->Send(method, argument);
}

}  // namespace

std::optional<WidgetTouch> WidgetEvents::CurrentTouch() {
    return currentTouch ? std::optional(*currentTouch) : std::nullopt;
}

WidgetEvents* WidgetEvents::Current() {
    return currentCamera ? currentCamera->sceneObject->Get<WidgetEvents>() : nullptr;
}

WidgetEvents* WidgetEvents::ForLayer(int layer) {
    for (WidgetEvents* events : _all) {
        const Camera* camera = events->sceneObject->Get<Camera>();
        if (camera && Layers::InMask(camera->layers, layer)) return events;
    }
    return nullptr;
}

void WidgetEvents::Select(SceneObject* object) {
    // Swapped before any message goes out. If the old object's handler selects something else, the
    // check below finds that and drops the outdated message.
    SceneObject* old = std::exchange(_selected, object);
    if (old == object) return;
    if (old) old->Send("OnSelect", false);
    if (object && Selected() == object) object->Send("OnSelect", true);
}

SceneObject* WidgetEvents::ObjectAt(Vector2 pixel) {
    return TargetAt(pixel).object;
}

WidgetEvents::Target WidgetEvents::TargetAt(Vector2 pixel) {
    Target target;
    std::optional<std::pair<float, DrawRank>> best;
    for (const WidgetEvents* events : _all) {
        Camera* camera = events->sceneObject->Get<Camera>();
        if (!camera || !camera->Enabled() || !camera->PixelRect().Contains(pixel)) continue;

        for (const Hit& hit : Physics::CastAll(camera->ScreenRay(pixel), Physics::endless, camera->layers)) {
            const std::optional<DrawRank> rank = RankOf(*hit.object, hit.point);
            // The camera's depth counts before the rank. On a tie the earlier hit stays.
            if (!rank || (best && std::pair(camera->depth, *rank) <= *best)) continue;
            best = {camera->depth, *rank};
            target = {hit.object, camera, hit.point};
        }
    }
    return target;
}

void WidgetEvents::Dispatch() {
    // A copy, since the list is everybody's to write.
    for (const Touch& touch : std::vector(Input::touches)) Guarded([&] { Follow(touch); });
    // Follow leaves this set while a touch goes on; the mouse and key messages below must not seem
    // to belong to it.
    currentTouch = nullptr;
    FollowMouse();
    SendKeys();
}

void WidgetEvents::Follow(const Touch& touch) {
    // Casts rays at the start and the end alone. In between the target is empty, and the record
    // knows what was pressed.
    const Target target = touch.phase == TouchPhase::Began || touch.IsOver() ? TargetAt(touch.position) : Target();
    if (touch.phase == TouchPhase::Began) {
        std::erase_if(_touches, [&](const WidgetTouch& known) { return known.finger == touch.finger; });
        _touches.push_back({touch.finger, touch.position, {}, {}, target.object, target.camera});
    }
    const auto known = std::ranges::find(_touches, touch.finger, &WidgetTouch::finger);
    // A finger whose start wasn't recorded, as after Reset, is ignored until it begins anew.
    if (known == _touches.end()) return;

    WidgetTouch& own = *(currentTouch = &*known);
    own.delta = touch.position - std::exchange(own.position, touch.position);
    own.totalDelta += own.delta;
    scheme = ControlScheme::Touch;
    if (own.camera) Input::MarkOverUi(touch.finger);
    // This is the camera the touch began under, so a drag across another camera's area doesn't
    // switch.
    if (own.camera) currentCamera = own.camera;
    if (currentCamera) currentRay = currentCamera->ScreenRay(touch.position);
    if (target.object) lastWorldPoint = target.point;

    if (touch.phase == TouchPhase::Began) {
        // A press on nothing passes null and so clears the selection.
        if (!_all.empty()) Select(target.object);
        Tell(own.pressed, "OnPress", true);
        return;
    }
    if (own.delta != Vector2()) Drag(own);
    if (!touch.IsOver()) return;
    // A touch that is over without having Ended passes null, which matches no pressed object and
    // so can't click.
    Release(own, touch.phase == TouchPhase::Ended ? target.object : nullptr);
    // It points into _touches, so it is cleared before the entry goes.
    currentTouch = nullptr;
    _touches.erase(known);
}

// What was pressed hears the touch to its end, also when it has been hidden: a list recycles its rows while they drag
// it.
void WidgetEvents::Drag(WidgetTouch& touch) {
    if (!touch.dragging) {
        if (touch.totalDelta.Length() < Gestures::ClickDistance()) return;
        touch.dragging = true;
        // The first drag reports the whole way so far, so nothing is lost to the threshold. If
        // that were 10, two moves of 6 to the right would send nothing, then OnDragStart and an
        // OnDrag of 12.
        touch.delta = touch.totalDelta;
        if (touch.pressed) touch.pressed->Send("OnDragStart");
    }
    if (touch.pressed) touch.pressed->Send("OnDrag", touch.delta);
}

void WidgetEvents::Release(WidgetTouch& touch, const SceneObject* over) {
    if (touch.pressed && touch.dragging) touch.pressed->Send("OnDragEnd");
    if (touch.pressed) touch.pressed->Send("OnPress", false);
    // A click needs the finger to lift over the object it pressed, without having dragged.
    if (!touch.pressed || touch.dragging || over != touch.pressed) return;
    Guarded([&] { onAnyClick.Raise(touch.pressed); });
    Tell(touch.pressed, "OnClick");
}

// The mouse follows a finger too, but a finger doesn't hover.
void WidgetEvents::FollowMouse() {
    // The exchange comes first so that _mouse is updated even while fingers are down; otherwise
    // their movement would count as the mouse's once they lift.
    const bool moved = std::exchange(_mouse, Input::mouse) != Input::mouse && Input::touches.empty();
    if (!moved && Input::wheel == 0) return;

    scheme = ControlScheme::Mouse;
    SceneObject* under = ObjectAt(Input::mouse);
    // _hovered already holds the new object when the old one is told that it was left.
    if (SceneObject* left = std::exchange(_hovered, under); left != under) {
        Tell(left, "OnHover", false);
        Tell(_hovered, "OnHover", true);
    }
    if (_hovered) Input::MarkOverUi(-1);
    if (Input::wheel != 0) Tell(_hovered, "OnScroll", Input::wheel);
}

void WidgetEvents::SendKeys() {
    // The key settings come from the first instance whose camera shows the selected object's
    // layer.
    const WidgetEvents* events = _selected ? ForLayer(_selected->layer) : nullptr;
    if (!events) return;

    const auto send = [](std::span<const Key> keys) {
        for (const Key key : keys) {
            // _selected is read anew for each key, so a handler that moves the selection sends the
            // following keys to the new object.
            if (key != Key::None && Input::KeyDown(key))
                Tell(_selected, "OnKey", static_cast<int32_t>(currentKey = key));
        }
    };
    send(events->submitKeys);
    send(events->cancelKeys);
    if (events->handlesNavigation)
        send(std::array{Key::Tab, Key::UpArrow, Key::DownArrow, Key::LeftArrow, Key::RightArrow});
}

void WidgetEvents::Reset() {
    currentTouch = nullptr;
    // Dropped without OnDragEnd or a closing OnPress.
    _touches.clear();
    _mouse = {};
    onAnyClick.Clear();
}

void WidgetEvents::OnEnabled() {
    _all.push_back(this);
    // Gives Current an answer before the first touch; later touches replace it.
    if (!currentCamera) currentCamera = sceneObject->Get<Camera>();
}

void WidgetEvents::OnDisabled() {
    std::erase(_all, this);
}

}  // namespace engine
