#include "platform/PlatformTypes.h"

#include "engine/core/TypeOf.h"
#include "engine/scene/SceneObject.h"
#include "platform/android/AndroidPermissionHandler.h"
#include "platform/android/AndroidUtil.h"
#include "platform/android/NativeCaller.h"
#include "platform/android/NativeCenter.h"
#include "platform/android/PhotoUtil.h"

namespace game {

void AddPlatformTypes() {
    engine::Types::Add<AndroidUtil, iOSUtil, NativeCenter, NativeCaller, CallMainActivityMethod>();
    engine::Types::Add<AndroidPermissionHandler, PhotoUtil, PhotoResultHandler, veyraPhotoUtil>();
}

}  // namespace game
