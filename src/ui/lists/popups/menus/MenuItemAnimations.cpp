#include "ui/lists/popups/menus/MenuItemAnimations.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTween.h"

namespace game::Ruskwood::PopupMenu::Animation {

using engine::TransformTween;

bool PoseAnimation::Play(const Pose& pose, float delay, MenuAnimationCallback callback) {
    if (_play) _play->Kill();
    if (!_target) return false;
    Transform& moved = *_target->transform;
    const Ref<engine::Sequence> play = engine::Sequence::Make();
    if (pose.position) play->Join(TransformTween::MoveLocal(moved, *pose.position, 1 / _speed));
    if (pose.scale) play->Join(TransformTween::Scale(moved, *pose.scale, 1 / _speed));
    if (callback) play->OnComplete([self = Ref(this), callback = std::move(callback)] { callback(self.Get()); });
    _play = play->Delay(delay)->Target(&moved);
    return true;
}

void PoseAnimation::Jump(const Pose& pose) {
    if (_play) _play->Kill();
    if (_target && pose.position) _target->transform->SetLocalPosition(*pose.position);
    if (_target && pose.scale) _target->transform->SetLocalScale(*pose.scale);
}

}  // namespace game::Ruskwood::PopupMenu::Animation
