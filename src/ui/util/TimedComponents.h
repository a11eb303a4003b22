#pragma once

// Components that show, hide or remove an object after a time.

#include "engine/scene/SceneObject.h"
#include "engine/time/Timer.h"
#include "foundation/Engine.h"

#include <optional>

namespace game {

// Deactivates its object so many real seconds after it was last shown.
class AutoHide : public Component {
public:
    void Show();

    float delay = 1;

private:
    void OnEnabled() override;
    void OnFrame() override;

    std::optional<double> _shownAt;

    BOOST_DESCRIBE_CLASS(AutoHide, (Component), (Show, delay), (), ())
};

// Gives its object back to the resource facade so many real seconds after its start, or with the facade's other
// objects that are released together.
class AutoDestroy : public Component {
public:
    float lifeTime = 1;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

    double _startedAt = 0;

    BOOST_DESCRIBE_CLASS(AutoDestroy, (Component), (lifeTime), (), ())
};

// Destroys its object so many scaled seconds after its first frame.
class Delete : public Component {
public:
    float lifeTime = 2;

private:
    void OnStarted() override;

    BOOST_DESCRIBE_CLASS(Delete, (Component), (lifeTime), (), ())
};

// At its start, hides its object for so many scaled seconds.
class DelayShow : public Component {
public:
    void Show() { sceneObject->SetActive(true); }

    float delayTime = 1;

private:
    void OnStarted() override;
    void OnDestroyed() override { _showing.Cancel(); }

    engine::TimerHandle _showing;

    BOOST_DESCRIBE_CLASS(DelayShow, (Component), (Show, delayTime), (), ())
};

// Whenever it is enabled, hides another object for so many scaled seconds. Disabled before that, it leaves it hidden.
class DelayShowTargetSceneObject : public Component {
public:
    void Show();

    Weak<SceneObject> go;
    float delayTime = 1;

private:
    void OnEnabled() override;
    void OnDisabled() override { _showing.Cancel(); }

    engine::TimerHandle _showing;

    BOOST_DESCRIBE_CLASS(DelayShowTargetSceneObject, (Component), (Show, go, delayTime), (), ())
};

}  // namespace game
