// Start, frame and quit, each a list to be read from top to bottom. The launch chain is in AppLaunchChain.cpp.

#include "boot/AppLaunch.h"

#include "boot/LaunchReport.h"
#include "boot/LoadingAnimation.h"
#include "boot/PreLoadView.h"
#include "boot/ScreenAdapter.h"
#include "boot/steps/LoadLocalLocaleStep.h"
#include "city/paths/PathFinderProcessor.h"
#include "config/ClientConfig.h"
#include "config/PlatformManager.h"
#include "config/device/DataCountUtils.h"
#include "engine/core/Log.h"
#include "engine/core/MainThread.h"
#include "engine/core/json/Json.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/tween/Tween.h"
#include "foundation/device/DeviceLevelManager.h"
#include "foundation/device/GameMain.h"
#include "foundation/device/debug/ScriptRuntimePerf.h"
#include "foundation/events/ApplicationFacade.h"
#include "foundation/helpers/CommonUtils.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/log/StorageManager.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/threading/AsyncTaskManager.h"
#include "foundation/threading/RoutineHelper.h"
#include "foundation/threading/RoutineHosts.h"
#include "foundation/threading/Scheduler.h"
#include "foundation/threading/timers/GameTimeManager.h"
#include "foundation/threading/timers/RealTimer.h"
#include "foundation/threading/timers/TimerManager.h"
#include "map/framework/camera/MainCameraManager.h"
#include "map/framework/core/MapManager.h"
#include "map/framework/core/MapRoot.h"
#include "map/framework/input/TouchManager.h"
#include "map/weather/Weather.h"
#include "net/http/WWWRequest.h"
#include "platform/GameMessageManager.h"
#include "platform/android/AndroidUtil.h"
#include "platform/android/NativeCenter.h"
#include "platform/device/DeviceIdUtil.h"
#include "platform/device/NotchFit.h"
#include "platform/sdk/SDKManager.h"
#include "resources/ResourceFacade.h"
#include "resources/ResourceManager.h"
#include "resources/download/FileUpdateMgr.h"
#include "resources/loaders/AssetLoadController.h"
#include "ui/util/pictures/WebTexture.h"

namespace game {
namespace {

using engine::Application;
using engine::Log;
using engine::World;
using Storage = StorageManager::eStorageTypes;

// Brings the root services up, drives them once a frame and takes them down again. OnCreated sets
// what must hold before other code asks for the instance; OnStarted then adds the managers, opens
// the logs, starts the platform and queues the first launch step. OnFrame updates the services in
// a fixed order, and OnQuit runs a list of guarded steps that ends with closing the log. The
// handlers for logs, downloads and the SDK live as long as their entries in _subscriptions, which
// OnDestroyed drops.
constexpr int frameRate = 60;
constexpr int sleepTimeoutSeconds = 60;
constexpr float uiCameraDepth = 10;

// For the player's log file. It isn't an error of the game's own log: whoever listens for errors has heard it.
void Keep(std::string_view line) {
    OutputLogger::Log(line, LoggingTarget::Runtime, LogLevel::Important);
}

// Any thread.
void OnLogMessageReceived(const engine::LogLine& line) {
    const bool isError = line.kind == engine::LogKind::Error;
    // Plain messages and warnings stop here, and in the editor so does everything else. Only
    // errors and exceptions of a player's build reach the file.
    if ((!isError && line.kind != engine::LogKind::Exception) || PlatformManager::IsEditor()) return;
    Keep(fmt::format("-------------- Engine {} -------------- ", isError ? "Error" : "Exception"));
    Keep("Condition : " + line.condition);
    Keep("StackTrace : " + line.stackTrace);
    Keep("------------------------------------------------ ");
}

// Any thread. The engine names no sender.
void UnhandledExceptionEventHandler(const std::exception& failure) {
    Keep("-------------- Exception --------------");
    Keep("Sender : ");
    Keep("Exception Object : " + FailureText(failure));
    Keep(std::string("Message : ") + failure.what());
    Keep("---------------------------------------");
}

void HttpTimeOut(const std::string& request) {
    OutputLogger::Log("HttpRequest_TimeOut:" + request);
    SendLaunchEvent("HttpRequest_TimeOut", {{"url", request}});
}

void OnEventFileUpdateFailed(const std::string& file, const std::string& error) {
    OutputLogger::Log(fmt::format("[OnEventFileUpdateFailed] download failed: file={}, error={}", file, error));
    SDKManager::ReportFunnel("down failed", "resDownLoad", engine::ToJson(SDKManagerEventParam{file, error}));
}

// The order matters: the device info is set up before newId is read for the activation report, and
// PlatformManager is initialised before its persistentDataPath becomes the root of the Cache and
// Config storage.
void StartPlatform() {
    PlatformFacade::instance().Initialize(MakeRef<PlatformFacadeFactory>());
    DeviceIdUtil::InitDeviceInfo();
    RealTimer::Reset();
    DataCountUtils::OnDeviceActive(AndroidUtil::GetLastSessionId(true), DeviceIdUtil::newId());
    SendLaunchEvent("Launch");
    SendLaunchEvent("Launch_InitGame");

    PlatformManager::Init();
    StorageManager::Instance().Add(Storage::Cache, "", PlatformManager::persistentDataPath());
    StorageManager::Instance().Add(Storage::Config, "Config", PlatformManager::persistentDataPath());
}

// A scene that lacks one goes without it.
engine::Camera* StackCamera(std::string_view path) {
    // A missing object and an object without a camera end alike: one error in the log and a null
    // result, which the caller has to test before use.
    const SceneObject* object = World::Find(path);
    auto* camera = object ? object->Get<engine::Camera>() : nullptr;
    if (camera) {
        MainCameraManager::Instance()->TryToAddCamera(*camera, -1);
    } else {
        Log::Error(fmt::format("the start-up scene has no camera at \"{}\"", path));
    }
    return camera;
}

void StackCameras() {
    StackCamera("CameraContainer/LogicMainCamera/ShadowCam");
    StackCamera("CameraContainer/LogicMainCamera");
    // Only this camera gets a depth here; the other two keep what the scene gave them.
    if (engine::Camera* ui = StackCamera("UIContainer/UIRoot/UICamera")) ui->depth = uiCameraDepth;

    // What they show lies under the UI's layers, and leaves the strip beside a notch alone.
    for (const char* root : {"CameraManager", "CameraContainer"}) {
        // Unlike in StackCamera, a missing root is passed over without a word.
        if (SceneObject* cameras = World::Find(root)) NotchFit::FixCamera(*cameras);
    }
}

// A task's exception must not end the frame for a player, so it is reported to the engine's log,
// to the log file and to analytics, and OnFrame goes on with the next service. In the editor it is
// thrown on, to be seen at once. Anything not derived from std::exception passes through in both.
void RunTasks() {
    try {
        TaskScheduler::instance().Update(ClientConfig::TaskScheduleUpdateLimit);
    } catch (const std::exception& failure) {
        if (PlatformManager::IsEditor()) throw;
        Log::Unhandled(failure);
        const std::string text = fmt::format("{} {}", failure.what(), engine::StackTraceOf(failure));
        OutputLogger::Log("Update Exception:" + text);
        DataCountUtils::SetErrorEvent(DataCountUtils::TAG_GAME, text);
    }
}

// A burst of them costs one line.
void LogFirstTableError() {
    const std::vector<std::string> errors = ClientConfig::TakeMetaErrors();
    if (!errors.empty()) Log::Error(errors.front());
}

void TellScriptsOfQuit() {
    // A quit can come before the launch chain has got as far as the scripts; then there is nobody
    // to tell.
    if (HotFixFacade::Instance().appdomain.Compiled()) HotFixUtilHelper::Tell("AppMain::OnApplicationQuit");
}

}  // namespace

void AppLaunch::OnCreated() {
    Log::toConsole = Application::developmentBuild;
    engine::screen.sleepTimeout = sleepTimeoutSeconds;
    Log::Info(std::to_string(CommonUtils::GetTickCount()));
    _instance = this;
    // The lambda looks at the weak _instance at each call rather than capturing this, so map code
    // that asks after the component is gone gets null. It also gets null while CityRoot is unset
    // or its object has been destroyed.
    MapRoot::cityRoot = [] { return _instance ? _instance->CityRoot.Get() : nullptr; };
    AsyncTaskManager::Setup();
    Application::targetFrameRate = frameRate;
    GameTimeManager::instance().Start();
    if (PlatformManager::IsEditor()) ScriptRuntimePerf::reset();
    // A player's build pauses in the background; the editor keeps running when its window loses
    // the focus.
    Application::runInBackground = PlatformManager::IsEditor();

    Application::eagerFrames = true;  // until PreLoadView::UnLoad
    engine::MainThread::Wake();
}

void AppLaunch::OnStarted() {
    SDKManager* sdk = SDKManager::Instance();
    // Checked before anything is built, since sdk is used without a test further down.
    if (!sdk) throw std::logic_error("the start-up scene has no SDKManager");

    // Has to come first: it adds the GameMessageManager that the next line fetches through
    // Instance(), and the MainCameraManager that StackCameras needs at the end.
    AddRootObjects();
    GameMessageManager::Instance()->OnInit();  // strict certificate checks; the socket's reports go to analytics
    DeviceLevelManager::Instance().Init();
    // Before StartPlatform, so that errors raised while the platform starts already reach the
    // player's log file.
    StartLogs();
    StartPlatform();
    PreLoadView::Init();
    LoadingAnimation::Load();
    HotFixUtilHelper::Init();
    ListenToDownloads();
    OutputLogger::Log("LocalVersionLoadStep Enter");
    // The task holds its own Ref to the run instead of this, so the run it enters stays alive and
    // the same even if _run is given another one meanwhile.
    _run->Queue([run = _run] { MakeRef<LoadLocalLocaleStep>(*run)->Enter(); }, LaunchRun::Priority::High);
    sdk->OnInit();  // analytics and advertising
    _subscriptions.push_back(sdk->OnSDKInitOver.Add([this](bool success) { SDKInitOver(success); }));
    StackCameras();
    LaunchReport::Done(LaunchStage::Services);
}

void AppLaunch::AddRootObjects() {
    auto* cameras = sceneObject->Add<MainCameraManager>();
    sceneObject->Add<RoutineHelper>();
    sceneObject->Add<Pylon::CM::TimerManager>();
    sceneObject->Add<NativeCenter>();
    sceneObject->Add<GameMessageManager>();
    // Called only when the other managers are on the object too.
    cameras->Startup();
    // One switch is enough to add the adapter, which is then told the state of all three.
    if (AdapterlandScapeLeft || AdapterlandScapeRight || AdapterPortrait) {
        sceneObject->Add<ScreenAdapter>()->SetData(AdapterlandScapeLeft, AdapterlandScapeRight, AdapterPortrait);
    }

    World::Create("ARuntimeRoot")->Add<RunTimer>();
}

void AppLaunch::StartLogs() {
    // The Log folder is registered before the first line is written. It lies under dataFolder, not
    // under the persistentDataPath that Cache and Config use.
    StorageManager::Instance().Add(Storage::Log, "Log", Application::dataFolder);
    OutputLogger::Log("Game Start", "GameMain", "Start");
    OutputLogger::Level = LogLevel::Debug;
    // The same handler serves both events, so it can run on several threads at once and mustn't
    // touch state that belongs to the main thread.
    _subscriptions.push_back(Log::onMainThread.Add(OnLogMessageReceived));
    _subscriptions.push_back(Log::onOtherThreads.Add(OnLogMessageReceived));
    _subscriptions.push_back(Log::onUnhandled.Add(UnhandledExceptionEventHandler));
}

void AppLaunch::ListenToDownloads() {
    _subscriptions.push_back(WWWRequest::TimeOutCallback.Add(HttpTimeOut));
    _subscriptions.push_back(GameUpdate::FileUpdateMgr::DownloadedFailedEvent.Add(OnEventFileUpdateFailed));
}

// The frame number is stored first, so that all the services below read the number of this frame.
// Table errors come last, which lets one caused by this frame's work be logged in the same frame.
// Only RunTasks catches exceptions; one thrown by another service skips the rest of the list for
// this frame.
void AppLaunch::OnFrame() {
    ClientConfig::FrameIndex = engine::Clock::Frame();
    WeatherManager::Instance().Update();
    WWWRequestManager::instance().Update();
    ResourceManager::Instance().Update();
    ResourceFacade::instance().Update();
    TouchManager::instance().Update();
    RunTasks();
    ApplicationFacade::instance().Update();
    GameMain::Update();
    LogFirstTableError();
}

void AppLaunch::OnQuit() {
    // Run from top to bottom. The scripts hear of the quit while the services still stand, the
    // table parse is waited for before the scheduler is cleared, and the log closes last so that
    // every earlier step can still write to it. The lambdas capture nothing, as they must to
    // become plain function pointers.
    constexpr void (*steps[])() = {
        [] { SDKManager::ReportFunnel("OnApplicationQuit", "login"); },
        TellScriptsOfQuit,
        [] { MapManager::instance().Stop(); },
        [] {
            // Asks first, so that a quit before any path was sought doesn't reach for a path
            // finder that was never made.
            if (PathFinderProcessor::HasInstance()) PathFinderProcessor::instance().Stop();
        },
        [] { Instance()->TableParser().Wait(); },
        [] { WWWRequestManager::instance().OnQuit(); },
        [] { TaskScheduler::instance().Clear(); },
        [] { ApplicationFacade::instance().ResetCache(); },
        DataCountUtils::OnApplicationQuit,
        [] { engine::Tween::KillAll(); },
        WebTexture::Clear,
        engine::Timer::CancelAll,
        [] { OutputLogger::Log("Game End", "GameMain", "OnApplicationQuit"); },
        OutputLogger::Close,
    };
    for (const auto step : steps) engine::Guarded(step);  // one failure mustn't cost the log
}

void AppLaunch::OnDestroyed() {
    // First, since the SDK's handler captures this and mustn't be called while the rest is being
    // taken down.
    _subscriptions.clear();
    _run->End();
    // The controller may never have been made, or may already be gone when the scene is torn down.
    if (auto* controller = Pylon::CM::AssetLoadController::Instance()) controller->Clear();
}

}  // namespace game
