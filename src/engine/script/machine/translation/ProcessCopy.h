#pragma once

#include "engine/core/io/Bytes.h"

#include <functional>

namespace engine::script {

// Does work that may crash, or never end, in a copy of this process, while this one waits and goes on unharmed. The
// copy has no other thread, and what the work changes there is lost: only what it tells arrives. Where the system
// allows no further process, the work is done in this one, unguarded. Main thread only.
class ProcessCopy {
public:
    enum class End { Done, Crashed, Stuck };

    struct Outcome {
        End end;
        Bytes told;
        size_t place;  // the last that was reached, at first 0
    };

    // Work that tells nothing, and stays at the same place, for so many seconds is stuck and ended.
    static Outcome Do(const std::function<void()>& work, int patience = 30);

    // For the work.
    static void Tell(ByteSpan bytes);
    static void Reach(size_t place);
};

}  // namespace engine::script
