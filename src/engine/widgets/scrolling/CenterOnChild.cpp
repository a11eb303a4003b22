#include "engine/widgets/scrolling/CenterOnChild.h"

#include "engine/widgets/scrolling/ScrollView.h"
#include "engine/widgets/scrolling/Springs.h"

namespace engine {

Vector3 CenterOnChild::WayToMiddle(const ScrollView& view, const Transform& child) const {
    const Vector2 way =
        view.GetPanel()->LocalRect().Centre() - SpaceChange(&child, view.transform).TransformPoint({}).XY();
    return {view.CanMoveHorizontally() ? way.x : 0, view.CanMoveVertically() ? way.y : 0};
}

void CenterOnChild::Recenter() {
    const ScrollView* view = sceneObject->Above<ScrollView>();
    if (!view || !Enabled()) return;

    const Vector3 glide =
        view->transform->WorldToLocal().TransformVector(view->momentum) / std::max(1.0f, view->dampenStrength);
    Transform* nearest = nullptr;
    float least = Infinity;
    for (Transform* child : transform->Children()) {
        const float distance = Distance(WayToMiddle(*view, *child), glide);
        if (!child->sceneObject->ActiveSelf() || !(distance < least)) continue;
        nearest = child;
        least = distance;
    }
    CenterOn(nearest);
}

void CenterOnChild::CenterOn(Transform* child, bool notify) {
    ScrollView* view = sceneObject->Above<ScrollView>();
    _centered = child && view ? child->sceneObject.Get() : nullptr;
    if (!_centered) return;

    view->StopMomentum();
    const Vector3 target = view->transform->LocalPosition() + WayToMiddle(*view, *child);
    SpringPanel::Start(*view->sceneObject, target, springStrength)->onFinished = [self = Weak(this)] {
        if (self) self->onFinished.Raise();
    };
    if (notify) onCenter.Raise(_centered);
}

void CenterOnChild::OnStarted() {
    ScrollView* view = sceneObject->Above<ScrollView>();
    if (!view) return;
    view->restrictWithinPanel = false;  // the first and the last child must be able to rest in the middle
    view->onDragFinished.Add(this, &CenterOnChild::Recenter);
    if (!_centered) Recenter();
}

}  // namespace engine
