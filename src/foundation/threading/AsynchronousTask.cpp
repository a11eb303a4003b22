#include "foundation/threading/AsynchronousTask.h"

#include "foundation/log/OutputLogger.h"

#include <boost/core/demangle.hpp>

namespace game::ZIV::Framework::Threading {

void AsynchronousTask::OnSchedule() {
    if (!_cancelled && _action) _action();
}

// A callable has no target object to show, but the name of its type tells where it was written.
void AsynchronousTask::Output() {
    OutputLogger::Log("Task.Schedule : #" + boost::core::demangle(_action.target_type().name()), LoggingTarget::Debug);
}

}  // namespace game::ZIV::Framework::Threading
