#include "puzzle/view/effects/ZEraseTweenExtension.h"

#include "engine/tween/TransformTween.h"
#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {
namespace {

Vector3 PlaceOf(const Transform& moved, engine::Space space) {
    return space == engine::Space::World ? moved.Position() : moved.LocalPosition();
}

template <class Course>
Ref<engine::Tween> MoveAlong(Transform& transform, float seconds, engine::Space space, Course pointAt) {
    const auto move = [moved = Weak<Transform>(&transform), space, pointAt](float t) {
        space == engine::Space::World ? moved->SetPosition(pointAt(t)) : moved->SetLocalPosition(pointAt(t));
    };
    return engine::Tween::FromTo(0.0f, 1.0f, seconds, move)->Target(&transform);
}

}  // namespace

Ref<engine::Tween> ZEraseTweenExtension::DOLocalMove(Transform& moved, Vector2 end, float seconds) {
    return engine::TransformTween::MoveLocal(moved, engine::ToVector3(end, moved.LocalPosition().z), seconds);
}

Ref<engine::Tween> ZEraseTweenExtension::DOMove(Transform& moved, Vector2 end, float seconds) {
    return engine::TransformTween::Move(moved, engine::ToVector3(end, moved.Position().z), seconds);
}

Ref<engine::Tween> ZEraseTweenExtension::DoBezier(Transform& moved, Vector3 control, Vector3 end, float seconds,
                                                  Space space) {
    return DoBezier(moved, control, end, seconds, PlaceOf(moved, space), space);
}

Ref<engine::Tween> ZEraseTweenExtension::DoBezier(Transform& moved, Vector3 control, Vector3 end, float seconds,
                                                  Vector3 start, Space space) {
    return MoveAlong(moved, seconds, space, [=](float t) {
        const float u = 1 - t;
        return u * u * start + 2 * t * u * control + t * t * end;
    });
}

Ref<engine::Tween> ZEraseTweenExtension::DoBezier(Transform& moved, Vector3 control1, Vector3 control2, Vector3 end,
                                                  float seconds, Space space) {
    return MoveAlong(moved, seconds, space, [=, start = PlaceOf(moved, space)](float t) {
        return OnBezier(start, control1, control2, end, t);
    });
}

Ref<engine::Tween> ZEraseTweenExtension::DoElementChase(Transform& moved, ZEraseElement& target, float seconds) {
    const auto towardsView = [chaser = Weak<Transform>(&moved), start = moved.LocalPosition(),
                              piece = Ref<ZEraseElement>(&target)](float t) {
        const ZEraseElementView* view = piece->currentCell() ? ZEraseElementView::Of(*piece) : nullptr;
        return view ? engine::Lerp(start, view->transform->LocalPosition(), t) : chaser->LocalPosition();
    };
    return MoveAlong(moved, seconds, Space::Self, towardsView);
}

}  // namespace game
