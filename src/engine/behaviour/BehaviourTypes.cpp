/*
 * Registers the behaviour trees' clock, change kinds, key channels and blackboards with Types.
 */
#include "engine/behaviour/BehaviourTypes.h"

#include "engine/behaviour/Blackboard.h"
#include "engine/core/types/TypeOf.h"

namespace engine {

void AddBehaviourTypes() {
    using namespace behaviour;
    Types::Add<TreeClock, Change, KeyChannel, Blackboard>();
}

}  // namespace engine
