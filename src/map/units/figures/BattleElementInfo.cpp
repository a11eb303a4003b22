#include "map/units/figures/BattleElementInfo.h"

#include "engine/scene/SceneObject.h"
#include "map/framework/layout/MapDirections.h"

namespace game {

void BattleElementInfo::OnCreated() {
    ani = sceneObject->FirstBelow<engine::Animator>();
    initPos = transform->LocalPosition();
    DoAwake();
}

void BattleElementInfo::AdjustShadowDirection(int stateIndex) const {
    if (!shadow) return;
    shadow->SetLocalAngles(ToVector3(shadow->LocalAngles().XY(), -MapDirections::STATE_ADD_ROTATION.at(stateIndex)));
}

void Battle2DElementInfo::DoAwake() {
    if (ani) ani->keepStateWhenDisabled = true;
}

void Battle2DElementInfo::Play(std::string_view state) const {
    if (ani) ani->Play(state);
}

}  // namespace game
