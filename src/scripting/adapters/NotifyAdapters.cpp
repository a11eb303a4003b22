#include "scripting/adapters/NotifyAdapters.h"

#include "foundation/log/OutputLogger.h"

namespace game {

void MediatorAdapter::HandleNotification(engine::Notification& notification) {
    if (Class() && !Class()->Find("HandleNotification", 1)) {
        const std::string line = "HandleNotification notification:" + notification.name;
        engine::Log::Error(line);
        OutputLogger::Log(line);
    }
    const auto native = [&] { Mediator::HandleNotification(notification); };
    Override("HandleNotification", native, notification);
}

}  // namespace game
