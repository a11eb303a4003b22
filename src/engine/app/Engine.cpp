#include "engine/app/Engine.h"

#include "engine/app/EngineTypes.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/notify/Dispatcher.h"
#include "engine/notify/Facade.h"
#include "engine/scene/SceneLoop.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"

namespace engine {
namespace {

using Stage = void (*)();

// One frame, once the clock has moved.
constexpr Stage frameStages[] = {
    // What other threads and transfers handed over.
    MainThread::RunPosted,
    Dispatcher::DeliverDue,

    SceneLoop::RunFixedSteps,
    SceneLoop::RunFrame,
    SceneLoop::RunRoutines,

    // Tweens; then the clocks of clips, time lines and sounds.

    Timer::RunDue,
    SceneLoop::RunAfterFrame,
    SceneLoop::DestroyDue,

    // Drawing.
    SceneLoop::RunGui,

    SceneLoop::EndFrame,
};

constexpr Stage endStages[] = {
    SceneLoop::Shutdown,

    // What still holds callbacks of the game.
    Timer::CancelAll,
    Facade::ClearGlobal,
    Dispatcher::Clear,
    [] { Heartbeat::beat.Clear(); },

    // The threads; then what they left.
    MainThread::DropPosted,

    // What the destructors of all that have destroyed or made.
    SceneLoop::Shutdown,
    Timer::CancelAll,

    [] { Clock::Reset(); },
};

bool engineExists = false;

}  // namespace

Engine::Engine([[maybe_unused]] std::filesystem::path content) {
    if (engineExists) throw std::logic_error("there is an Engine already");
    AddEngineTypes();
    engineExists = true;
}

Engine::~Engine() {
    for (const Stage stage : endStages) Guarded(stage);
    engineExists = false;
}

void Engine::Step(float seconds) {
    if (_inFrame) throw std::logic_error("a frame can't be run from inside a frame");
    Clock::SetPace(Clock::Pace::ByHand);
    Clock::Advance(std::max(0.0f, seconds));
    Frame(seconds);
}

void Engine::Frame(float seconds) {
    _inFrame = true;
    Clock::BeginFrame(seconds);
    for (const Stage stage : frameStages) Guarded(stage);
    _inFrame = false;
}

}  // namespace engine
