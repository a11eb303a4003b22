#include "boot/LaunchFixture.h"

#include "boot/PreLoadView.h"
#include "boot/ScriptPackage.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/MetaManager.h"
#include "config/files/ConfigFormatterV2.h"
#include "engine/core/io/Files.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "platform/android/AndroidStandIn.h"
#include "publish/Release.h"
#include "support/Scripts.h"

#include <thread>

using namespace game;
using namespace std::chrono_literals;
namespace fs = std::filesystem;

namespace {

constexpr std::string_view signingKey = "dGVzdCBrZXkgZm9yIHNjcmlwdHMsIG5vdCBzZWNyZXQ=";
constexpr int lastRelease = 9;

constexpr std::string_view script = R"(
namespace ClientStateManager {
    int release = RELEASE;
    int starts, frames;
    void Update() { ++frames; }
    void Start() { if (++starts == 1) GameMain::OnUpdateEvent.Add(Update); }
    void Reconnect() { ClientConfig::biIsReloading = true; AppLaunch::Instance().Reload(); }
}
namespace LoginState {
    int prefaces;
    void OnGuideAnimFinish() { ++prefaces; }
}
namespace AppMain {
    void OnApplicationQuit() { Log::Error("the scripts quit"); }
})";

void WriteRelease(const support::TemporaryFolder& folder, int release, ByteSpan scripts) {
    const auto write = [&](const std::string& name, ByteSpan bytes) { folder.Write(name, engine::AsText(bytes)); };
    write("HotFixProjectDll.bytes", ScriptPackage::Sign(scripts, release, signingKey));
    write("Config/Common/Meta.bytes",
          WriteTableFile(
              ParseTableSource(fmt::format("[Release{}]\nid=1\n[NationSelect]\nid=1 nationName=language", release)),
              TableGeneration::Second));
    for (const std::string language : {"English", "German"}) {
        ConfigFormatter::Languages languages;
        languages.GetOrAdd(language).Set("release", std::to_string(release));
        languages.GetOrAdd(language).Set("language", language);
        write("Config/Common/Locale_" + language + ".bytes", ConfigFormatter::SerializeLocale(languages));
    }
}

}  // namespace

LaunchFixture::LaunchFixture() {
    for (const char* name : {"deployment.json", "readobbtest.bytes", "Scenes", "Tables", "Timeline", "UI"}) {
        fs::copy(support::ContentFolder() / name, package / name, fs::copy_options::recursive);
    }
    Install(1);
    Publish(2);
    _notes = LaunchReport::onNote.Add([this](const LaunchNote& note) {
        entries += note.kind == LaunchNote::Kind::Done && note.stage == LaunchStage::ScriptEntry;
    });
}

void LaunchFixture::Install(int release) {
    WriteRelease(package, release, Scripts(release));
    package.Write("VersionInfo.bytes", fmt::format(R"({{"meta_version": "{0}", "locale_version": "{0}",
        "hotfixDll_version": "{0}", "buildNumber": "77", "mainFrameVer": "2.10.3"}})",
                                                   release));
}

void LaunchFixture::Publish(int release, ByteSpan scripts) {
    const support::TemporaryFolder packed;
    WriteRelease(packed, release, scripts);
    release::Publish(packed.Path(), packed / "HotFixProjectDll.bytes", release, online.Path());
}

void LaunchFixture::EditOnlineVersions(std::string_view from, std::string_view to) {
    const std::string text = online.Read("Config/android_config");
    ASSERT_THAT(text, testing::HasSubstr(std::string(from)));
    online.Write("Config/android_config", engine::ReplaceAll(text, from, to));
}

Bytes LaunchFixture::Signed(ByteSpan zip, int release) {
    return ScriptPackage::Sign(zip, release, signingKey);
}

Bytes LaunchFixture::Scripts(int release) {
    return support::ScriptPackage({{"Main.as", engine::ReplaceAll(script, "RELEASE", std::to_string(release))}});
}

std::string LaunchFixture::ScriptsOnline(int release) {
    return fmt::format("qrv2/client/res/Config/Android/HotFixProjectDll.{}.bytes", release);
}

void LaunchFixture::SetFault(std::string file, Fault fault) {
    const std::lock_guard lock(_mutex);
    _faultyFile = std::move(file);
    _fault = fault;
}

int LaunchFixture::RequestsFor(std::string_view file) const {
    return static_cast<int>(std::ranges::count_if(_services->content.Requests(), [&](const auto& request) {
        return request.target.find(file) != std::string::npos;
    }));
}

void LaunchFixture::Begin(const std::function<void()>& prepare) {
    End();
    entries = 0;
    _services.emplace(online.Path(), [this](const std::string& name) {
        const std::lock_guard lock(_mutex);
        return name.find(_faultyFile) != std::string::npos ? _fault : Fault::None;
    });
    engine::Clock::Reset(engine::Clock::Pace::ByHand);
    _run.emplace(package.Path(), data.Path());
    _services->Deploy();
    InstallAndroidStandIn();
    if (prepare) prepare();
    _run->Launch();
}

void LaunchFixture::End() {
    _run.reset();
    _services.reset();
}

void LaunchFixture::StepUntil(const std::function<bool()>& condition, float secondsEach) {
    const auto giveUp = std::chrono::steady_clock::now() + 1min;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > giveUp) throw std::runtime_error("the launch hangs");
        Step(secondsEach);
        std::this_thread::sleep_for(200us);  // leaves the processor to whoever is waited for
    }
}

std::string LaunchFixture::Settle(float secondsEach) {
    const int before = entries;
    StepUntil([&] { return entries > before || PreLoadView::Tip(); }, secondsEach);
    if (const auto tip = PreLoadView::Tip()) return *tip;
    return SettleTables();
}

std::string LaunchFixture::SettleTables() {
    StepUntil([] { return ClientConfig::metaParseFinished || PreLoadView::Tip(); });
    return PreLoadView::Tip().value_or(Running());
}

std::string LaunchFixture::Launch(const std::function<void()>& prepare) {
    Begin(prepare);
    return Settle();
}

std::string LaunchFixture::PressOk() {
    PreLoadView::PressOk();
    return Settle();
}

std::string LaunchFixture::Running() {
    int tables = lastRelease;
    while (tables > 0 && !MetaManager::GetMetaItemByName(fmt::format("Release{}", tables))) --tables;
    return fmt::format("{} {} {}", HotFixUtilHelper::GetField<int>("ClientStateManager", "release"), tables,
                       Language::GetContent("release"));
}

std::string LaunchFixture::Claimed() {
    return fmt::format("{} {} {}", ClientConfig::Local_HotfixDllVersion.Get(), ClientConfig::Local_MetaVersion.Get(),
                       ClientConfig::Local_LocaleVersion.Get());
}
