// The launch chain, from the SDK's first answer to the script entry.

#include "boot/AppLaunch.h"
#include "boot/ErrorCode.h"
#include "boot/LaunchReport.h"
#include "boot/LoadingAnimation.h"
#include "boot/PreLoadView.h"
#include "boot/steps/ClientUpdateStep.h"
#include "boot/steps/DownloadVersionStep.h"
#include "boot/steps/ExpansionFileStep.h"
#include "boot/steps/LoadHotFixDllStep.h"
#include "boot/steps/LoadLocalLocaleStep.h"
#include "boot/steps/LoadMetaAndLocaleStep.h"
#include "boot/steps/LocalVersionLoadStep.h"
#include "config/ClientConfig.h"
#include "config/Language.h"
#include "config/PlatformManager.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "foundation/helpers/CollectionExtensions.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scripting/HotFixUtilHelper.h"
#include "foundation/text/JsonObject.h"
#include "map/framework/core/MapManager.h"
#include "platform/sdk/SDKManager.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "resources/loaders/ZResourceManagerEx.h"
#include "ui/root/UIManager.h"

namespace game {
namespace {

// A reply that is no JSON object counts as empty.
void KeepLogin(const std::string& reply) {
    Ref<engine::Map> members;
    try {
        members = ParseJsonObject(reply);
    } catch (const std::runtime_error&) {
        return;
    }
    for (const auto& [key, secret] : {std::pair{"sign", &SdkLogin::SDKSign}, {"token", &SdkLogin::SDKToken}}) {
        *secret = CollectionExtensions::GetStringValue(*members, key, "");
        OutputLogger::AddFilteredText(*secret);
    }
}

// The steps. Each begins here, and calls LaunchRun::GoOn when it has finished.

template <class Step>
void Begin(LaunchRun& run) {
    MakeRef<Step>(run)->Enter();
}

void ReadLocalVersions(LaunchRun& run) {
    SDKManager::ReportFunnel("game_update_start", "login");
    Begin<LocalVersionLoadStep>(run);
    PreLoadView::TweenProgressTo(0.2f);
}

void ReadExpansionFile(LaunchRun& run) {
    PlatformManager::IsAndroid() ? Begin<ExpansionFileStep>(run) : run.GoOn();
}

void DownloadVersions(LaunchRun& run) {
    LogLoadingStep("DownloadVersionStep Enter");
    Begin<DownloadVersionStep>(run);
}

// Only the tables wait for them.
void ReadTexts(LaunchRun& run) {
    LogLoadingStep("LoadLocalLocaleStep Enter");
    run.Queue([run = Ref(&run)] { Begin<LoadLocalLocaleStep>(*run); }, LaunchRun::Priority::High);
    run.GoOn();
}

void CheckClientUpdate(LaunchRun& run) {
    LogLoadingStep("ClientUpdateStep Enter");
    ClientUpdateStep::Enter(run);
}

void LoadScripts(LaunchRun& run) {
    LogLoadingStep("OnCheckClientUpdateFinish");
    SendLaunchEvent("CheckClientUpdateFinish", {{"param1", std::to_string(ClientConfig::minVersionNum)}});
    run.Queue([run = Ref(&run)] {
        OutputLogger::Log("LoadHotFixDllStep Enter");
        SendLaunchEvent("Load_Hotfix");
        Begin<LoadHotFixDllStep>(*run);
    });
}

void LoadTablesAndTexts(LaunchRun& run) {
    LogLoadingStep("OnLoadHotFixFinish");
    Begin<LoadMetaAndLocaleStep>(run);
}

void EnterScripts(LaunchRun&) {
    LogLoadingStep("OnLoadHotFixFinish - ClientStateManager Start");
    LaunchReport::Done(LaunchStage::ScriptEntry);
    try {
        HotFixUtilHelper::Ask("ClientStateManager::Start");
    } catch (...) {
        LaunchReport::Stopped(LaunchStage::ScriptEntry, "ClientStateManager::Start has failed");
        throw;
    }
}

// clang-format off
constexpr LaunchRun::Step chain[] = {
    ReadLocalVersions,
    ReadExpansionFile,
    DownloadVersions,
    ReadTexts,
    CheckClientUpdate,
    LoadScripts,
    LoadTablesAndTexts,
    EnterScripts,
};
// clang-format on

void LoadTableStep() {
    SDKManager::ReportFunnel("LoadTableStep", "login");
    ZTableManager::Instance().LoadTables("Tables/0");
    PreLoadView::TweenProgressTo(0.4f);
}

void PreloadRes() {
    MapManager::instance().Reinitialised();
    ZResourceManagerEx::Instance().LoadImageOrRaw("Match3/RawImage/Ui_new_pata_BG_01");
}

}  // namespace

const std::span<const LaunchRun::Step> AppLaunch::_chain = chain;

void AppLaunch::SDKInitOver(bool success) {
    if (!success) {
        SDKManager::ReportFunnel("sdk_init_Failed", "login");
        engine::Log::Error("!!! sdk_init_Failed");
        return LaunchReport::Stopped(LaunchStage::Sdk, "the SDK couldn't initialise");
    }
    const std::string readIn = ContentFile::ChosenLanguage();
    Language::Init();
    if (ContentFile::ChosenLanguage() != readIn) MakeRef<LoadLocalLocaleStep>(*_run)->Enter();
    SDKManager::ReportFunnel("sdk_init_Sucess", "login");
    LaunchReport::Done(LaunchStage::Sdk, "language " + Language::currentLanguage());

    // A failed login goes on too: the account service refuses its empty token later.
    SDKManager::Instance()->SDKLogin([self = Weak(this)](bool success, const std::string& reply) {
        if (self) self->SDKLoginCallBack(success, reply);
    });
}

// The SDK may tell more than one result, such as a wrong password and then the right one. The launch needs none: the
// account service gets the newest later.
void AppLaunch::SDKLoginCallBack(bool success, const std::string& reply) {
    if (success || !_hasLoggedIn) KeepLogin(reply);
    LogLoadingStep("SDKLoginCallBack");
    if (std::exchange(_hasLoggedIn, true)) return;
    LaunchReport::Done(LaunchStage::Login, SDKToken.empty() ? "without a token" : "");
    _run->GoOn();
    LoadTableStep();
    PreloadRes();
}

void AppLaunch::Reload() {
    LogLoadingStep("Reload Start");
    _run->End();
    _run = MakeRef<LaunchRun>(_chain);
    engine::Application::eagerFrames = true;
    PreLoadView::Init();
    UIManager::ShowMainUI(/*isForce=*/true);
    UIManager::HideMainUI2();
    LoadingAnimation::Load();
    _run->GoOn();
}

}  // namespace game
