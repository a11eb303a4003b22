// Lays out a script package and the tables and locales of a packed content folder as a content server offers them.

#include "boot/GameRun.h"
#include "boot/ScriptPackage.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/loading/TableLoad.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/scene/templates/Template.h"
#include "engine/script/Domain.h"
#include "foundation/text/Parse.h"
#include "platform/android/AndroidStandIn.h"
#include "publish/Release.h"
#include "scripting/HotFixBinding.h"

#include <fmt/format.h>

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
    ~Scratch() {
        std::error_code ignored;
        fs::remove_all(path, ignored);
    }
    std::string path = fs::temp_directory_path() / "publish-XXXXXX";
};

// As the players' devices will. What they refuse mustn't take the place of what they have.
void Check(const fs::path& file, const std::function<void(engine::ByteSpan)>& read) {
    const std::optional<engine::Bytes> bytes = engine::ReadFile(file);
    if (!bytes) throw engine::FileError("there is no file " + file.string());
    try {
        read(*bytes);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
    }
}

// One that never ends would keep devices out as well.
std::jthread StopEndlessScripts() {
    return std::jthread([](std::stop_token stop) {
        constexpr int seconds = 5;  // of the processor, so that it doesn't matter how busy the machine is
        const std::clock_t limit = std::clock() + seconds * CLOCKS_PER_SEC;
        std::mutex mutex;  // only for the wait
        std::condition_variable_any woken;
        std::unique_lock lock(mutex);
        while (!woken.wait_for(lock, stop, std::chrono::milliseconds(100), [&] { return stop.stop_requested(); })) {
            if (std::clock() < limit) continue;
            fmt::print(stderr, "The scripts are still starting after {} s, and are stopped.\n", seconds);
            engine::Domain::StopScripts();
        }
    });
}

void CheckScripts(engine::ByteSpan package, int version) {
    engine::Domain domain;
    domain.Load(game::ScriptPackage::Open(package, version));
    game::HotFixBinding::OfferAll(domain);
    domain.RedirectLog([](const engine::Value&) {});
    const engine::Bytes code = domain.Translate();
    const std::jthread watch = StopEndlessScripts();
    domain.Compile(code);
    const engine::ScriptClass* entry = domain.FindClass("ClientStateManager");
    if (!entry || !entry->FindStatic("Start", 0)) {
        throw std::runtime_error("it has no ClientStateManager::Start(), where the game begins");
    }
}

void CheckTables(engine::ByteSpan file) {
    game::LoadTableFile(file, game::ConfigFormatterV2::GenerationOf(file), game::TableRegistry::Game().Tables(),
                        game::EmptyFile::Throws);
}

void CheckTexts(engine::ByteSpan file, const std::string& language) {
    if (!game::ConfigFormatter::DeserializeLocale(file, language, "")) {
        throw std::runtime_error("it has no texts in " + language);
    }
}

void CheckRelease(const fs::path& content, const fs::path& package, int version) {
    const Scratch data;
    game::GameRun run(content, data.path);
    game::InstallAndroidStandIn();
    // The scripts' variables get their first values when a launch has the scene and its services.
    if (engine::Assets::Load<engine::SceneFile>(game::GameRun::startUpScene)) {
        run.Launch();
        run.TheEngine().Step();
    }
    engine::Application::developmentBuild = true;  // takes any package when the content names no key
    engine::Log::toConsole = true;                 // the launch has turned it off

    Check(package, [&](auto bytes) { CheckScripts(bytes, version); });
    Check(content / "Config/Common/Meta.bytes", CheckTables);
    for (const auto& file : fs::directory_iterator(content / "Config/Common")) {
        const std::string name = file.path().stem();
        constexpr std::string_view prefix = "Locale_";
        if (!name.starts_with(prefix)) continue;
        Check(file, [&](auto bytes) { CheckTexts(bytes, name.substr(prefix.size())); });
    }
}

void Publish(int version, const fs::path& content, const fs::path& package, const fs::path& server) {
    CheckRelease(content, package, version);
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
