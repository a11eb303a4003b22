#include "engine/widgets/WidgetRect.h"

#include "engine/scene/SceneObject.h"

namespace engine {

float WidgetRect::FinalAlpha() const {
    float product = alpha;
    for (const Transform* above = transform->Parent(); above; above = above->Parent()) {
        if (const auto* rect = above->sceneObject->Get<WidgetRect>()) product *= rect->alpha;
    }
    return product;
}

std::array<Vector3, 4> WidgetRect::LocalCorners() const {
    const Rect rect = LocalRect();
    return {{{rect.x, rect.y}, {rect.x, rect.YMax()}, {rect.XMax(), rect.YMax()}, {rect.XMax(), rect.y}}};
}

std::array<Vector3, 4> WidgetRect::WorldCorners() const {
    std::array<Vector3, 4> corners = LocalCorners();
    for (Vector3& corner : corners) corner = transform->ToWorld(corner);
    return corners;
}

}  // namespace engine
