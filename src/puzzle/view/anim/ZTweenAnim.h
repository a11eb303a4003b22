#pragma once

#include "engine/tween/Tween.h"
#include "puzzle/view/anim/IEraseAnim.h"

namespace game {

// A tween that stands still until the player plays it. Its own delay counts as running time.
class ZTweenAnim : public IEraseAnim {
public:
    explicit ZTweenAnim(engine::Tween& tween) : _tween(&tween), _animTime(tween.StartDelay() + tween.Duration()) {
        tween.Pause();
    }
    static Ref<ZTweenAnim> GetOneTweenAnim(engine::Tween& tween) { return MakeRef<ZTweenAnim>(tween); }

    float delayTime() const override { return 0; }
    float animTime() const override { return _animTime; }
    void Play() override { _tween->Play(); }

private:
    Ref<engine::Tween> _tween;
    float _animTime;

    BOOST_DESCRIBE_CLASS(ZTweenAnim, (IEraseAnim), (GetOneTweenAnim), (), ())
};

}  // namespace game
