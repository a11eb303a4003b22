#pragma once

#include "engine/assets/Texture.h"
#include "engine/scene/Component.h"
#include "foundation/Engine.h"

#include <optional>

namespace game {

// Gets the player's picture from the camera or the gallery. One request at a time: a new one replaces the last, whose
// callback is not called. Failures of the Android side reach the caller. Main thread only.
class PhotoUtil {
public:
    static constexpr std::string_view className = "com.zarevudir.gorse.photo.PhotoUtil";
    static constexpr std::string_view CAMERA_PERMISSION = "android.permission.CAMERA";
    static constexpr std::string_view READ_EXTERNAL_STORAGE_PERMISSION = "android.permission.READ_EXTERNAL_STORAGE";
    static constexpr int CAMERA_REQUEST_CODE = 1;
    static constexpr int READ_EXTERNAL_STORAGE_REQUEST_CODE = 2;

    // Gets the picture's file, or nothing after a failure. It may start the next request.
    using Callback = std::function<void(std::optional<Bytes>)>;

    // Without the permission these ask for it, and wait for OnGetPermission.
    static void TakePhotoAndCrop(int width, int height, Callback callback);
    static void PickPhotoAndCrop(int width, int height, Callback callback);

    // The code says whether the waiting request goes on with the camera or the gallery; any other drops it.
    static void OnGetPermission(int requestCode);

    // The caller destroys what these give. Bytes that are no picture leave the texture transparent.
    static engine::Texture2D* ParseBytesToTexture2D(int width, int height, const Bytes& bytes);
    static engine::Texture2D* CalculateScaleTexture(const engine::Texture2D* srcTex, int dstWidth, int dstHeight);

    BOOST_DESCRIBE_CLASS(PhotoUtil, (),
                         (CAMERA_PERMISSION, READ_EXTERNAL_STORAGE_PERMISSION, CAMERA_REQUEST_CODE,
                          READ_EXTERNAL_STORAGE_REQUEST_CODE, TakePhotoAndCrop, PickPhotoAndCrop, OnGetPermission,
                          ParseBytesToTexture2D, CalculateScaleTexture),
                         (), ())
};

// Stands on a temporary object, to which the Android side reports a photo.
class PhotoResultHandler : public Component {
public:
    // The path of the picture, or a text that begins with "Error:".
    void message(const std::string& path);

    std::function<void(bool success, const std::string& message)> onReceivedMessage;

    BOOST_DESCRIBE_CLASS(PhotoResultHandler, (Component), (message), (), ())
};

namespace Plugins::JovPictureSDK {
class JovPictureUploadCallbck : public Object {};
}  // namespace Plugins::JovPictureSDK

// The way to the picture-upload plugin. Scripts call it; no plugin is attached.
class veyraPhotoUtil {
public:
    class JovPictureUploadCallbckImpl : public Plugins::JovPictureSDK::JovPictureUploadCallbck {
    public:
        void onPictureUploadResult(std::string_view /*picturePath*/, std::string_view /*pictureUrl*/, int /*code*/,
                                   std::string_view /*message*/) {}
    };

    static void TakePhotoAndCrop(const Value& /*serverId*/) {}
    static void PickPhotoAndCrop(const Value& /*serverId*/) {}

    BOOST_DESCRIBE_CLASS(veyraPhotoUtil, (), (TakePhotoAndCrop, PickPhotoAndCrop), (), ())
};

}  // namespace game
