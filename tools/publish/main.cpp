// Lays out a script package and the tables and locales of a packed content folder as a content server offers them.

#include "boot/ScriptPackage.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "foundation/text/Parse.h"
#include "loopback/Release.h"

#include <fmt/format.h>

#include <regex>

namespace {

namespace fs = std::filesystem;

// As the players' devices will. What they refuse mustn't take the place of what they have.
void CheckScripts(const fs::path& content, const fs::path& package, int version) {
    const std::optional<engine::Bytes> bytes = engine::ReadFile(package);
    if (!bytes) throw engine::FileError("there is no file " + package.string());
    engine::Deployment::Load(content / engine::Deployment::fileName);
    engine::Application::developmentBuild = true;  // takes any package when the content names no key
    try {
        game::ScriptPackage::Open(*bytes, version);
    } catch (const game::SignatureError& error) {
        throw game::SignatureError(fmt::format("{}: {}", package.string(), error.what()));
    }
}

// 0 on a new server.
int VersionOn(const fs::path& server) {
    static const std::regex announced(R"re("hotfixDll_version"\s*:\s*"(\d+)")re");
    const std::string versions = engine::ReadTextFile(server / "Config/android_config").value_or("");
    std::smatch match;
    return std::regex_search(versions, match, announced) ? game::TryParse<int>(match[1].str()).value_or(0) : 0;
}

void Publish(int version, const fs::path& content, const fs::path& package, const fs::path& server) {
    CheckScripts(content, package, version);
    const int earlier = VersionOn(server);
    loopback::Publish(content, package, version, server);
    if (version < earlier) {
        fmt::print(stderr, "Devices that have version {} keep it. To reach them, sign and publish this as {}.\n",
                   earlier, earlier + 1);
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
