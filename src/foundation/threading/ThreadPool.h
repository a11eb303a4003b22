#pragma once

#include "engine/core/Describe.h"
#include "engine/core/Value.h"

namespace game {

// The one pool for work that must stay off the main thread. Threads are started as they are needed, so work may block.
class ThreadPool {
public:
    static constexpr size_t threadLimit = 32;

    // Any thread. No work is a std::invalid_argument; an exception that leaves the work is logged. What the work holds
    // ends on the main thread, early in a later frame.
    static void Queue(std::function<void()> work);
    static void Queue(std::function<void(engine::Value)> work, engine::Value argument);  // for scripts

    // Returns when all queued work is done and the threads have ended; the next Queue starts anew. Not from the
    // pool's own threads. The end of the process closes too.
    static void Close();

    BOOST_DESCRIBE_CLASS(ThreadPool, (),
                         ((void(std::function<void()>))Queue,
                          (void(std::function<void(engine::Value)>, engine::Value))Queue),
                         (), ())
};

}  // namespace game
