// The launch chain, from the SDK's first answer to the script entry.

#include "boot/AppLaunch.h"
#include "boot/ErrorCode.h"
#include "boot/LaunchReport.h"
#include "boot/LoadingAnimation.h"
#include "boot/PreLoadView.h"
#include "boot/steps/ClientUpdateStep.h"
#include "boot/steps/DownloadVersionStep.h"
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
#include "net/http/WWWRequest.h"
#include "platform/android/AndroidPermissionHandler.h"
#include "platform/android/AndroidUtil.h"
#include "platform/sdk/SDKManager.h"
#include "puzzle/core/tables/ZTableManager.h"
#include "resources/loaders/ZResourceManagerEx.h"
#include "ui/root/UIManager.h"

namespace game {
namespace {

constexpr std::string_view writePermission = "android.permission.WRITE_EXTERNAL_STORAGE";
constexpr int writePermissionCode = AndroidPermissionHandler::REQUEST_CODE_WRITE_PERMISSION;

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
    LoadVersionStep();
    LoadTableStep();
    PreloadRes();
}

void AppLaunch::LoadVersionStep() {
    SDKManager::ReportFunnel("game_update_start", "login");
    MakeRef<LocalVersionLoadStep>(*_run)->Enter();
    PreLoadView::TweenProgressTo(0.2f);
}

void AppLaunch::Reload() {
    LogLoadingStep("Reload Start");
    _run->End();
    _permissionAnswers.End();
    _run = MakeRef<LaunchRun>();
    engine::Application::eagerFrames = true;
    PreLoadView::Init();
    UIManager::ShowMainUI(/*isForce=*/true);
    UIManager::HideMainUI2();
    LoadingAnimation::Load();
    LoadVersionStep();
}

void AppLaunch::OnLoadVerisonFinish() {
    if (!PlatformManager::IsAndroid()) return OnCheckObbFinish();
    CheckCanReadObbFile();
}

void AppLaunch::CheckCanReadObbFile() {
    _run->Get(PlatformManager::streamingAssetsWWWPath() + "/readobbtest.bytes",
              [this](const WWWResponse& response) { checkCanReadObbFileFinish(response); });
}

void AppLaunch::checkCanReadObbFileFinish(const WWWResponse& response) {
    if (response.IsSuccess && !response.www->bytes.empty()) {
        LaunchReport::Done(LaunchStage::ExpansionFile);
        return OnCheckObbFinish();
    }
    if (AndroidUtil::HasPermission(writePermission)) {
        SendLaunchEvent("READ_OBB_FILE_ERROR", {{"info", response.reason}});
        _run->ShowErrorCode(ErrorCode::error_code_load_obb_fail);
        return LaunchReport::Stopped(LaunchStage::ExpansionFile, "can't read " + response.url);
    }
    SendLaunchEvent("RequestWriteExternalPermission");
    _permissionAnswers = AndroidPermissionHandler::instance().onRequestPermissionsCallbackWritePermission.Add(
        [this](bool granted, int requestCode) { OnRequestPermissionsCallback(granted, requestCode); });
    AndroidUtil::TryRequestPermission(writePermission, writePermissionCode);
}

void AppLaunch::OnRequestPermissionsCallback(bool granted, int) {
    if (granted) {
        _permissionAnswers.End();  // a later grant, for another purpose, must not launch again
        return CheckCanReadObbFile();
    }
    SendLaunchEvent("RequestWriteExternalPermission2");
    AndroidUtil::TryRequestPermission(writePermission, writePermissionCode, "",
                                      "app need permission to read game resources", "OK");
}

void AppLaunch::OnCheckObbFinish() {
    LogLoadingStep("DownloadVersionStep Enter");
    MakeRef<DownloadVersionStep>(*_run)->Enter();
}

void AppLaunch::OnDownloadVersionFinish() {
    LogLoadingStep("LoadLocalLocaleStep Enter");
    _run->Queue([run = _run] { MakeRef<LoadLocalLocaleStep>(*run)->Enter(); }, LaunchRun::Priority::High);
    OnLoadLocaleFinish();
}

void AppLaunch::OnLoadLocaleFinish() {
    LogLoadingStep("ClientUpdateStep Enter");
    ClientUpdateStep::Enter(*_run);
}

void AppLaunch::OnCheckClientUpdateFinish() {
    LogLoadingStep("OnCheckClientUpdateFinish");
    SendLaunchEvent("CheckClientUpdateFinish", {{"param1", std::to_string(ClientConfig::minVersionNum)}});
    _run->Queue([run = _run] {
        OutputLogger::Log("LoadHotFixDllStep Enter");
        SendLaunchEvent("Load_Hotfix");
        MakeRef<LoadHotFixDllStep>(*run)->Enter();
    });
}

void AppLaunch::OnLoadHotFixFinish() {
    LogLoadingStep("OnLoadHotFixFinish");
    MakeRef<LoadMetaAndLocaleStep>(*_run)->Enter();
}

void AppLaunch::OnLoadMetaAndLocaleFinish() {
    LogLoadingStep("OnLoadHotFixFinish - ClientStateManager Start");
    _run->Settle();
    LaunchReport::Done(LaunchStage::ScriptEntry);
    try {
        HotFixUtilHelper::InvokeMethod("ClientStateManager", "Start");
    } catch (...) {
        LaunchReport::Stopped(LaunchStage::ScriptEntry, "ClientStateManager::Start has failed");
        throw;
    }
}

}  // namespace game
