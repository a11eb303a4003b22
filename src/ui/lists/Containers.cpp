#include "ui/lists/Containers.h"

#include "engine/core/MergeSort.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/scrolling/ScrollView.h"
#include "engine/widgets/scrolling/Springs.h"
#include "foundation/scene/Live.h"

namespace game {

void UIPercentGrid::Arrange(std::span<Transform* const> children) {
    const bool upright = direction == Direction::Top || direction == Direction::Bottom;
    const float sign = direction == Direction::Top || direction == Direction::Right ? 1 : -1;
    for (size_t i = 0; i < std::min(children.size(), percentList.size()); ++i) {
        const float way = sign * percentList[i] * float(maxLength);
        children[i]->SetLocalPosition(upright ? Vector3{0, way, 0} : Vector3{way, 0, 0});
    }
}

UICircle::Children UICircle::GetChildList() {
    const std::vector<Transform*> found = ChildList();
    Children list(found.begin(), found.end());
    if (sorting != engine::ChildSorting::Custom) return list;
    if (const auto compare = onCustomSort) {
        engine::MergeSort(list, [&](Transform* a, Transform* b) { return compare(a, b) < 0; });
    } else {
        Sort(list);
    }
    return list;
}

void UICircle::Sort(Children& list) {
    engine::MergeSort(list, [](const auto& a, const auto& b) { return a->sceneObject->name < b->sceneObject->name; });
}

void UICircle::ResetPosition(const Children& list) {
    repositionNow = false;
    const bool forward = arrangement == Arrangement::Forward;
    const float first = (forward ? 360 : 0) - 90 * float(startPosition);
    const float step = (forward ? -360 : 360) / float(list.size());
    for (size_t i = 0; i < list.size(); ++i) {
        if (!list[i]) continue;
        const float angle = first + step * (float(i) + (startPosCorrection ? 0.5f : 0));
        const float radians = angle * engine::DegreesToRadians;
        Place(*list[i], Vector2{engine::Cos(radians), engine::Sin(radians)} * radius);
        lookAtCenter ? list[i]->SetLocalAngles({0, 0, angle}) : list[i]->SetRotation(Upright());
    }
}

void UICircle::ReSetRotation() {
    if (lookAtCenter) return;
    for (Transform* child : ChildList()) child->SetRotation(Upright());
}

Quaternion UICircle::Upright() const {
    const Transform* model = container ? container.Get() : transform->Parent();
    return model ? model->Rotation() : Quaternion();
}

void SpringScrollViewToTop::OnStarted() {
    Live(sceneObject->Get<engine::ScrollView>()).onDragFinished.Add(this, &SpringScrollViewToTop::OnDragFinished);
}

void SpringScrollViewToTop::OnDragFinished() {
    const engine::ScrollView& view = Live(sceneObject->Get<engine::ScrollView>());
    const bool fits = view.GetPanel()->ViewSize().y > view.ContentBounds().Size().y;
    if (fits && view.dragEffect != engine::DragEffect::None) {
        engine::SpringPanel::Start(*sceneObject, targetPosition, strength);
    }
}

}  // namespace game
