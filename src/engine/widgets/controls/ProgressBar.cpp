#include "engine/widgets/controls/ProgressBar.h"

#include "engine/core/Log.h"
#include "engine/scene/ScenePath.h"
#include "engine/widgets/WidgetEvents.h"
#include "engine/widgets/pictures/PictureWidget.h"

namespace engine {

void ProgressBar::SetValue(float newValue) {
    newValue = std::isnan(newValue) ? 0 : Clamp01(newValue);
    if (steps > 1) newValue = std::rint(newValue * float(steps - 1)) / float(steps - 1);
    if (std::exchange(value, newValue) == newValue) return;
    ForceUpdate();
    NotifyAs(*this, onChange, calls);
}

void ProgressBar::ForceUpdate() {
    if (!foreground) return;
    const int axis = BarAxis();
    const Vector2 span = DrawnSpan();

    auto* picture = dynamic_cast<PictureWidget*>(foreground.Get());
    if (picture && picture->spriteType == SpriteType::Filled) {
        picture->fillAmount = value;
    } else {
        Vector4 region{0, 0, 1, 1};
        region[axis] = IsReversed() ? 1 - span.y : span.x;
        region[axis + 2] = IsReversed() ? 1 - span.x : span.y;
        foreground->drawRegion = region;
    }
    PlaceThumb();
}

void ProgressBar::PlaceThumb() const {
    if (!thumb || !foreground) return;
    const int axis = BarAxis();
    const Vector2 span = DrawnSpan();
    const Rect bar = foreground->LocalRect();
    Vector2 point = bar.Centre();
    point[axis] = bar.Min()[axis] + bar.Size()[axis] * (IsReversed() ? 1 - span.y : span.y);
    const Vector3 place = SpaceChange(foreground->transform, thumb->Parent()).TransformPoint(ToVector3(point));
    thumb->SetLocalPosition({place.x, place.y, thumb->LocalPosition().z});
}

void Slider::OnPress(bool pressed) {
    if (pressed && !foreground) Log::Warning(PathOf(*sceneObject) + ": a slider needs a foreground to be set by touch");
    if (pressed) return OnDrag({});
    if (Enabled()) onDragFinished.Raise();
}

void Slider::OnDrag(Vector2) {
    if (!Enabled() || !foreground || !WidgetEvents::currentTouch) return;
    const std::optional<Vector3> touched = foreground->PointOn(WidgetEvents::currentRay);
    if (!touched) return;

    const int axis = BarAxis();
    const Rect bar = foreground->LocalRect();
    const float share = InverseLerp(bar.Min()[axis], bar.Max()[axis], foreground->transform->ToLocal(*touched)[axis]);
    SetValue(ValueAt(IsReversed() ? 1 - share : share));
}

void ScrollBar::SetBarSize(float share) {
    barSize = share > 0 ? Clamp01(share) : 0;
    ForceUpdate();
}

Vector2 ScrollBar::DrawnSpan() const {
    const float start = GetValue() * (1 - barSize);
    return {start, start + barSize};
}

float ScrollBar::ValueAt(float share) const {
    return InverseLerp(barSize / 2, 1 - barSize / 2, share);
}

}  // namespace engine
