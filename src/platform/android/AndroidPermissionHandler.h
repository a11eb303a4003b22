#pragma once

#include "engine/scene/Component.h"
#include "foundation/Engine.h"

namespace game {

// Hears the Android side's answers to AndroidUtil::TryRequestPermission, and raises them as events. Main thread only.
class AndroidPermissionHandler : public Component {
public:
    static constexpr int REQUEST_CODE_WRITE_PERMISSION = 111;

    // Added to the object "PlatformFacade" on first use; without that object a std::invalid_argument.
    static AndroidPermissionHandler& instance();

    // The Android side calls these by name. The code is a decimal integer.
    void OnRequestPermissionsSuccess(std::string_view requestCode);
    void OnRequestPermissionsFailed(std::string_view requestCode);

    // Whether it was granted, and the request code. The second follows the first, for the write permission alone.
    Event<bool, int> onRequestPermissionsCallback;
    Event<bool, int> onRequestPermissionsCallbackWritePermission;

private:
    void Answer(bool granted, std::string_view requestCode);

    static inline Weak<AndroidPermissionHandler> _instance;

    BOOST_DESCRIBE_CLASS(AndroidPermissionHandler, (Component),
                         (REQUEST_CODE_WRITE_PERMISSION, instance, OnRequestPermissionsSuccess,
                          OnRequestPermissionsFailed, onRequestPermissionsCallback,
                          onRequestPermissionsCallbackWritePermission),
                         (), ())
};

}  // namespace game
