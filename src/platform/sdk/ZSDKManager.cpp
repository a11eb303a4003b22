#include "platform/sdk/ZSDKManager.h"

#include "foundation/events/CallIfSet.h"
#include "foundation/events/ZGameEventComponent.h"
#include "platform/sdk/SdkEvents.h"

namespace game {

using namespace SDKManagerEvents;

void ZSDKManager::OnStarted() {
    _events = &GetEventComp();
}

void ZSDKManager::SetGdprCallbacks(Action onGdprAgree, Action onGdprCancel, Action onGdprOpenUrl) {
    _onGdprAgree = std::move(onGdprAgree);
    _onGdprCancel = std::move(onGdprCancel);
    _onGdprOpenUrl = std::move(onGdprOpenUrl);
}

void ZSDKManager::Forward(std::string_view logLine, Ref<ZGameEvent> event) {
    ZLog(logLine);
    if (_events) _events->Send(std::move(event));
}

void ZSDKManager::QelSDK_RequestIosNotificationAuthorization(const std::string& state) {
    SysNotificationSwitch = state == "authorized";
    Forward("[IOS NOTIFY] request cb " + state,
            SDKManagerCB::Create(CBType::QelSDK_RequestIosNotificationAuthorization, state));
}

void ZSDKManager::QelSDK_GetNotificationSettings(const std::string& state) {
    SysNotificationSwitch = state == "authorized";
    Forward("[IOS NOTIFY] get cb " + state, SDKManagerCB::Create(CBType::QelSDK_GetNotificationSettings, state));
}

void ZSDKManager::QelSDK_NativeShareDone(const std::string& result) {
    Forward("[NativeShare] get cb " + result, SDKManagerCB::Create(CBType::QelSDK_NativeShareDone, result));
}

void ZSDKManager::QelSDK_SucceedInSavingImageToGallery() {
    Forward("QelSDK_SucceedInSavingImageToGalleryDone", SaveImageToGalleryDone::Create(true));
}

void ZSDKManager::QelSDK_FailedToSaveImageToGallery() {
    Forward("QelSDK_FailedToSaveImageToGalleryDone", SaveImageToGalleryDone::Create(false));
}

void ZSDKManager::QelSDK_SucceedInSavingVideoToGallery() {
    Forward("QelSDK_SucceedInSavingVideoToGalleryDone", SaveVideoToGalleryDone::Create(true));
}

void ZSDKManager::QelSDK_FailedToSaveVideoToGallery() {
    Forward("QelSDK_FailedToSaveVideoToGalleryDone", SaveVideoToGalleryDone::Create(false));
}

void ZSDKManager::QelSDK_SucceedInGrantingPermissionToGallery() {
    Forward("QelSDK_SucceedInGrantingPermissionToGallery", SucceedInGrantingPermissionToGallery::Create());
}

void ZSDKManager::QelSDK_FailedToGrantPermissionToGallery() {
    Forward("QelSDK_FailedToGrantPermissionToGallery", FailedToGrantPermissionToGallery::Create());
}

void ZSDKManager::QelSDK_FailedToShareFbm(const std::string& errorMessage) {
    Forward("QelSDK_FailedToShareFbm(errorMessage: " + errorMessage + ")", FailedToShareFbm::Create(errorMessage));
}

void ZSDKManager::QelSDK_SucceedInSharingFbm() {
    Forward("QelSDK_SucceedInSharingFbm", SucceedInSharingFbm::Create());
}

void ZSDKManager::QelSDK_CancelShareFbm() {
    Forward("QelSDK_CancelShareFbm", CancelShareFbm::Create());
}

void ZSDKManager::QelSDK_GdprAgree() {
    ZLog("QelSDK_GdprAgree");
    CallIfSet(_onGdprAgree);
}

void ZSDKManager::QelSDK_GdprCancel() {
    ZLog("QelSDK_GdprCancel");
    CallIfSet(_onGdprCancel);
}

void ZSDKManager::QelSDK_OpenGdprUrl() {
    ZLog("QelSDK_OpenGdprUrl");
    CallIfSet(_onGdprOpenUrl);
}

}  // namespace game
