#include "boot/steps/ExpansionFileStep.h"

#include "boot/ErrorCode.h"
#include "boot/LaunchReport.h"
#include "config/PlatformManager.h"
#include "platform/android/AndroidPermissionHandler.h"
#include "platform/android/AndroidUtil.h"

namespace game {
namespace {

constexpr std::string_view writePermission = "android.permission.WRITE_EXTERNAL_STORAGE";
constexpr int writePermissionCode = AndroidPermissionHandler::REQUEST_CODE_WRITE_PERMISSION;

}  // namespace

void ExpansionFileStep::Enter() {
    _run->Get(PlatformManager::streamingAssetsWWWPath() + "/readobbtest.bytes",
              std::bind_front(&ExpansionFileStep::OnRead, Ref(this)));
}

void ExpansionFileStep::OnRead(const WWWResponse& response) {
    if (response.IsSuccess && !response.www->bytes.empty()) {
        LaunchReport::Done(LaunchStage::ExpansionFile);
        return _run->GoOn();
    }
    if (!AndroidUtil::HasPermission(writePermission)) return AskForPermission();
    SendLaunchEvent("READ_OBB_FILE_ERROR", {{"info", response.reason}});
    _run->ShowErrorCode(ErrorCode::error_code_load_obb_fail);
    LaunchReport::Stopped(LaunchStage::ExpansionFile, "can't read " + response.url);
}

void ExpansionFileStep::AskForPermission() {
    SendLaunchEvent("RequestWriteExternalPermission");
    _answers = AndroidPermissionHandler::instance().onRequestPermissionsCallbackWritePermission.Add(
        [self = Ref(this)](bool granted, int) { Ref(self)->OnAnswer(granted); });
    AndroidUtil::TryRequestPermission(writePermission, writePermissionCode);
}

void ExpansionFileStep::OnAnswer(bool granted) {
    if (granted || _run->HasEnded()) _answers.End();  // a later grant, for another purpose, must not launch again
    if (_run->HasEnded()) return;
    if (granted) return Enter();
    SendLaunchEvent("RequestWriteExternalPermission2");
    AndroidUtil::TryRequestPermission(writePermission, writePermissionCode, "",
                                      "app need permission to read game resources", "OK");
}

}  // namespace game
