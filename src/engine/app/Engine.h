#pragma once

#include "engine/core/Event.h"

#include <filesystem>

namespace engine {

// Makes the layer, runs its frames, and ends it. One at a time; when it has gone, the next starts afresh.
class Engine {
public:
    // The content is the folder that the asset store reads. Throws while there is another Engine, and for
    // damaged deployment settings.
    explicit Engine(std::filesystem::path content);
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;

    // OnQuit everywhere, then the scene, then the threads.
    ~Engine();

    // One frame, without sleeping. From the first on, real time and the wall clock move only by these steps.
    void Step(float seconds = 1 / 60.0f);

    // The real loop, at Application::targetFrameRate, until Application::Quit or until the condition holds between two
    // frames. No step is longer than 0.33 s.
    void Run(const std::function<bool()>& until = {});

    // When a frame is whole: for who shows it. What a handler throws leaves Step and Run.
    Event<> afterFrame;

private:
    void Frame(float seconds);

    bool _inFrame = false;
    std::vector<Subscription> _subscriptions;
};

}  // namespace engine
