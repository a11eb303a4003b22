/*
 * Gets a photo from the camera or the gallery and hands its bytes to a callback. A request stores
 * the callback, creates a scene object to receive the answer, then opens the source at once or,
 * without the permission, remembers the size until OnGetPermission. The answer arrives at
 * PhotoResultHandler::message, and OnReceivedMessage then destroys the object and runs the
 * callback. PhotoRequest holds this state for one request at a time. Two texture helpers stand
 * apart from that path.
 */
#include "platform/android/PhotoUtil.h"

#include "collections/Singleton.h"
#include "config/Language.h"
#include "engine/assets/Assets.h"
#include "engine/core/io/Files.h"
#include "engine/device/Application.h"
#include "engine/scene/World.h"
#include "foundation/events/CallIfSet.h"
#include "foundation/log/OutputLogger.h"
#include "foundation/scene/Live.h"
#include "foundation/text/Format.h"
#include "platform/android/AndroidCall.h"
#include "platform/android/AndroidUtil.h"

namespace game {

using engine::Log;
using engine::Texture2D;

namespace {

// Open gives Android this name and "message" as the address of the answer, so they must match the
// object made in Request and the method of PhotoResultHandler.
constexpr const char* receiverName = "[Temp]PhotoResultHandler";

struct PhotoSource {
    std::string_view method;
    std::string_view permission;
    int requestCode;
    std::string_view explanationKey;
};

constexpr PhotoSource camera{"TakePhoto", PhotoUtil::CAMERA_PERMISSION, PhotoUtil::CAMERA_REQUEST_CODE,
                             "uploadAvatar007"};
constexpr PhotoSource gallery{"PickPhoto", PhotoUtil::READ_EXTERNAL_STORAGE_PERMISSION,
                              PhotoUtil::READ_EXTERNAL_STORAGE_REQUEST_CODE, "uploadAvatar008"};

struct PhotoRequest : Singleton<PhotoRequest> {
    bool hasInit = false;
    Weak<PhotoResultHandler> handler;
    PhotoUtil::Callback callback;
    std::optional<Vector2Int> waitingSize;  // while a permission is asked for
};

void Initialize() {
    PhotoRequest& request = PhotoRequest::Instance();
    if (request.hasInit) return;
    const android::Handle activity = engine::Android::Activity();
    if (!activity) return Log::Error("currentActivity is null");
    android::Call(PhotoUtil::className, "Initialize", activity);
    // Set last, so a null activity or a failed call leaves it false and the next request tries
    // again.
    request.hasInit = true;
}

void Open(const PhotoSource& source, Vector2Int size) {
    android::Call(PhotoUtil::className, source.method, size.x, size.y, engine::Application::dataFolder, "temp.png",
                  receiverName, "message");
}

void OnReceivedMessage(bool success, const std::string& message) {
    std::error_code noPath;
    // On failure the message is an error text, not a path; passing an error code keeps the check
    // from throwing on it.
    const bool exists = std::filesystem::is_regular_file(message, noPath);
    Log::Info(Format("OnReceivedMessage: {0} msg {1} isExist {2}", success, message, exists));

    PhotoRequest& request = PhotoRequest::Instance();
    if (const Weak<PhotoResultHandler> handler = std::exchange(request.handler, nullptr)) {
        handler->onReceivedMessage = nullptr;
        engine::World::Destroy(handler->sceneObject);
    }
    if (!success) Log::Error(Format("Camera error: {0} {1} {2}", success, exists, message));
    // The callback is taken out before it runs, so it may start a new request without having that
    // one's callback cleared. It gets nothing when the answer is an error or names no file.
    CallIfSet(std::exchange(request.callback, nullptr), success && exists ? engine::ReadFile(message) : std::nullopt);
}

void Request(const PhotoSource& source, Vector2Int size, PhotoUtil::Callback callback) {
    PhotoRequest& request = PhotoRequest::Instance();
    request.callback = std::move(callback);
    request.waitingSize.reset();
    request.handler = engine::World::Create(receiverName)->Add<PhotoResultHandler>();
    request.handler->onReceivedMessage = OnReceivedMessage;

    if (AndroidUtil::HasPermission(source.permission)) {
        Log::Info("HasPermission " + std::string(source.permission));
        return Open(source, size);
    }
    Log::Info("TryRequestPermission " + std::string(source.permission));
    request.waitingSize = size;
    AndroidUtil::TryRequestPermission(source.permission, source.requestCode, {},
                                      Language::GetContent(source.explanationKey), Language::GetContent("collect008"));
}

}  // namespace

void PhotoUtil::TakePhotoAndCrop(int width, int height, Callback callback) {
    Initialize();
    OutputLogger::Log("TakePhotoAndCrop");
    Request(camera, {width, height}, std::move(callback));
}

void PhotoUtil::PickPhotoAndCrop(int width, int height, Callback callback) {
    Initialize();
    Log::Info("PickPhotoAndCrop");
    Request(gallery, {width, height}, std::move(callback));
}

void PhotoUtil::OnGetPermission(int requestCode) {
    // Taking the size out makes a second answer open nothing.
    const std::optional<Vector2Int> size = std::exchange(PhotoRequest::Instance().waitingSize, std::nullopt);
    for (const PhotoSource& source : {camera, gallery}) {
        if (size && source.requestCode == requestCode) Open(source, *size);
    }
}

Texture2D* PhotoUtil::ParseBytesToTexture2D(int width, int height, const Bytes& bytes) {
    Texture2D* texture = engine::Assets::Make<Texture2D>(width, height, engine::TextureFormat::ARGB32);
    engine::DecodeImage(*texture, bytes);
    return texture;
}

Texture2D* PhotoUtil::CalculateScaleTexture(const Texture2D* srcTex, int dstWidth, int dstHeight) {
    if (IsMissing(srcTex)) return nullptr;
    Texture2D* scaled = engine::Assets::Make<Texture2D>(dstWidth, dstHeight, srcTex->format);
    for (int y = 0; y < dstHeight; ++y) {
        for (int x = 0; x < dstWidth; ++x) {
            // Divides as floats, since integers would give 0 throughout. For a width of 4 the
            // columns sample at 0, 0.25, 0.5 and 0.75, whatever the source's size.
            scaled->SetPixel(x, y, srcTex->Sample(float(x) / float(dstWidth), float(y) / float(dstHeight)));
        }
    }
    return scaled;
}

void PhotoResultHandler::message(const std::string& path) {
    // Only the prefix tells failure from success: "Error:cancelled" is a failure, "/x/temp.png" a
    // success. An empty path counts as success here, but OnReceivedMessage finds no file and gives
    // the callback nothing.
    CallIfSet(onReceivedMessage, !path.starts_with("Error:"), path);
}

}  // namespace game
