#pragma once

#include "foundation/components/ZSingleton.h"

namespace game {

class ZGameEvent;

// Hears the SDK's callbacks for the puzzle mode, and puts them on the typed event bus (see SdkEvents.h). Nothing is
// sent before it has started, or without a bus.
class ZSDKManager : public ZSingleton::Singleton<ZSDKManager> {
public:
    using Action = std::function<void()>;

    // Whether the system allows notifications, as it last told.
    bool SysNotificationSwitch = false;

    // For the three buttons of the consent dialog.
    void SetGdprCallbacks(Action onGdprAgree, Action onGdprCancel, Action onGdprOpenUrl);

    // ---- Called by the Android side, by name

    void QelSDK_RequestIosNotificationAuthorization(const std::string& state);
    void QelSDK_GetNotificationSettings(const std::string& state);
    void QelSDK_NativeShareDone(const std::string& result);
    void QelSDK_SucceedInSavingImageToGallery();
    void QelSDK_FailedToSaveImageToGallery();
    void QelSDK_SucceedInSavingVideoToGallery();
    void QelSDK_FailedToSaveVideoToGallery();
    void QelSDK_SucceedInGrantingPermissionToGallery();
    void QelSDK_FailedToGrantPermissionToGallery();
    void QelSDK_FailedToShareFbm(const std::string& errorMessage);
    void QelSDK_SucceedInSharingFbm();
    void QelSDK_CancelShareFbm();
    void QelSDK_GdprAgree();
    void QelSDK_GdprCancel();
    void QelSDK_OpenGdprUrl();

protected:
    void OnStarted() override;

private:
    void Forward(std::string_view logLine, Ref<ZGameEvent> event);

    Weak<ZGameEventComponent> _events;
    Action _onGdprAgree;
    Action _onGdprCancel;
    Action _onGdprOpenUrl;

    BOOST_DESCRIBE_CLASS(ZSDKManager, (ZSingleton::Singleton<ZSDKManager>),
                         (SysNotificationSwitch, SetGdprCallbacks, QelSDK_RequestIosNotificationAuthorization,
                          QelSDK_GetNotificationSettings, QelSDK_NativeShareDone, QelSDK_SucceedInSavingImageToGallery,
                          QelSDK_FailedToSaveImageToGallery, QelSDK_SucceedInSavingVideoToGallery,
                          QelSDK_FailedToSaveVideoToGallery, QelSDK_SucceedInGrantingPermissionToGallery,
                          QelSDK_FailedToGrantPermissionToGallery, QelSDK_FailedToShareFbm, QelSDK_SucceedInSharingFbm,
                          QelSDK_CancelShareFbm, QelSDK_GdprAgree, QelSDK_GdprCancel, QelSDK_OpenGdprUrl),
                         (), ())
};

}  // namespace game
