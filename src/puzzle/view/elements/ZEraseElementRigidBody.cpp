#include "puzzle/view/elements/ZEraseElementRigidBody.h"

#include "engine/time/Clock.h"
#include "foundation/components/BehaviourExt.h"
#include "puzzle/core/board/ZSegmentConfig.h"

namespace game {

void ZEraseElementRigidBody::OnCreated() {
    const ZSegmentConfig& config = ZEraseConfig::segConfig();
    _elasticity = config.PUSH_ELA_RATIO;
    _friction = config.PUSH_FRC_RATIO;
    _maxSpeed = config.PUSH_MAX_SPEED;
    SetEnabled(false);
}

void ZEraseElementRigidBody::AddForce(Vector2 force, float delay) {
    if (delay <= 0.001f) return AddDorce(force);
    BehaviourExt::Delay(*this, delay, [self = Weak<ZEraseElementRigidBody>(this), force] { self->AddDorce(force); });
}

// Its mass is 1.
void ZEraseElementRigidBody::AddDorce(Vector2 force) {
    _speed = engine::ClampLength(_speed + force, float(_maxSpeed));
    SetEnabled(true);
}

void ZEraseElementRigidBody::Reset() {
    StopRoutines();
    SetEnabled(false);
    _speed = _offset = {};
    _offsetDirty = false;
    if (content) content->SetLocalPosition({});
}

void ZEraseElementRigidBody::OnFixedStep() {
    if (IsAtRest()) return;
    const float step = engine::Clock::fixedStep;
    const Vector2 elastic = _offset * -float(_elasticity), friction = _speed.Normalised() * -float(_friction);
    if (engine::Dot(elastic, friction) > 0 || friction.SquaredLength() < elastic.SquaredLength()) {
        _speed += (elastic + friction) * step;
    }
    _offset += _speed * step;
    _offsetDirty = true;
}

bool ZEraseElementRigidBody::IsAtRest() const {
    return _offset.SquaredLength() <= 5 && _speed.SquaredLength() <= 200;
}

void ZEraseElementRigidBody::OnAfterFrame() {
    if (std::exchange(_offsetDirty, false) && content) content->SetLocalPosition(engine::ToVector3(_offset));
    if (IsAtRest()) SetEnabled(false);
}

}  // namespace game
