// Lays out a script package and the tables and locales of a packed content folder as a content server offers them.

#include "boot/GameRun.h"
#include "boot/LaunchReport.h"
#include "boot/ScriptPackage.h"
#include "boot/steps/DownloadVersionStep.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/loading/TableLoad.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/scene/templates/Template.h"
#include "engine/time/Clock.h"
#include "foundation/scripting/HotFixFacade.h"
#include "foundation/text/Parse.h"
#include "foundation/threading/ThreadPool.h"
#include "platform/android/AndroidStandIn.h"
#include "publish/Release.h"
#include "scripting/HotFixBinding.h"

#include <fmt/ranges.h>

#include <atomic>
#include <condition_variable>
#include <ctime>
#include <thread>

namespace {

namespace fs = std::filesystem;

// What scripts store when they start.
struct Scratch {
    Scratch() {
        if (!mkdtemp(path.data())) throw std::system_error(errno, std::generic_category(), path);
    }
    ~Scratch() { Delete(); }
    void Delete() const {
        std::error_code ignored;
        fs::remove_all(path, ignored);
    }
    std::string path = fs::temp_directory_path() / "publish-XXXXXX";
};

void Naming(const fs::path& file, const std::function<void()>& read) {
    try {
        read();
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
    }
}

// As the players' devices will. What they refuse mustn't take the place of what they have.
void Check(const fs::path& file, const std::function<void(engine::ByteSpan)>& read) {
    const std::optional<engine::Bytes> bytes = engine::ReadFile(file);
    if (!bytes) throw engine::FileError("there is no file " + file.string());
    Naming(file, [&] { read(*bytes); });
}

// As far as a launch comes without its server. The scripts' variables may ask for all that is there by then.
void Launch(game::GameRun& run) {
    if (!engine::Assets::Load<engine::SceneFile>(game::GameRun::startUpScene)) return;
    constexpr int mostFrames = 60;  // for a scene without a login, which takes three
    bool loggedIn = false;
    const auto notes = game::LaunchReport::onNote.Add(
        [&](const game::LaunchNote& note) { loggedIn |= note.stage == game::LaunchStage::Login; });
    run.Launch();
    run.TheEngine().Run([&] { return loggedIn || engine::Clock::Frame() >= mostFrames; });
}

// Devices get the scripts before the texts, and have those of the last release by then.
void ReadTexts(const fs::path& content, const fs::path& server) {
    for (const fs::path& folder : {content, server}) {
        const auto texts = engine::ReadFile(folder / "Config/Common/Locale_English.bytes");
        if (texts) engine::Guarded([&] { game::Language::RequireLocale(*texts); });
    }
}

// Those that start or end for ever would do so on devices as well.
std::jthread StopEndlessScripts(std::string_view doing, const Scratch& data, std::atomic<bool>& stopped) {
    return std::jthread([&, doing](std::stop_token stop) {
        constexpr int seconds = 5;  // of the processor, so that it doesn't matter how busy the machine is
        const std::clock_t begin = std::clock();
        std::mutex mutex;  // only for the wait
        std::condition_variable_any woken;
        std::unique_lock lock(mutex);
        while (!woken.wait_for(lock, stop, std::chrono::milliseconds(100), [&] { return stop.stop_requested(); })) {
            const std::clock_t spent = (std::clock() - begin) / CLOCKS_PER_SEC;
            if (spent < seconds) continue;
            if (!stopped.exchange(true)) {
                fmt::print(stderr, "The scripts are still {} after {} s, and are stopped.\n", doing, seconds);
            }
            engine::Domain::StopScripts();
            if (spent < 2 * seconds) continue;
            fmt::print(stderr, "They don't stop, since a native function that they have called doesn't return.\n");
            data.Delete();
            std::_Exit(EXIT_FAILURE);
        }
    });
}

// Before the run's end, which would be told to them. A domain can't end while some other thread runs its scripts.
void EndScripts() {
    engine::Log::toConsole = false;  // that they were stopped is no news
    {
        const std::jthread stopper([](std::stop_token stop) {
            for (; !stop.stop_requested(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
                engine::Domain::StopScripts();
            }
        });
        game::ThreadPool::Close();
    }
    game::HotFixFacade::DestroyInstance();
}

void CheckScripts(engine::ByteSpan package, int version, const Scratch& data) {
    engine::Domain& domain = game::HotFixFacade::Instance().appdomain;
    engine::Application::developmentBuild = true;  // takes any package when the content names no key
    domain.Load(game::ScriptPackage::Open(package, version));
    engine::Application::developmentBuild = false;
    game::HotFixBinding::instance().Init();
    domain.RedirectLog([](const engine::Value&) {});
    std::atomic<bool> stopped = false;
    {
        std::jthread watch;
        domain.Compile({}, [&] { watch = StopEndlessScripts("starting", data, stopped); });
    }
    const engine::ScriptClass* entry = domain.FindClass("ClientStateManager");
    const bool canStart = entry && entry->FindStatic("Start", 0);
    {
        engine::Domain::timeForDestructors = std::chrono::hours(1);  // a device would cut them off, and say nothing
        const std::jthread watch = StopEndlessScripts("ending", data, stopped);
        EndScripts();
    }
    if (!canStart) throw std::runtime_error("it has no ClientStateManager::Start(), where the game begins");
    if (stopped) throw std::runtime_error("it has scripts that go on for ever");
}

void CheckTables(engine::ByteSpan file) {
    game::LoadTableFile(file, game::ConfigFormatterV2::GenerationOf(file), game::TableRegistry::Game().Tables(),
                        game::EmptyFile::Throws);
    // A device would go on, and lack what comes after each of them in its table.
    const std::vector<std::string> errors = game::ClientConfig::TakeMetaErrors();
    if (!errors.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(errors, "\n")));
}

void CheckTexts(engine::ByteSpan file, const std::string& language) {
    if (!game::ConfigFormatter::DeserializeLocale(file, language, "")) {
        throw std::runtime_error("it has no texts in " + language);
    }
}

// In the order of a launch, whose scripts start before there are tables.
void CheckRelease(int version, const fs::path& content, const fs::path& package, const fs::path& server) {
    const Scratch data;
    game::GameRun run(content, data.path);
    game::InstallAndroidStandIn();
    Launch(run);
    engine::Log::toConsole = true;  // the launch has turned it off

    const engine::Ref<engine::Map> announced = release::Announcement(content, package, version, server);
    Naming(server / "Config/android_config", [&] { game::DownloadVersionStep::ParseConfig(*announced); });
    for (const auto& file : fs::directory_iterator(content / "Config/Common")) {
        const std::string name = file.path().stem();
        constexpr std::string_view prefix = "Locale_";
        if (!name.starts_with(prefix)) continue;
        Check(file, [&](auto bytes) { CheckTexts(bytes, name.substr(prefix.size())); });
    }
    ReadTexts(content, server);
    Check(package, [&](auto bytes) { CheckScripts(bytes, version, data); });
    Check(content / "Config/Common/Meta.bytes", CheckTables);
}

void Publish(int version, const fs::path& content, const fs::path& package, const fs::path& server) {
    CheckRelease(version, content, package, server);
    if (const int64_t kept = release::Publish(content, package, version, server)) {
        fmt::print(stderr,
                   "Devices that have version {} keep it as it is. To reach them, sign and publish this as {}.\n", kept,
                   kept + 1);
    }
}

}  // namespace

int main(int count, char** arguments) {
    try {
        if (count != 5) throw std::invalid_argument("publish VERSION CONTENT_FOLDER SCRIPT_PACKAGE SERVER_FOLDER");
        Publish(game::Parse<int>(arguments[1]), arguments[2], arguments[3], arguments[4]);
        return 0;
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        return 1;
    }
}
