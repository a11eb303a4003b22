#pragma once

#include <memory>

namespace engine {

class Transfer;

// The one thread on which all transfers run side by side, sharing their connections. It sleeps until a socket or
// one of these calls wakes it. Any thread.
class WebThread {
public:
    // The first one starts the thread.
    static void Add(std::shared_ptr<Transfer> transfer);

    // Says that a transfer was cancelled or has room again.
    static void Wake();

    // For the engine's end: fails what is under way and joins the thread.
    static void Stop();
};

}  // namespace engine
