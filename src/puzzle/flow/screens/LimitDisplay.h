#pragma once

#include "engine/scene/Component.h"
#include "puzzle/core/level/ZEraseRuntimeData.h"

namespace game {

// The moves or whole seconds that a display shows as left. What was added is counted up in steps.
class LimitDisplay {
public:
    struct Step {
        int from, to;
        int index, count;
    };
    using Show = std::function<void(int value)>;

    static int Left(const ZEraseRuntimeData& runtime);

    // Ends the count that runs. Unless `from` is negative or the host inactive, it counts up from there and sets it to
    // -1. The last value goes to `show`.
    void Update(Component& host, const ZEraseRuntimeData& runtime, int& from, Show show,
                std::function<void(Step)> showStep);

private:
    engine::RoutineHandle _count;
};

}  // namespace game
