/*
 * Registers types with the engine in two calls: first the event bus, the notifications and the
 * object listener, then routines and timers. Of the bus's events only the base ZGameEvent is
 * listed here, not the single event classes.
 */
#include "foundation/events/EventTypes.h"

#include "engine/core/TypeOf.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/events/BehaviourEventListener.h"
#include "foundation/events/CommonNotification.h"
#include "foundation/events/ZEventManager.h"
#include "foundation/events/ZNotification.h"
#include "foundation/threading/GameTimeManager.h"
#include "foundation/threading/RealTimer.h"
#include "foundation/threading/RoutineHelper.h"
#include "foundation/threading/RoutineHosts.h"
#include "foundation/threading/TimerManager.h"

namespace game {

void AddEventTypes() {
    engine::Types::Add<ZGameEvent, ZEventManager, ApplicationFacade, CommonNotification, BehaviourEventListener,
                       ZNotification::sNotification>();
    engine::Types::Add<RealTimer, GameTimeManager, RoutineHelper, RoutineProvider, Framework::Util::DelegateRoutine,
                       UpdateFacadeRoutine, RunTimer, Pylon::CM::TimerManager>();
}

}  // namespace game
