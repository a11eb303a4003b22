#include "engine/widgets/scrolling/ScrollView.h"

#include "engine/core/RaisedFlag.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "engine/widgets/WidgetEvents.h"
#include "engine/widgets/scrolling/Springs.h"

namespace engine {
namespace {

constexpr float negligibleMove = 0.01f;
constexpr float negligibleShare = 0.001f;
constexpr float leastSpeed = 10;       // units a second
constexpr float leastBarSize = 0.04f;  // so that it can be seen and held, however long the content
constexpr int noFinger = -1;           // for a press that no touch has brought

int CurrentFinger() {
    return WidgetEvents::currentTouch ? WidgetEvents::currentTouch->finger : noFinger;
}

bool HasLeft(int finger) {
    const auto isDown = [finger](const Touch& touch) { return touch.finger == finger && !touch.IsOver(); };
    return finger != noFinger && std::ranges::none_of(Input::touches, isDown);
}

}  // namespace

Panel* ScrollView::GetPanel() const {
    return sceneObject->GetOrAdd<Panel>();
}

Vector2 ScrollView::Freedom() const {
    if (movement == Movement::Custom) return customMovement;
    return {float(movement != Movement::Vertical), float(movement != Movement::Horizontal)};
}

Vector2 ScrollView::DragFreedom() const {
    if (dragsWhenItFits) return Freedom();
    const Vector2 excess = ContentBounds().Size().XY() - GetPanel()->RestingArea().Size();
    return Scale(Freedom(), {float(excess.x > negligibleMove), float(excess.y > negligibleMove)});
}

Bounds ScrollView::ContentBounds() const {
    return _givenBounds ? *_givenBounds : BoundsWithin(*transform, transform);
}

// How far the content must move to be within its ends.
Vector3 ScrollView::WayBack() const {
    const Bounds content = ContentBounds();
    return GetPanel()->OffsetInto(content.Min().XY(), content.Max().XY());
}

// The same where it is kept within them.
Vector3 ScrollView::BeyondEnds() const {
    if (!restrictWithinPanel) return {};
    return Scale(WayBack(), {float(CanMoveHorizontally()), float(CanMoveVertically()), 0});
}

bool ScrollView::IsSpringing() const {
    const SpringPanel* spring = sceneObject->Get<SpringPanel>();
    return spring && (_springWaits || spring->Enabled());
}

void ScrollView::StopSpring() {
    _springWaits = false;
    if (auto* spring = sceneObject->Get<SpringPanel>()) spring->SetEnabled(false);
}

void ScrollView::PauseSpring() {
    if (!IsSpringing()) return;
    StopSpring();
    _springWaits = true;
}

void ScrollView::EndSpring() {
    if (!IsSpringing()) return;
    _springWaits = false;
    sceneObject->Get<SpringPanel>()->Arrive();
}

std::optional<Vector3> ScrollView::TouchedPoint() const {
    return WidgetEvents::currentTouch ? GetPanel()->PointOn(WidgetEvents::currentRay) : std::nullopt;
}

Vector3 ScrollView::ToParent(Vector3 worldStep) const {
    const Transform* parent = transform->Parent();
    return ToVector3((parent ? parent->WorldToLocal().TransformVector(worldStep) : worldStep).XY());
}

void ScrollView::Press(bool pressed) {
    if (!ActiveAndEnabled()) return;
    const int finger = CurrentFinger();
    const bool held = std::erase_if(_holds, [finger](const Hold& hold) { return hold.finger == finger; }) > 0;
    if (!pressed) {
        if (finger == noFinger) _holds.clear();
        if (held || finger == noFinger) LetGo();
        return;
    }

    _holds.push_back({finger, TouchedPoint()});
    if (_dragged) return;  // by another finger, from which this one takes over
    _draggedTo = _draggedInFrame = {};
    StopMomentum();
    PauseSpring();
}

bool ScrollView::IsHeldByTouch() const {
    return std::ranges::find(_holds, CurrentFinger(), &Hold::finger) != _holds.end();
}

void ScrollView::LetGo() {
    if (IsPressed()) return;
    const bool dragged = std::exchange(_dragged, false);
    _coasting |= dragged;
    if (dragEffect == DragEffect::None || !dragged) StopMomentum();
    if (!IsSpringing()) {
        if (dragged) Restrict(/*instant=*/false);  // else whoever has heard the drag end has chosen a place
    } else if (std::exchange(_springWaits, false)) {
        sceneObject->Get<SpringPanel>()->SetEnabled(true);
    }
    if (dragged && !Destroyed()) onDragFinished.Raise();
}

void ScrollView::Drag() {
    const bool masked = std::exchange(maskNextDrag, false);
    const auto hold = std::ranges::find(_holds, CurrentFinger(), &Hold::finger);
    const std::optional<Vector3> point = hold != _holds.end() && ActiveAndEnabled() ? TouchedPoint() : std::nullopt;
    if (!point) return;
    const Vector3 from = std::exchange(hold->at, point).value_or(*point);
    if (masked || hold + 1 != _holds.end()) return;
    StopSpring();
    _leastFilled = 1;
    if (!std::exchange(_dragged, true)) onDragStarted.Raise();

    const Vector3 step = ToVector3(Scale(ToParent(*point - from).XY(), DragFreedom()));
    const Transform* parent = transform->Parent();
    _draggedInFrame += parent ? parent->LocalToWorld().TransformVector(step) : step;

    const bool stretches = dragEffect == DragEffect::MomentumAndSpring;
    const Vector3 back = restrictWithinPanel && stretches ? WayBack() : Vector3();
    MoveRelative({std::abs(back.x) > 1 ? step.x / 2 : step.x, std::abs(back.y) > 1 ? step.y / 2 : step.y});
    if (Destroyed()) return;
    const Vector3 beyond = BeyondEnds();
    if (!stretches) Restrict(/*instant=*/true);
    if (!(beyond.Length() > negligibleMove) || Dot(beyond, _draggedTo) > 0) return;
    _draggedTo = beyond;
    onDragToEnd.Raise();
}

void ScrollView::Scroll(float wheel) {
    if (!ActiveAndEnabled()) return;
    StopSpring();
    const Vector2 freedom = DragFreedom();
    MoveRelative(freedom.y != 0 ? Vector3{0, -wheel * wheelStep} : Vector3{freedom.x * wheel * wheelStep, 0});
    Restrict(/*instant=*/true);
}

void ScrollView::MoveRelative(Vector3 by) {
    Glide(by);
    if (!Destroyed() && !IsSpringing() && !IsDragging()) ChoosePlace();  // else it is still on its way
}

void ScrollView::Glide(Vector3 by) {
    if (!std::isfinite(by.SquaredLength())) return;
    Panel& panel = *GetPanel();
    _leftStart = true;
    transform->SetLocalPosition(transform->LocalPosition() + by);
    panel.SetClipOffset(panel.clipOffset - by.XY());
    onMoved.Raise(by);
    if (!Destroyed()) UpdateScrollBars();
}

void ScrollView::Jump(Vector3 by) {
    StopSpring();
    StopMomentum();
    MoveRelative(by);
}

void ScrollView::SetDragAmount(float x, float y, bool updateBars) {
    const Bounds content = ContentBounds();
    const Rect view = GetPanel()->RestingArea();
    const Vector2 toLow = view.Min() - content.Min().XY(), toHigh = view.Max() - content.Max().XY();
    Jump({CanMoveHorizontally() ? LerpUnclamped(toLow.x, toHigh.x, x) : 0,
          CanMoveVertically() ? LerpUnclamped(toHigh.y, toLow.y, y) : 0});
    if (updateBars && !Destroyed()) UpdateScrollBars();
}

void ScrollView::ResetPosition() {
    const Vector2 share = PivotFraction(contentPivot);
    _initialPosition ? Jump(*_initialPosition - transform->LocalPosition()) : SetDragAmount(share.x, 1 - share.y);
    _leftStart = false;
}

void ScrollView::KeepAsInitialPosition() {
    _initialPosition = transform->LocalPosition();
}

void ScrollView::Restrict(bool instant) {
    if (restrictWithinPanel) RestrictWithinBounds(instant, CanMoveHorizontally(), CanMoveVertically());
}

bool ScrollView::RestrictWithinBounds(bool instant, bool horizontal, bool vertical) {
    beforeRestrict.Raise();
    _leastFilled = 1;
    const Vector3 back = Scale(WayBack(), {float(horizontal), float(vertical), 0});
    if (!(back.Length() > negligibleMove)) return false;

    if (!instant && dragEffect == DragEffect::MomentumAndSpring) {
        SpringPanel::Start(*sceneObject, transform->LocalPosition() + back, springStrength);
        onSpringOver.Raise(back);
    } else {
        momentum = Scale(momentum, {float(back.x == 0), float(back.y == 0), 0});
        MoveRelative(back);
    }
    return true;
}

void ScrollView::UpdateScrollBars() {
    if ((!horizontalBar && !verticalBar) || _settingBars) return;
    const RaisedFlag setting(_settingBars);

    const Bounds content = ContentBounds();
    const Rect view = GetPanel()->RestingArea();
    for (const int axis : {0, 1}) {
        ScrollBar* bar = axis == 0 ? horizontalBar : verticalBar;
        if (!bar) continue;
        const float low = std::max(0.0f, view.Min()[axis] - content.Min()[axis]);
        const float high = std::max(0.0f, content.Max()[axis] - view.Max()[axis]);
        const bool needed = content.Size()[axis] > view.Size()[axis] + negligibleMove;
        const bool shown =
            showBars == ShowBars::Always || (needed && (showBars != ShowBars::WhenDragging || _dragged || _coasting));

        for (Widget* part : {bar->foreground.Get(), bar->background.Get()}) {
            if (part) part->alpha = shown;
        }
        bar->SetBarSize(std::max(leastBarSize, view.Size()[axis] / (view.Size()[axis] + low + high)));
        bar->SetValue(InverseLerp(0, low + high, axis == 0 ? low : high));
    }
}

void ScrollView::FollowBars() {
    if (_settingBars) return;
    SetDragAmount(horizontalBar ? horizontalBar->GetValue() : 0, verticalBar ? verticalBar->GetValue() : 0);
}

void ScrollView::OnCreated() {
    GetPanel();
}

void ScrollView::OnStarted() {
    for (ScrollBar* bar : {horizontalBar.Get(), verticalBar.Get()}) {
        if (bar) bar->onChange.Add(this, &ScrollView::FollowBars);
    }
}

void ScrollView::OnFrame() {
    // The release doesn't come when what passed the press on has been put aside meanwhile, as a list's rows are.
    if (std::erase_if(_holds, [](const Hold& hold) { return HasLeft(hold.finger); }) > 0) LetGo();

    const float seconds = Clock::UnscaledDelta();
    if (Destroyed() || !(seconds > 0)) return;
    if (IsPressed()) {
        // The speed of the last few frames counts, so a finger that has come to rest throws nothing.
        constexpr float memory = 30;
        momentum = Lerp(momentum, std::exchange(_draggedInFrame, {}) / seconds, SpringShare(memory, seconds));
    } else if (_coasting || momentum != Vector3()) {
        Coast(seconds);
    }
}

void ScrollView::Coast(float seconds) {
    // Against a spring it is spent sooner, and so swings out only a little.
    const float dampening = dampenStrength + (IsSpringing() ? 2 * springStrength : 0);
    const Vector3 step = ToParent(SpringDampen(momentum, dampening, seconds));
    _coasting = true;
    if (step != Vector3()) {
        Glide(step);
        if (!Destroyed() && !IsSpringing()) Restrict(/*instant=*/false);
    }
    onMomentumMove.Raise();
    if (Destroyed() || ToParent(momentum).Length() > leastSpeed) return;

    StopMomentum();
    _coasting = false;
    UpdateScrollBars();
    onStoppedMoving.Raise();
}

void ScrollView::OnAfterFrame() {
    const Vector2 size = GetPanel()->ViewSize(), before = std::exchange(_size, size);
    if (size != before) {
        NoteChange();
        if (before != Vector2() && !_leastFilled) _leastFilled = 0;  // what stood in sight may now lie outside
    }
    AnswerChange();
}

void ScrollView::OnDisabled() {
    _holds.clear();
    StopMomentum();
    PauseSpring();
}

void ScrollView::OnEnabled() {
    NoteChange();
    if (!_dragged && !_coasting) return EndSpring();

    // All that would follow if the finger let go now, at once.
    _coasting = false;
    if (std::exchange(_dragged, false)) onDragFinished.Raise();
    Settle();
}

// At once where it would rest after a drag: within its ends, or where a listener rests it, say on a page.
void ScrollView::Settle() {
    onMomentumMove.Raise();
    onStoppedMoving.Raise();
    if (Destroyed()) return;
    UpdateScrollBars();
    if (IsSpringing()) {
        EndSpring();
    } else if (HasBecomeEmptier()) {
        Restrict(/*instant=*/true);
    }
}

// From there, of what the content could fill. A list without entries may hold a widget, of the least size.
float ScrollView::Filled(Vector3 wayThere) const {
    if (!restrictWithinPanel) return 1;
    const Bounds content = ContentBounds();
    const Rect view = GetPanel()->RestingArea();
    float least = 1;
    for (const int axis : {0, 1}) {
        const float low = std::max(content.Min()[axis] + wayThere[axis], view.Min()[axis]);
        const float high = std::min(content.Max()[axis] + wayThere[axis], view.Max()[axis]);
        const float most = std::min(content.Size()[axis], view.Size()[axis]);
        if (Freedom()[axis] != 0 && most > Widget::leastSide)
            least = std::min(least, std::max(high - low, 0.0f) / most);
    }
    return least;
}

bool ScrollView::HasBecomeEmptier() {
    if (!_leastFilled && GetPanel()->clipOffset == Vector2()) return false;  // a copy begins where another was
    const float filled = Filled();
    if (_leastFilled) _leastFilled = std::max(*_leastFilled, filled);
    return filled == 0 || filled < _leastFilled.value_or(0) - negligibleShare;
}

void ScrollView::ChoosePlace(Vector3 wayThere) {
    _leastFilled = Filled(wayThere);
}

void ScrollView::ForgetChoice() {
    if (_leastFilled) _leastFilled = 1;
    NoteChange();
}

void ScrollView::BeginAnew() {
    NoteChange();
    if (!resetsAtStart) return;
    _leftStart = false;
    StopSpring();
    StopMomentum();
    FollowAnchors(/*all=*/true);  // new parts would do so only when they start
}

void ScrollView::AnswerChange() {
    if (!_hasChanged || IsMoving()) return;
    _hasChanged = false;
    FollowAnchors(/*all=*/false);
    if (KeepsToStart()) return ResetPosition();
    UpdateScrollBars();
    if (_leastFilled) onContentChanged.Raise();
    if (!Destroyed() && !IsMoving() && HasBecomeEmptier()) Settle();
}

void ScrollView::FollowAnchors(bool all) const {
    const std::vector<WidgetRect*> found = sceneObject->AllBelow<WidgetRect>(true);
    for (const auto& part : std::vector<Weak<WidgetRect>>(found.begin(), found.end())) {
        if (part && (all || part->anchorUpdate == AnchorUpdate::OnUpdate)) part->UpdateAnchors();
    }
}

ScrollView* DragScrollView::View() const {
    return scrollView ? scrollView.Get() : sceneObject->Above<ScrollView>();
}

void DragScrollView::OnPress(bool pressed) {
    if (pressed && !Enabled()) return;
    if (pressed) _pressed = View();
    if (_pressed) _pressed->Press(pressed);
}

void DragScrollView::OnDrag(Vector2) {
    if (!_pressed) return;
    if (!Enabled()) _pressed->maskNextDrag = true;  // so that the view doesn't jump when it is enabled again
    _pressed->Drag();
}

void DragScrollView::OnScroll(float wheel) {
    if (ScrollView* view = Enabled() ? View() : nullptr) view->Scroll(wheel);
}

void DragScrollView::OnCreated() {
    MakeTouchable(*sceneObject);
}

}  // namespace engine
