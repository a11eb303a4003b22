#include "engine/app/Engine.h"

#include "engine/animation/Animated.h"
#include "engine/app/EngineTypes.h"
#include "engine/assets/ArchiveThread.h"
#include "engine/assets/Assets.h"
#include "engine/behaviour/TreeClock.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Pointer.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/device/Android.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/device/Prefs.h"
#include "engine/input/Gestures.h"
#include "engine/input/Input.h"
#include "engine/notify/Dispatcher.h"
#include "engine/notify/Facade.h"
#include "engine/render/Gui.h"
#include "engine/render/frame/RenderLoop.h"
#include "engine/render/renderers/ParticleSystem.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/World.h"
#include "engine/scene/templates/Template.h"
#include "engine/script/Domain.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/tween/Tween.h"
#include "engine/web/WebThread.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetEvents.h"

#include <thread>

namespace engine {
namespace {

using Stage = void (*)();

// One frame, once the clock has moved.
constexpr Stage frameStages[] = {
    // What other threads and transfers handed over.
    MainThread::RunPosted,
    Dispatcher::DeliverDue,

    // Input: to the widgets, the canvas, then the world.
    Input::BeginFrame,
    WidgetEvents::Dispatch,
    Pointer::Dispatch,
    Gestures::Recognise,

    SceneLoop::RunFixedSteps,
    SceneLoop::RunFrame,
    behaviour::TreeClock::UpdateShared,
    SceneLoop::RunRoutines,

    // Tweens; then the clocks of clips, time lines and sounds.
    Tween::StepAll,
    Animated::AdvanceAll,
    ParticleSystem::AdvanceAll,

    Timer::RunDue,
    SceneLoop::RunAfterFrame,
    SceneLoop::DestroyDue,

    // Drawing.
    Panel::DrawAll,
    Canvas::DrawAll,
    RenderLoop::Run,
    Gui::Clear,
    SceneLoop::RunGui,

    SceneLoop::EndFrame,
    Domain::CollectGarbage,
    Prefs::SaveDue,
};

constexpr Stage endStages[] = {
    SceneLoop::Shutdown,

    // What still holds callbacks of the game.
    Timer::CancelAll,
    Tween::DropAll,
    Facade::ClearGlobal,
    Dispatcher::Clear,
    Gestures::Shutdown,
    WidgetEvents::Reset,
    Pointer::Reset,
    Input::Reset,
    behaviour::TreeClock::DropShared,
    [] { Android::Use(nullptr); },
    [] { Heartbeat::beat.Clear(); },

    // The threads; then what they left.
    WebThread::Stop,
    ArchiveThread::Stop,
    Assets::Close,
    MainThread::DropPosted,

    // What the destructors of all that have destroyed or made.
    SceneLoop::Shutdown,
    Timer::CancelAll,
    Tween::DropAll,
    RenderLoop::Clear,
    Gui::Clear,

    Prefs::Close,
    Application::Reset,
    [] { Clock::Reset(); },
};

bool engineExists = false;

}  // namespace

Engine::Engine(std::filesystem::path content) {
    if (engineExists) throw std::logic_error("there is an Engine already");
    Deployment::Load(content / Deployment::fileName);
    AddEngineTypes();
    AddTemplateLoaders();
    Assets::Open(content);
    Application::Reset();
    _subscriptions.push_back(Application::onPause.Add(SceneLoop::TellPaused));
    _subscriptions.push_back(Application::onFocus.Add(SceneLoop::TellFocused));
    _subscriptions.push_back(World::sceneLoaded.Add([](Scene, SceneLoadMode) { Domain::CollectCyclesSoon(); }));
    engineExists = true;
}

Engine::~Engine() {
    for (const Stage stage : endStages) Guarded(stage);
    engineExists = false;
}

void Engine::Step(float seconds) {
    ArchiveThread::Wait();  // so that the frame in which a bundle arrives doesn't depend on the disk
    Clock::SetPace(Clock::Pace::ByHand);
    Clock::Advance(std::max(0.0f, seconds));
    Frame(seconds);
}

void Engine::Run(const std::function<bool()>& until) {
    constexpr double longestStep = 0.33;
    constexpr int usualFrameRate = 60;

    Clock::SetPace(Clock::Pace::ByItself);
    double lastFrame = Clock::RealNow();
    double nextFrame = lastFrame;
    while (!Application::IsQuitting() && !(until && until())) {
        // Counted from when the last was due, so that oversleeping doesn't add up; but late frames aren't made up for.
        const int rate = Application::targetFrameRate > 0 ? Application::targetFrameRate : usualFrameRate;
        nextFrame = std::max(nextFrame + 1.0 / rate, Clock::RealNow());
        if (Application::eagerFrames) {
            MainThread::AwaitPosted(nextFrame - Clock::RealNow());
            nextFrame = std::min(nextFrame, Clock::RealNow());
        } else {
            std::this_thread::sleep_for(std::chrono::duration<double>(nextFrame - Clock::RealNow()));
        }

        const double now = Clock::RealNow();
        Frame(static_cast<float>(std::min(now - std::exchange(lastFrame, now), longestStep)));
    }
}

void Engine::Frame(float seconds) {
    if (std::exchange(_inFrame, true)) throw std::logic_error("a frame can't be run from inside a frame");
    Clock::BeginFrame(seconds);
    for (const Stage stage : frameStages) Guarded(stage);
    _inFrame = false;
    afterFrame.Raise();
}

}  // namespace engine
