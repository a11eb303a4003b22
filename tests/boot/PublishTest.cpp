// The publisher's tool, on the default content, whose script package is signed as version 1.

#include "boot/LaunchFixture.h"
#include "config/files/ConfigFormatterV2.h"
#include "engine/core/io/Files.h"
#include "engine/text/Text.h"
#include "support/Programs.h"
#include "support/Scripts.h"

#include <gmock/gmock.h>

using testing::AllOf, testing::HasSubstr;

namespace {

class PublishTest : public testing::Test {
protected:
    int Publish(const std::string& version, const std::string& package) {
        const support::Ended ended = support::RunProgram(
            {support::ContentFolder().parent_path() / "bin/publish", version, content, package, server.Path()});
        output = ended.output;
        return ended.code;
    }

    support::TemporaryFolder server;
    std::filesystem::path content = support::ContentFolder();
    const std::string package = support::ContentFolder() / "HotFixProjectDll.bytes";
    std::string output;
};

TEST_F(PublishTest, WhatDevicesWouldRefuseLeavesTheServerAsItIs) {
    struct Case {
        std::string version, package, reason;
    };
    const std::string unsignedZip = support::ContentFolder() / "scripts.zip";
    std::vector<Case> cases{{"2", package, "is version 1, not 2"},
                            {"1", unsignedZip, "has no signature"},
                            {"1", "nowhere", "no file nowhere"},
                            {"1.5", package, "'1.5'"}};
    const support::TemporaryFolder other;
    for (const auto& [script, reason] :
         {std::pair{"vod Start() {}", "Wrong.as:1"},
          {"int none; int all = 1 / none;", "Wrong.as:1: Exception 'Divide by zero'"},
          {"bool Go() { while (true) {} return true; } bool over = Go();", "still starting"},
          {"class Endless { ~Endless() { while (true) {} } } Endless endless;", "still ending"},
          {"const uint endless = CRC32Util::Compute(\"/dev/zero\");", "native function"},
          {"namespace ClientStateManager { void Stop() {} }", "Start()"}}) {
        const engine::Bytes zip = support::ScriptPackage({{"Wrong.as", script}});
        cases.push_back(
            {"1", other.Write(std::to_string(cases.size()), engine::AsText(LaunchFixture::Signed(zip, 1))), reason});
    }
    const support::TemporaryFolder temporary;
    setenv("TMPDIR", temporary.Path().c_str(), true);
    for (const Case& wrong : cases) {
        EXPECT_EQ(Publish(wrong.version, wrong.package), 1) << wrong.reason;
        EXPECT_THAT(output, HasSubstr(wrong.reason));
        EXPECT_TRUE(std::filesystem::is_empty(temporary.Path())) << wrong.reason;
    }
    EXPECT_TRUE(std::filesystem::is_empty(server.Path()));
}

TEST_F(PublishTest, ScriptsStartWithWhatALaunchHas) {
    const support::TemporaryFolder other;
    const engine::Bytes zip = support::ScriptPackage({{"Main.as", R"(
        namespace ClientStateManager { void Start() {} }
        bool Check() {
            if (ClientConfig::supportLanguages.Count() == 0) throw("no languages");
            if (!Language::HasContent("Loading0001")) throw("no texts");
            if (ZTableManager::Instance().GetAudioByID(1) is null) throw("no tables of the puzzle");
            if (NationSelectMeta::GetMetaTotalCount() > 0) throw("tables that a device reads later");
            return true;
        }
        const bool isAllThere = Check();)"}});
    EXPECT_EQ(Publish("1", other.Write("scripts", engine::AsText(LaunchFixture::Signed(zip, 1)))), 0) << output;
}

TEST_F(PublishTest, DamagedTablesAndMissingOrForeignTextsStayAtHome) {
    const std::string tables = "Config/Common/Meta.bytes", texts = "Config/Common/Locale_";
    const std::string english = engine::ReadTextFile(content / (texts + "English.bytes")).value();
    const engine::Bytes misspelt = game::WriteTableFile(
        game::ParseTableSource("[HeroNEquipMaterial]\nid=5 decompose=6"), game::TableGeneration::Third);
    struct Case {
        std::string name, bytes, reason;
    };
    for (const auto& [name, bytes, reason] :
         {Case{tables, "damaged", ""},
          {tables, std::string(engine::AsText(misspelt)), "table HeroNEquipMaterial, HeroEquipMaterialMeta id 5: "},
          {texts + "German.bytes", english, "German"},
          {texts + "English.bytes", "", ""}}) {
        const support::TemporaryFolder changed;
        std::filesystem::copy(support::ContentFolder() / "Config", changed / "Config",
                              std::filesystem::copy_options::recursive);
        changed.Write(name, bytes);
        if (bytes.empty()) std::filesystem::remove(changed / name);
        content = changed.Path();
        EXPECT_EQ(Publish("1", package), 1);
        EXPECT_THAT(output, AllOf(HasSubstr(name), HasSubstr(reason)));
    }
    EXPECT_TRUE(std::filesystem::is_empty(server.Path()));
}

TEST_F(PublishTest, TellsWhichDevicesAReleaseDoesNotReach) {
    const support::TemporaryFolder other;
    const engine::Bytes zip = support::ScriptPackage({{"Main.as", "namespace ClientStateManager { void Start() {} }"}});
    const std::string changed = other.Write("scripts", engine::AsText(LaunchFixture::Signed(zip, 1)));
    for (const auto& [scripts, told] : {std::pair(package, false), {package, false}, {changed, true}}) {
        EXPECT_EQ(Publish("1", scripts), 0);
        EXPECT_EQ(output.find("publish this as 2") != output.npos, told) << output;
        EXPECT_EQ(output.empty(), !told);
    }
    server.Write("Config/android_config", R"({"google_play": {"default": {"hotfixDll_version": "7"}}})");
    EXPECT_EQ(Publish("1", package), 0);
    EXPECT_THAT(output, HasSubstr("publish this as 8"));
}

TEST_F(PublishTest, WhatAnOperatorHasAnnouncedOutlastsARelease) {
    const std::string file = "Config/android_config";
    ASSERT_EQ(Publish("1", package), 0);
    const std::string edited = engine::ReplaceAll(server.Read(file), R"("minVer": "1.0.0",)", R"("minVer": "1.2.0",
            "redirectLoginIp": true,)");
    for (const auto& [text, code] : {std::pair{edited, 0}, {"{ damaged", 1}, {R"({"google_play": 1})", 1}}) {
        server.Write(file, text);
        EXPECT_EQ(Publish("1", package), code);
        EXPECT_EQ(server.Read(file), text);
        EXPECT_THAT(output, HasSubstr(code ? "android_config" : ""));
    }
}

}  // namespace
