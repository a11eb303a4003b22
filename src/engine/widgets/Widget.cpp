/*
 * Keeps a widget's size, pivot and collider in step with each other. Setters act at once, while
 * fields written directly are picked up by NoticeChanges, and both ways end in NoticeSize, which
 * settles the size and tells the listener. The rectangle is worked out from size and pivot
 * whenever it is asked for. Enabling and disabling make the panel gather its widgets again.
 */
#include "engine/widgets/Widget.h"

#include "engine/input/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Panel.h"

namespace engine {

void MakeTouchable(SceneObject& object) {
    Widget* widget = object.Get<Widget>();
    if (!widget || object.Get<Collider>()) return;
    widget->resizesCollider = true;
    widget->ResizeCollider();
}

void Widget::SetSize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
    NoticeSize();
}

// The side that aspect derives is overwritten: with BasedOnWidth, a width of 200 and a ratio of
// 1.6, height becomes 125. The least side is applied afterwards, so a very small widget may miss
// its ratio.
void Widget::NoticeSize() {
    if (aspect == KeepAspect::BasedOnWidth) height = Round(width / double(aspectRatio));
    if (aspect == KeepAspect::BasedOnHeight) width = Round(height * double(aspectRatio));
    width = std::max(width, leastSide);
    height = std::max(height, leastSide);
    // The new size is remembered before anyone is told, so a handler that sets the same size again
    // ends here instead of recursing.
    if (std::exchange(_noticedSize, {width, height}) == Vector2Int{width, height}) return;

    if (resizesCollider) ResizeCollider();
    // Called through a copy, as the handler may replace onDimensionsChanged while it runs.
    if (const auto changed = onDimensionsChanged) changed();
}

void Widget::NoticeChanges() {
    // Asked before the early return, so that the subclass's own snapshot stays current too; |=
    // keeps what MarkChanged has set.
    _changed |= LookChanged();
    if (!_look.Changed(width, height, colour, pivot, drawRegion, aspect, aspectRatio, resizesCollider)) return;
    _changed = true;
    NoticeSize();
    // NoticeSize leaves the collider alone when the size is the same, but a new pivot moves the
    // rectangle as well.
    if (resizesCollider) ResizeCollider();
}

void Widget::SetRect(float x, float y, float newWidth, float newHeight) {
    // With pivot fractions of 0.5, a rectangle at 10, 20 that measures 100 by 50 puts the
    // transform at 60, 45.
    const Vector2 point = Vector2{x, y} + Scale(PivotFraction(pivot), {newWidth, newHeight});
    transform->SetLocalPosition(ToVector3(point, transform->LocalPosition().z));
    Resize({newWidth, newHeight});
}

void Widget::SetPivot(Pivot newPivot) {
    // Needs the old pivot, so it comes before SetRawPivot. The step is in the widget's own space;
    // scale and rotation turn it into the parent's.
    const Vector3 step = ToVector3(Scale(PivotFraction(newPivot) - PivotFraction(pivot), LocalRect().Size()));
    transform->SetLocalPosition(transform->LocalPosition() +
                                transform->LocalRotation() * Scale(step, transform->LocalScale()));
    SetRawPivot(newPivot);
}

void Widget::SetRawPivot(Pivot newPivot) {
    pivot = newPivot;
    if (resizesCollider) ResizeCollider();
}

void Widget::MakePixelPerfect() {
    const Vector3 position = transform->LocalPosition(), scale = transform->LocalScale();
    transform->SetLocalPosition({std::rint(position.x), std::rint(position.y), std::rint(position.z)});
    // Keeps the signs, so a mirrored widget stays mirrored.
    transform->SetLocalScale({Sign(scale.x), Sign(scale.y), 1});
}

// The fields can be written directly, so the least side is applied here too, without waiting for
// NoticeSize.
Vector2 Widget::Size() const {
    return Vector2Int{std::max(width, leastSide), std::max(height, leastSide)}.ToFloat();
}

Rect Widget::LocalRect() const {
    const Vector2 corner = -Scale(PivotFraction(pivot), Size());
    return Rect::FromMinMax(corner, corner + Size());
}

Rect Widget::DrawingRect() const {
    // A drawRegion of 0, 0, 0.25, 1 leaves the left 50 units of a width of 200.
    const Rect whole = LocalRect();
    return Rect::FromMinMax(whole.Min() + Scale(whole.Size(), {drawRegion.x, drawRegion.y}),
                            whole.Min() + Scale(whole.Size(), {drawRegion.z, drawRegion.w}));
}

void Widget::ResizeCollider() {
    if (!sceneObject) return;
    const Rect rect = LocalRect();
    BoxCollider* collider = sceneObject->GetOrAdd<BoxCollider>();
    collider->centre = ToVector3(rect.Centre());
    collider->size = ToVector3(rect.Size());
}

Panel* Widget::GetPanel() const {
    return sceneObject->Above<Panel>();
}

bool Widget::IsVisible() const {
    const Panel* panel = ActiveAndEnabled() ? GetPanel() : nullptr;
    return panel && panel->Enabled() && FinalAlpha() > leastVisibleAlpha && panel->IsVisible(*this);
}

float Widget::CameraDistance() const {
    const Camera* camera = Camera::ForLayer(sceneObject->layer);
    return camera ? camera->ToViewport(transform->Position()).z : 0;
}

void Widget::Resize(Vector2 size) {
    SetSize(Round(size.x), Round(size.y));
}

void Widget::Shift(Vector2 by) {
    transform->SetLocalPosition(transform->LocalPosition() + ToVector3(by));
}

void Widget::OnEnabled() {
    WidgetRect::OnEnabled();
    if (Panel* panel = GetPanel()) panel->Regather();
    NoticeChanges();
}

void Widget::OnDisabled() {
    _drawCall = nullptr;
    if (Panel* panel = GetPanel()) panel->Regather();
}

}  // namespace engine
