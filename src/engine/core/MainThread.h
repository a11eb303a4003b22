#pragma once

#include <functional>
#include <string_view>

namespace engine {

// Hands work to the thread that owns the scene.
class MainThread {
public:
    // Any thread. The work runs early in the next frame, in order of arrival, each piece guarded alone.
    static void Post(std::function<void()> work);

    // Any thread. The main thread is the one that started the program.
    static bool IsCurrent();

    // For what only that one may do, since nothing locks it: throws std::logic_error on any other.
    static void Require(std::string_view deed);

    // Any thread. Posts nothing, for the sake of Application::eagerFrames: work waits elsewhere for the next frame.
    static void Wake();

    // For the frame loop: sleeps until something is posted, at most so long.
    static void AwaitPosted(double seconds);

    // For the frame loop. What is posted meanwhile waits for the next call.
    static void RunPosted();
    static void DropPosted();
};

}  // namespace engine
