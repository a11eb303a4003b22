#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "foundation/Engine.h"

namespace game {

// The spring on which a piece wobbles beside a blast. It is enabled only while it moves.
class ZEraseElementRigidBody : public Component {
public:
    void AddForce(Vector2 force, float delay);
    void AddDorce(Vector2 force);  // at once
    void Reset();                  // also drops the forces that are still to come

    int ELA_RATIO() const { return _elasticity; }
    int FRC_RATIO() const { return _friction; }
    int MAX_SPEED() const { return _maxSpeed; }

    Weak<Transform> content;  // what it moves

private:
    void OnCreated() override;
    void OnFixedStep() override;
    void OnAfterFrame() override;
    bool IsAtRest() const;

    int _elasticity = 0, _friction = 0, _maxSpeed = 0;
    Vector2 _speed, _offset;
    bool _offsetDirty = false;

    BOOST_DESCRIBE_CLASS(ZEraseElementRigidBody, (Component),
                         (AddForce, AddDorce, Reset, ELA_RATIO, FRC_RATIO, MAX_SPEED, content), (), ())
};

}  // namespace game
