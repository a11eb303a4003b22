#pragma once

// All that a behaviour tree is built from:
//
//     MakeRef<Root>(blackboard, MakeRef<Selector>(
//         MakeRef<Guard>("alarm", StopRule::Restart, MakeRef<Action>([this] { Flee(); })),
//         MakeRef<Repeater>(MakeRef<Sequence>(MakeRef<Patrol>(), MakeRef<Wait>(2)))))

#include "engine/behaviour/Composite.h"
#include "engine/behaviour/Guard.h"
#include "engine/behaviour/Leaves.h"
