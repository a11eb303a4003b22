#include "engine/widgets/Panel.h"

#include "engine/device/Screen.h"
#include "engine/scene/Transform.h"

namespace engine {

Vector4 Panel::FinalClipRegion() const {
    const Vector2 size = ViewSize();
    if (clipping == Clipping::None) return {0, 0, size.x, size.y};
    return {clipRegion.x + clipOffset.x, clipRegion.y + clipOffset.y, size.x, size.y};
}

Vector2 Panel::ViewSize() const {
    if (clipping == Clipping::None) return Vector2Int{screen.width, screen.height}.ToFloat();
    return {clipRegion.z, clipRegion.w};
}

Rect Panel::LocalRect() const {
    const Vector4 region = FinalClipRegion();
    return {region.x - region.z / 2, region.y - region.w / 2, region.z, region.w};
}

void Panel::SetRect(float x, float y, float width, float height) {
    const Vector2 centre = Rect{x, y, width, height}.Centre() - transform->LocalPosition().XY() - clipOffset;
    clipRegion = {centre.x, centre.y, width, height};
}

}  // namespace engine
