#include "platform/android/AndroidPermissionHandler.h"

#include "engine/scene/World.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scene/Live.h"
#include "foundation/text/Parse.h"
#include "platform/PlatformFacade.h"

namespace game {

AndroidPermissionHandler& AndroidPermissionHandler::instance() {
    if (!_instance)
        _instance = Live(engine::World::Find(PlatformFacadeFactory::objectName)).Add<AndroidPermissionHandler>();
    return *_instance;
}

void AndroidPermissionHandler::OnRequestPermissionsSuccess(std::string_view requestCode) {
    OutputLogger::Log("OnRequestPermissionsSuccess requestCode " + std::string(requestCode));
    Answer(true, requestCode);
}

void AndroidPermissionHandler::OnRequestPermissionsFailed(std::string_view requestCode) {
    OutputLogger::Log("OnRequestPermissionsFailed requestCode " + std::string(requestCode));
    Answer(false, requestCode);
}

void AndroidPermissionHandler::Answer(bool granted, std::string_view requestCode) {
    const int code = Parse<int>(requestCode);
    onRequestPermissionsCallback.Raise(granted, code);
    if (code == REQUEST_CODE_WRITE_PERMISSION) onRequestPermissionsCallbackWritePermission.Raise(granted, code);
}

}  // namespace game
