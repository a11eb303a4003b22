#include "engine/notify/NotifyTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/notify/Dispatcher.h"
#include "engine/notify/Facade.h"

namespace engine {

void AddNotifyTypes() {
    Types::Add<Notification, Proxy, Mediator, Command, Facade, Message, MessageChannel, Dispatcher, Heartbeat>();
}

}  // namespace engine
