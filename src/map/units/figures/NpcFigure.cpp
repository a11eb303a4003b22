/*
 * Holds the state and the straight walk of a figure, and plays the clip that belongs to the state.
 * Enter sets the direction and distance, TakeStep uses the distance up, and the derived classes
 * move the figure by what it returns.
 */
#include "map/units/figures/NpcFigure.h"

#include "engine/scene/SceneObject.h"
#include "engine/time/Clock.h"
#include "map/units/figures/AnimationConfig.h"
#include "map/units/figures/BattleElementInfo.h"

namespace game {

void NpcFigure::OnScale(float scale) const {
    if (transform) transform->SetLocalScale(Vector3::One() * scale);
}

void NpcFigure::Enter(const StateContext& context) {
    if (context.state != State::None) _state = context.state;
    if (context.state != State::Walk || !transform) return;
    const Vector2 way = context.targetPosition.XY() - transform->LocalPosition().XY();
    _targetDirection = way.Normalised();
    _distance = way.Length();
}

float NpcFigure::TakeStep() {
    // Never more than what is left, so the walk ends exactly at 0: with 0.01 to go, a frame worth
    // 0.024 moves 0.01.
    const float step = std::min(speed * engine::Clock::Delta(), _distance);
    _distance -= step;
    return step;
}

Battle2DElementInfo* NpcFigure::ElementInfo() {
    // Looked up on first need and then kept; a figure without one is searched again at each call.
    if (!_elementInfo && transform) _elementInfo = transform->sceneObject->FirstBelow<Battle2DElementInfo>(true);
    return _elementInfo;
}

void NpcFigure::PlayState() {
    const AnimationConfig::Row row = _state == State::Walk     ? AnimationConfig::Walk
                                     : _state == State::Battle ? AnimationConfig::Attack
                                     : _state == State::Die    ? AnimationConfig::Die
                                                               : AnimationConfig::Idle;
    if (const Battle2DElementInfo* info = ElementInfo()) info->Play(AnimationConfig::NEW_ZMOBIE_ANI[row]);
}

}  // namespace game
