#pragma once

#include "boot/GameRun.h"
#include "engine/script/Domain.h"
#include "foundation/scripting/HotFixFacade.h"
#include "loopback/LocalServices.h"
#include "platform/android/AndroidStandIn.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <thread>

namespace game {

// The whole game, launched and logged in at its local services, with a view of the sample open if one is named.
class PlayingGame {
public:
    explicit PlayingGame(const std::string& view, const std::map<std::string, Value>& options = {}) {
        engine::Log::toConsole = false;
        _run.emplace(_content, _data);
        _services.Deploy();
        InstallAndroidStandIn();
        _run->Launch();
        for (int frame = 0; !IsReady(); ++frame) {
            if (frame > 20'000) throw std::runtime_error("the game doesn't get through its launch");
            WaitAFrame();
        }
        if (!view.empty()) Open("Views." + view, options);
        for (int frame = 0; frame < 300; ++frame) WaitAFrame();  // for its pictures, and the servers' greetings
    }
    ~PlayingGame() {
        _run.reset();
        std::filesystem::remove_all(_data);
    }

    static engine::Domain& Domain() { return HotFixFacade::Instance().appdomain; }

    void Step(float seconds) { _run->TheEngine().Step(seconds); }

    // And gives the other threads some time.
    void WaitAFrame(float seconds = 1 / 60.0f) {
        Step(seconds);
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }

private:
    static bool IsReady() {
        const engine::ScriptClass* show = Domain().FindClass("Show");
        return show && show->FindStatic("IsReady", 0).Call(nullptr).As<bool>();
    }
    static void Open(const std::string& view, const std::map<std::string, Value>& options) {
        for (const auto& [name, value] : options) Domain().FindClass(view + ".Options")->FindField(name).Set(value);
        Domain().FindClass(view)->FindStatic("Open", 0).Call(nullptr);
    }

    const std::filesystem::path _content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../content";
    const std::filesystem::path _data = std::filesystem::temp_directory_path() / fmt::format("game-bench-{}", getpid());
    loopback::LocalServices _services{_content / "online"};
    std::optional<GameRun> _run;
};

}  // namespace game
