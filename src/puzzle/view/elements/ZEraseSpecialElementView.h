#pragma once

#include "puzzle/view/elements/ZEraseElementView.h"

namespace game {

// A rocket, bomb, plane or colour special. For each occasion it plays the clip and the frame animation that are named
// after its kind, where they exist: BOMB_CREAT, _SWAP, _DROP, _TRIGGER and then _TRIGGER_LOOP.
class ZEraseSpecialElementView : public ZEraseElementView {
public:
    void InitElement(ZEraseElement& piece) override;
    void Release(bool useCache) override;
    using Object::Release;

    void PlayCombinedAnim() override { Play("CREAT"); }
    void PlaySwapAnim() override { Play("SWAP"); }
    void PlayFallEndAnim(bool isCollected) override;
    void PlayTriggerAnim(float seconds) override;

private:
    void Play(std::string_view occasion, float seconds = 0, std::function<void()> then = {});

    bool _isLeaving = false;

    BOOST_DESCRIBE_CLASS(ZEraseSpecialElementView, (ZEraseElementView), (), (), ())
};

}  // namespace game
