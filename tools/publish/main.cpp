// Lays out a script package and the tables and locales of a packed content folder as a content server offers them.

#include "boot/BootTypes.h"
#include "boot/ScriptPackage.h"
#include "config/files/ConfigFormatterV2.h"
#include "config/records/loading/TableLoad.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "engine/script/Domain.h"
#include "foundation/text/Parse.h"
#include "loopback/Release.h"
#include "scripting/HotFixBinding.h"

#include <fmt/format.h>

namespace {

namespace fs = std::filesystem;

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

void CheckScripts(engine::ByteSpan package, int version) {
    engine::Domain domain;
    domain.Load(game::ScriptPackage::Open(package, version));
    game::HotFixBinding::OfferAll(domain);
    game::AddBootTypes();
    domain.CheckText();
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
    engine::Deployment::Load(content / engine::Deployment::fileName);
    engine::Application::developmentBuild = true;  // takes any package when the content names no key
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
    const int earlier = game::TryParse<int>(loopback::Publish(content, package, version, server)).value_or(0);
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
