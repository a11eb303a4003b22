#pragma once

#include "engine/core/math/Vector.h"
#include "engine/scene/Component.h"

#include <functional>

namespace engine {

// Eases its object toward a local position, in unscaled time, and disables itself on arrival. An object has one of each
// kind: a new Start takes over its target, and drops its onFinished.
class Spring : public Component {
public:
    void Arrive();  // at once

    Vector3 target;
    float strength = 10;
    std::function<void()> onFinished;  // is called once

protected:
    void Aim(Vector3 newTarget, float newStrength);
    virtual void MoveBy(Vector3 step, bool arrives);

    void OnFrame() override;

private:
    BOOST_DESCRIBE_CLASS(Spring, (Component), (target, strength, onFinished), (), ())
};

// For any object.
class SpringPosition : public Spring {
public:
    static SpringPosition* Start(SceneObject& object, Vector3 target, float strength);

    BOOST_DESCRIBE_CLASS(SpringPosition, (Spring), (Start), (), ())
};

// For a panel, whose clip area stays where it is.
class SpringPanel : public Spring {
public:
    static SpringPanel* Start(SceneObject& object, Vector3 target, float strength);

protected:
    void MoveBy(Vector3 step, bool arrives) override;

private:
    BOOST_DESCRIBE_CLASS(SpringPanel, (Spring), (Start), (), ())
};

}  // namespace engine
