#include "engine/widgets/Widget.h"

#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"

namespace engine {

Vector2 PivotFraction(Pivot pivot) {
    const int column = static_cast<int>(pivot) % 3;
    const int row = static_cast<int>(pivot) / 3;
    return {column / 2.0f, 1 - row / 2.0f};
}

void Widget::SetSize(int newWidth, int newHeight) {
    const std::pair before(width, height);
    width = std::max(newWidth, leastSide);
    height = std::max(newHeight, leastSide);
    if (before == std::pair(width, height)) return;
    if (const auto changed = onDimensionsChanged) changed();
}

void Widget::SetRect(float x, float y, float newWidth, float newHeight) {
    const Vector2 point = Vector2{x, y} + Scale(PivotFraction(pivot), {newWidth, newHeight});
    transform->SetLocalPosition(ToVector3(point, transform->LocalPosition().z));
    SetSize(Round(newWidth), Round(newHeight));
}

Rect Widget::LocalRect() const {
    const Vector2 corner = -Scale(PivotFraction(pivot), Size());
    return Rect::FromMinMax(corner, corner + Size());
}

void Widget::SetPivot(Pivot newPivot) {
    const Vector3 step = ToVector3(Scale(PivotFraction(newPivot) - PivotFraction(pivot), Size()));
    pivot = newPivot;
    transform->SetLocalPosition(transform->LocalPosition() +
                                transform->LocalRotation() * Scale(step, transform->LocalScale()));
}

Panel* Widget::GetPanel() const {
    return sceneObject->Above<Panel>();
}

Vector2 Widget::Size() const {
    return Vector2Int{std::max(width, leastSide), std::max(height, leastSide)}.ToFloat();
}

}  // namespace engine
