#include "engine/canvas/HorizontalLayout.h"

#include "engine/canvas/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void HorizontalLayout::Arrange() {
    const auto forEachMember = [this](auto take) {
        for (Transform* child : transform->Children()) {
            auto* rect = dynamic_cast<RectTransform*>(child);
            if (rect && rect->sceneObject->ActiveSelf()) take(*rect, rect->LocalRect());
        }
    };
    float width = -spacing;
    forEachMember([&](RectTransform&, Rect member) { width += member.width + spacing; });

    const auto* own = dynamic_cast<const RectTransform*>(transform.Get());
    const Rect room = own ? own->LocalRect() : Rect();
    float left = room.x + (room.width - width) * alignment.x;
    forEachMember([&](RectTransform& rect, Rect member) {
        const Vector2 corner{left, room.y + (room.height - member.height) * alignment.y};
        const Vector3 place = ToVector3(corner - member.Min(), rect.LocalPosition().z);
        if (place != rect.LocalPosition()) rect.SetLocalPosition(place);
        left += member.width + spacing;
    });
}

}  // namespace engine
