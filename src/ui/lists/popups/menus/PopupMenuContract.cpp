#include "ui/lists/popups/menus/PopupMenuContract.h"

namespace game {

bool IPopupMenuItem::PlayForward(Played animation, float delay, Callback callback) {
    if (!Bind(animation)) return false;
    currentAnimation = animation;
    return animation->PlayForward(delay, std::move(callback));
}

bool IPopupMenuItem::PlayBackward(Played animation, float delay, Callback callback) {
    if (!Bind(animation)) return false;
    currentAnimation = animation;
    return animation->PlayBackward(delay, std::move(callback));
}

void IPopupMenuItem::GoFront(Played animation) {
    if (Bind(animation)) animation->GoFront();
}

void IPopupMenuItem::GoEnd(Played animation) {
    if (Bind(animation)) animation->GoEnd();
}

IPopupMenuItem::Played IPopupMenuItem::AnimationAt(int at) const {
    const IPopupMenuItemData* entry = data();
    return entry && at >= 0 && at < std::ssize(entry->animations) ? entry->animations[at] : nullptr;
}

bool IPopupMenuItem::Bind(const Played& animation) const {
    if (animation) animation->set_target(sceneObject());
    return animation != nullptr;
}

void PopupMenuFacade::SetImpl(Ref<IPopupMenuFacade> impl) {
    if (const Ref<IPopupMenuFacade> before = _impl) before->HideMenu(true);
    _impl = std::move(impl);
}

}  // namespace game
