#include "puzzle/view/anim/ZAnimationPlayer.h"

#include "engine/core/Log.h"
#include "engine/time/Clock.h"

namespace game {

ZAnimationPlayer& ZAnimationPlayer::AddAnim(EraseAnim anim) {
    if (anim) _animUnits.push_back({_elapsedTime, std::move(anim)});
    return *this;
}

ZAnimationPlayer& ZAnimationPlayer::AddAnim(const EraseAnims& anims) {
    for (const EraseAnim& anim : anims) AddAnim(anim);
    return *this;
}

ZAnimationPlayer& ZAnimationPlayer::DelayCall(float seconds, std::function<void()> action) {
    if (action) _delayCallUnits.push_back({_elapsedTime + seconds, std::move(action)});
    return *this;
}

ZAnimationPlayer& ZAnimationPlayer::OnAnimationFinish(std::function<void()> action) {
    if (isRunning()) {
        _onFinish = std::move(action);
    } else if (action) {
        action();
    }
    return *this;
}

void ZAnimationPlayer::OnFrame() {
    _elapsedTime += engine::Clock::Delta();
    UpdateUnits();
    UpdateDelayCalls();
}

// Both walk backwards, by index: callbacks only ever append.

void ZAnimationPlayer::UpdateUnits() {
    for (size_t i = _animUnits.size(); i-- > 0;) {
        const AnimUnit unit = _animUnits[i];
        const double playTime = unit.startTime + unit.animation->delayTime();
        if (unit.isRunning) {
            if (HasCome(playTime + unit.animation->animTime())) _animUnits.erase(_animUnits.begin() + i);
        } else if (HasCome(playTime)) {
            _animUnits[i].isRunning = true;
            engine::Guarded([&] { unit.animation->Play(); });
        }
    }
    if (_onFinish && !isRunning()) std::exchange(_onFinish, {})();
}

void ZAnimationPlayer::UpdateDelayCalls() {
    for (size_t i = _delayCallUnits.size(); i-- > 0;) {
        if (!HasCome(_delayCallUnits[i].endTime)) continue;
        const std::function<void()> callback = std::move(_delayCallUnits[i].callback);
        _delayCallUnits.erase(_delayCallUnits.begin() + i);
        engine::Guarded(callback);
    }
}

}  // namespace game
