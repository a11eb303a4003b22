#pragma once

#include "foundation/events/ZGameEvent.h"

// What the Android side's kits report.
namespace game::SDKManagerEvents {

struct SucceedInGrantingPermissionToGallery : ZGameEventBase<SucceedInGrantingPermissionToGallery> {};
struct FailedToGrantPermissionToGallery : ZGameEventBase<FailedToGrantPermissionToGallery> {};
struct SucceedInSharingFbm : ZGameEventBase<SucceedInSharingFbm> {};
struct CancelShareFbm : ZGameEventBase<CancelShareFbm> {};

enum class CBType {
    QelSDK_RequestIosNotificationAuthorization,
    QelSDK_GetNotificationSettings,
    QelSDK_NativeShareDone,
    QelSDK_MakeVideoDone,
    QelSDK_ReadImageDone,
    QelSDK_GMSIsAvailability,
};

struct SDKManagerCB : ZGameEventBase<SDKManagerCB> {
    CBType cbType{};
    std::string cbStr;
    static constexpr Sets<&SDKManagerCB::cbType, &SDKManagerCB::cbStr> Create{};
};

struct SaveImageToGalleryDone : ZGameEventBase<SaveImageToGalleryDone> {
    bool successful = false;
    static constexpr Sets<&SaveImageToGalleryDone::successful> Create{};
};

struct SaveVideoToGalleryDone : ZGameEventBase<SaveVideoToGalleryDone> {
    bool successful = false;
    static constexpr Sets<&SaveVideoToGalleryDone::successful> Create{};
};

struct FailedToShareFbm : ZGameEventBase<FailedToShareFbm> {
    std::string errorMessage;
    static constexpr Sets<&FailedToShareFbm::errorMessage> Create{};
};

}  // namespace game::SDKManagerEvents
