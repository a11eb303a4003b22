#pragma once

#include "engine/scene/Component.h"
#include "engine/time/Clock.h"
#include "puzzle/view/anim/IEraseAnim.h"

#include <functional>

namespace game {

// The clock of the board's visuals, on scaled time. The rules never wait for it. What falls due in one frame runs from
// the last added to the first; what a callback adds waits for the next frame.
class ZAnimationPlayer : public Component {
public:
    // Null is ignored.
    ZAnimationPlayer& AddAnim(EraseAnim anim);
    ZAnimationPlayer& AddAnim(const EraseAnims& anims);
    ZAnimationPlayer& DelayCall(float seconds, std::function<void()> action);

    // At once when nothing is queued, else when the last unit has left. It replaces an action that still waits.
    ZAnimationPlayer& OnAnimationFinish(std::function<void()> action);

    bool isRunning() const { return !_animUnits.empty(); }
    double elapsedTime() const { return _elapsedTime; }

protected:
    void OnFrame() override;

private:
    struct AnimUnit {
        double startTime;
        EraseAnim animation;
        bool isRunning = false;
    };
    struct DelayCallUnit {
        double endTime;
        std::function<void()> callback;
    };

    void UpdateUnits();
    void UpdateDelayCalls();
    bool HasCome(double time) const { return engine::Clock::Reached(_elapsedTime, time); }

    double _elapsedTime = 0;
    std::vector<AnimUnit> _animUnits;
    std::vector<DelayCallUnit> _delayCallUnits;
    std::function<void()> _onFinish;

    BOOST_DESCRIBE_CLASS(ZAnimationPlayer, (Component),
                         ((ZAnimationPlayer & (EraseAnim)) AddAnim, (ZAnimationPlayer & (const EraseAnims&)) AddAnim,
                          DelayCall, OnAnimationFinish, isRunning),
                         (), ())
};

}  // namespace game
