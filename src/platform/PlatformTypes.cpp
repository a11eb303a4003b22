#include "platform/PlatformTypes.h"

#include "engine/core/types/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "platform/DevPlatform.h"
#include "platform/GameMessageManager.h"
#include "platform/ZPlatformUtils.h"
#include "platform/android/AndroidKeyboard.h"
#include "platform/android/AndroidPermissionHandler.h"
#include "platform/android/AndroidUtil.h"
#include "platform/android/IosNativeInput.h"
#include "platform/android/NativeCaller.h"
#include "platform/android/NativeCenter.h"
#include "platform/android/PhotoUtil.h"
#include "platform/android/TextField.h"
#include "platform/audio/AudioTypes.h"
#include "platform/device/DebugHelper.h"
#include "platform/device/DeviceIdUtil.h"
#include "platform/sdk/SDKBase.h"
#include "platform/sdk/SDKManager.h"
#include "platform/sdk/ZSDKManager.h"
#include "platform/store/AbstractPlatformFacade_Android.h"
#include "platform/store/FacebookUtil.h"
#include "platform/store/GoogleServices.h"
#include "platform/video/VideoTypes.h"

namespace game {

void AddPlatformTypes() {
    engine::Types::Add<AndroidUtil, iOSUtil, NativeCenter, NativeCaller, CallMainActivityMethod>();
    engine::Types::Add<PlatformFacade, PlatformFacade::ResponseErrorLevel, PlatformFacade::UserBindPlatform,
                       PlatformFacade::ResponseMessage, PlatformFacade::PayData, PlatformFacadeFactory, SdkLogin,
                       IPlatformFacade, IPlatformPayProduct, ITestPlatformPay, AbstractPlatformFacade,
                       AbstractPlatformFacade_Android, DevPlatform, DevPlatformHelper>();
    engine::Types::Add<SDKManager, SDKManagerEventParam, ZSDKManager, SDKBase, SDKForAndroid, GameMessageManager>();
    engine::Types::Add<GoogleIAB, GoogleAdTrack, GoogleAuthMessageReciever, FacebookUtil>();
    engine::Types::Add<AndroidPermissionHandler, PhotoUtil, PhotoResultHandler, veyraPhotoUtil, AndroidKeyboard,
                       ClipboardManager, IosNativeInput, TextField>();
    engine::Types::Add<ZPlatformUtils, DeviceIdUtil, DebugHelper>();
    AddAudioTypes();
    AddVideoTypes();
}

}  // namespace game
