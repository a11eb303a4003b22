#pragma once

#include "foundation/Engine.h"

#include <vector>

namespace game {

// One thing to be seen on the board, built and waiting for ZAnimationPlayer. Times are seconds.
class IEraseAnim : public virtual Object {
public:
    virtual float delayTime() const = 0;  // from being queued to being played
    virtual float animTime() const = 0;   // how long it counts as running
    virtual void Play() = 0;

    BOOST_DESCRIBE_CLASS(IEraseAnim, (), (delayTime, animTime, Play), (), ())
};

using EraseAnim = Ref<IEraseAnim>;  // null: nothing to show
using EraseAnims = std::vector<EraseAnim>;

}  // namespace game
