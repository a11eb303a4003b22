// The game, played on this machine: with its servers on the loopback address, a stand-in for the phone, and a
// window, a picture or the console for a screen.

#include "boot/BootTypes.h"
#include "boot/GameRun.h"
#include "boot/steps/DownloadVersionStep.h"
#include "config/ClientConfig.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/display/Display.h"
#include "engine/scene/templates/Template.h"
#include "engine/script/Domain.h"
#include "foundation/scripting/ScriptCalls.h"
#include "loopback/LocalServices.h"
#include "platform/android/AndroidStandIn.h"
#include "play/ConsoleView.h"
#include "play/Failures.h"
#include "play/Show.h"
#include "play/Tour.h"
#include "scripting/HotFixBinding.h"
#include "ui/root/UIManager.h"

#include <fmt/format.h>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <csignal>
#include <thread>

namespace play {
namespace {

std::atomic<bool> signalled = false;

// The first signal quits in order; a second ends the process.
void QuitOnSignals() {
    struct sigaction action {};
    action.sa_handler = [](int) {
        signalled = true;
        engine::Application::Quit();
    };
    action.sa_flags = SA_RESETHAND | SA_RESTART;
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaction(signal, &action, nullptr);
    std::signal(SIGPIPE, SIG_IGN);  // a reader that has gone mustn't cost the shutdown
}

// A script that loops for ever would never let the frame end.
std::jthread StopScriptsThatHoldUpQuitting() {
    return std::jthread([](std::stop_token stop) {
        constexpr std::chrono::milliseconds patience(500);
        std::mutex mutex;  // only for the wait
        std::condition_variable_any woken;
        std::unique_lock lock(mutex);
        for (bool wasSignalled = false; !stop.stop_requested();) {
            if (std::exchange(wasSignalled, signalled.load())) engine::Domain::StopScripts();
            woken.wait_for(lock, stop, patience, [] { return false; });
        }
    });
}

// Empty where the sources are gone.
std::string HeadersIn(const std::filesystem::path& folder) {
    std::string text;
    std::error_code missing;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder, missing)) {
        if (file.path().extension() != ".h") continue;
        if (const auto header = engine::ReadFile(file.path())) text += engine::AsText(*header);
    }
    return text;
}

int PrintApi(const std::string& word) {
    engine::Domain domain;
    game::HotFixBinding::OfferAll(domain);
    game::AddBootTypes();
    const std::string text =
        domain.Reference(word, HeadersIn(Options::Sources())) + game::ScriptMethod::Reference(word);
    if (text.empty()) throw UsageError(fmt::format("no type or member has \"{}\" in its name", word));
    fmt::print("{}", text);
    return EXIT_SUCCESS;
}

// The build offers changed content under the same version, which the game would never fetch.
bool ContentWasRebuilt(const Options& options) {
    std::error_code missing;  // then the time is the earliest there is
    const auto built = std::filesystem::last_write_time(options.content / "online/Config/android_config", missing);
    const auto fetched =
        std::filesystem::last_write_time(options.data / game::ClientConfig::LOCAL_VERSION_PATH, missing);
    return !missing && built > fetched;
}

// All versions of such a file are 0, which makes the game drop its copies.
void ForgetDownloads(const Options& options) {
    engine::WriteFile(options.data / game::ClientConfig::LOCAL_VERSION_PATH, "{}");
    std::filesystem::remove(options.data / game::DownloadVersionStep::CACHE_ANDROID_CONFIG);
}

// A smaller screen of the same phone.
void SetScreen(const Options& options) {
    engine::Screen& screen = engine::screen;
    screen.dpi *= float(std::min(options.size.x, options.size.y)) / screen.width;
    screen.width = options.size.x;
    screen.height = options.size.y;
    screen.safeArea = {0, 0, float(screen.width), float(screen.height - options.notch)};
    if (screen.width > screen.height) screen.orientation = engine::Orientation::LandscapeLeft;
}

// The game doesn't measure a notch: a build for that phone has its height in the UI root's template.
void TellRootOfNotch(const Options& options) {
    const auto* scene = options.notch ? engine::Assets::Load<engine::SceneFile>(game::GameRun::startUpScene) : nullptr;
    if (!scene) return;
    for (const auto& root : scene->roots) {
        if (auto* ui = root->Get<game::UIManager>()) ui->notchHeight = options.notch;
    }
}

std::unique_ptr<engine::Display> OpenDisplay(const Options& options, ConsoleView& view) {
    using engine::Display;
    if (!options.picture.empty()) {
        auto offscreen = std::make_unique<Display>(Display::Kind::Offscreen);
        view.Step("Display");
        return offscreen;
    }
    if (options.noWindow) return nullptr;
    try {
        auto window = std::make_unique<Display>(Display::Kind::Window);
        view.Step("Window");
        view.LeaveTipsToPlayer();
        return window;
    } catch (const engine::DisplayError& failure) {
        view.Step("No window", fmt::format("only the console: {}", failure.what()));
        return nullptr;
    }
}

void SavePicture(engine::Display& display, const Options& options) {
    try {
        display.SavePicture(options.picture);
    } catch (const engine::FileError& failure) {
        throw UsageError(failure.what());
    }
}

// The launch waits for servers, whose time can't be sped up; so only what follows it is fast.
void RunFrames(engine::Engine& loop, const Options& options, ConsoleView& view) {
    const std::unique_ptr<engine::Display> display = OpenDisplay(options, view);
    Show show(options, display || options.tours, view);
    std::optional<Tour> tour;
    if (options.tours) tour.emplace(options, display.get(), view);
    const engine::Subscription eachFrame = loop.afterFrame.Add([&] {
        view.Frame();
        if (display) display->FollowFrame();
        show.Frame(view.ScriptsEntered());
        if (tour && show.Begun()) tour->Frame();
    });
    loop.Run([&] { return options.fast && show.Begun(); });
    while (!engine::Application::IsQuitting()) loop.Step();

    if (!options.picture.empty() && !tour) SavePicture(*display, options);
    show.CheckEnd();
    if (tour) tour->CheckEnd();
}

// The SDK's token is made of the device's identifier, and the account server reads the number from it.
void ChooseAccount(const Options& options) {
    if (options.player) engine::device.identifier = fmt::format("player-{}", *options.player);
    if (options.joinedPort && !loopback::LocalServices::Join(*options.joinedPort)) {
        throw UsageError(
            fmt::format("no game listens at port {}: a running one shows its own on the console", *options.joinedPort));
    }
}

void ShowServers(const Options& options, ConsoleView& view) {
    using engine::Deployment;
    const std::string content = Deployment::Get(loopback::LocalServices::contentSetting);
    const std::string login = Deployment::Get(loopback::LocalServices::loginSetting);
    view.Step("Servers", fmt::format("content {}, login {}", options.offline ? "off" : content, login));

    constexpr std::string_view here = "127.0.0.1:";
    if (!login.starts_with(here)) return;
    view.Step("Another player",
              fmt::format("./run --join {} --player {}", login.substr(here.size()), options.player.value_or(1001) + 1));
}

void Play(const Options& options, ConsoleView& view) {
    loopback::LocalServices services(options.content / "online",
                                     options.failure ? options.failure->ServerFaults() : nullptr);
    if (options.cutLink) services.game.CutLinkAtNextRequest();

    SetScreen(options);
    engine::Application::language = options.language;
    const std::jthread watch = StopScriptsThatHoldUpQuitting();
    game::GameRun run(options.content, options.data);
    view.Step("Engine and types");

    QuitOnSignals();
    if (options.failure) engine::Deployment::Set(services.contentSetting, "");  // only the local server fails to order
    services.Deploy(options.offline);
    ChooseAccount(options);
    ShowServers(options, view);
    game::InstallAndroidStandIn();
    if (!options.offline && (options.failure || ContentWasRebuilt(options))) ForgetDownloads(options);
    if (options.failure && options.failure->spoilDevice) options.failure->spoilDevice();

    TellRootOfNotch(options);
    run.Launch();
    RunFrames(run.TheEngine(), options, view);
}

// A launch fills some thirty megabytes. The kernel supplies them much faster in huge pages.
void TakeHugePages() {
    constexpr int room = 64 << 20;
    mallopt(M_TOP_PAD, room);
    const std::vector<std::string> growth(3, std::string(100'000, ' '));  // more than the heap has to spare so early
    madvise(static_cast<char*>(sbrk(0)) - room, room, MADV_HUGEPAGE);
}

int Main(std::span<char*> arguments) {
    const Options options = Options::Parse(arguments);
    if (options.help) {
        fmt::print("{}", Options::Help());
        return EXIT_SUCCESS;
    }
    if (options.api) return PrintApi(*options.api);
    ConsoleView view(options);
    Play(options, view);
    view.Finish();
    return view.Launched() ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace
}  // namespace play

int main(int count, char** arguments) {
    play::TakeHugePages();
    try {
        return play::Main({arguments + 1, arguments + count});
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n{}", failure.what(), engine::StackTraceOf(failure));
        return dynamic_cast<const play::UsageError*>(&failure) ? 2 : EXIT_FAILURE;
    }
}
