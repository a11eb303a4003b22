#pragma once

#include "engine/render/renderers/ParticleSystem.h"
#include "engine/time/Timer.h"
#include "foundation/events/CallIfSet.h"
#include "ui/lists/effects/SceneObjectPool2.h"

namespace game {

// On a pooled effect: gives its object back to SceneObjectPool2.
class PoolParticleLifeController : public Component {
public:
    // The callback comes after that. Any later request replaces this one, and drops its callback.
    void StartToRecycle(float delay, std::function<void()> callback) {
        engine::Timer::Schedule(_recycling, delay, [self = Weak(this), callback = std::move(callback)] {
            const std::function<void()> then = callback;
            if (self) self->Recycle();
            CallIfSet(then);
        });
    }

    void Recycle() {
        _recycling.Cancel();
        SceneObjectPool2::Instance().Recycle(sceneObject);
    }

    Weak<engine::ParticleSystem> particle;

protected:
    void OnDestroyed() override { _recycling.Cancel(); }

private:
    engine::TimerHandle _recycling;

    BOOST_DESCRIBE_CLASS(PoolParticleLifeController, (Component), (StartToRecycle, Recycle, particle), (), ())
};

}  // namespace game
