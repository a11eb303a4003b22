#pragma once

#include "boot/GameRun.h"
#include "boot/LaunchReport.h"
#include "loopback/LocalServices.h"
#include "support/Folders.h"

#include <gmock/gmock.h>

// A phone with release 1 of a tiny game installed, and a content server that offers release 2. Scripts, tables and
// texts of a release each know its number, so a test sees what really runs.
class LaunchFixture : public testing::Test {
public:
    static game::Bytes Signed(game::ByteSpan zip, int release);

protected:
    using Fault = loopback::ContentServer::Fault;

    LaunchFixture();

    // ---- The surroundings

    void Install(int release);
    void Publish(int release) { Publish(release, Scripts(release)); }
    void Publish(int release, game::ByteSpan scripts);
    void EditOnlineVersions(std::string_view from, std::string_view to);
    static game::Bytes Scripts(int release);  // the zip, unsigned
    static std::string ScriptsOnline(int release);
    static constexpr const char* cachedScripts = "Config/Config/Android/HotFixProjectDll.bytes";

    // For all files whose name holds the text, until the next call.
    void SetFault(std::string file, Fault fault);
    int RequestsFor(std::string_view file) const;  // in this run

    // ---- A run. Its frames take no time unless told to.

    // Ends the run before. `prepare` comes just before the launch.
    void Begin(const std::function<void()>& prepare = {});
    void End();
    void Step(float seconds = 0) { _run->TheEngine().Step(seconds); }
    void StepUntil(const std::function<bool()>& condition, float secondsEach = 0);

    // Until the tables are parsed behind the script entry, or a tip is on show. Returns "s t l", the releases of the
    // scripts, tables and texts in use, or else the tip.
    std::string Settle(float secondsEach = 0);
    std::string SettleTables();  // the same behind the script entry
    std::string Launch(const std::function<void()>& prepare = {});
    std::string PressOk();

    static std::string Running();
    static std::string Claimed();  // the same by the local versions

    support::TemporaryFolder package, online, data;
    int entries = 0;  // into the scripts, in this run

private:
    std::mutex _mutex;  // guards the two below
    std::string _faultyFile;
    Fault _fault = Fault::None;

    game::Subscription _notes;
    std::optional<loopback::LocalServices> _services;
    std::optional<game::GameRun> _run;
};
