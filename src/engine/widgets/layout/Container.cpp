#include "engine/widgets/layout/Container.h"

#include "engine/core/MergeSort.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/scrolling/ScrollView.h"

namespace engine {

void Container::Reposition() {
    repositionNow = false;
    Arrange(ChildList());
    if (auto* view = sceneObject->Above<ScrollView>()) view->UpdateScrollBars();
    onReposition.Raise();
}

std::vector<Transform*> Container::ChildList() const {
    std::vector<Transform*> children;
    for (Transform* child : transform->Children()) {
        if (!hideInactive || child->sceneObject->ActiveSelf()) children.push_back(child);
    }
    if (sorting == ChildSorting::None) return children;

    MergeSort(children, [this, custom = customSort](Transform* a, Transform* b) {
        switch (sorting) {
            case ChildSorting::Alphabetic: return a->sceneObject->name < b->sceneObject->name;
            case ChildSorting::Horizontal: return a->LocalPosition().x < b->LocalPosition().x;
            case ChildSorting::Vertical: return a->LocalPosition().y > b->LocalPosition().y;
            default: return custom && custom(a, b) < 0;
        }
    });
    return children;
}

void Container::OnFrame() {
    if (repositionNow) Reposition();
}

void Container::Place(Transform& child, Vector2 position) {
    child.SetLocalPosition(ToVector3(position, child.LocalPosition().z));
}

}  // namespace engine
