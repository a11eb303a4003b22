#include "boot/ScriptPackage.h"

#include "boot/LaunchReport.h"

#include "boot/ErrorCode.h"
#include "boot/LaunchFixture.h"
#include "config/ClientConfig.h"
#include "engine/device/Application.h"
#include "engine/device/Deployment.h"
#include "foundation/io/codecs/Base64.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "support/Scripts.h"

namespace game {
namespace {

using engine::AsBytes;
using engine::AsText;
using engine::Deployment;
using testing::HasSubstr;

const std::string forgersKey = ToBase64(AsBytes("the key of someone else entirely"));

TEST(ScriptPackageTest, NoChangedOrCutPackageOpens) {
    Deployment::Set(ScriptPackage::publicKeySetting, ScriptPackage::PublicKeyOf(forgersKey));
    const Bytes package = ScriptPackage::Sign(AsBytes("the zip"), 7, forgersKey);
    EXPECT_EQ(AsText(ScriptPackage::Open(package, 7)), "the zip");
    EXPECT_THROW(ScriptPackage::Open(package, 8), SignatureError);

    for (size_t at = 0; at < package.size(); ++at) {
        Bytes changed = package;
        changed[at] ^= std::byte(1);
        EXPECT_THROW(ScriptPackage::Open(changed, std::nullopt), SignatureError) << at;
        EXPECT_THROW(ScriptPackage::Open(ByteSpan(package).first(at), 7), SignatureError) << at;
        EXPECT_THROW(ScriptPackage::Open(ByteSpan(package).last(at), 7), SignatureError) << at;
    }
    engine::Application::developmentBuild = false;
    for (const char* noKey : {"c2hvcnQ=", ""}) {
        Deployment::Set(ScriptPackage::publicKeySetting, noKey);
        EXPECT_THROW(ScriptPackage::Open(package, 7), SignatureError) << noKey;
    }
}

class ScriptStepTest : public LaunchFixture {
protected:
    static std::string Forged(int release) {
        return std::string(AsText(ScriptPackage::Sign(Scripts(6), release, forgersKey)));
    }
    static std::string Unsigned() { return std::string(AsText(Scripts(6))); }

    // Whoever can replace the package can do this too.
    void DropChecksum() { EditOnlineVersions("hotfixdll_crc32", "unread"); }
};

TEST_F(ScriptStepTest, AForgedOrDamagedDownloadIsRefusedAndTheLastGoodReleaseRuns) {
    Launch();
    const std::string good = data.Read(cachedScripts);
    const std::function<void()> attacks[] = {
        [&] { SetFault("HotFix", Fault::Damages); },
        [&] { DropChecksum(); },  // and still damaged
        [&] { SetFault("", Fault::None), online.Write(ScriptsOnline(3), Forged(3)); },
        [&] { online.Write(ScriptsOnline(3), Unsigned()); },
        [&] { online.Write(ScriptsOnline(3), good); },  // an older one under a newer name
        [&] { online.Write(ScriptsOnline(3), AsText(Signed(AsBytes("no zip"), 3))); },
    };
    Publish(3);
    for (const auto& attack : attacks) {
        attack();
        EXPECT_EQ(Launch(), ErrorCode::error_code_script_download);
        EXPECT_EQ(PressOk(), "2 2 2");
        EXPECT_EQ(Claimed(), "2 2 2");
        EXPECT_EQ(RequestsFor("HotFix"), 2);
        EXPECT_EQ(data.Read(cachedScripts), good);
    }
    Publish(3);
    EXPECT_EQ(Launch(), "3 3 3");
}

TEST_F(ScriptStepTest, ADownloadThatDoesNotCompileIsToldOnceAndNotFetchedAgain) {
    Launch();
    Publish(3, support::ScriptPackage({{"Main.as", "\nint i = none;"}}));
    std::vector<std::string> troubles;
    const auto watching = LaunchReport::onNote.Add([&](const LaunchNote& note) {
        if (note.kind != LaunchNote::Kind::Done) troubles.push_back(note.detail);
    });
    EXPECT_EQ(Launch(), "2 2 2");
    EXPECT_EQ(RequestsFor("HotFix"), 1);
    EXPECT_THAT(troubles, testing::ElementsAre("Main.as:2: No matching symbol 'none'"));

    EXPECT_EQ(Launch(), "2 2 2");
    EXPECT_EQ(RequestsFor("HotFix"), 0);
    EXPECT_THAT(troubles.back(), HasSubstr("version 3 doesn't compile here"));
    Publish(3);
    EXPECT_EQ(Launch(), "3 3 3") << "mended under the same number";
}

TEST_F(ScriptStepTest, ADownloadWhoseStartFailsMayDoBetterInTheNextLaunch) {
    Publish(2, support::ScriptPackage({{"Main.as", "int zero, failing = 1 / zero;"}}));
    for (int launch = 0; launch < 2; ++launch) {
        EXPECT_EQ(Launch(), "1 1 1");
        EXPECT_EQ(RequestsFor("HotFix"), 1);
    }
}

TEST_F(ScriptStepTest, AReconnectKeepsTheScriptsUntilTheServerOffersOthersThanTheRefused) {
    const auto reconnect = [this] {
        HotFixUtilHelper::InvokeMethod("ClientStateManager", "Reconnect");
        return Settle();
    };
    Launch();
    Publish(3);
    online.Write(ScriptsOnline(3), Forged(3));
    EXPECT_EQ(Launch(), ErrorCode::error_code_script_download);
    EXPECT_EQ(PressOk(), "2 2 2");
    EXPECT_EQ(reconnect(), "2 2 2");
    Publish(4);
    EXPECT_EQ(reconnect(), "Need Update Game, Please Reset App");
}

TEST_F(ScriptStepTest, ARefusedReleaseLeadsToNoHalfOfTheOneBefore) {
    Launch();
    Publish(3);
    SetFault("Meta", Fault::BadRequest);
    EXPECT_THAT(Launch(), HasSubstr("Error 10014"));
    EXPECT_EQ(Claimed(), "3 2 2");
    SetFault("", Fault::None);

    Publish(4);
    online.Write(ScriptsOnline(4), Forged(4));
    EXPECT_EQ(Launch(), ErrorCode::error_code_script_download);
    EXPECT_EQ(PressOk(), "1 1 1");
}

TEST_F(ScriptStepTest, AnOlderApplicationTakesNothingOfTheReleaseThatWasMadeForTheNewer) {
    const std::string needsTheNewer(AsText(Signed(support::ScriptPackage({{"Main.as", "Newer thing;"}}), 3)));
    for (const auto& [offered, running] : {std::pair{1, "1 1 1"}, {2, "2 2 2"}, {3, "1 1 1"}}) {
        Publish(3);
        EXPECT_EQ(Launch(), "3 3 3");
        data.Write(cachedScripts, needsTheNewer);
        Publish(offered);
        if (offered == 3) {
            DropChecksum();
            online.Write(ScriptsOnline(3), needsTheNewer);
        }
        EXPECT_EQ(Launch(), running) << offered;
        EXPECT_EQ(Launch(), running) << offered;
    }
}

TEST_F(ScriptStepTest, PlainHttpIsForThisMachineAlone) {
    const auto offerAt = [&](const std::string& prefix) {
        Begin();
        ClientConfig::Release_CDN = prefix;
        EXPECT_EQ(Settle(), ErrorCode::error_code_script_download);
        return PressOk();
    };
    for (const char* refused :
         {"http://0.0.0.0:1/", "http://127.0.0.1:1@0.0.0.0:1/", "http://127.0.0.11:1/", "file:///"}) {
        EXPECT_EQ(offerAt(refused), "1 1 1") << refused;
    }
    EXPECT_EQ(offerAt("https://127.0.0.1:1/"), ErrorCode::error_code_script_download);  // asked, though nobody answers
}

TEST_F(ScriptStepTest, ComesOverTlsFromATrustedServerOnly) {
    const loopback::ContentServer trusted(online.Path(), {}, {.secure = true});
    const loopback::ContentServer stranger(online.Path(), {}, {.secure = true});
    setenv("SSL_CERT_FILE", data.Write("trusted.pem", trusted.CertificatePem()).c_str(), true);

    Begin([&] { Deployment::Set("client.CDN_DomainIP", trusted.Url()); });
    ClientConfig::Release_CDN = stranger.Url("/qrv2/client/res/");
    EXPECT_EQ(Settle(0.01f), ErrorCode::error_code_script_download);
    EXPECT_THAT(stranger.Requests(), testing::IsEmpty());

    EXPECT_EQ(Launch([&] { Deployment::Set("client.CDN_DomainIP", trusted.Url()); }), "2 2 2");
    EXPECT_THAT(trusted.Requests(), Contains(Field(&loopback::HttpRequest::target, HasSubstr("Dll.2.bytes"))));
}

TEST_F(ScriptStepTest, AfterAFailedSaveOnlyTheCompiledScriptsAreSaved) {
    DropChecksum();
    const std::string compiled = online.Read(ScriptsOnline(2));
    data.Write(std::filesystem::path(cachedScripts) / "in the way", "");
    EXPECT_EQ(Launch(), ErrorCode::error_code_script_save);
    std::filesystem::remove_all(data / cachedScripts);

    online.Write(ScriptsOnline(2), Forged(2));
    EXPECT_EQ(PressOk(), ErrorCode::error_code_script_download);
    EXPECT_EQ(PressOk(), ErrorCode::error_code_script_download);
    online.Write(ScriptsOnline(2), compiled);
    EXPECT_EQ(PressOk(), "2 2 2");
    EXPECT_EQ(data.Read(cachedScripts), compiled);
}

TEST_F(ScriptStepTest, ABadCachedCopyIsDeletedAndFetchedAgain) {
    Launch();
    const std::string good = data.Read(cachedScripts);
    for (const std::string& bad : {Forged(2), Unsigned(), package.Read("HotFixProjectDll.bytes"),
                                   good.substr(0, good.size() / 2), std::string()}) {
        data.Write(cachedScripts, bad);
        EXPECT_EQ(Launch(), "2 2 2");
        EXPECT_EQ(data.Read(cachedScripts), good);
    }

    Publish(3);
    online.Write(ScriptsOnline(3), Forged(3));
    data.Write(cachedScripts, Unsigned());
    EXPECT_EQ(Launch(), ErrorCode::error_code_script_download);
    EXPECT_EQ(PressOk(), "2 2 2") << "the last good release is fetched, not the refused one";
    EXPECT_EQ(data.Read(cachedScripts), good);
}

TEST_F(ScriptStepTest, WithNoOtherReleaseThatRunsThePackagedOneDoes) {
    Launch();
    Publish(3, support::ScriptPackage({{"Main.as", "int i = none;"}}));
    std::filesystem::remove(online / ScriptsOnline(2));
    data.Write(cachedScripts, Unsigned());
    EXPECT_EQ(Launch(), ErrorCode::error_code_script_download);
    EXPECT_EQ(PressOk(), "1 1 1");
    EXPECT_EQ(Launch(), "1 1 1");
    Publish(4);
    EXPECT_EQ(Launch(), "4 4 4");
}

TEST_F(ScriptStepTest, ACachedCopyThatAQuitStopsIsKept) {
    Launch();
    const auto stopped = support::ScriptPackage(
        {{"Main.as", "bool b = Stop(); bool Stop() { Application::Quit(); throw(\"stopped\"); return true; }"}});
    data.Write(cachedScripts, AsText(Signed(stopped, 2)));
    Begin();
    StepUntil(engine::Application::IsQuitting);
    Step();
    EXPECT_EQ(data.Read(cachedScripts), AsText(Signed(stopped, 2)));
}

TEST_F(ScriptStepTest, InDevelopmentWithoutAPublicKeyTheChecksumAloneDecides) {
    const auto dropKey = [] {
        engine::Application::developmentBuild = true;
        Deployment::Set(ScriptPackage::publicKeySetting, "");
    };
    online.Write(ScriptsOnline(2), Unsigned());
    EXPECT_EQ(Launch(dropKey), ErrorCode::error_code_script_download);
    EXPECT_FALSE(std::filesystem::exists(data / cachedScripts));

    DropChecksum();
    online.Write(ScriptsOnline(2), "no zip");
    EXPECT_EQ(Launch(dropKey), ErrorCode::error_code_script_download);
    online.Write(ScriptsOnline(2), Unsigned());
    EXPECT_EQ(PressOk(), "6 2 2");
    End();
    EXPECT_THAT(data.Read("Log/Log/runtime.txt"), HasSubstr("scripts run unchecked"));
}

TEST_F(ScriptStepTest, ABadPackagedCopyEndsTheLaunch) {
    Publish(1);
    package.Write("HotFixProjectDll.bytes", Forged(1));
    EXPECT_EQ(Launch(), ErrorCode::error_code_script_load_package);
    std::filesystem::remove(package / "HotFixProjectDll.bytes");
    EXPECT_EQ(Launch(), ErrorCode::error_code_script_load_package);
}

TEST_F(ScriptStepTest, AnEditorWithoutPackagedScriptsAsksTheDevelopmentServer) {
    std::filesystem::rename(package / "HotFixProjectDll.bytes", data / "trunk");
    EditOnlineVersions(R"("minVer")", R"("redirectLoginIp": true, "loginIp": "http://127.0.0.1:1/", "minVer")");
    Begin([] {
        engine::Application::platform = engine::Platform::MacEditor;
        Deployment::Set("client.CDN_IntranetIP", Deployment::Get("client.CDN_DomainIP"));
    });
    StepUntil([&] { return RequestsFor("trunk") > 0; });
    EXPECT_EQ(Settle(0.01f), ErrorCode::error_code_editor_script_download);
    online.Write("qrv2/client/res/HotFix/Android/HotFixProjectDll_trunk.bytes", data.Read("trunk"));
    EXPECT_EQ(PressOk(), "1 2 2");
    engine::Application::platform = engine::Platform::Android;
}

}  // namespace
}  // namespace game
