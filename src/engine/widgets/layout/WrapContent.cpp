#include "engine/widgets/layout/WrapContent.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/scrolling/ScrollView.h"

namespace engine {

Vector2 WrapContent::Step() const {
    const ScrollView* view = sceneObject->Above<ScrollView>();
    return view && view->movement == Movement::Horizontal ? Vector2{itemSize, 0} : Vector2{0, -itemSize};
}

void WrapContent::SortBasedOnScrollMovement() {
    sorting = Step().x != 0 ? ChildSorting::Horizontal : ChildSorting::Vertical;
    Reposition();
}

void WrapContent::Arrange(std::span<Transform* const> children) {
    _children.assign(children.begin(), children.end());
    ResetChildPositions();
}

void WrapContent::ResetChildPositions() {
    for (size_t i = 0; i < _children.size(); ++i) Put(i, static_cast<int>(i));
}

void WrapContent::Put(size_t child, int place) {
    Transform* moved = _children[child];
    if (!moved) return;
    Place(*moved, Step() * float(place));
    onInitializeItem.Raise(moved->sceneObject, static_cast<int>(child), place);
}

void WrapContent::Wrap() {
    const Panel* panel = sceneObject->Above<Panel>();
    if (!panel || !(itemSize > 0)) return;
    const Vector2 step = Step();
    const auto placeOf = [step](Vector2 point) { return Dot(point, step) / step.SquaredLength(); };
    float middle = placeOf(TransformRect(SpaceChange(panel->transform, transform), panel->LocalRect()).Centre());

    // The children cover as many places as they are, round the middle of the view but not beyond the ends.
    const auto count = static_cast<float>(_children.size());
    const bool bounded = minIndex != maxIndex;
    if (bounded) middle = Clamp(middle, float(minIndex) + (count - 1) / 2, float(maxIndex) - (count - 1) / 2);
    for (size_t i = 0; i < _children.size(); ++i) {
        if (!_children[i]) continue;
        const float now = std::rint(placeOf(_children[i]->LocalPosition().XY()));
        const int place = Round(now + count * std::rint((middle - now) / count));
        if (place != Round(now) && (!bounded || (place >= minIndex && place <= maxIndex))) Put(i, place);
    }
}

void WrapContent::OnStarted() {
    if (auto* panel = sceneObject->Above<Panel>()) panel->onClipMove.Add(this, &WrapContent::OnClipMove);
    if (auto* view = sceneObject->Above<ScrollView>(); view && minIndex == maxIndex) {
        // It has neither ends nor a start, though the view may have gone to one while this was hidden.
        if (view->KeepsToStart() && !view->IsMoving()) view->Jump(ToVector3(view->GetPanel()->clipOffset));
        view->restrictWithinPanel = view->resetsAtStart = false;
    }
    Reposition();
    Wrap();
}

}  // namespace engine
